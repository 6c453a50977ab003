// The friend runs in from the left, on an emptied stage. Whoever goes on shows the units and the backgrounds again.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class BattleUnit;

class TutorialInBattleAddFriendAction final : public ActionBase {
public:
    TutorialInBattleAddFriendAction(BattleContext& context, Callback completed)
        : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;

private:
    void start() override;

    BattleUnit* _friendUnit = nullptr; // while it runs
    double _startX = 0, _targetX = 0;
};
