// Who fights, who stands where, who acts next, and what a unit does by itself.
#pragma once

#include "client/database/data/skills.h"
#include "stage/base/geometry.h"

#include <optional>
#include <vector>

struct Battle;
class UnitState;

struct BattleUnitUtil {
    using Units = std::vector<UnitState*>; // in the order of the battle's list

    // Above 0: only those of the player's side, living, damaged. Below 0: only the others. 0: all.
    [[nodiscard]] static Units getUnitsByFilter(const Battle& battle, int side = 0, int survive = 0, int damaged = 0);
    [[nodiscard]] static Units getPlayerSideUnits(const Battle& battle) { return getUnitsByFilter(battle, 1); }
    [[nodiscard]] static Units getPlayerSideSurviveUnits(const Battle& battle) {
        return getUnitsByFilter(battle, 1, 1);
    }
    [[nodiscard]] static Units getEnemySideUnits(const Battle& battle) { return getUnitsByFilter(battle, -1); }
    [[nodiscard]] static Units getEnemySideSurviveUnits(const Battle& battle) {
        return getUnitsByFilter(battle, -1, 1);
    }
    [[nodiscard]] static Units getSurviveUnits(const Battle& battle) { return getUnitsByFilter(battle, 0, 1); }
    [[nodiscard]] static Units getDamagedSurviveUnits(const Battle& battle, int side = 0) {
        return getUnitsByFilter(battle, side, 1, 1);
    }
    [[nodiscard]] static Units getDeadUnits(const Battle& battle, int side = 0); // those that can be revived

    // None when nobody stands there.
    [[nodiscard]] static UnitState* getPlayerSideUnitFromPosition(const Battle& battle, int position,
                                                                  bool survive = true);
    [[nodiscard]] static UnitState* getEnemySideUnitFromPosition(const Battle& battle, int position,
                                                                 bool survive = true);
    [[nodiscard]] static UnitState* getFriendUnit(const Battle& battle); // once it has joined, while it lives
    [[nodiscard]] static stage::Point getPointFromPosition(int position, double centerX, bool isPlayerSide = true);

    [[nodiscard]] static UnitState& advanceUnitsCoolTime(Battle& battle); // until somebody's gauge is full
    // The next turns, from the one that runs now. Ties are only guessed.
    [[nodiscard]] static Units getUnitActionOrderList(const Battle& battle, int turnCount = 5);

    // 0: the normal attack; 1 or 2: that skill.
    [[nodiscard]] static int getAutoSelectActiveCommand(Battle& battle, const UnitState& unit);
    [[nodiscard]] static UnitState& getAutoSelectTarget(Battle& battle, UnitState& unit,
                                                        const MActiveSkillModelData* skill = nullptr);
    static void setTargettingHistory(Battle& battle, const UnitState& target); // the player's choice

    static void setSkillLevelEffect(UnitState& unit); // makes its skills anew
    [[nodiscard]] static std::optional<MActiveSkillModelData>
    setSkillLevelEffectToActiveSkill(int skillLevel, std::optional<MActiveSkillModelData> skill);
    // The description with its values.
    [[nodiscard]] static std::string replaceDescription(const std::optional<MActiveSkillModelData>& skill);
    BattleUnitUtil() = delete;
};
