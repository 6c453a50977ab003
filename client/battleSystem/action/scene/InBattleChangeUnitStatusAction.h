// What a turn begins with: the unit's skills have rested, and its ailment acts.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class InBattleChangeUnitStatusAction final : public ActionBase {
public:
    InBattleChangeUnitStatusAction(BattleContext& context, UnitState& unit, Callback completed)
        : ActionBase(context, std::move(completed)), _unit(unit) {}
    void advanceTime(double passedTime) override;

private:
    UnitState& _unit;
    bool _hasActed = false;
};
