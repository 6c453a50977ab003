#include "client/battleSystem/rules/DamageCalculationUtil.h"

#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/utils/amounts.h"
#include "stage/base/numbers.h"

#include <algorithm>

namespace {

// Attack and defense of equal units are about equal. With half of it a blow takes a seventh or so of the hit points;
// with the whole, every blow would end at the lower bound, whatever the attributes.
constexpr double DEFENSE_SHARE = 0.5;
constexpr double LOWER_BOUND = 0.1; // of the attack
constexpr double SPREAD = 0.1;
constexpr double CRITICAL = 1.5;

} // namespace

double DamageCalculationUtil::matchUp(int attribute, int target) {
    const auto known = [](int it) { return it >= Attribute::NONE && it <= Attribute::DARK; };
    return known(attribute) && known(target) ? ATTRIBUTE_MATCH_UP[attribute][target] : 1;
}

int DamageCalculationUtil::calculateDamage(Battle& battle, const UnitState& attacker, const UnitState& target,
                                           bool critical, const MActiveSkillModelData* skill) {
    if (target.hasAbnormalStatus(AbnormalStatusType::INVINCIBLE) || target.hasLeaderSkill(LeaderSkillType::INVINCIBLE))
        return 0;
    const double attack = attacker.attack();
    const int attribute = skill ? skill->attribute : attacker.attribute();
    double damage = (attack * (skill ? skill->skill_power / 100 : 1) - target.defense() * DEFENSE_SHARE) *
                    (1 + SPREAD * battle.random.real());
    if (critical) damage *= CRITICAL;
    damage *= matchUp(attribute, target.attribute());
    if (BattleActionUtil::judgeKillerType(attacker, target)) damage *= attacker.killer->factor;
    if (skill) damage *= 1 + attacker.leaderSkillPower(LeaderSkillType::SKILL_UP) / 100.0;
    int guard = target.leaderSkillPower(LeaderSkillType::GUARD);
    if (attribute > Attribute::NONE)
        guard += target.leaderSkillPower(boundedSum(LeaderSkillType::FIRE_GUARD, attribute - Attribute::FIRE));
    damage *= std::max(0.0, 1 - guard / 100.0);
    return stage::toInt32(std::max(damage, attack * LOWER_BOUND * (1 + SPREAD * battle.random.real())));
}
