// Shows over the units' heads who has the next five turns, and completes at once. The wave's loop takes the icons away.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class InBattleShowUnitTurnAction final : public ActionBase {
public:
    InBattleShowUnitTurnAction(BattleContext& context, Callback completed)
        : ActionBase(context, std::move(completed)) {}

private:
    void start() override;
};
