// Starts a wave: the party marches on, a boss is announced, the enemies come in from the right.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class BattleIntervalAction final : public ActionBase {
public:
    BattleIntervalAction(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;
    void dispose() override;

private:
    enum class Step { Announce, BossArrival, EnemyUnits, Gauges, Moving, LeaderSkills, Waiting };

    void start() override;
    void enter(Step step);
    void announce();
    void setEnemyUnits();
    void move();

    Step _step = Step::Announce;
    ActionPtr _bossArrival;
    double _progress = 0; // of the march, at the last frame
};
