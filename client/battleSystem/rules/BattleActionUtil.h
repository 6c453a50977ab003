// What units do to each other, and how long and how far they move for it.
#pragma once

#include "client/battleSystem/data/QuestData.h"
#include "stage/base/geometry.h"

#include <optional>
#include <vector>

struct Battle;
class UnitState;
namespace stage {
class Value;
}

struct BattleActionUtil {
    [[nodiscard]] static bool judgeCriticalHit(Battle& battle, const UnitState& unit);
    [[nodiscard]] static bool judgeKillerType(const UnitState& attacker, const UnitState& target);
    [[nodiscard]] static int getHealPoint(const UnitState& target, const MActiveSkillModelData& skill);
    // The rises that support skills give.
    static void executeStatusChangeMagic(UnitState& unit, UnitState& target, const MActiveSkillModelData& skill,
                                         int extraTurns = 0);
    // Whether this use raises the level of skill 1 or 2. It does so at once; the skill is stronger from the next wave.
    [[nodiscard]] static bool judgeFlash(Battle& battle, UnitState& unit, int skill);

    [[nodiscard]] static std::optional<AdditionalEffectData> getLeaderSkillData(const UnitState& unit);
    [[nodiscard]] static std::vector<AdditionalEffectData> getLeaderSkillEffectData(const UnitState& unit,
                                                                                    int leaderSkillType);
    static void setLeaderSkillDataToUnit(Battle& battle, const AdditionalEffectData& leaderSkill,
                                         bool isPlayerSide = true);
    static void setLeaderSkillDataToUnit(const Battle& battle, const AdditionalEffectData& leaderSkill,
                                         UnitState& unit); // if it is meant for such a unit
    static void setLeaderSkillData(Battle& battle);        // anew, from the leader and the friend
    static void setEnemyLeaderSkillData(Battle& battle);
    static void playLeaderSkillEffect(UnitState& unit); // the invincibility that a leader skill gives

    [[nodiscard]] static bool checkCanPlace(const Battle& battle); // the friend finds a place

    // Seconds.
    [[nodiscard]] static double getStepTime(stage::Point from, stage::Point to, double scale = 1, int extraSpeed = 0);
    [[nodiscard]] static double getBulletMovingTime(stage::Point from, stage::Point to, double scale = 1,
                                                    int extraSpeed = 0);
    // Where a melee attacker stops, by its target's x.
    [[nodiscard]] static double getTargetPointX(const UnitState& attacker, const UnitState& target, double targetX);
    [[nodiscard]] static int getUnitHalfWidth(const UnitState& unit); // toward the other side
    [[nodiscard]] static bool judgeOverCenterX(const UnitState& unit, double x, double centerX);
    // Every member of a skill's motion data, at any depth, in one map.
    [[nodiscard]] static stage::Value getSkillMotionData(const std::string& json);
    BattleActionUtil() = delete;
};
