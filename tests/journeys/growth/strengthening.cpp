// From the choice of a base to the result.
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/UnitStrengthenResultPage.h"
#include "client/ui/page/growth/resultPanels.h"
#include "stage/render/Sheet.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/sound/Sound.h"
#include "tests/journeys/growth/Growth.h"

#include <cstdlib>

namespace {

using testing::ElementsAre;

// The constructor fixes both draws to fail before a test body runs, so the exact sums below come
// out the same at each run. A test that wants the great success fixes it again for itself.
class Strengthening : public Growth {
protected:
    Strengthening() {
        world.fix("great success", false);
        world.fix("skill", false);
    }

    // Waits for the start button and for rest before it reads the icons, so it also serves as a
    // plain wait for this page. An empty slot gives no id: a list of one means a base without
    // materials.
    std::vector<int> onPage() { // the base, then the slots
        waitFor("合成開始");
        rest();
        std::vector<int> ids;
        for (const UnitIcon* it : allIn<UnitIcon>(*PageController::currentPage()))
            ids.push_back(it->userUnitData().user_unit_id);
        return ids;
    }
    // Opens the result page straight from the given data, without a request, so a test can show
    // pairs of before and after that no fusion produced. It returns while the skip button is there
    // and the show still runs.
    void showResult(const UnitStrengthenResultPage::Parameter& result) {
        PageController::addPage<UnitStrengthenResultPage>(result);
        hand.until([] { return !PageController::isExecuting(); }, "the page");
        waitFor("スキップ");
        hand.frames(4); // into its fade
    }
    // Width of the bar's front picture in percent of its widest. The bar must be on the stage, as
    // the pointer is followed unchecked.
    static double levelBar() {
        const UnitLevelProgressBar& bar = *onStage<UnitLevelProgressBar>();
        return bar.normalRatioFrontImage->stretchedWidth() * 100 / bar.frontImageMaxWidth;
    }
};

// Follows one fusion through three places that must agree: the numbers foretold while choosing,
// the same on the page with the slots, and what the server has booked afterwards.
TEST_F(Strengthening, WhatIsShownComesOut) {
    comeHome("kayoi");
    const TUserUnitModelData before = ofKind(KYLE);
    const int gold = playerOnServer().status.gold;
    chooseBase(before.user_unit_id);
    // Must lead nowhere: the next step still finds the first slot on the same page.
    tap("合成開始"); // without materials
    tap("slot-1");
    for (const int id : {idsOf(HP_BELL)[0], idsOf(HP_BELL)[1], idsOf(PORON)[0], idsOf(PORON)[1], idsOf(HINOKO, 9)[0]})
        tapUnit(id);
    // Price, filled slots, experience and the step in level. The first, third and fourth come back
    // below as 13000 gold, 10700 experience and level 15.
    for (const char* number : {"13,000", "5/5", "10700", "14→15"}) EXPECT_TRUE(hand.shows(number)) << number;
    tap("OK");
    EXPECT_EQ(onPage().size(), 6U);
    for (const char* number : {"13,000", "10700", "ボーナス0%＋素材0%"}) EXPECT_TRUE(hand.shows(number)) << number;
    EXPECT_THAT(hand.tree(), testing::HasSubstr("+60"));

    // A double touch must not fuse twice, so just one request is let through for the two touches.
    allowOneRequest("exec_strengthen_unit");
    tapTwice("合成開始");
    disturbShow();
    waitFor("OK");
    const TUserUnitModelData after = unit(before.user_unit_id);
    EXPECT_EQ(std::tuple(after.exp - before.exp, after.level, after.bonus_hp), std::tuple(10700, 15, 60));
    EXPECT_EQ(playerOnServer().status.gold, gold - 13000);
    expectSameAsServer();
    back(); // does nothing here
    tap("OK");
    // The materials are used up, so the page comes back with the base alone and empty slots.
    EXPECT_THAT(onPage(), ElementsAre(before.user_unit_id));
    EXPECT_TRUE(hand.shows("Lv 15"));
}

// Walks the ways out of both choices. Leaving by a way back must keep the base and the slots as
// they were; only a confirmed choice may change them.
TEST_F(Strengthening, TheWaysBackAndAChangeOfBase) {
    comeHome("kayoi");
    const int kyle = ofKind(KYLE).user_unit_id, hinoko = idsOf(HINOKO)[0], poron = idsOf(PORON)[0],
              bell = idsOf(HP_BELL)[0];
    chooseBase(kyle);
    fillSlots({poron, hinoko, bell});
    tap(icon(poron));
    waitFor("3/5");
    tap("選択クリア");
    // The clearing was not confirmed with OK, so the three materials must still be in their slots,
    // in the same order.
    back();
    EXPECT_THAT(onPage(), ElementsAre(kyle, poron, hinoko, bell));
    tap(icon(kyle));
    waitFor("強化元選択");
    tapUnit(poron); // is never a base
    rest();
    EXPECT_FALSE(DialogController::currentDialog());
    tapUnit(hinoko);
    tap("戻る");
    tapUnit(hinoko);
    waitFor("これにする");
    // The first step back closes the dialog, the second leaves the choice of a base with nothing
    // changed.
    back();
    back();
    EXPECT_THAT(onPage(), ElementsAre(kyle, poron, hinoko, bell));
    tap("ベース変更");
    waitFor("強化元選択");
    tapUnit(hinoko);
    tap("これにする");
    // The new base was itself in the second slot. It must leave the slots, as a unit cannot be
    // fused into itself, and the others close up: poron, hinoko, bell becomes poron, bell.
    EXPECT_THAT(onPage(), ElementsAre(hinoko, poron, bell));
    back();
    tapUnit(kyle);
    tap("これにする");
    // This base was chosen from the list after leaving the page, not by changing it there, so the
    // slots start empty.
    EXPECT_THAT(onPage(), ElementsAre(kyle));
    back();
    back();
    EXPECT_TRUE(PageController::isCurrent("UnitMenuPage"));
}

// Each question is first refused, which must change nothing, and then accepted. The units are
// given before coming home, so the client loads them with the rest.
TEST_F(Strengthening, EachWarningIsAnsweredBothWays) {
    const int full = give("kayoi", 21, 30), precious = give("kayoi", RIKORO, 1);
    const int rich = give("kayoi", 1, 1, [](auto& it) { it.bonus_hp = 1; });
    const int bell = give("kayoi", HP_BELL, 1, [](auto& it) { it.bonus_hp = 9000; });
    comeHome("kayoi");
    open("強化合成");
    for (const char* answer : {"いいえ", "はい"}) {
        // In the second round this proves that the refusal has closed the dialog and left the list
        // usable.
        rest();
        EXPECT_FALSE(DialogController::currentDialog());
        tapUnit(full);
        tap("これにする");
        waitFor("Lvは最大です");
        tap(answer);
    }
    // Refuses once with the button and once with the way back, and checks that the material is
    // still in its slot. Then a double yes must fuse once, which takes the material out of the
    // client's table and leaves both sides equal.
    const auto warned = [&](int material, const std::string& warning) {
        fillSlots({material});
        tap("合成開始");
        waitFor(warning + "\n合成してよろしいですか？");
        tap("いいえ");
        tap("合成開始");
        back();
        EXPECT_EQ(onPage().back(), material);
        tap("合成開始");
        tapTwice("はい");
        waitFor("OK");
        EXPECT_FALSE(TUserUnitModel::findone({{"user_unit_id", material}}));
        expectSameAsServer();
    };
    // Two reasons at once must share one dialog, in this order, and ask only one question.
    warned(precious, "★3以上のユニットが選択されています。\nステータスはこれ以上UPしません。");
    chooseBase(rich);
    // The base has a bonus of 1 already and the material carries 9000.
    warned(bell, "ステータスのボーナス限界値を超えます。\n超えた分の値は切り捨てになります。");
}

// First lets the whole show play and notes where it ends. Then it opens the same result three
// times, skips at different moments, and expects that same end each time.
TEST_F(Strengthening, AGreatSuccessIsPlayedOutOrSkipped) {
    const int precious = give("kayoi", 54, 1);
    world.fix("great success", true);
    comeHome("kayoi");
    const TUserUnitModelData before = ofKind(KYLE);
    chooseBase(before.user_unit_id);
    fillSlots({precious});
    EXPECT_TRUE(hand.shows("ボーナス0%＋素材200%"));
    tap("合成開始");
    // The precious material brings up the warning, so the start needs this second answer.
    tap("はい");
    waitFor("Lv 16");
    waitFor("OK");
    const TUserUnitModelData after = unit(before.user_unit_id);
    EXPECT_EQ(std::pair(after.exp - before.exp, after.active_skill_1_level), std::pair(60000, 3));
    EXPECT_TRUE(hand.shows("フォーススキル２Lv.UP確率"));
    expectSameAsServer();
    const std::string lastLevel = "Lv " + std::to_string(after.level);
    const double end = levelBar();

    // At once, after the first step in level, and in the last level when the bar is past half of
    // its final width. The last needs both parts, since the bar may also be long in an earlier
    // level.
    const std::function<bool()> moments[] = {
        [] { return true; },
        [&] { return hand.shows("Lv 15"); },
        [&] { return hand.shows(lastLevel) && levelBar() > end / 2; },
    };
    for (const auto& moment : moments) {
        showResult({before, after, true});
        EXPECT_TRUE(hand.shows(std::to_string(after.hp) + "\n" + std::to_string(after.attack))) << "from the start";
        hand.until(moment, "the moment to skip");
        hand.tap("スキップ");
        // Looks once right after the skip and once after a rest: nothing left over from the show
        // may change the level, move the bar or bring back its words.
        for (int look = 0; look < 2; ++look, rest()) {
            EXPECT_TRUE(hand.shows("OK") && hand.shows(lastLevel));
            EXPECT_FALSE(hand.shows("LevelUP!!") || hand.shows("Skill 1UP!!"));
            EXPECT_EQ(levelBar(), end);
        }
    }
}

// Runs the skill part of the show with made-up results: a bonus without a new level, a rise to the
// highest level, and nothing to gain at all. In each case the OK button must come.
TEST_F(Strengthening, TheSkillBarAlwaysEnds) {
    comeHome("kayoi");
    // Both start equal, so only what is changed on the copy below can be shown as progress.
    TUserUnitModelData before = ofKind(RIKORO), after = before; // has only one skill
    after.skill_level_up_bonus_rate = 166;
    showResult({before, after});
    waitFor("BONUS +166％!!");
    waitFor("OK");

    after.active_skill_1_level = 3, after.skill_level_up_bonus_rate = 0;
    showResult({before, after});
    waitFor("OK");
    EXPECT_TRUE(hand.shows("フォーススキルLv.は最大です") && hand.shows("フォーススキル１Lv.UP確率"));
    showResult({after, after}); // with nothing left to learn
    waitFor("OK");
    EXPECT_TRUE(hand.shows("フォーススキルLv.は最大です") && !hand.shows("ボーナス0%"));
    // The page before the fusion must say the same of a base that has nothing left to learn.
    PageController::addPage<UnitStrengthenPage>({.base = after});
    waitFor("合成開始");
    EXPECT_TRUE(hand.shows("フォーススキルLv.は最大です"));
}

TEST_F(Strengthening, TooLittleGoldAndRefusals) {
    world.configure("unit_strengthen_cost_scale", 2);
    comeHome("kayoi");
    // The scale doubles the price: 2 * (1400 + 2000) = 6800. The test first leaves 6799, then
    // exactly 6800.
    const int kyle = ofKind(KYLE).user_unit_id, poron = idsOf(PORON)[0], cost = 2 * (1400 + 2000);
    // Changes the client's copy only, so it is the pages themselves that must hold the buttons
    // back.
    UserStatusData::instance().setGold(cost - 1);
    chooseBase(kyle);
    tap("slot-1");
    waitFor("選択クリア");
    tapUnit(poron);
    EXPECT_THROW(hand.tap("OK"), std::runtime_error);
    // Goes past the choice of materials, whose OK is shut, to see that the start button is shut on
    // its own account.
    PageController::addPage<UnitStrengthenPage>({unit(kyle), {unit(poron)}});
    onPage();
    EXPECT_THROW(hand.tap("合成開始"), std::runtime_error);

    // Server and client must both have the new sum, or one of them would still refuse. Gold equal
    // to the price is enough, and the fusion ends with 0.
    change("kayoi", [&](sample::Player& player) { player.status.gold = cost; });
    UserStatusData::instance().setGold(cost);
    chooseBase(kyle);
    fillSlots({poron});
    refuseTwice("kayoi", poron, [&] { tap("合成開始"); });
    // After the refusals the base and the material must still be chosen, so the next touch can
    // start the fusion.
    EXPECT_THAT(onPage(), ElementsAre(kyle, poron));
    tap("合成開始");
    waitFor("OK");
    EXPECT_EQ(playerOnServer().status.gold, 0);
    expectSameAsServer();
}

// For longer: PLAY_FUSIONS=20
TEST_F(Strengthening, ManyInARowLeaveNothingBehind) {
    const char* const wanted = std::getenv("PLAY_FUSIONS");
    // Four fusions unless the variable says otherwise. Each uses up one unit of its own, given
    // before coming home.
    std::vector<int> materials(static_cast<std::size_t>(wanted ? std::atoi(wanted) : 4));
    for (int& id : materials) id = give("otori", PORON, 1);
    comeHome("otori");
    // Counts living sheets, sounds and entries of the skeletal clock, after things have settled so
    // that a passing effect is not counted.
    const auto living = [this] {
        settle();
        return std::tuple(stage::Sheet::living(), stage::Sound::living(), stage.skeletalClock().size());
    };
    const int base = ofCharisma(HINOKO, 3);
    auto afterTwo = living();
    for (const int id : materials) {
        PageController::openAlone<UnitStrengthenPage>({unit(base), {unit(id)}});
        tap("合成開始");
        tap("OK");
        onPage();
        // The measure is taken after the second fusion, not before the first, so that what is
        // loaded once and kept is already in it. Anything that grows with each further fusion
        // shows up as a difference at the end.
        if (id == materials[1]) afterTwo = living();
    }
    EXPECT_EQ(living(), afterTwo);
}

} // namespace
