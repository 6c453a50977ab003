/*
 * Plays talk scenes from the tutorial tables on top of ScenarioPlayer and adds listed music, a
 * report with each row and a first skip that may jump instead of ending. A step leaves the old
 * row, changes the music, then ends the scene or announces the new row and shows it. Jumps go
 * through tap(), while gotoAt() calls step() directly.
 */
#include "client/ui/scenario/TutorialScenarioBase.h"

#include "client/database/model/scenarios.h"
#include "client/server/api/tutorial/TutorialProgress.h"

#include <utility>

namespace {

TutorialScenarioOptions withoutSkipPosition(TutorialScenarioOptions options) {
    options.skipPosition = 0;
    return options;
}

} // namespace

// Members are initialized in the order of their declaration, so `_options` takes over the struct
// only after the other two values have been read from it.
TutorialScenarioBase::TutorialScenarioBase(int targetId, Callback playEndCallback, TutorialScenarioOptions options)
    : ScenarioPlayer(ScenarioStyle::TUTORIAL, std::move(playEndCallback), options.skipDisp), _targetId(targetId),
      _sendTutorialId(options.sendTutorialId), _options(std::move(options)) {}

void TutorialScenarioBase::setMasterScenarioData() {
    masterScenarioDataArray = findScenarioRows<MTutorialScenarioModel>(_targetId);
}

void TutorialScenarioBase::messageDisplayEndCallback() {
    if (_sendTutorialId != 0) updateClientDB();
    if (_disposedFlag) return;
    ScenarioPlayer::messageDisplayEndCallback();
    // A skip made during the message is carried out here, after the base class has finished with
    // the row.
    if (_jumpFrom && !hasEnded()) jump();
}

void TutorialScenarioBase::updateClientDB() {
    TutorialProgress::mention(_sendTutorialId);
}

void TutorialScenarioBase::tap() {
    const Callback progress = _options.progress; // the step may dispose the player
    ScenarioPlayer::tap();
    if (progress) progress();
}

void TutorialScenarioBase::skip() {
    // With skipPosition 5 and row 3 current, the first skip jumps to row 6 and sets the position
    // to 0, so the second one ends the scene. From row 6 on, even the first one ends it.
    if (_options.skipPosition <= 0 || _options.skipPosition < _currentIndex) {
        end();
        return;
    }
    _jumpFrom = std::exchange(_options.skipPosition, 0);
    if (isWaitingForTap()) jump();
}

void TutorialScenarioBase::jump() {
    _currentIndex = *std::exchange(_jumpFrom, std::nullopt);
    tap();
}

void TutorialScenarioBase::gotoAt(int index) {
    if (index < 1 || !scenarioMessageContents || hasEnded()) return;
    // Otherwise a waiting skip would carry the scene off as soon as the new row's message had
    // ended.
    _jumpFrom.reset();
    _currentIndex = index - 1;
    step();
}

// Each callback on the way may dispose the player, which then has no rows.
void TutorialScenarioBase::step() {
    leaveRow();
    playListedBgm();
    if (!row(_currentIndex)) {
        end(_options.endProcess);
        return;
    }
    dispatch(Change{});
    if (row(_currentIndex)) changeRow();
}

void TutorialScenarioBase::playListedBgm() {
    auto& list = _options.bgmPlayList;
    // Only the front entry is compared, hence the ascending order. It is taken out before the
    // calls, since a dispose in one of them empties the list.
    if (list.empty() || list.front().rowIndex != _currentIndex) return;
    const TutorialScenarioOptions::BgmChange change = std::move(list.front());
    list.erase(list.begin());
    if (_options.playBattleBGM) _options.playBattleBGM(change.fileId);
    if (change.callback) change.callback();
}

void TutorialScenarioBase::dispose() {
    _options = {};
    ScenarioPlayer::dispose();
}

UnionTutorialScenarioBase::UnionTutorialScenarioBase(int targetId, Callback playEndCallback,
                                                     TutorialScenarioOptions options)
    : TutorialScenarioBase(targetId, std::move(playEndCallback), withoutSkipPosition(std::move(options))) {}

void UnionTutorialScenarioBase::setMasterScenarioData() {
    masterScenarioDataArray = findScenarioRows<MUnionTutorialScenarioModel>(_targetId);
}
