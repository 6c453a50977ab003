/*
 * Plays the death burst at the height of the unit's feet, centred on its body, by way of
 * LimitedSkillEffectAnimation, and starts the sound at once without waiting for the motion.
 */
#include "client/battleSystem/components/DieEffectAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"

void DieEffectAnimation::show(BattleContext& context, const BattleUnit& target) {
    LimitedSkillEffectAnimation::play(context, {.place = {target.bodyCenterX(), target.y()},
                                                .startMotionName = "dead_1",
                                                .animationData = context.buildAnimation("dieEffect")});
    context.assets->playSE("questSE_12");
}
