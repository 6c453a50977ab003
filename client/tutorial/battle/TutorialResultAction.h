// The end of either battle: the clear banner, then the result view. It completes when the view has closed.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class SkeletalAnimation;

class TutorialResultAction final : public ActionBase {
public:
    using Interlude = std::function<void(Callback showResult)>; // between the two; may be none

    TutorialResultAction(BattleContext& context, Interlude afterBanner, Callback completed)
        : ActionBase(context, std::move(completed)), _afterBanner(std::move(afterBanner)) {}
    void advanceTime(double passedTime) override;

private:
    void start() override;
    void showResult();

    const Interlude _afterBanner;
    std::shared_ptr<SkeletalAnimation> _missionResultAnimation; // while it plays
};
