// The scenes between the blows, for the eye, and the friend's ways into the fight.
#include "client/battleSystem/action/scene/BattleIntervalAction.h"
#include "client/battleSystem/action/scene/BattleResultAction.h"
#include "client/battleSystem/action/scene/InBattleAddFriendAction.h"
#include "client/battleSystem/action/scene/InBattleChangeUnitStatusAction.h"
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/filesystem/GameSound.h"
#include "tests/support/Journey.h"
#include "tests/support/battleScreen.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <map>

using namespace battles;

namespace {

// Looks at battle scenes at both screen widths. Each test follows one battle in the order in which
// its actions come, so a picture asked for too late, after its action has passed, waits for the
// next action of the same type.
class BattleScenes : public PicturedJourney {
protected:
    // So many frames into it.
    template <class Action> void pictureAt(const std::string& name, int frames) {
        // The wait is already met if the action is running, so two pictures of one action add up.
        // In the first test "wipe" is taken 8 frames after InitialAction is noticed, and "opening"
        // 22 frames later, at about 30.
        hand.until(isAt<Action>, name, 300);
        hand.frames(frames);
        pictureNow("battle-" + name);
    }
};
AT_BOTH_WIDTHS(BattleScenes);

TEST_P(BattleScenes, FromTheLoadingToTheClear) {
    goHome("kayoi");
    const auto quest = shownQuest(264, {{51, 50}, {52, 50}, {53, 50}}, {82, 50});
    // Ten times the attack carries the party through its waves to the boss. A place in the party
    // may be empty, hence the null test.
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
    // From here the battle plays itself and waits for no command. The steps below must therefore
    // keep the order of the fight: drops, win, next wave, boss, clear.
    hand.tap("autoBattleButton");
    pictureAt<InBattleCollectDropItemAction>("drops", 7);
    pictureAt<InBattleCollectDropItemAction>("gains", 12);
    pictureAt<BattleResultAction>("win", 15);
    // This is the interval after the first victory. The one pictured as "wave-start" has passed by
    // now, because BattleResultAction has been waited for in between.
    pictureAt<BattleIntervalAction>("next-wave", 6);
    hand.until([this] { return hand.shows("bossArrivalAnimation_F"); }, "the boss", 300);
    hand.frames(40);
    pictureNow("battle-boss");
    // The arrival must be over before InBattleAction is looked for. With 0 extra frames the
    // picture then shows the start of the boss wave.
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
    // The first answer turns down the offer after the defeat, and the second agrees to the
    // question that follows. ResultAction is reached only after both.
    tap("いいえ");
    tap("はい");
    pictureAt<ResultAction>("game-over", 62);
}

// To be looked at frame by frame: every third picture of a whole quest. QUEST=14 takes another.
TEST_P(BattleScenes, DISABLED_Film) {
    goHome("kayoi");
    // Without QUEST the number is 264. Text that is no number becomes 0 through atoi. The party
    // and the friend stay the same whichever quest is taken.
    const auto quest = shownQuest(std::getenv("QUEST") ? std::atoi(std::getenv("QUEST")) : 264,
                                  {{51, 50}, {52, 50}, {53, 50}}, {82, 50});
    for (const auto& unit : quest->units())
        if (unit) unit->attack *= 10;
    open(quest);
    hand.until(isAt<InitialAction>, "the opening");
    hand.tap("autoBattleButton");
    // A picture is taken before the frames move on, so shot 0 shows the opening and shot 7 comes
    // 21 frames later as film/quest-007. The loop ends at ResultAction, which is not pictured
    // itself.
    for (int shot = 0; !isAt<ResultAction>(); ++shot, hand.frames(3)) pictureNow(fmt::format("film/quest-{:03}", shot));
}

// Starts a battle and steers it by commands, for tests that check its state rather than its looks.
// begin stops at the opening, so untilCommand or the automatic battle must follow before a unit
// can act. attack needs a party unit that is waiting for its command, and leaves the battle at the
// next such moment.
class Scene : public Journey {
protected:
    // The result refers to the battle on the screen and is not a copy, so changes made through it
    // take effect in the running fight. Do not use it once that battle has gone.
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
        // The 0 stands for a plain blow, while 1 and 2 name a unit's skills. At least one enemy
        // must be alive, as front() of an empty list is undefined.
        give(hand, {0, BattleUnitUtil::getEnemySideSurviveUnits(battle).front()});
        untilCommand();
    }
};

TEST_F(Scene, TheFriendIsHeldBackAndLetIn) {
    const BattleContext& context = begin(shownQuest(94, {{23, 20}, {26, 20}, {29, 20}}, {31, 10}));
    // The icon is a switch. Touched once before the first command it holds the friend back, so a
    // whole attack later friendPosition is still 0. The second touch lets the friend in during the
    // next attack.
    hand.tap("friendIcon");
    untilCommand();
    attack(context.battle);
    EXPECT_EQ(context.battle.friendPosition, 0);
    hand.tap("friendIcon");
    attack(context.battle);
    // Three units fill places 1 to 3, so the friend gets place 4. This is an ASSERT because the
    // friend's unit is dereferenced right after it.
    ASSERT_EQ(context.battle.friendPosition, 4);
    const BattleUnit& joined = context.pictureOf(*BattleUnitUtil::getFriendUnit(context.battle));
    EXPECT_TRUE(joined.visible());
    // The x of a place is a distance to be taken off the centre, not a coordinate on the screen.
    EXPECT_EQ(joined.bodyCenterX(), context.center.x - UnitPosition::UNIT_POSITION_4.x);
}

TEST_F(Scene, TheFriendTakesAFallenUnitsPlaceAndIsHealedThere) {
    const auto quest = shownQuest(94, {{108, 30}, {26, 20}, {29, 20}, {23, 20}}, {51, 10});
    quest->position1UnitData->speed = 100'000; // the healer has every turn
    // With an attack of 1 the healer's own blows, needed to pass the turns, hardly hurt the
    // enemies.
    quest->position1UnitData->attack = 1;
    // The skill is copied before its target is changed, so that others who hold the same row keep
    // the old one.
    quest->position1UnitData->activeSkillData1 =
        std::make_shared<MActiveSkillModelData>(*quest->position1UnitData->activeSkillData1);
    quest->position1UnitData->activeSkillData1->target = TargetType::PLAYER;
    BattleContext& context = begin(quest);
    untilCommand();
    // Four units fill the party, so the friend has no place yet and friendPosition stays 0.
    ASSERT_EQ(context.battle.friendPosition, 0);
    UnitState& fallen = *BattleUnitUtil::getPlayerSideUnitFromPosition(context.battle, 2);
    fallen.setDamage(fallen.maxHitPoint());
    // At least one attack is made even if unit 1 has the turn already, since the friend steps in
    // while the battle goes on. More follow until unit 1 is asked again, because the healing skill
    // given below is its own.
    do attack(context.battle);
    while (context.battle.actor->position != 1);
    ASSERT_EQ(context.battle.friendPosition, 2);

    UnitState& joined = *BattleUnitUtil::getFriendUnit(context.battle);
    const SpriteWrapper& layer = context.container->getUnitsLayer(BattleUnit::UNITS);
    // The friend and the fallen unit share place 2. The friend's picture lies directly beneath the
    // other: if it is child 3, the fallen one is child 4.
    EXPECT_EQ(layer.childIndex(context.pictureOf(joined)) + 1, layer.childIndex(context.pictureOf(fallen)));
    // One hit point leaves room for the healing to show. Any rise above 1 ends the wait below.
    joined.setHitPoint(1);
    give(hand, {1, &joined});
    hand.until([&] { return joined.hitPoint() > 1; }, "the healing");
    // Both must be false. A healing aimed at place 2 must neither raise the fallen unit nor bring
    // its picture back.
    EXPECT_FALSE(fallen.isAlive() || context.pictureOf(fallen).visible());
}

TEST_F(Scene, DefendersOfAUnionUseTheirSkills) {
    const auto quest = unionAttack({{23, 30}}, {{101, 20}, {105, 20}});
    // A weak attack and many hit points keep the fight going until a defender gets to use a skill.
    quest->position1UnitData->attack = 1;
    quest->position1UnitData->hitPoint = 90'000;
    const BattleContext& context = begin(quest);
    hand.tap("autoBattleButton");
    // A reference to the pointer, so that each look during the wait sees whose turn it is then.
    // The pointer may be null between turns, which is why it is tested first.
    const UnitState* const& actor = context.battle.actor;
    hand.until([&] { return actor && !actor->isPlayerSide && !context.container->isBgLayerVisible(); },
               "the darkness of an enemy's skill", 120);
}

// A channel does not say what it plays. So only the sounds that are due next are loaded.
TEST_F(Scene, EachMomentHasItsSound) {
    const auto quest = shownQuest(14, {{51, 50}});
    quest->position1UnitData->attack = 100'000;
    BattleContext& context = begin(quest);
    // The quest holds the music as an id, while GameSound knows it by file name, so the id is
    // looked up in the rows first.
    const auto expectMusic = [](int id) { EXPECT_EQ(GameSound::currentBGMName(), rows().fileName(id)); };
    hand.frames(1);
    expectMusic(quest->questMasterData->bgm_id);

    // Keeps hold of the sounds, so that one taken out of the assets can be put back when its
    // moment comes.
    std::map<std::string, stage::SoundPtr> loaded;
    for (const std::string& name : context.assets->soundNames()) loaded[name] = context.assets->sound(name);
    // Leaves one sound besides the music, silences what still rings, and waits until something is
    // heard. That can then only be the named sound, and the moment is judged at the same frame.
    // Without the silencing, the end of the previous sound would meet the wait at once. A name
    // that was not loaded at the start makes at() throw.
    const auto expectNext = [&](const std::string& sound, const std::function<bool()>& moment) {
        for (const auto& [name, data] : loaded)
            if (!name.starts_with("bgm")) context.assets->removeSound(name);
        context.assets->addSound(sound, loaded.at(sound));
        GameSound::stopAllSEAndVoice();
        hand.until(
            [] { return GameSound::playingCount(GameSound::SE) + GameSound::playingCount(GameSound::VOICE) > 0; },
            sound, 120);
        EXPECT_TRUE(moment()) << sound;
    };
    expectNext("questSE_14", isAt<BattleIntervalAction>);
    expectNext("questSE_6", [this] { return awaitsCommand(hand); });

    UnitState& hero = *context.battle.actor;
    // The enemies must outlive the turns with the five abnormal states, and with an attack of 1
    // they do the hero little harm.
    for (const auto& enemy : BattleUnitUtil::getEnemySideUnits(context.battle))
        enemy->questUnitData.hitPoint = enemy->questUnitData.maxHitPoint = 100'000'000, enemy->questUnitData.attack = 1;
    hand.tap("autoBattleButton");
    // The states are consecutive numbers from POISON on, and the sounds are listed in that order:
    // POISON itself gives questSE_4, the next state questSE_2, the one after it questSE_1. A
    // change in the order of the states must be followed here.
    int state = AbnormalStatusType::POISON;
    for (const char* const sound : {"questSE_4", "questSE_2", "questSE_1", "questSE_3", "questSE_5"}) {
        hero.setAbnormalState({.skillType = state++, .duration = 3});
        expectNext(sound, [&] { return isAt<InBattleChangeUnitStatusAction>() && context.battle.actor == &hero; });
    }

    // Now the next blow is to kill, so that death, drops and the boss follow one another.
    for (const auto& enemy : BattleUnitUtil::getEnemySideUnits(context.battle)) enemy->setHitPoint(1);
    expectNext("questSE_12", [&] { return !BattleUnitUtil::getDeadUnits(context.battle, -1).empty(); });
    for (const char* const sound : {"questSE_9", "questSE_10"}) expectNext(sound, isAt<InBattleCollectDropItemAction>);
    expectNext("questSE_11", [this] { return hand.shows("bossArrivalAnimation_F"); });
    expectMusic(quest->questMasterData->boss_bgm_id);
    expectNext(hero.questUnitData.masterUnitData.mst_unit_file_id + "_9", isAt<ResultAction>);
    PageController::openAlone("MyPage"); // before the banner's end would tell the server
}

// A few skills; all of them with SOAK=1. The party's is given by touch, the enemy chooses its own.
TEST_F(Scene, ASkillOfEitherSideLeavesThePageAsItWas) {
    goHome("kayoi");
    for (const auto& row : sample::masterRows<MActiveSkillModelData>()) {
        const int id = row.mst_active_skill_id;
        // Without SOAK three skills are tried, each in a battle of its own.
        if (!std::getenv("SOAK") && id != 3 && id != 12 && id != 25) continue;
        SCOPED_TRACE(id);
        const Caster caster = casterOf(id);
        // The same caster stands at place 1 on both sides, so one battle shows the skill used by
        // the party and by the enemy.
        const auto quest = shownQuest(14, {{caster.unit, 20}, {22, 20}, {44, 20}});
        place(*quest->battleDataList[0], unitsAt({{caster.unit, 20}, {91, 20}, {44, 20}}));
        quest->position1UnitData->speed = 100'000;
        open(quest);
        // From the second skill on, the battle of the one before may still be on the screen and
        // waiting for a command. Comparing the quest keeps the test from taking it for the new
        // one.
        hand.until([&] { return onScreen() && onScreen()->battle.quest == quest && awaitsCommand(hand); }, "a command");
        BattleContext& context = *onScreen();
        Battle& battle = context.battle;
        battle.enemySkillRate = 100;
        for (const auto& unit : battle.units) {
            // Nobody should die of a skill, and at 100,000 of 900,000 hit points a healing has
            // room to work.
            unit->questUnitData.maxHitPoint = unit->questUnitData.userUnitData.hp = 900'000;
            unit->setHitPoint(100'000);
            // A revival needs somebody to revive, so unit 3 of each side loses exactly the 100,000
            // hit points it was just given.
            if (unit->position == 3 && row.skill_type == ActiveSkillType::REVIVE) unit->setDamage(100'000);
        }
        UnitState &ours = *battle.actor, &theirs = *BattleUnitUtil::getEnemySideUnitFromPosition(battle, 1);
        // First waits for the darkness of the user's skill, then for the turn to pass on. After
        // that, layers and time must be back to normal and the skill must be cooling down.
        // Visibility and leftover effects are checked only at the next command, when the last
        // animations are over.
        const auto expectRest = [&](const UnitState& user) {
            hand.until([&] { return battle.actor == &user && !context.container->isBgLayerVisible(); },
                       fmt::format("skill {} of the {}", id, user.isPlayerSide ? "party" : "enemy"));
            hand.until([&] { return battle.actor != &user; }, "its end");
            for (const stage::DisplayObject* layer : std::initializer_list<stage::DisplayObject*>{
                     &context.container->getUnitsLayer(), &context.container->getEffectLayer()})
                EXPECT_TRUE(layer->x() == 0 && layer->y() == 0 && layer->scaleX() == 1);
            EXPECT_EQ(context.time->timeScale(), 1);
            EXPECT_TRUE(context.container->isBgLayerVisible());
            EXPECT_GT(user.activeSkillCoolTime(caster.skill), 0);
            for (const auto& unit : battle.units) unit->releaseAbnormalState(); // nobody is to miss a turn
            untilCommand();
            for (const auto& unit : battle.units) EXPECT_EQ(context.pictureOf(*unit).visible(), unit->isAlive());
            EXPECT_EQ(context.container->getEffectLayer().numChildren(), 0U);
        };
        for (const auto& unit : battle.units) unit->coolTime = 0;
        rest();
        // Aims at the first unit the skill can reach. at() throws if there is none, which fails
        // the test by name of the skill.
        give(hand, {caster.skill, reachOf(battle, ours, caster.skill).at(0).unit});
        expectRest(ours);

        // Only the enemy caster gets 1, the others 0, before the plain blow that ends our turn.
        // expectRest then waits for that enemy as the actor.
        for (const auto& unit : battle.units) unit->coolTime = unit.get() == &theirs ? 1 : 0;
        theirs.activeSkillCoolTime(caster.skill) = 0;
        // 3 minus the skill is the other one: 2 for skill 1, and 1 for skill 2. The enemy picks
        // for itself, so the skill in question is made ready and the other is held back.
        theirs.activeSkillCoolTime(3 - caster.skill) = 9;
        give(hand, {0, &theirs});
        expectRest(theirs);
    }
}

// Whatever the rows say, the wave comes.
TEST_F(Scene, OddRowsStopNoBattle) {
    const auto quest = shownQuest(14, {{51, 50}});
    quest->questBGMasterData->units_at_on = 9;
    // The quest row is copied before it gets its odd boss, so that the shared row stays as it was.
    quest->questMasterData = std::make_shared<MQuestModelData>(*quest->questMasterData);
    quest->questMasterData->boss_unit_id = 120;
    (void)begin(quest);
    hand.tap("autoBattleButton");
    hand.until(isAt<ResultAction>, "the clear", 300);
    hand.untilIdle();
    // The trouble is reported with the quest it belongs to, though the battle has run on to its
    // clear.
    EXPECT_THAT(forgetErrors(), testing::HasSubstr("questType:1, quest_id:14"));
}

TEST_F(Scene, ASpentQuestIsNotFoughtAgain) {
    (void)begin(shownQuest(14, {{51, 50}}));
    // Another page is laid over the battle and closed again. What comes back is MyPage, not the
    // fight.
    PageController::addPage("PresentBoxPage");
    rest();
    PageController::closePage();
    rest();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
}

} // namespace
