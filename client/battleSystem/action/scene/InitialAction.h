// Opens a quest: wipe, narration and music, the start banner over the passing landscape, and the party runs in.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class SkeletalAnimation;
struct BattleManner;

class InitialAction final : public ActionBase {
public:
    InitialAction(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;

    [[nodiscard]] static stage::Point startOf(const BattleManner& manner, int place); // left of the screen

private:
    enum class Step { Begin, Banner, RunIn };

    void start() override;
    void showBanner();
    void beginRunIn();
    void runIn();

    Step _step = Step::Begin;
    std::shared_ptr<SkeletalAnimation> _missionStartAnimation;
    double _progress = 0; // of the run, at the last frame
};
