/*
 * Puts the side effect of a skill on one unit. The type of the effect is translated into the code
 * of an ailment or of a fall in values, and if the chance allows it, the result is stored on the
 * target. An ailment must win the single place that a unit has for it, while a fall joins a list
 * in which the last entry of its kind is piled on. An effect that a unit lays on itself leaves a
 * flag, which is read when its turn ends.
 */
#include "client/battleSystem/rules/AdditionalEffectUtil.h"

#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/constants.h"

#include <limits>

namespace {

// Zero in the first member means that the effect is no ailment; zero in the second, as for
// invincibility, that no leader skill is named against it.
struct Ailment {
    int abnormalStatusType = 0, keptOffBy = 0; // LeaderSkillType
};

Ailment ailmentOf(int additionalEffectType) {
    switch (additionalEffectType) {
    case AdditionalEffectType::POISON:
        return {AbnormalStatusType::POISON, LeaderSkillType::NO_POISON};
    case AdditionalEffectType::SILENCE:
        return {AbnormalStatusType::SILENCE, LeaderSkillType::NO_SILENCE};
    case AdditionalEffectType::STUN:
        return {AbnormalStatusType::STUN, LeaderSkillType::NO_STUN};
    case AdditionalEffectType::PETRIFIED:
        return {AbnormalStatusType::PETRIFIED, LeaderSkillType::NO_PETRIFACTION};
    case AdditionalEffectType::INVINCIBLE:
        return {AbnormalStatusType::INVINCIBLE};
    default:
        return {};
    }
}

int changeOf(int additionalEffectType) {
    switch (additionalEffectType) {
    case AdditionalEffectType::ATTACK_DOWN:
        return StatusChangeType::ATTACK_DOWN;
    case AdditionalEffectType::DEFENSE_DOWN:
        return StatusChangeType::DEFENSE_DOWN;
    case AdditionalEffectType::SPEED_DOWN:
        return StatusChangeType::SPEED_DOWN;
    default:
        return 0;
    }
}

// There is one place for them: the higher code takes it, so that a weaker ailment never frees a petrified unit.
bool yieldsTo(const std::optional<AdditionalEffectData>& present, const AdditionalEffectData& state) {
    if (!present) return true;
    // A duration of 0 counts as endless: 3 turns do not replace 0, but 0 replaces 3. Equal
    // durations let the newcomer in.
    const auto turns = [](int duration) { return duration == 0 ? std::numeric_limits<int>::max() : duration; };
    return state.skillType == present->skillType ? turns(state.duration) >= turns(present->duration)
                                                 : state.skillType > present->skillType;
}

} // namespace

bool AdditionalEffectUtil::judgeCanAction(const UnitState& unit) {
    return unit.isAlive() && !unit.hasAbnormalStatus(AbnormalStatusType::STUN) &&
           !unit.hasAbnormalStatus(AbnormalStatusType::PETRIFIED);
}

void AdditionalEffectUtil::executeAdditionalEffect(Battle& battle, UnitState& unit, UnitState& target,
                                                   const MActiveSkillModelData& skill) {
    const int type = skill.additional_effect_type, change = changeOf(type);
    const bool isInvincible = target.hasAbnormalStatus(AbnormalStatusType::INVINCIBLE);
    // Invincibility turns a fall of values away before the chance is drawn; an ailment goes on and
    // is weighed against the present state.
    if (type == AdditionalEffectType::NONE || !target.isAlive() || (change != 0 && isInvincible)) return;
    if (!battle.random.chance(skill.additional_effect_rate)) return;

    const auto entry = [&](int code) {
        return AdditionalEffectData::createInstance(code, skill.additional_effect_duration,
                                                    skill.additional_effect_power, skill.target_attribute);
    };
    const Ailment ailment = ailmentOf(type);
    if (change != 0) {
        addStatusChange(target, entry(change));
    } else if (ailment.abnormalStatusType != 0) {
        const AdditionalEffectData state = entry(ailment.abnormalStatusType);
        if (target.hasLeaderSkill(ailment.keptOffBy) || !yieldsTo(target.abnormalStatusData, state)) return;
        target.setAbnormalState(state);
    } else if (type == AdditionalEffectType::CURE) {
        // Invincibility sits in the same place as the ailments, so a cure would take it away too.
        // The watcher is told of the cure either way.
        if (!isInvincible) target.releaseAbnormalState();
    } else {
        return;
    }
    if (ailment.abnormalStatusType == 0) battle.watcher.additionalEffectStruck(target, type);
    if (&unit == &target) target.ownEffectFlag = true;
}

AdditionalEffectData AdditionalEffectUtil::getPileStatusChangeData(const AdditionalEffectData& before,
                                                                   const AdditionalEffectData& now) {
    // The stronger one replaces the whole entry, even if it is shorter: 30 for 1 turn takes over
    // from 20 for 3.
    if (now.skillPower > before.skillPower) return now;
    AdditionalEffectData piled = before;
    if (now.skillPower == before.skillPower) piled.duration = now.duration;
    return piled;
}

void AdditionalEffectUtil::addStatusChange(UnitState& target, const AdditionalEffectData& change) {
    const auto& changes = target.statusChangeData;
    // Ends one past the last entry of this kind, or at 0 if there is none. With the kinds 5, 7, 5
    // and a new 7 it stops at 2, so the entry at 1 is piled on.
    std::size_t index = changes.size();
    while (index > 0 && changes[index - 1].skillType != change.skillType) --index;
    target.setStatusChangeData(change, index > 0, index > 0 ? index - 1 : 0);
}
