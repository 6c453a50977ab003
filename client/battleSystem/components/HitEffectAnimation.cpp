/*
 * Places a spark near the middle of the unit's body, shifted at random so that repeated blows do
 * not cover each other exactly, and lets LimitedSkillEffectAnimation play it.
 */
#include "client/battleSystem/components/HitEffectAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/utils/MathUtil.h"

#include <fmt/format.h>

namespace {

constexpr int ABOVE_FEET = 100, SCATTER = 10, VARIANTS = 3;

} // namespace

void HitEffectAnimation::show(BattleContext& context, const BattleUnit& target, Strength strength) {
    const double x = target.bodyCenterX() + MathUtil::getRandomNumber(-SCATTER, SCATTER);
    const double y = target.y() - ABOVE_FEET + MathUtil::getRandomNumber(-SCATTER, SCATTER);
    // The numeric value of Strength is part of the motion's name: Critical is 4, so variant 2
    // plays "hit_4_2". Renumbering the enum would select other motions.
    const auto motion = fmt::format("hit_{}_{}", static_cast<int>(strength), MathUtil::getRandomNumber(1, VARIANTS));
    LimitedSkillEffectAnimation::play(
        context, {.place = {x, y}, .startMotionName = motion, .animationData = context.buildAnimation("hitEffect")});
}
