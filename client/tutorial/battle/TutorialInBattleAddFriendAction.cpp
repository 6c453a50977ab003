/*
 * Empties the stage, lets the friend run in at an even pace for 1.5 seconds, then plays the leader
 * skill effects and completes. _friendUnit is set just while the run lasts, so frames before and
 * after it do nothing more here.
 */
#include "client/tutorial/battle/TutorialInBattleAddFriendAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/InBattleAddFriendAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"

#include <cmath>
#include <utility>

namespace {

constexpr double FRIEND_UNIT_MOVING_DURATION = 1.5;

} // namespace

void TutorialInBattleAddFriendAction::start() {
    _context.units->setUnitVisible(_context.battle, false);
    _context.container->setBgLayerVisible(false);
    _friendUnit = &InBattleAddFriendAction::createFriendUnit(_context);
    const UnitState& state = *_friendUnit->state();
    // Two widths left of zero: a width of 100 gives -200. With a target of 700, the friend is at
    // 250 after half the time.
    _startX = -2.0 * state.questUnitData.masterUnitClientData.width;
    _targetX = BattleUnitUtil::getPointFromPosition(state.position, _context.center.x, true).x;
    _friendUnit->setX(_startX);
    _friendUnit->setVisible(true);
    BattleContext::play(*_friendUnit, "run");
}

void TutorialInBattleAddFriendAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (!_friendUnit) return;
    const double way = progress(FRIEND_UNIT_MOVING_DURATION);
    _friendUnit->setX(std::lerp(_startX, _targetX, way));
    if (way < 1) return;
    BattleContext::play(*std::exchange(_friendUnit, nullptr), "wait");
    playLeaderSkillEffects(_context.battle);
    complete();
}
