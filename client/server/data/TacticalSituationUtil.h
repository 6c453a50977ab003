// When the union battle is fought (every day, in the windows that the configuration names), and how its screens put
// the hour and the union's bonuses into words.
#pragma once

#include <string>

namespace stage {
class Value;
}

// What yells, prayers and wins in a row bring a union, as every answer of its battle tells.
struct UnionBonuses {
    double yellCorrection = 0, prayCorrection = 0;
    int comboNum = 0;
    [[nodiscard]] static UnionBonuses in(const stage::Value& answer);
};

struct TacticalSituationUtil final {
    static constexpr int COMMAND_YELL = 1, COMMAND_PRAY = 2, COMMAND_ATTACK = 3;

    static constexpr int UNION_BATTLE_CLOSED = 1;     // before the first window, or between two
    static constexpr int UNION_BATTLE_IN_SESSION = 2; // in one
    static constexpr int UNION_BATTLE_FINISHED = 3;   // after the last, and on a day without any

    [[nodiscard]] static int getUnionBattleStatus();
    // These three are empty when there is none.
    [[nodiscard]] static std::string getUnionBattleEndTime();       // of the open window: "2015-06-10 12:30:00"
    [[nodiscard]] static std::string getNextUnionBattleStartTime(); // today: "19:00"
    [[nodiscard]] static std::string getUnionBattleMessage(int status);

    [[nodiscard]] static std::string percentText(double correction); // "12.5" for 0.125, and "999.5" at most
    [[nodiscard]] static std::string createSupportInfomationString(const UnionBonuses& bonuses); // as a rich text

    TacticalSituationUtil() = delete;
};
