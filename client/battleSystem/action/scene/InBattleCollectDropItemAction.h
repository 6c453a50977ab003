// The wave is won: what the enemies have dropped flies to the counters and bursts there.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class DropItemPanel;
class SkeletalAnimation;
struct QuestParty;

class InBattleCollectDropItemAction final : public ActionBase {
public:
    InBattleCollectDropItemAction(BattleContext& context, Callback completed)
        : ActionBase(context, std::move(completed)) {}
    void advanceTime(double passedTime) override;

    static void count(DropItemPanel& panel, const QuestParty& enemies); // all that they carry

private:
    struct Flight {
        std::shared_ptr<SkeletalAnimation> drop;
        stage::Point from, to;
    };

    void start() override;
    void fly();
    void arrive();

    std::vector<Flight> _flights;                                       // until they arrive
    std::vector<std::shared_ptr<SkeletalAnimation>> _itemGainAnimation; // from then on
};
