// Announces the boss of the wave that comes: alone on a black stage, between two banners, to its own music.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class SkeletalAnimation;
struct QuestUnitData;

class BossArrivalAction final : public ActionBase {
public:
    BossArrivalAction(BattleContext& context, Callback completed) : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;

private:
    void start() override;
    [[nodiscard]] const QuestUnitData* findBoss() const; // none in a wave without enemies
    void showBossUnit(const QuestUnitData& boss);

    std::shared_ptr<SkeletalAnimation> _front;
};
