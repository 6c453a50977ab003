/*
 * Runs a wave as a loop of turns: when nothing is left to watch, `goOn` asks the rules what comes
 * next and starts a turn, brings the friend in or reports the result. Within a turn one action
 * follows another in `_currentBattleAction`: the status step, perhaps the order icons and the
 * player's input, then the unit's action. Each hands over through its callback until `closeTurn`.
 * `_isInTurn` spans the whole chain, including the gaps in which the script holds the turn and no
 * action runs.
 */
#include "client/battleSystem/action/scene/InBattleAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/scene/InBattleChangeUnitStatusAction.h"
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"
#include "client/battleSystem/action/scene/InBattleShowUnitTurnAction.h"
#include "client/battleSystem/action/scene/InBattleUserInputAction.h"
#include "client/battleSystem/action/unit/unitActions.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/rules/AdditionalEffectUtil.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/utils/CameraManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"

#include <algorithm>

// `_isWin` is read when the action completes, so `report` sets it first.
InBattleAction::InBattleAction(BattleContext& context, std::function<void(bool isWin)> completed)
    : ActionBase(context, [this, tell = std::move(completed)] { tell(_isWin); }) {}

void InBattleAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    _context.camera->advanceTime(passedTime);
    _context.time->advanceTime(passedTime);
    // The camera and the time manager have already had their frame, so they still advance while a
    // time scale of 0 halts the fight.
    if (_context.time->timeScale() == 0) return;
    if (_currentBattleAction) return _currentBattleAction->advanceTime(passedTime);
    if (_isInTurn || !isAtRest()) return; // within a turn, only the script holds it without an action
    goOn();
}

// The next turn waits until the living units' ailments have been shown and, if the manner asks for
// it, until no drop is falling. A drop holds the turn only during its "drop" motion; one that
// plays another motion does not.
bool InBattleAction::isAtRest() const {
    const auto isFalling = [](const BattleContext::Drop& drop) {
        return !BattleContext::isComplete(*drop.animation) && drop.animation->armature()->motion() == "drop";
    };
    if (_context.manner.waitsForDrops && std::ranges::any_of(_context.dropItemAnimations, isFalling)) return false;
    return std::ranges::all_of(BattleUnitUtil::getSurviveUnits(_context.battle), [this](const UnitState* unit) {
        return _context.pictureOf(*unit).isAbnormalStateAtRest();
    });
}

void InBattleAction::goOn() {
    // Set for a won or lost wave as well, where nothing clears it again, so the result is not
    // reported twice.
    _isInTurn = true;
    switch (whatComesNext(_context.battle, _context.script->friendCall())) {
    case Next::Lost:
        return report(false);
    case Next::Won:
        return report(true);
    case Next::FriendJoins:
        return bringFriend();
    case Next::Turn:
        return beginTurn();
    }
}

void InBattleAction::bringFriend() {
    _context.menu->releaseActiveFriend();
    run(_currentBattleAction,
        _context.script->makeFriendEntry([this] { act(*_context.battle.actor, entryCommand(_context.battle)); }));
}

void InBattleAction::beginTurn() {
    UnitState& unit = nextActor(_context.battle);
    run(_currentBattleAction, stage::make<InBattleChangeUnitStatusAction>(_context, unit, [this, &unit] {
            // Emptied before the script is called, so no finished action gets frames while the
            // script holds the turn.
            _currentBattleAction.reset();
            _context.script->afterStatusStep(unit, whileAlive([this, &unit] { decide(unit); }));
        }));
}

// A unit that cannot act still goes through `closeTurn`, so that its turn ends by the rules.
// Enemies and auto battle choose for themselves; only a player's unit without auto battle is
// asked, after the order icons if the manner has them.
void InBattleAction::decide(UnitState& unit) {
    if (!AdditionalEffectUtil::judgeCanAction(unit)) return closeTurn(unit);
    if (!unit.isPlayerSide || _context.menu->autoBattleState()) return actAutomatically(unit);
    if (!_context.manner.orderIcons) return askPlayer(unit);
    run(_currentBattleAction, stage::make<InBattleShowUnitTurnAction>(_context, [this, &unit] { askPlayer(unit); }));
}

void InBattleAction::askPlayer(UnitState& unit) {
    const auto chosen = [this, &unit](std::optional<Command> touched) {
        for (const auto& state : _context.battle.units) _context.pictureOf(*state).removeTurnIcons();
        // Input that ends without a command leaves the choice to the rules, as in auto battle.
        if (!touched) return actAutomatically(unit);
        act(unit, playerCommand(_context.battle, touched->skill, *touched->target));
    };
    run(_currentBattleAction, stage::make<InBattleUserInputAction>(_context, unit, chosen));
}

void InBattleAction::actAutomatically(UnitState& unit) {
    _context.pictureOf(unit).setTargettingCircleVisible(false);
    act(unit, choose(_context.battle, unit));
}

// Every action of a unit comes through here, whether chosen by the player, by the rules or by the
// friend's entry. The plan is drawn before the action is made, so the picture only shows what is
// already decided.
void InBattleAction::act(UnitState& unit, Command command) {
    _context.menu->setUIPartsVisible(false);
    run(_currentBattleAction,
        makeUnitAction(_context, plan(_context.battle, unit, command), [this, &unit] { closeTurn(unit); }));
}

void InBattleAction::closeTurn(UnitState& unit) {
    _currentBattleAction.reset();
    endTurn(_context.battle, unit);
    _context.pictureOf(unit).setTargettingCircleVisible(unit.isAlive());
    _context.script->afterTurn(unit, whileAlive([this] {
                                   // The turn ends only when the script lets go. A won wave then
                                   // either collects its drops, and that action reports the win
                                   // itself, or leaves it to `goOn` to find the win in a later
                                   // frame.
                                   _isInTurn = false;
                                   if (isWaveWon(_context.battle) && _context.manner.collectsDrops) collectDrops();
                               }));
}

void InBattleAction::collectDrops() {
    run(_currentBattleAction, stage::make<InBattleCollectDropItemAction>(_context, [this] { report(true); }));
}

void InBattleAction::report(bool isWin) {
    _isWin = isWin;
    complete();
}

void InBattleAction::dispose() {
    // The member is emptied first, so `currentBattleAction()` no longer gives out an action that
    // is being disposed.
    if (const ActionPtr action = std::exchange(_currentBattleAction, nullptr)) action->dispose();
    ActionBase::dispose();
}
