/*
 * Puts an effect on the effect layer, plays its start motion and, if one is named, its end motion,
 * then removes and disposes it. The display list keeps the animation alive meanwhile, as no caller
 * has to hold it.
 */
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"

#include <utility>

namespace {

void playAndLeave(SkeletalAnimation& animation, const std::string& motion, std::string next) {
    const auto leave = [&animation] {
        // Leaving the parent may drop the last owner, so this pointer keeps the animation alive
        // until dispose() has returned.
        const auto kept = animation.shared_from_this();
        animation.removeFromParent();
        animation.dispose();
    };
    if (!BattleContext::play(animation, motion)) return leave();
    animation.armature()->on<stage::MotionComplete>([&animation, leave, last = std::move(next)]() mutable {
        // The first completion takes the next motion out of `last` and plays it; the second finds
        // it empty and leaves. With no next motion, the first one leaves.
        if (last.empty() || !BattleContext::play(animation, std::exchange(last, {}))) leave();
    });
}

} // namespace

void LimitedSkillEffectAnimation::play(BattleContext& context, Effect effect) {
    if (!effect.animationData && effect.skillEffectId == 0) return;
    const auto animation = effect.animationData
                               ? effect.animationData
                               : context.getEffectAnimationData(effect.skillEffectId, effect.armatureName);
    animation->setPosition(effect.place.x, effect.place.y);
    // Negating the present scale, not setting -1, keeps the animation's size.
    if (!effect.isPlayerSide) animation->setScaleX(-animation->scaleX());
    context.container->getEffectLayer().addChild(animation);
    playAndLeave(*animation, effect.startMotionName, std::move(effect.endMotionName));
}

void LimitedSkillEffectAnimation::playOut(const std::shared_ptr<SkeletalAnimation>& animation,
                                          const std::string& motion) {
    if (animation) playAndLeave(*animation, motion, {});
}
