// How hard a blow strikes.
#pragma once

struct Battle;
class UnitState;
struct MActiveSkillModelData;

struct DamageCalculationUtil {
    // By the attribute of the blow, then that of its target. Below 1 is weak, above 1 strong.
    static constexpr double ATTRIBUTE_MATCH_UP[6][6] = {
        {1, 1, 1, 1, 1, 1},     {1, 1, 1.3, 0.7, 1, 1}, {1, 0.7, 1, 1.3, 1, 1},
        {1, 1.3, 0.7, 1, 1, 1}, {1, 1, 1, 1, 1, 1.3},   {1, 1, 1, 1, 1.3, 1},
    };
    [[nodiscard]] static double matchUp(int attribute, int target); // 1 with one that is unknown

    // Without a skill: the normal attack.
    [[nodiscard]] static int calculateDamage(Battle& battle, const UnitState& attacker, const UnitState& target,
                                             bool critical, const MActiveSkillModelData* skill = nullptr);
    DamageCalculationUtil() = delete;
};
