// The end of a quest. A clear: banner, the server's answer in the result view, the quest's story; then it completes.
// A game over: banner, then the quest is given up, and it never completes.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class SkeletalAnimation;
struct ClearResult;

class ResultAction final : public ActionBase {
public:
    ResultAction(BattleContext& context, bool isClear, Callback completed)
        : ActionBase(context, std::move(completed)), _isClear(isClear) {}
    void advanceTime(double passedTime) override;

private:
    void start() override;
    void playUnitWinVoice() const;
    void showResult(const ClearResult& result);
    void tellStory();

    const bool _isClear;
    std::shared_ptr<SkeletalAnimation> _missionResultAnimation; // while it plays
};
