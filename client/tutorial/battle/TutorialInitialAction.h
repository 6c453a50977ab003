// The openings of the two battles. Both take the tutorial's picture away and let the landscape pass; the party stays
// left of the screen.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

// The bare stage until it is told to go on; then music and the start banner.
class TutorialInitialAction final : public ActionBase {
public:
    TutorialInitialAction(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void startMission();
    void advanceTime(double passedTime) override;

private:
    void start() override;

    bool _isMoving = false;
    double _progress = 0; // at the last frame
};

// Three seconds in silence, by the frame.
class TutorialInitialAction2 final : public ActionBase {
public:
    TutorialInitialAction2(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void restartCount(); // of the seconds; only the first call counts
    void advanceTime(double passedTime) override;

private:
    void start() override;

    bool _isRestarted = false;
};
