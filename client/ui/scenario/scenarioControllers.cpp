/*
 * Fades the text strip and the speaker's picture in or out depending on whether a row has text,
 * and fades out a whole player at its end. Each call hands its callback to a fade, or runs it at
 * once when no fade is needed.
 */
#include "client/ui/scenario/scenarioControllers.h"

#include "client/ui/scenario/ScenarioPlayer.h"

namespace {

constexpr double DISPLAY_ANIMATION_TIME = 0.35, HIDE_ANIMATION_TIME = 0.3, END_TIME = 0.5;
constexpr double SHOWN_ALPHA = 0.95; // above it the strip counts as shown

} // namespace

void ScenarioNoMessageController::displayBackgroundByData(int targetIndex, Callback displayEndCallback) {
    const ScenarioStep* const row = _player.row(targetIndex);
    // At alpha 0.97 the strip counts as shown and the callback runs at once; at 0.6 it is faded to
    // 1 first. A row that does not exist also reports at once.
    if (row && hasText(*row) && _player.textBackground->alpha() <= SHOWN_ALPHA) {
        fadeTo(1, DISPLAY_ANIMATION_TIME, std::move(displayEndCallback));
    } else if (displayEndCallback) {
        displayEndCallback();
    }
}

void ScenarioNoMessageController::hideBackgroundByData(int targetIndex, Callback hideEndCallback) {
    const ScenarioStep* const row = _player.row(targetIndex);
    if (row && !hasText(*row)) {
        fadeTo(0, HIDE_ANIMATION_TIME, std::move(hideEndCallback));
        if (_player.scenarioMessageContents)
            _player.scenarioMessageContents->hideNextImage(HIDE_ANIMATION_TIME, nullptr);
    } else if (hideEndCallback) {
        hideEndCallback();
    }
}

void ScenarioNoMessageController::fadeTo(double alpha, double seconds, Callback done) {
    // Both old fades must stop first, or a fade in and a fade out would work on the same alpha.
    // Only the strip's fade reports, as there may be no speaker.
    _backgroundFade.cancel();
    _speakerFade.cancel();
    if (_player.speakerImage) _speakerFade = stage::Tween::start(*_player.speakerImage, seconds).alpha(alpha);
    _backgroundFade = stage::Tween::start(*_player.textBackground, seconds).alpha(alpha).then(std::move(done));
}

void ScenarioEndController::start(stage::DisplayObject* scenarioBase, std::function<void()> scenarioEndCallback) {
    auto finish = [scenarioBase, callback = std::move(scenarioEndCallback)] {
        // The player is gone before the callback runs, so the callback must not rely on it.
        if (scenarioBase) scenarioBase->removeFromParent(true);
        if (callback) callback();
    };
    if (!scenarioBase) {
        finish();
        return;
    }
    stage::Tween::start(*scenarioBase, END_TIME).alpha(0).then(std::move(finish));
}
