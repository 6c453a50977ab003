/*
 * Shows one talk at a time in a message strip. When the handler for the text background runs, the
 * speaker's image and the first message appear; from then on a new id redraws the message with its
 * voice.
 */
#include "client/tutorial/opening/TutorialCharaSelectScenarioBase.h"

namespace {

constexpr int VOICES[] = {4, 5, 6}; // of all three, so that each can speak at once
constexpr stage::Point MESSAGE_PLACE{170, 16};

} // namespace

void TutorialCharaSelectScenarioBase::loadAssets() {
    for (const int voice : VOICES) enqueueVoice(voice);
    TutorialScenarioBase::loadAssets();
}

void TutorialCharaSelectScenarioBase::removedFromJugglerTextBackgroundHandler() {
    displaySpeakerImage();
    displayTextAndPlayVoice();
}

void TutorialCharaSelectScenarioBase::displayTextAndPlayVoice() {
    createMessageContents(MESSAGE_PLACE);
    scenarioMessageContents->setScenarioData(_targetId);
    scenarioMessageContents->displayTargetMessageAndPlaySound(
        _currentIndex, [] {}, false);
}

void TutorialCharaSelectScenarioBase::changeId(int id) {
    _targetId = id;
    // Without message contents the id is only kept, and the handler above shows it later.
    if (scenarioMessageContents) displayTextAndPlayVoice();
}

void TutorialCharaSelectScenarioBase::stopVoice() {
    if (scenarioMessageContents) scenarioMessageContents->stopCurrentVoice();
}
