// For longer: EVERY_TALK=1 BATTLE_SEEDS=10 ./test journeys.lessons
#include "client/battleSystem/action/scene/BattleResultAction.h"
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"
#include "client/battleSystem/components/TargetMarkAnimation.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/database/model/player.h"
#include "client/filesystem/GameSound.h"
#include "client/server/data/UserStatusData.h"
#include "client/tutorial/battle/TutorialBattleIntervalAction.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "tests/journeys/lessons/Lessons.h"
#include "tests/support/RandomPlayer.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace {

using testing::ElementsAre;
using Texts = std::vector<std::string>;

// A talk reports its step with every row; what is awaited must come once.
Texts talksOnce(Texts heard) {
    // Only neighbours are merged: 8, 8, 9, 18, 18 becomes 8, 9, 18, 18. The awaited steps 18 and
    // 41 are left as they came, so a second report of either makes the comparison with the
    // expected list fail.
    const auto isSameTalk = [](const std::string& a, const std::string& b) { return a == b && a != "18" && a != "41"; };
    heard.erase(std::unique(heard.begin(), heard.end(), isSameTalk), heard.end());
    return heard;
}

std::optional<stage::Rect> boundsOf(std::string_view name,
                                    const stage::DisplayObject& within = *MainGpuSprite::instance()) {
    // A hidden container ends the search below it, so a child that is itself visible but stands in
    // a hidden parent is not found. Otherwise the first match in depth-first order wins, measured
    // in the coordinates of the main sprite.
    if (!within.visible()) return std::nullopt;
    if (within.name() == name) return within.bounds(MainGpuSprite::instance());
    if (const auto* const container = dynamic_cast<const stage::Container*>(&within)) {
        for (const auto& child : container->children())
            if (const auto box = boundsOf(name, *child)) return box;
    }
    return std::nullopt;
}

stage::Point middleOf(const stage::Rect& box) {
    return {box.x + box.width / 2, box.y + box.height / 2};
}

TEST_F(Lessons, EachCompanionLearnsAndWins) {
    for (const int attribute : {1, 2, 3}) {
        SCOPED_TRACE(attribute);
        begin(1, attribute);
        newcomer.playUntil([] { return battles::onScreen()->dropItemAnimations.size() == 3; }, "three souls");
        hand.until([] { return battle().actor == nullptr; }, "the end of the turn");
        EXPECT_TRUE(battles::isAt<InBattleCollectDropItemAction>()) << "though the last soul may still be falling";
        playUntilShown("winAnimation");
        const DropItemPanel& counters = battles::onScreen()->menu->dropItemPanel();
        // A soul may be of either kind, so only the sum is fixed.
        EXPECT_EQ(counters.itemNum(DropItemPanel::NORMAL_SOUL) + counters.itemNum(DropItemPanel::RARE_SOUL), 3);
        waitFor("クエスト報酬");
        hand.until([] { return GameSound::playingCount(GameSound::VOICE) == 1; }, "the guide's word on the result", 2);
        // With no dialog open the cast gives null, which counts as not yet.
        newcomer.playUntil([] { return dynamic_cast<UnitDetailDialog*>(DialogController::currentDialog().get()); },
                           "the new unit");
        playToTheEnd();
        // 18 is never merged by talksOnce(), so this list also shows that it was sent exactly
        // once.
        EXPECT_THAT(talksOnce(heard()), ElementsAre("8", "9", "10", "11", "13", "14", "15", "18"));
        EXPECT_EQ(TutorialProgress::row().current_scene_no, 18);
        EXPECT_EQ(UserStatusData::instance().rank(), 2);
        // A finished battle must leave nothing behind to be resumed.
        EXPECT_FALSE(TUserQuestResumeDataModel::load());
    }
}

TEST_F(Lessons, TheGiantFallsHoweverTheTalksAreRead) {
    enum { READING, SKIPPING, RESTING };
    for (const int way : {READING, SKIPPING, RESTING}) {
        SCOPED_TRACE(way);
        // The three ways double as the three attributes, 1 to 3, so each round also brings another
        // companion.
        begin(2, way + 1);
        if (way == RESTING) {
            playUntilStep(34);
            // Ten seconds at 30 frames a second without a touch. The talk must hold the battle
            // where it is, with the music silent and the first unit still unseen.
            hand.frames(300);
            EXPECT_TRUE(battles::isAt<TutorialBattleIntervalAction2>());
            EXPECT_FALSE(GameSound::isBGMPlaying());
            EXPECT_FALSE(battles::onScreen()->pictureOf(*battle().units.front()).visible());
        }
        // Serves as the condition of playUntil(), and so gets its chance again and again to tap
        // the skip button whenever one is visible. The newcomer does the rest of the playing.
        const auto play = [&] {
            if (const auto skip = boundsOf(ScenarioPlayer::SKIP_BUTTON_NAME); skip && way == SKIPPING)
                hand.tap(middleOf(*skip));
            return hand.shows("friendIcon");
        };
        newcomer.playUntil(play, "the friend's icon");
        EXPECT_EQ(GameSound::currentBGMName(), QuestRows::stored().fileName(130));
        // The friend is offered at the same point of the battle however the talks were read: the
        // first unit has 10 hit points left and the second has fallen.
        EXPECT_EQ(battle().units[0]->hitPoint(), 10);
        EXPECT_FALSE(battle().units[1]->isAlive());
        // Here play() is called for its tap on the skip button; its answer is thrown away, and the
        // count of pages decides.
        newcomer.playUntil([&] { return play(), pagesAfter > 0; }, "the prologue");
        // The full list of steps is asked only of talks that were not skipped. Step 41 must come
        // exactly once in every case.
        if (way != SKIPPING) {
            EXPECT_THAT(talksOnce(heard()), ElementsAre("34", "35", "36", "37", "38", "39", "40", "41"));
        }
        EXPECT_EQ(std::ranges::count(heard(), "41"), 1);
        EXPECT_EQ(TutorialProgress::row().current_scene_no, 41);
        rest();
        // The layer outlives the battle's page, so the next round would begin beneath what was
        // left there.
        MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH).removeChildren(); // the black-out
    }
}

class OnlyTheTouchAskedFor : public Lessons {
protected:
    // Taps a grid over the whole screen, leaving out the named controls, and compares the battle
    // before and after. Each control must be on screen, since value() throws for one that is not
    // found.
    void pressEverythingBut(const Texts& controls) {
        rest();
        // What a stray touch could change: the turn, the units, the talk, the cursor, the open
        // commands and the target mark. A missing cursor counts as the point 0, 0.
        const auto state = [&] {
            const auto tip = newcomer.pointedAt().value_or(stage::Point());
            return std::tuple(battle().turnCount, battle().units.size(), isTalking(), tip.x, tip.y,
                              hand.shows("command 0"), battles::onScreen()->targettingMark);
        };
        const auto before = state();
        std::vector<stage::Rect> spared;
        for (const std::string& name : controls) spared.push_back(boundsOf(name).value());
        // The grid starts at 10 and goes in steps of 36, so y takes the 18 values 10, 46 and so on
        // up to 622. A frame passes only after each column, so its taps arrive together.
        for (double x = 10; x < stage.width(); x += 36) {
            for (double y = 10; y < 640; y += 36) {
                if (std::ranges::none_of(spared, [&](const stage::Rect& box) { return box.contains({x, y}); }))
                    hand.tap(stage::Point{x, y});
            }
            hand.frames(1);
        }
        rest();
        EXPECT_TRUE(state() == before) << controls.front();
    }
    // Two taps within one frame and a third in the next. The first one must take the cursor away,
    // and the others must neither bring it back nor skip a lesson.
    void doubleTap(std::string_view control) {
        const stage::Point point = middleOf(boundsOf(control).value());
        hand.tap(point);
        hand.tap(point);
        hand.frames(1);
        hand.tap(point);
        EXPECT_FALSE(newcomer.pointedAt());
    }
};

TEST_F(OnlyTheTouchAskedFor, InTheFirstBattle) {
    begin(1);
    // The controls in the order in which the cursor asks for them. The last entry spares two,
    // because the skill's button also answers there; its front is the one the cursor wants.
    for (const Texts& controls :
         {Texts{"command 0"}, Texts{"mark enemy 3"}, Texts{"command 1"}, Texts{"mark enemy 3", "command 1"}}) {
        playUntilCursor();
        pressEverythingBut(controls);
        if (controls.size() == 2) { // the skill is explained once more
            // The detour through the explanation must lead back to the same cursor before the mark
            // itself is tapped.
            hand.tap("command 1");
            EXPECT_TRUE(isTalking());
            playUntilCursor();
        }
        doubleTap(controls.front());
        // A command is followed by a talk, while the choice of a target is not.
        EXPECT_EQ(isTalking(), controls.front().starts_with("command"));
    }
    playUntilStep(15);
    // Despite all the extra taps only the two taught attacks have been made, and they have felled
    // the last enemy.
    EXPECT_EQ(battle().turnCount, 2);
    EXPECT_FALSE(battle().units.back()->isAlive());
}

TEST_F(OnlyTheTouchAskedFor, InTheSecondBattle) {
    begin(2);
    playUntilCursor();
    pressEverythingBut({"friendIcon"});
    doubleTap("friendIcon");
    playUntilStep(38);
    // The friend has joined, at position 2, and makes the units four.
    EXPECT_EQ(battle().units.size(), 4U);
    EXPECT_EQ(battle().friendPosition, 2);
}

// In every frame from the loading on. Neither may stop the battle or close the new unit's details.
TEST_F(Lessons, TheBackKeyAndHidingDoNothing) {
    // Runs as the condition of playUntil(). The next page is checked for first, so that it is left
    // undisturbed, and a failure ends the run at once instead of being repeated frame after frame.
    const auto disturb = [this] {
        if (pagesAfter > 0) return true;
        const auto dialog = DialogController::currentDialog();
        // Taken before the back key, so that a dialog already opening or closing of itself is not
        // blamed on the key.
        const bool wasChanging = DialogController::isExecuting();
        goBack();
        stage.dispatch(stage::Deactivated{});
        stage.dispatch(stage::Activated{});
        EXPECT_EQ(DialogController::currentDialog(), dialog);
        EXPECT_EQ(DialogController::isExecuting(), wasChanging);
        // A time scale of 0 would mean that the battle had been stopped.
        EXPECT_NE(MainGpuSprite::instance()->timeScale(), 0);
        return HasFailure();
    };
    for (const int number : {1, 2}) {
        begin(number);
        newcomer.playUntil(disturb, "the next page");
    }
}

class Ears : public Lessons {
protected:
    // The frames in which a sound effect begins, counted from now.
    std::vector<int> effectsUntil(const std::function<bool()>& holds) {
        std::vector<int> frames;
        int frame = 0;
        const auto listen = [&] {
            if (GameSound::playingCount(GameSound::SE) > 0) frames.push_back(frame);
            GameSound::stopAllSEAndVoice();
            ++frame;
            return holds();
        };
        GameSound::stopAllSEAndVoice();
        newcomer.playUntil(listen, "the end of the listening");
        return frames;
    }
    // In the frame in which the next blow lands, on whomever.
    bool isTheHurtHeard() {
        // The sum over both sides, so that a blow on any unit changes it.
        const auto hitPoints = [] {
            int sum = 0;
            for (const auto& unit : battle().units) sum += unit->hitPoint();
            return sum;
        };
        // The sum to compare with is taken once, when the lambda is made. Until it changes every
        // voice is cut; in the frame of the blow the function returns before cutting, so a voice
        // heard afterwards began with the blow.
        const auto hasLanded = [&, before = hitPoints()] {
            if (hitPoints() != before) return true;
            GameSound::stopAllSEAndVoice();
            return false;
        };
        newcomer.playUntil(hasLanded, "a blow");
        return GameSound::playingCount(GameSound::VOICE) > 0;
    }
};

TEST_F(Ears, TheGiantComesWithItsSounds) {
    using testing::AllOf, testing::Ge, testing::Le;
    begin(2);
    playUntilShown("bossIn");
    EXPECT_EQ(GameSound::playingCount(GameSound::SE), 1U);
    const auto untilShown = [this](const char* name) {
        return effectsUntil([this, name] { return hand.shows(name); });
    };
    // At 30 frames a second 1.7 s are 51 frames, give or take one. The effect already playing at
    // "bossIn" is cut when the listening starts and is not in the list.
    EXPECT_THAT(untilShown("bossRoar"), ElementsAre(AllOf(Ge(50), Le(52)), testing::_))
        << "the impact 1.7 s later, and the roar";
    EXPECT_THAT(untilShown("storyHitEffect"), testing::SizeIs(1));
}

TEST_F(Ears, OnlyTheSecondResultCutsVoicesForItsMusic) {
    for (const int number : {1, 2}) {
        SCOPED_TRACE(number);
        begin(number);
        playUntilShown("クエスト報酬");
        int frames = 0;
        const auto talkOn = [&] {
            if (GameSound::isBGMPlaying()) return true;
            // A voice is started every fifth frame so that one is likely to be sounding when the
            // music sets in. The first battle lets it sound on, the second cuts it.
            if (++frames % 5 == 0)
                battles::onScreen()->sound->playUnitVoice(
                    battle().units[0]->questUnitData.masterUnitData.mst_unit_file_id,
                    BattleSoundUtil::VOICE_TYPE_ATTACK);
            return false;
        };
        hand.until(talkOn, "the result's music");
        // Eleven seconds, 330 frames, from the sight of the reward to the music.
        EXPECT_NEAR(frames, 11 * 30, 2);
        EXPECT_EQ(GameSound::currentBGMName(), "bgm_21_2");
        EXPECT_EQ(GameSound::playingCount(GameSound::VOICE) > 0, number == 1);
    }
}

TEST_F(Ears, AnOrdinaryQuestAfterwardsHasWhatTheLessonsLack) {
    for (const int number : {1, 2}) {
        begin(number);
        // Both steps lie in the middle of their battle, with blows still to come.
        playUntilStep(number == 1 ? 10 : 36);
        EXPECT_FALSE(isTheHurtHeard());
        newcomer.playUntil([this] { return battles::awaitsCommand(hand); }, "a command");
        EXPECT_FALSE(hand.shows("turn 1") || hand.shows("pauseButton"));
    }
    // Opened in the same run, so anything the lessons had switched off for good would be missing
    // here.
    const auto quest = battles::shownQuest(11, {{22, 8}});
    // Has to be set before the battle opens, so that its "x1.3" can be shown there.
    quest->position1UnitData->passiveSkillData = battles::rows().passiveSkill(1); // hunts beasts
    battles::open(quest);
    hand.until([this] { return battles::awaitsCommand(hand); }, "an ordinary quest");
    EXPECT_TRUE(hand.shows("turn 1"));
    EXPECT_TRUE(hand.shows("x1.3"));
    EXPECT_TRUE(isTheHurtHeard());
    tap("pauseButton");
    waitFor("PAUSE");
}

// What the guide tells of the marks and of the skill is true, whomever the player has taken along.
TEST_F(Lessons, TheFirstBattleTakesTheSameCourseForEachCompanion) {
    // Starts at 1 because the values are used as places on the enemy's side.
    enum { WEAK = 1, EVEN, STRONG }; // the enemies by their places
    for (const int attribute : {1, 2, 3}) {
        reachBattle(1, attribute);
        for (std::uint64_t seed = 1; seed <= 20; ++seed) {
            SCOPED_TRACE(testing::Message() << "attribute " << attribute << ", seed " << seed);
            // Played in memory, without a page: three companions with twenty seeds each, sixty
            // battles in all.
            SeededRandom random(seed);
            BattleWatcher nobody;
            Battle battle({TutorialData::setUpBattle1()}, BattleRules::TUTORIAL_1, random, nobody);
            startWave(battle);
            UnitState& companion = *battle.units.front();
            const auto enemy = [&](int place) { return BattleUnitUtil::getEnemySideUnitFromPosition(battle, place); };
            const auto matchUp = [&](int place) {
                return DamageCalculationUtil::matchUp(attribute, enemy(place)->attribute());
            };
            // The factor by which attributes meet: below 1 at the first place, exactly 1 at the
            // second, above 1 at the third.
            EXPECT_TRUE(matchUp(WEAK) < 1 && matchUp(EVEN) == 1 && matchUp(STRONG) > 1);

            // Gives the hit points the target really lost. Only the companion acts and ends its
            // turn, so no enemy strikes back between two calls.
            const auto strike = [&](int place, int command) {
                UnitState& target = *enemy(place);
                const int before = target.hitPoint();
                battles::act(battle, companion, playerCommand(battle, command, target));
                endTurn(battle, companion);
                return before - target.hitPoint();
            };
            // Exact for every seed, so chance has no part in these two blows. The skill does just
            // double, 214 against 107, and together they take 321. The later blows may vary, from
            // 200 to 249.
            EXPECT_EQ(strike(STRONG, 0), 107);
            EXPECT_EQ(strike(STRONG, 1), 214) << "the skill";
            for (const int place : {EVEN, WEAK})
                EXPECT_THAT(strike(place, 0), testing::AllOf(testing::Ge(200), testing::Le(249)));
        }
    }
}

// As the newcomer plays: the lessons, and then attacks on the first enemy that stands.
std::pair<stage::Bytes, double> endInMemory(int number, std::uint64_t seed) {
    // Repeats the newcomer's choices by the bare rules, from the same seed. The result is the
    // written quest together with the next random number, which agrees only if both runs have
    // drawn equally often.
    const auto quest = number == 1 ? TutorialData::setUpBattle1() : TutorialData::setUpBattle2();
    SeededRandom random(seed);
    BattleWatcher nobody;
    Battle battle({quest}, number == 1 ? BattleRules::TUTORIAL_1 : BattleRules::TUTORIAL_2, random, nobody);
    startWave(battle);
    while (!isWaveWon(battle)) {
        // The friend comes in before the next actor is chosen, and the entry takes a turn of its
        // own. Then the loop asks again whether the wave is won.
        if (number == 2 && battle.turnCount == 6) {
            UnitState& dragon = joinFriend(battle);
            battles::act(battle, dragon, entryCommand(battle));
            endTurn(battle, dragon);
            continue;
        }
        UnitState& unit = nextActor(battle);
        statusStep(battle, unit);
        const auto enemies = BattleUnitUtil::getEnemySideSurviveUnits(battle);
        const bool isLesson = number == 1 && battle.turnCount < 2;
        // A unit that is kept from acting still ends its turn, or the battle would not go on.
        if (AdditionalEffectUtil::judgeCanAction(unit)) {
            // Enemies choose for themselves. In the first battle the player's turns 0 and 1 use
            // the turn's number as the command, so the plain attack and then the skill go to the
            // last enemy. After that command 0 goes to the first one standing.
            battles::act(battle, unit,
                         !unit.isPlayerSide ? choose(battle, unit)
                         : isLesson         ? playerCommand(battle, battle.turnCount, *enemies.back())
                                            : playerCommand(battle, 0, *enemies.front()));
        }
        endTurn(battle, unit);
    }
    // The braces keep the order: the quest is written first, then one more number is drawn.
    return {writeQuest(*quest), random.real()};
}

TEST_F(Lessons, BothEndOnThePageAsInMemory) {
    for (const int number : {1, 2}) {
        const auto seed = static_cast<std::uint64_t>(40 + number);
        // begin() writes the same state once more, so the battle on the page starts from what the
        // one in memory started from.
        reachBattle(number, 2);
        const auto expected = endInMemory(number, seed);
        begin(number, 2, seed);
        // Stops at the win, before the result has been played through.
        newcomer.playUntil(battles::isAt<BattleResultAction>, "the win");
        EXPECT_TRUE(writeQuest(*battle().quest) == expected.first) << number;
        EXPECT_EQ(battle().random.real(), expected.second) << number;
    }
}

TEST_F(Lessons, ADefeatCostsNothingAndRepeatsNoLesson) {
    begin(1);
    // By step 15 the guided attacks are over, so a lesson seen later would be a repeated one.
    playUntilStep(15);
    // The reference is used again after the defeat: the same battle goes on with the same units.
    UnitState& companion = *battle().units.front();
    companion.setDamage(companion.hitPoint());
    playUntilShown("loseAnimation");
    hand.until([this] { return battles::awaitsCommand(hand); }, "the next command");
    EXPECT_EQ(companion.hitPoint(), companion.maxHitPoint());
    EXPECT_FALSE(newcomer.pointedAt());
    playToTheEnd();
    // Had the lessons begun anew, 8 would stand in the list a second time, after 15.
    EXPECT_THAT(talksOnce(heard()), ElementsAre("8", "9", "10", "11", "13", "14", "15", "18"));
}

// No talk's step is answered, and an awaited one only the second time.
class BadLessonLine : public Lessons {
    sample::Trouble troubleWith(const std::string& what) override {
        // The exchange stores the new step and yields the one before. After 15 the first 18 finds
        // 15 and is lost; the second finds 18 and is answered whole. A repeated 15 stays lost, as
        // it is not awaited.
        const bool isAgain = std::exchange(_last, what) == what && (what == "18" || what == "41");
        return {.line = isAgain ? sample::Trouble::Line::Whole : sample::Trouble::Line::Lost};
    }
    std::string _last;
};

TEST_F(BadLessonLine, OnlyAwaitedStepsNeedIt) {
    for (const int number : {1, 2}) {
        begin(number);
        playUntilShown("リトライ");
        EXPECT_THAT(heard(), testing::Contains(number == 1 ? "18" : "41"));
        // The server has heard the step, but its answer was lost, so the row stays one talk
        // behind. The steps before it were written without any answer.
        EXPECT_EQ(TutorialProgress::row().current_scene_no, number == 1 ? 15 : 40);
        EXPECT_EQ(pagesAfter, 0);
        tap("リトライ");
        playToTheEnd();
        rest();
        EXPECT_EQ(pagesAfter, 1);
    }
    forgetErrors();
}

TEST_F(Lessons, WhatFailsIsAskedForAgain) {
    const auto retry = [this] {
        playUntilShown("ダウンロード失敗");
        tap("リトライ");
        // Waits for the button to go, or the next call would take the old question for a new one.
        hand.until([this] { return !hand.shows("リトライ"); }, "the next try");
    };
    for (const char* const file : {"animation/tutorial/bossEffect.skel", "animation/tutorial/storyHitEffect.skel",
                                   "tutorial/voice/49.mp3"}) // the result does without its voice
        for (int time = 0; time < 2; ++time) world.next(file, {.status = 500});
    begin(2);
    world.setLineDead(true);
    // This try meets the same dead line and must lead to the question again.
    retry();
    playUntilShown("ダウンロード失敗");
    world.setLineDead(false);
    for (int question = 0; question < 3; ++question) retry(); // the line's, and the two effects'
    playToTheEnd();
    EXPECT_THAT(forgetErrors(), testing::Not(testing::HasSubstr("no figure")));
}

// The question takes the place of the details, which are built anew, and their talk with them.
TEST_F(Lessons, TheNewUnitIsIntroducedAfterARetry) {
    begin(1);
    // Asked for after begin(), which fills the table of talks; at(0) would throw on an empty one.
    const auto rows = MTutorialScenarioModel::find({{"target_id", 14}});
    for (int time = 0; time < 2; ++time)
        world.next("tutorial/voice/" + std::to_string(rows.at(0).voice_id) + ".mp3", {.status = 500});
    playUntilShown("リトライ");
    tap("リトライ");
    // The touch area belongs to a talk, so its return shows that the talk has been built again.
    waitFor(ScenarioPlayer::TOUCH_AREA_NAME);
    playToTheEnd();
    forgetErrors();
}

TEST_F(Lessons, WhatCannotBeHadIsLeftOut) {
    for (const int number : {1, 2}) {
        // In the first round begin() has not yet filled the table, so it may be empty; then voice
        // 1 is named instead.
        const auto rows = MTutorialScenarioModel::find({{"target_id", 14}}); // the new unit's talk
        for (const std::string& file :
             {std::string("animation/battle/cutin.skel"), std::string("animation/tutorial/bossEffect.skel"),
              std::string("animation/tutorial/storyHitEffect.skel"), std::string("tutorial/voice/49.mp3"),
              "tutorial/voice/" + (rows.empty() ? "1" : std::to_string(rows.at(0).voice_id)) + ".mp3"})
            world.next(file, {.status = 404});
        begin(number);
        playToTheEnd();
    }
    forgetErrors();
}

// Every talk is left once by a killed game, and once by the way of an error, in the same run.
TEST_F(Lessons, TheTitleLeadsBackFromEveryTalk) {
    // Plays to the step, leaves the game there, and comes back through the title. Waiting for step
    // 8 or 34 at the end brings the run to the battle's first talk again, from where the next call
    // can start.
    const auto leaveAt = [this](int step, bool isKilled) {
        SCOPED_TRACE(step);
        playUntilStep(step);
        if (isKilled) {
            killAndStartAgain();
        } else {
            PageController::reset();
            rest();
            EXPECT_EQ(shownOnLayer60(), 0);
        }
        tap("画面をタッチしてください");
        // Left at 8 the game returns to the choice of a companion, at 11 to the first battle, and
        // at 35 to the field.
        const char* const next = step == 8   ? "TutorialCharaSelectPage"
                                 : step < 18 ? "TutorialBattle1Page"
                                             : "TutorialFieldPage";
        hand.until([next] { return PageController::isCurrent(next); }, next); // no quest is offered on the way
        // Wherever it was left, the battle starts from its beginning and its first talk is heard
        // again.
        playUntilStep(step < 18 ? 8 : 34);
    };
    const bool isThorough = std::getenv("EVERY_TALK") != nullptr;
    begin(1);
    // With EVERY_TALK set, seven steps are left in two ways each, fourteen returns in this battle;
    // otherwise one step, twice.
    for (const int step : isThorough ? std::vector{8, 9, 10, 11, 13, 14, 15} : std::vector{11})
        for (const bool isKilled : {false, true}) leaveAt(step, isKilled);
    playUntilCursor();
    // None of the broken-off attempts has left a turn behind.
    EXPECT_EQ(battle().turnCount, 0);
    begin(2);
    for (const int step : isThorough ? std::vector{34, 35, 36, 37, 38, 39, 40} : std::vector{35})
        for (const bool isKilled : {false, true}) leaveAt(step, isKilled);
}

// That talk records no step, and the result has already raised the rank.
TEST_F(Lessons, KilledOverTheNewUnitNothingCountsTwice) {
    begin(1);
    newcomer.playUntil(
        [this] { return DialogController::currentDialog() && hand.shows(ScenarioPlayer::TOUCH_AREA_NAME); },
        "the talk over the details");
    killAndStartAgain();
    // playToTheEnd() waits for pagesAfter, which only the replaced pages raise.
    replacePagesAfter();
    tap("画面をタッチしてください");
    playUntilCursor();
    EXPECT_EQ(battle().turnCount, 0);
    playToTheEnd();
    // The battle is won twice, yet the rank is the same 2 as after a single win; gold and units
    // are held to one reward as well.
    EXPECT_EQ(UserStatusData::instance().rank(), 2);
    EXPECT_EQ(UserStatusData::instance().gold(), 3200);
    EXPECT_EQ(TUserUnitModel::find().size(), 6U);
}

// Without any sense: anywhere, at any moment, with frames of any length.
TEST_F(Lessons, BlindFingersGetThroughBoth) {
    const char* const seeds = std::getenv("BATTLE_SEEDS");
    // BATTLE_SEEDS=10 plays seeds 1 to 10, and without the variable only seed 1. A text that is no
    // number reads as 0, and then nothing is played.
    for (std::uint64_t seed = 1; seed <= (seeds ? std::strtoull(seeds, nullptr, 10) : 1); ++seed) {
        SeededRandom chance(seed);
        const auto somewhere = [&] { return stage::Point{chance.real() * stage.width(), chance.real() * 640}; };
        for (const int number : {2, 1}) {
            begin(number, chance.whole(1, 3), seed);
            for (int moves = 0; pagesAfter == 0; ++moves) {
                // A battle that gets stuck fails here, with its seed and the tree of what is on
                // screen, instead of running for ever.
                ASSERT_LT(moves, 20'000) << "seed " << seed << "\n" << hand.tree();
                for (int taps = chance.whole(0, 3); taps > 0; --taps) hand.tap(somewhere());
                // This finger stays down while the back key is pressed and the frames pass, so
                // presses also end on something other than what they began on.
                hand.press(somewhere());
                if (chance.chance(10)) goBack();
                // Most frames last a thirtieth of a second; now and then their length is drawn at
                // random instead.
                hand.frames(chance.whole(1, 3), chance.chance(5) ? chance.real() : 1.0 / 30);
                hand.lift();
                if (chance.chance(50)) hand.untilIdle();
            }
            rest();
            // Exactly one: taps during the change must not open the next page twice.
            EXPECT_EQ(pagesAfter, 1);
            MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH).removeChildren(); // the black-out
        }
    }
}

TEST_F(Lessons, NothingOutlivesThePage) {
    // Each pair is a battle and something seen in the course of it; the page is left at the moment
    // that appears.
    const std::pair<int, const char*> MOMENTS[] = {
        {1, "background"}, {1, "cursorTapBelow"}, {1, "属性が有利"},     {1, "result-board"}, {2, "grayBackground"},
        {2, "bossIn"},     {2, "bossRoar"},       {2, "storyHitEffect"}, {2, "friendIcon"},   {2, "bossOut"}};
    for (const auto& [number, sight] : MOMENTS) {
        SCOPED_TRACE(sight);
        begin(number);
        playUntilShown(sight);
        PageController::reset("MyPage"); // unlike the title, it sweeps nothing away
        // Five seconds, in which anything still waiting in the battle would have time to show
        // itself.
        hand.frames(150);
        rest();
        EXPECT_EQ(shownOnLayer60(), 0);
        EXPECT_FALSE(hand.shows(sight));
        // The scale belongs to the main sprite, which outlives the page, so a changed one would go
        // on affecting later pages.
        EXPECT_EQ(MainGpuSprite::instance()->timeScale(), 1);
    }
}

// From either battle through the rest of the tutorial.
TEST_F(RandomPlayer, InTheLessons) {
    // The round is raised between its two uses, so battle and attribute run 1 with 2, 2 with 3, 1
    // with 1, 2 with 2, 1 with 3, 2 with 1: six visits meet every pair.
    const auto visit = [round = 0]() mutable {
        const int number = round++ % 2 + 1;
        reachBattle(number, round % 3 + 1);
        PageController::openAlone(number == 1 ? TutorialBattle1Page::NAME : TutorialBattle2Page::NAME);
    };
    play({.account = "kayoi", .visit = visit, .moves = 100, .minutes = 1});
}

} // namespace
