// Closes a wave. Won: the party cheers, is healed if another wave follows, and the enemies go. Lost: the banner, and
// the question whether to go on.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class SkeletalAnimation;

class BattleResultAction final : public ActionBase {
public:
    enum class Then { NextWave, Clear, FightOn, GameOver };

    BattleResultAction(BattleContext& context, bool isWin, std::function<void(Then)> completed);
    void advanceTime(double passedTime) override;

private:
    enum class Step { Display, Banner, Asking, Complete };

    void display();
    void healBetweenWave();
    void removeEnemyUnits();
    void ask();

    const bool _isWin;
    Step _step = Step::Display;
    Then _then = Then::GameOver;
    std::shared_ptr<SkeletalAnimation> _missionResultAnimation;
};
