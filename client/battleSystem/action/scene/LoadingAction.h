// Loads all that the battle will need, then sets the stage: backgrounds, the party out of sight, the HUD.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class LoadingAction final : public ActionBase {
public:
    LoadingAction(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;

private:
    enum class Step { NextBatch, Loading, Background, DrawAhead, PlayerUnits, UIMenu, Complete };

    void loadNextBatch();
    void setBackground();
    void drawAhead(); // one background a frame
    void setPlayerUnits();
    void setUIMenu();

    Step _step = Step::NextBatch;
    std::size_t _batch = 0;
};
