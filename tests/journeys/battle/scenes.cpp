// The scenes between the blows, for the eye, and the friend's ways into the fight.
#include "client/battleSystem/action/scene/BattleIntervalAction.h"
#include "client/battleSystem/action/scene/BattleResultAction.h"
#include "client/battleSystem/action/scene/InBattleAddFriendAction.h"
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/constants.h"
#include "tests/support/Journey.h"
#include "tests/support/battleScreen.h"

#include <gmock/gmock.h>

using namespace battles;

namespace {

class BattleScenes : public PicturedJourney {
protected:
    // So many frames into it.
    template <class Action> void pictureAt(const std::string& name, int frames) {
        hand.until(isAt<Action>, name, 300);
        hand.frames(frames);
        pictureNow("battle-" + name);
    }
};
AT_BOTH_WIDTHS(BattleScenes);

TEST_P(BattleScenes, FromTheLoadingToTheClear) {
    goHome("kayoi");
    const auto quest = shownQuest(264, {{51, 50}, {52, 50}, {53, 50}}, {82, 50});
    for (const auto& unit : quest->units())
        if (unit) unit->attack *= 10;
    open(quest);
    hand.frames(20);
    pictureNow("battle-loading");
    pictureAt<InitialAction>("wipe", 8);
    pictureAt<InitialAction>("opening", 22);
    pictureAt<BattleIntervalAction>("wave-start", 9);
    pictureAt<InBattleAddFriendAction>("friend", 20);
    hand.until([this] { return awaitsCommand(hand); }, "a command");
    picture("battle-command");
    hand.tap("autoBattleButton");
    pictureAt<InBattleCollectDropItemAction>("drops", 7);
    pictureAt<InBattleCollectDropItemAction>("gains", 12);
    pictureAt<BattleResultAction>("win", 15);
    pictureAt<BattleIntervalAction>("next-wave", 6);
    hand.until([this] { return hand.shows("bossArrivalAnimation_F"); }, "the boss", 300);
    hand.frames(40);
    pictureNow("battle-boss");
    hand.until([this] { return !hand.shows("bossArrivalAnimation_F"); }, "its wave");
    pictureAt<InBattleAction>("boss-wave", 0);
    pictureAt<ResultAction>("clear", 30);
}

TEST_P(BattleScenes, FromADefeatToTheGameOver) {
    goHome("kayoi");
    open(shownQuest(134, {{21, 1}}));
    hand.until([] { return isAt<InitialAction>(); }, "the opening");
    hand.tap("autoBattleButton");
    pictureAt<BattleResultAction>("lose", 30);
    tap("いいえ");
    tap("はい");
    pictureAt<ResultAction>("game-over", 62);
}

class Scene : public Journey {
protected:
    BattleContext& begin(const std::shared_ptr<QuestData>& quest) {
        goHome("kayoi");
        open(quest);
        hand.until(isAt<InitialAction>, "the opening");
        return *onScreen();
    }
    void untilCommand() {
        hand.until([this] { return awaitsCommand(hand); }, "a command");
        rest();
    }
    void attack(const Battle& battle) {
        give(hand, {0, BattleUnitUtil::getEnemySideSurviveUnits(battle).front()});
        untilCommand();
    }
};

TEST_F(Scene, TheFriendIsHeldBackAndLetIn) {
    const BattleContext& context = begin(shownQuest(94, {{23, 20}, {26, 20}, {29, 20}}, {31, 10}));
    hand.tap("friendIcon");
    untilCommand();
    attack(context.battle);
    EXPECT_EQ(context.battle.friendPosition, 0);
    hand.tap("friendIcon");
    attack(context.battle);
    ASSERT_EQ(context.battle.friendPosition, 4);
    const BattleUnit& joined = context.pictureOf(*BattleUnitUtil::getFriendUnit(context.battle));
    EXPECT_TRUE(joined.visible());
    EXPECT_EQ(joined.bodyCenterX(), context.center.x - UnitPosition::UNIT_POSITION_4.x);
}

TEST_F(Scene, TheFriendTakesAFallenUnitsPlaceAndIsHealedThere) {
    const auto quest = shownQuest(94, {{108, 30}, {26, 20}, {29, 20}, {23, 20}}, {51, 10});
    quest->position1UnitData->speed = 100'000; // the healer has every turn
    quest->position1UnitData->attack = 1;
    quest->position1UnitData->activeSkillData1 =
        std::make_shared<MActiveSkillModelData>(*quest->position1UnitData->activeSkillData1);
    quest->position1UnitData->activeSkillData1->target = TargetType::PLAYER;
    BattleContext& context = begin(quest);
    untilCommand();
    ASSERT_EQ(context.battle.friendPosition, 0);
    UnitState& fallen = *BattleUnitUtil::getPlayerSideUnitFromPosition(context.battle, 2);
    fallen.setDamage(fallen.maxHitPoint());
    do attack(context.battle);
    while (context.battle.actor->position != 1);
    ASSERT_EQ(context.battle.friendPosition, 2);

    UnitState& joined = *BattleUnitUtil::getFriendUnit(context.battle);
    const SpriteWrapper& layer = context.container->getUnitsLayer(BattleUnit::UNITS);
    EXPECT_EQ(layer.childIndex(context.pictureOf(joined)) + 1, layer.childIndex(context.pictureOf(fallen)));
    joined.setHitPoint(1);
    give(hand, {1, &joined});
    hand.until([&] { return joined.hitPoint() > 1; }, "the healing");
    EXPECT_FALSE(fallen.isAlive() || context.pictureOf(fallen).visible());
}

// Whatever the rows say, the wave comes.
TEST_F(Scene, OddRowsStopNoBattle) {
    const auto quest = shownQuest(14, {{51, 50}});
    quest->questBGMasterData->units_at_on = 9;
    quest->questMasterData = std::make_shared<MQuestModelData>(*quest->questMasterData);
    quest->questMasterData->boss_unit_id = 120;
    (void)begin(quest);
    hand.tap("autoBattleButton");
    hand.until(isAt<ResultAction>, "the clear", 300);
    hand.untilIdle();
    EXPECT_THAT(forgetErrors(), testing::HasSubstr("questType:1, quest_id:14"));
}

TEST_F(Scene, ASpentQuestIsNotFoughtAgain) {
    (void)begin(shownQuest(14, {{51, 50}}));
    PageController::addPage("PresentBoxPage");
    rest();
    PageController::closePage();
    rest();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
}

} // namespace
