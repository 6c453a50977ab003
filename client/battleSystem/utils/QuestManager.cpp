/*
 * Plays a quest as a chain of actions, with the running one in _currentAction and a callback in
 * each that starts the next. Loading leads to the opening, the wave's start, the fight and its
 * result, and closeWave then picks the next wave, the end, or the same fight continued. A frame
 * advances the action first and the container after it.
 */
#include "client/battleSystem/utils/QuestManager.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/scene/BattleResultAction.h"
#include "client/battleSystem/action/scene/InBattleAction.h"
#include "client/battleSystem/action/scene/LoadingAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/database/model/device.h"

#include <algorithm>

void QuestManager::start() {
    ActionBase::run(_currentAction, stage::make<LoadingAction>(_context, [this] { openQuest(); }));
}

void QuestManager::advanceTime(double passedTime) {
    if (_currentAction) _currentAction->advanceTime(passedTime);
    // The action's step may lead to this manager being disposed of; the container is then left
    // alone.
    if (!isDisposed()) _context.container->advanceTime();
}

void QuestManager::openQuest() {
    ActionBase::run(_currentAction, _context.script->makeOpening([this] { startWave(); }));
}

void QuestManager::startWave() {
    ActionBase::run(_currentAction, _context.script->makeWaveStart([this] {
        // The wave's start is over, and beforeFirstTurn may take its time; meanwhile there is no
        // current action.
        _currentAction.reset();
        _context.script->beforeFirstTurn(whileAlive([this] { fight(); }));
    }));
}

void QuestManager::fight() {
    ActionBase::run(_currentAction, stage::make<InBattleAction>(_context, [this](bool isWin) { closeWave(isWin); }));
}

void QuestManager::closeWave(bool isWin) {
    using Then = BattleResultAction::Then;
    ActionBase::run(_currentAction, stage::make<BattleResultAction>(_context, isWin, [this](Then then) {
                        if (then == Then::NextWave) return goToNextWave();
                        if (then == Then::Clear) return endQuest(true);
                        // Game over and continue go on at normal speed; the two cases above leave
                        // the speed as it is.
                        _context.time->setTimeScale(1);
                        if (then == Then::GameOver) return endQuest(false);
                        continueWave(_context.battle);
                        fight();
                    }));
}

void QuestManager::goToNextWave() {
    const Battle& battle = _context.battle;
    TUserQuestResumeDataModel::save(writeQuest(*battle.quest), battle.wave, battle.retryCount, battle.friendPosition);
    _context.menu->updateBattleCount();
    startWave();
}

void QuestManager::endQuest(bool isClear) {
    _context.menu->setPauseEnabled(false); // the result would open over a pause, with all its motions stopped
    ActionBase::run(_currentAction, _context.script->makeQuestEnd(isClear, [this] {
        _currentAction.reset();
        _context.host.leave(true);
    }));
}

void QuestManager::giveUpQuest() {
    const Battle& battle = _context.battle;
    const int waves = static_cast<int>(battle.quest->battleDataList.size());
    // With three waves, a battle.wave of 0 is told as 1 and 2 as 3; the cap keeps a 3 from
    // becoming 4.
    _context.kind.giveUp(std::min(battle.wave + 1, waves),
                         whileAlive([this](const stage::Value&) { _context.host.leave(false); }));
}

void QuestManager::buyContinue(std::function<void()> paid) {
    const int count = _context.battle.retryCount + 1;
    _context.kind.retry(count, whileAlive([this, count, goOn = std::move(paid)](const stage::Value&) {
                            // Counted up with the answer and not before, so a request without one
                            // leaves the count as it was.
                            _context.battle.retryCount = count;
                            goOn();
                        }));
}

void QuestManager::dispose() {
    Disposable::dispose();
    // Emptied first, so that whatever the action's dispose sets off finds no current action; the
    // local pointer keeps the action alive until it is done.
    if (const ActionPtr action = std::exchange(_currentAction, nullptr)) action->dispose();
}
