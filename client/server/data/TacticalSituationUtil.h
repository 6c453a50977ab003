// When the union battle is fought: every day, in the windows that the configuration names.
#pragma once

struct TacticalSituationUtil final {
    static constexpr int UNION_BATTLE_CLOSED = 1;     // before the first window, or between two
    static constexpr int UNION_BATTLE_IN_SESSION = 2; // in one
    static constexpr int UNION_BATTLE_FINISHED = 3;   // after the last, and on a day without any

    [[nodiscard]] static int getUnionBattleStatus();
    TacticalSituationUtil() = delete;
};
