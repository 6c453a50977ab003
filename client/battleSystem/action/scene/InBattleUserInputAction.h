// The player's choice of a command and its target, for the unit whose turn it is.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/rules/Battle.h"

class InBattleUserInputAction final : public ActionBase {
public:
    // What was touched; the battle has not been told yet. None: the automatic battle takes over.
    using Chosen = std::function<void(std::optional<Command> command)>;

    InBattleUserInputAction(BattleContext& context, UnitState& unit, Chosen chosen);
    void advanceTime(double passedTime) override;
};
