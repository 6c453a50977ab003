// Fights one wave, turn by turn, until a side has fallen. It holds the action that runs within the turn.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/rules/Battle.h"

class InBattleAction final : public ActionBase {
public:
    InBattleAction(BattleContext& context, std::function<void(bool isWin)> completed);
    void advanceTime(double passedTime) override;
    void dispose() override;

    [[nodiscard]] const ActionPtr& currentBattleAction() const { return _currentBattleAction; } // none between turns

private:
    [[nodiscard]] bool isAtRest() const;
    void goOn();
    void bringFriend();
    void beginTurn();
    void decide(UnitState& unit);
    void askPlayer(UnitState& unit);
    void act(UnitState& unit, Command command);
    void actAutomatically(UnitState& unit);
    void closeTurn(UnitState& unit);
    void collectDrops();
    void report(bool isWin);

    ActionPtr _currentBattleAction;
    bool _isInTurn = false, _isWin = false;
};
