// From the first start to the home page, also for those who stop on the way.
#include "client/base/ApplicationController.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "stage/data/files.h"
#include "stage/loop/Timers.h"
#include "stage/loop/Tweens.h"
#include "stage/render/Sheet.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/sound/Sound.h"
#include "tests/journeys/tutorial/FirstDay.h"

#include <random>
#include <set>

using testing::ElementsAre;

namespace {

// Plays the tutorial from the first start to the home page, whole or broken off, and checks that
// client and server end with the same rows whatever the way. The tables of choices and groups hold
// the expected units for each companion and each step, and the parameterized tests walk through
// them. The other tests kill the application, during the download or at random moments, and start
// it again by way of the title. One test compares what is alive after the tutorial with the same
// home page after a plain start.
struct Choice {
    // Null keeps the companion who stands in the middle at first.
    const char* arrow;
    std::vector<int> units; // the companion first
};
class WholeWay : public FirstDay, public testing::WithParamInterface<Choice> {};
// The companion decides which two of 121, 123 and 125 come along: 21 goes without 121, 24 without
// 123 and 27 without 125. The lists are in ascending order because ownedUnits() sorts.
INSTANTIATE_TEST_SUITE_P(Companion, WholeWay,
                         testing::Values(Choice{nullptr, {21, 44, 123, 125}}, Choice{"left-arrow", {24, 44, 121, 125}},
                                         Choice{"right-arrow", {27, 44, 121, 123}}),
                         [](const auto& it) { return std::to_string(it.param.units[0]); });

TEST_P(WholeWay, LeavesThePlayerWithWhatWasShown) {
    // Sets, because a step may be reported more than once and only its occurrence matters; they
    // also put the steps in order for the comparison.
    std::set<int> steps;
    std::set<std::string> endpoints;
    signUp();
    world.intercept([&](const std::string& endpoint, const sample::Fields& fields) {
        endpoints.insert(endpoint);
        if (fields.has("tutorial_id")) steps.insert(fields.integer("tutorial_id"));
        return sample::Trouble();
    });
    playUntilShown("take-along");
    if (GetParam().arrow) tap(GetParam().arrow);
    newcomer.playUntilPage("TutorialProloguePage2");
    // The back key stays off during the tutorial and must work again on the home page, which is
    // checked at the end.
    EXPECT_FALSE(ApplicationController::deviceBackKeyEnabled());
    playToTheEnd();
    // The callback writes to the two local sets. It is removed before they are read, and before
    // they go out of scope.
    world.intercept(nullptr);

    EXPECT_THAT(steps, ElementsAre(4, 5, 6, 7, 8, 9, 10, 11, 13, 14, 15, 18, 19, 20, 21, 22, 23, 24, 25, 26, 28, 31, 32,
                                   33, 34, 35, 36, 37, 38, 39, 40, 41, 42, 43));
    // Exactly these three endpoints may be asked after signing up. A further request would show up
    // here by its name.
    EXPECT_THAT(endpoints, ElementsAre("chg_tutorial_data", "chg_tutorial_status", "get_app_data"));
    EXPECT_EQ(ownedUnits(), GetParam().units);
    EXPECT_THAT(party(), ElementsAre(GetParam().units[0], 44));
    EXPECT_EQ(TUserUnitModel::findone({{"mst_unit_id", GetParam().units[0]}})->level, 3);
    EXPECT_EQ(TUserMissionNoteModel::find({{"received", 0}}).size(), 2U);
    // The client lays its canned rows by itself, so they have to agree with what the server has
    // given for the same choice.
    expectSameAsServer();

    tap("OK");
    tap("閉じる");
    rest();
    expectNoGuidance();
    EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 0U);
    EXPECT_TRUE(ApplicationController::deviceBackKeyEnabled());
    tap("footerCommon_icon_unit");
    waitForPage("UnitMenuPage");
}

// Against the same home page after a new start.
TEST_F(FirstDay, NothingOfItLivesOnButTheCursors) {
    // Counts what is living, after the dialog is closed and everything has had time to leave. Both
    // home pages are measured by this same function, so that they are in the same state.
    const auto alive = [&] {
        tap("閉じる");
        rest();
        rest();
        return std::tuple(stage::Sheet::living(), stage::Sound::living(), stage.skeletalClock().size(),
                          stage.timers().size(), stage.tweens().size());
    };
    signUp();
    playToTheEnd();
    tap("OK");
    const auto afterwards = alive();
    killAndStartAgain();
    goHome();
    // What is kept for the whole run once it was used.
    (void)TutorialCommonImage::instance();
    (void)NavigatorUnit::instance();
    // The tutorial has filled these shared stores, while the new start has not. They are filled
    // here too, or the second count would be lower for a reason that is no leak. The thumbnails
    // themselves are dropped at once.
    for (const int unit : {21, 44, 81, 123, 125, 129}) {
        (void)UnitThumbnailAssetManager::instance().createThumbnail(unit);
        rest();
    }
    EXPECT_EQ(afterwards, alive());
}

// Steps that lead to the same page when the player comes back, with what is expected there for
// attribute 3. The page named last is the one reached by playing on from the last of the steps.
struct Group {
    std::vector<int> steps;
    const char *page, *next;
    std::vector<int> units, party;
    int level, gold; // 0: no matter
};
// The rows show how the canned data grows: nothing before step 9, then a party of one with two
// materials 129, which are gone from step 25 on, and the second party member from step 32 on.
const Group GROUPS[] = {
    {{2, 3}, "TutorialTopProloguePage", "TutorialCharaSelectPage", {}, {}, 0, 0},
    {{4, 5, 7, 8}, "TutorialCharaSelectPage", "TutorialBattle1Page", {}, {}, 0, 0},
    {{9, 10, 11, 13, 14, 15},
     "TutorialBattle1Page",
     "TutorialUnitStrengthenPage_1",
     {24, 44, 121, 125, 129, 129},
     {24},
     1,
     0},
    {{18, 19, 20, 21, 22, 23, 24},
     "TutorialUnitStrengthenPage_1",
     "TutorialDeckEditPage_1",
     {24, 44, 121, 125, 129, 129},
     {24},
     1,
     3200},
    {{25, 26, 28, 31}, "TutorialDeckEditPage_1", "TutorialFieldPage", {24, 44, 121, 125}, {24}, 3, 3200},
    {{32, 34, 35, 36, 37, 38, 39, 40},
     "TutorialFieldPage",
     "TutorialProloguePage1",
     {24, 44, 121, 125},
     {24, 44},
     3,
     3200},
    {{41}, "TutorialProloguePage1", "TutorialProloguePage2", {24, 44, 121, 125}, {24, 44}, 3, 0},
    {{42, 50}, "TutorialProloguePage2", "MyPage", {24, 44, 121, 125}, {24, 44}, 3, 0},
};
class Resumed : public FirstDay, public testing::WithParamInterface<Group> {};
// The page gives the test its name, so no two groups may begin on the same page.
INSTANTIATE_TEST_SUITE_P(At, Resumed, testing::ValuesIn(GROUPS), [](const auto& it) { return it.param.page; });

TEST_P(Resumed, TheGroupBeginsAgain) {
    const Group& group = GetParam();
    signUp();
    for (const int step : group.steps) {
        SCOPED_TRACE(step);
        resumeAt(step, 3);
        EXPECT_EQ(page(), group.page);
        EXPECT_EQ(ownedUnits(), group.units);
        EXPECT_EQ(party(), group.party);
        // The level is compared in every group. Before the battle there is no such unit, and the
        // default row with level 0 stands in for it; a gold of 0, in contrast, skips the next
        // check.
        EXPECT_EQ(TUserUnitModel::findone({{"user_unit_id", 24}}).value_or(TUserUnitModelData()).level, group.level);
        EXPECT_TRUE(group.gold == 0 || TUserStatusModel::findone()->gold == group.gold);
        EXPECT_FALSE(ApplicationController::deviceBackKeyEnabled());
        rest();
    }
    // Only the last step of the group is played on from; the others are checked for where they
    // begin.
    newcomer.playUntil([&] { return page() == group.next; }, group.next);
}

TEST_F(FirstDay, WhoIsKilledInTheDownloadGetsTheRest) {
    const auto isFetched = [this](const std::string& file) {
        return stage::files::exists(folder.path + "/cache/contents/" + file);
    };
    for (const std::string file : {"first", "second"}) world.addPack(file + ".zip", sample::zip({{file, {1, 2, 3}}}));
    // The break leaves one pack fetched and one missing, so the second life can show that the
    // download goes on with the rest.
    world.next("second.zip", {.line = sample::Trouble::Line::Cut});
    start();
    // The same touches as in signUp(), which cannot be used here because it waits for the
    // prologue.
    for (const char* const words : {TITLE, "同意する", "はじめてプレイする", "お任せ", "OK"}) tap(words);
    waitFor("ダウンロード失敗");
    ASSERT_EQ(TutorialProgress::row().current_scene_no, 2);
    ASSERT_TRUE(isFetched("first") && !isFetched("second"));

    killAndStartAgain();
    tap(TITLE);
    waitForPage("TutorialDownloadPage");
    EXPECT_FALSE(ApplicationController::deviceBackKeyEnabled());
    waitForPage(PROLOGUE);
    EXPECT_TRUE(isFetched("second"));
    EXPECT_EQ(TutorialProgress::row().current_scene_no, 3);
    // The prologue has taken the place of the download page and does not lie on top of it.
    EXPECT_EQ(PageController::getStack().size(), 1U);
    forgetErrors();
}

TEST_F(FirstDay, WhoHasLostTheCompanionChoosesAgain) {
    signUp();
    // Step 26 normally expects a companion. With attribute 0 there is none, so the player has to
    // hear the story from before the choice again.
    resumeAt(26, 0);
    waitFor("鐘楼が燃えているんです！");
}

// Each life is a little longer than the one before, until a group fits into it.
TEST_F(FirstDay, WhoIsKilledAtAnyMomentComesHome) {
    // A fixed seed, so that a failure comes at the same moments in the next run.
    std::mt19937 random(1);
    signUp();
    for (unsigned longest = 600;; longest += 300) {
        // The first life lasts at most 599 looks, the second at most 899, and so on. The growing
        // limit makes sure that the loop ends, since progress is kept only from group to group.
        unsigned frames = static_cast<unsigned>(random() % longest);
        newcomer.playUntil([&] { return frames-- == 0 || !newcomer.isInTutorial(); }, "the next stop");
        // Must be asked before the kill, because afterwards the player stands at the title.
        const bool hasFinished = !newcomer.isInTutorial();
        killAndStartAgain();
        tap(TITLE);
        if (hasFinished) break;
        hand.until([&] { return newcomer.isInTutorial(); }, "the tutorial");
    }
    passBonuses();
    tap("OK");
    waitFor("閉じる");
    EXPECT_THAT(ownedUnits(), ElementsAre(21, 44, 123, 125));
    killAndStartAgain();
    goHome();
    rest();
    // The welcome belongs to the first arrival only and must not return with the next start.
    EXPECT_FALSE(hand.shows(WELCOME));
}

} // namespace
