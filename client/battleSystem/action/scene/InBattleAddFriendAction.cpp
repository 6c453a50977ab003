/*
 * Lets the friend join the battle hidden, plays its entrance over it, and completes after the
 * leader skills have shown their effect. The caption runs from the start until the entrance is
 * over. `createFriendUnit` does the joining alone and needs no running action, so a friend can
 * also be placed without the show.
 */
#include "client/battleSystem/action/scene/InBattleAddFriendAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"

namespace {

// Just behind whoever has fallen at that place, else just before the unit of the nearest place below.
std::size_t depthAt(const BattleContext& context, int place) {
    // Suppose the friend gets place 3. If a fallen unit there has child index 6, the result is 6,
    // and the fallen one moves up in front of the friend. If place 3 is empty and the unit at
    // place 2 has index 4, the result is 5, just in front of it. With nobody at or below the
    // place, 0 puts the friend behind all.
    const SpriteWrapper& layer = context.container->getUnitsLayer(BattleUnit::UNITS);
    for (int other = place; other >= 1; --other)
        if (const UnitState* unit = BattleUnitUtil::getPlayerSideUnitFromPosition(context.battle, other, false))
            return static_cast<std::size_t>(layer.childIndex(context.pictureOf(*unit))) + (other < place ? 1 : 0);
    return 0;
}

} // namespace

BattleUnit& InBattleAddFriendAction::createFriendUnit(BattleContext& context) {
    const std::size_t depth = depthAt(context, placeForFriend(context.battle)); // before the fallen loses its place
    BattleUnit& unit = context.addUnit(joinFriend(context.battle));
    // `addUnit` does not know the depth, so the picture is moved within its layer afterwards.
    unit.parent()->setChildIndex(unit, depth);
    unit.standAtPlace(context.center.x);
    unit.setVisible(false);
    BattleContext::play(unit, "wait");
    return unit;
}

void InBattleAddFriendAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::Create:
        // Joining and calling take a frame each, and `call` needs the picture made here for its
        // position.
        _step = Step::Call;
        _friendUnit = &createFriendUnit(_context);
        return;
    case Step::Call:
        _step = Step::Showing;
        return call();
    case Step::Showing:
        if (!BattleContext::isComplete(*_friendShowAnimation)) return;
        _step = Step::LeaderSkills;
        _friendUnit->setVisible(true); // also when the label has never come
        _friendShowAnimation->removeFromParent();
        return _friendTelopAnimation.endAnimation();
    case Step::LeaderSkills:
        // Played only now, when the friend is in the battle and visible.
        playLeaderSkillEffects(_context.battle);
        return complete();
    }
}

void InBattleAddFriendAction::call() {
    _friendShowAnimation = own(_context.container->getEffectLayer().addChild(_context.buildAnimation("friendAttack")));
    _friendShowAnimation->setPosition(_friendUnit->bodyCenterX(), _friendUnit->y());
    // Without the motion there is no label to listen for; the Showing step makes the friend
    // visible instead.
    if (!BattleContext::play(*_friendShowAnimation, "start")) return;
    listen<stage::MotionLabel>(*_friendShowAnimation->armature(), [this](const stage::MotionLabel& event) {
        // The entrance itself says when the friend appears, while the effect is still playing over
        // it.
        if (event.label == "show") _friendUnit->setVisible(true);
    });
}
