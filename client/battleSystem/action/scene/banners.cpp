/*
 * Builds animations for the middle of the screen and starts them. A banner is handed back to the
 * caller, who has to watch for its end and remove it; a wipe is left to
 * LimitedSkillEffectAnimation.
 */
#include "client/battleSystem/action/scene/banners.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/layers/BattlePageContainer.h"

std::shared_ptr<SkeletalAnimation> playBanner(BattleContext& context, std::string_view armature, bool isOnTop) {
    const auto banner = context.buildAnimation("battleAnimation", armature);
    banner->setName(std::string(armature));
    banner->setPosition(context.center.x, context.center.y);
    BattleContext::play(*banner, "start");
    BattlePageLayer& layer = context.container->getEffectLayer();
    // An index equal to the number of children appends, which draws it over the others; 0 puts it
    // beneath them.
    return layer.addChildAt(banner, isOnTop ? layer.numChildren() : 0);
}

void playWipe(BattleContext& context, std::string_view armature) {
    const auto wipe = context.buildAnimation("wipeAnimation", armature);
    wipe->setName(std::string(armature));
    LimitedSkillEffectAnimation::play(context, {.place = context.center, .animationData = wipe});
}
