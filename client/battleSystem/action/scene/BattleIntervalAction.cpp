/*
 * Brings on the next wave as a chain of steps, where each frame runs the current step and a step
 * names its follower through `enter`. The first wave goes straight to the enemies; later waves
 * pass through `announce`, which may hand the frames to a boss action until its callback moves the
 * chain on. The enemies are placed off to the right before the gauges fill, and then the march
 * carries them and the landscape in together. Leader skills and a short pause close the chain.
 */
#include "client/battleSystem/action/scene/BattleIntervalAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/BossArrivalAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"

namespace {

constexpr double PLAYER_UNITS_MOVING_DURATION = 0.5, PLAYER_UNITS_WAITING_DURATION = 0.5;
constexpr double ENEMY_UNITS_MOVE_DISTANCE = 450; // the landscape moves with them

} // namespace

void BattleIntervalAction::start() {
    readyParty(_context.battle);
    for (const auto& state : _context.battle.units) {
        BattleUnit& unit = _context.pictureOf(*state);
        BattleContext::play(unit, "step_f");
        unit.setStatusPanelVisible(false);
    }
    enter(_context.battle.wave == 0 ? Step::EnemyUnits : Step::Announce);
}

// Restarts the clock along with the step, so that Moving and Waiting each measure their duration
// from their own beginning.
void BattleIntervalAction::enter(Step step) {
    _step = step;
    _processPassedTime = 0;
}

void BattleIntervalAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::Announce:
        return announce();
    case Step::BossArrival:
        return _bossArrival->advanceTime(passedTime);
    case Step::EnemyUnits:
        setEnemyUnits();
        return enter(Step::Gauges);
    case Step::Gauges:
        fillGauges(_context.battle);
        return enter(Step::Moving);
    case Step::Moving:
        return move();
    case Step::LeaderSkills:
        playLeaderSkillEffects(_context.battle);
        return enter(Step::Waiting);
    case Step::Waiting:
        if (progress(PLAYER_UNITS_WAITING_DURATION) == 1) complete();
    }
}

void BattleIntervalAction::announce() {
    // A boss of 0 or less means that there is none to announce, and only the last wave announces
    // one.
    if (_context.kind.boss <= 0 || !isLastWave(_context.battle)) return enter(Step::EnemyUnits);
    // The step changes before the action runs: should that action complete while it starts, its
    // callback has already entered EnemyUnits, and a later change would undo that.
    enter(Step::BossArrival);
    run(_bossArrival, stage::make<BossArrivalAction>(_context, [this] { enter(Step::EnemyUnits); }));
}

void BattleIntervalAction::setEnemyUnits() {
    enterEnemies(_context.battle);
    for (const UnitState* enemy : BattleUnitUtil::getEnemySideUnits(_context.battle)) {
        BattleUnit& unit = _context.addUnit(*enemy);
        unit.standAtPlace(_context.center.x + ENEMY_UNITS_MOVE_DISTANCE);
        unit.setStatusPanelVisible(false);
        BattleContext::play(unit, "wait");
    }
    _context.assets->playSE("questSE_14");
}

void BattleIntervalAction::move() {
    const double now = progress(PLAYER_UNITS_MOVING_DURATION);
    // `pan` takes a distance and not a position, so only the part gained since the last frame goes
    // in. From 0.4 to 0.6 the landscape pans 450 * 0.2 = 90, while the enemies stand at 450 * 0.4
    // = 180 from their places.
    _context.container->pan(ENEMY_UNITS_MOVE_DISTANCE * (now - std::exchange(_progress, now)), 0);
    for (const UnitState* enemy : BattleUnitUtil::getEnemySideUnits(_context.battle))
        _context.pictureOf(*enemy).standAtPlace(_context.center.x + ENEMY_UNITS_MOVE_DISTANCE * (1 - now));
    if (now < 1) return;
    for (const auto& state : _context.battle.units) {
        BattleUnit& unit = _context.pictureOf(*state);
        BattleContext::play(unit, "wait");
        // The fallen are in this list too, and their panels stay hidden.
        unit.setStatusPanelVisible(state->isAlive());
    }
    enter(Step::LeaderSkills);
}

void BattleIntervalAction::dispose() {
    if (_bossArrival) _bossArrival->dispose();
    ActionBase::dispose();
}
