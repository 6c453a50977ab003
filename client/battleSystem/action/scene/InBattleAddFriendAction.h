// Brings the friend in: under a caption it appears at the first free place.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/components/FriendTelopAnimation.h"

class BattleUnit;

class InBattleAddFriendAction final : public ActionBase {
public:
    InBattleAddFriendAction(BattleContext& context, Callback completed)
        : ActionBase(context, std::move(completed)), _friendTelopAnimation(context) {}
    void advanceTime(double passedTime) override;

    // Joins the battle, and stands hidden at its place and depth.
    static BattleUnit& createFriendUnit(BattleContext& context);

private:
    enum class Step { Create, Call, Showing, LeaderSkills };

    void start() override { _friendTelopAnimation.startAnimation(); }
    void call();

    Step _step = Step::Create;
    FriendTelopAnimation _friendTelopAnimation;
    BattleUnit* _friendUnit = nullptr;
    std::shared_ptr<SkeletalAnimation> _friendShowAnimation;
};
