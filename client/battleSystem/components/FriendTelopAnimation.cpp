/*
 * Puts the caption on the effect layer and keeps a pointer to it until the end motion is handed
 * over to LimitedSkillEffectAnimation.
 */
#include "client/battleSystem/components/FriendTelopAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/layers/BattlePageContainer.h"

#include <utility>

void FriendTelopAnimation::startAnimation() {
    _animation = _context.buildAnimation("battleAnimation", "friendAttackAnimation");
    _animation->setPosition(_context.center.x, _context.center.y);
    _context.container->getEffectLayer().addChild(_animation);
    BattleContext::play(*_animation, "start");
}

void FriendTelopAnimation::endAnimation() {
    // The exchange empties the member, so ending twice, or without a start, passes null, which
    // playOut() ignores.
    LimitedSkillEffectAnimation::playOut(std::exchange(_animation, nullptr), "end");
}
