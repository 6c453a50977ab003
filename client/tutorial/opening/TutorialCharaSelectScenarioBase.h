// The strip in which the companion in the middle introduces itself. It shows one row, takes no touches and never ends.
#pragma once

#include "client/ui/scenario/TutorialScenarioBase.h"

class TutorialCharaSelectScenarioBase final : public TutorialScenarioBase {
public:
    explicit TutorialCharaSelectScenarioBase(int tutorialId) : TutorialScenarioBase(tutorialId, nullptr) {}

    void changeId(int id); // while the strip is not ready, it will begin with this one
    void stopVoice();

private:
    void loadAssets() override;
    void displayContents() override { displayTextBackground(); }
    void removedFromJugglerTextBackgroundHandler() override;
    void displayTextAndPlayVoice() override;
};
