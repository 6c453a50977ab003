// What may go wrong on each of the three ways, and the random player on their pages.
#include "client/database/model/units.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/evolutionPages.h"
#include "client/ui/shell/Header.h"
#include "sample/world/values.h"
#include "stage/data/files.h"
#include "tests/journeys/growth/Growth.h"
#include "tests/support/RandomPlayer.h"

namespace {

// Runs each trouble on three ways with one test body. The parameter picks the way, and the four
// steps below hide what differs: getting there, sending, seeing it through, and checking the
// price.
class GrowthTrouble : public Growth, public testing::WithParamInterface<std::string> {
protected:
    // For "contract" this gives "exec_contract_unit", the request that the tests disturb.
    const std::string endpoint = "exec_" + GetParam() + "_unit";
    const bool fuses = GetParam() == "strengthen";

    // Up to the touch that sends the request.
    void approach() {
        comeHome("otori");
        // Kept for expectDoneOnce, so approach has to run first. The fixture holds it, so it also
        // outlives a restart of the game.
        _gold = playerOnServer().status.gold;
        if (fuses) {
            chooseBase(ofCharisma(HINOKO, 3));
            return fillSlots({ofCharisma(HINOKO, 5)});
        }
        chooseForEvolution(idsOf(GetParam() == "contract" ? 23 : 30, 50)[0]);
        tap("start-recipe");
    }
    void go() { tap(fuses ? "合成開始" : "はい"); }
    void finish() { fuses ? waitFor("OK") : passNewUnit(); }
    // Compares with the gold from before the request. A request carried out twice would be off by
    // a whole price, for example 16200 instead of 8100 when strengthening.
    void expectDoneOnce() {
        const std::map<std::string, int> prices{{"strengthen", 8100}, {"evolution", 60000}, {"contract", 80000}};
        EXPECT_EQ(playerOnServer().status.gold, _gold - prices.at(GetParam()));
        expectSameAsServer();
    }

private:
    int _gold = 0;
};
INSTANTIATE_TEST_SUITE_P(Way, GrowthTrouble, testing::Values("strengthen", "evolution", "contract"));

// The server has done the work but its answer is lost. The retry must bring the result without
// paying again, and no layer of the show may stay behind.
TEST_P(GrowthTrouble, ALostAnswer) {
    approach();
    loseNextAnswer(endpoint);
    go();
    tap("リトライ");
    finish();
    EXPECT_FALSE(onStage<LayerViewBase>());
    expectDoneOnce();
    forgetErrors();
}

// Here nobody retries: the game ends at the question. The new start must load what the server has
// already done.
TEST_P(GrowthTrouble, KilledBeforeTheAnswer) {
    approach();
    loseNextAnswer(endpoint);
    go();
    waitFor("リトライ");
    forgetErrors();
    killAndStartAgain();
    comeHome();
    expectDoneOnce();
}

// The answer has come and the show is running, so ending the game now must cost nothing but the
// rest of the show.
TEST_P(GrowthTrouble, KilledInTheShow) {
    approach();
    go();
    awaitShow();
    hand.frames(40);
    killAndStartAgain();
    comeHome();
    expectDoneOnce();
}

// The file of the show is taken from the cache and two fetches of it are answered with 500, after
// which one touch on retry must be enough. The unit itself must be paid for once, whatever happens
// to its show.
TEST_P(GrowthTrouble, APackFailsToCome) {
    approach();
    const std::map<std::string, std::string> names{
        {"strengthen", "Strengthen"}, {"evolution", "Evolution"}, {"contract", "Contract"}};
    const std::string pack = "animation/unit/unit" + names.at(GetParam()) + "Animation.skel";
    stage::files::remove(folder.path + "/cache/contents/" + pack);
    for (int time = 0; time < 2; ++time) world.next(pack, {.status = 500});
    go();
    tap("リトライ");
    finish();
    expectDoneOnce();
    forgetErrors();
}

// Another page is opened while the show runs. The show must go with its page and give back the
// header, which it had hidden, both to see and to touch.
TEST_P(GrowthTrouble, ThePageGoesInTheShow) {
    approach();
    go();
    awaitShow();
    hand.frames(40);
    EXPECT_FALSE(Header::instance().visible());
    PageController::addPage("UnitListPage");
    rest(), rest();
    EXPECT_FALSE(onStage<LayerViewBase>());
    EXPECT_TRUE(PageController::isCurrent("UnitListPage") && Header::instance().visible() &&
                Header::instance().touchable());
    // The game must still be usable, so a page of the same kind is opened before the accounts are
    // compared.
    open("強化合成");
    expectDoneOnce();
}

// The answer is a plain 200 that does not bring the unit. The client must report an error instead
// of starting the show, and leave its data equal to the server's.
TEST_P(GrowthTrouble, ASuccessWithoutTheUnitChangesNothing) {
    approach();
    world.next(endpoint, {.status = 200});
    go();
    // Waits until the dialog has also finished opening.
    hand.until([] { return !DialogController::isExecuting() && DialogController::currentDialog(); }, "the error");
    EXPECT_FALSE(onStage<LayerViewBase>());
    expectSameAsServer();
    forgetErrors();
}

// The server refuses the old data, and the new data knows less that can become of the unit.
TEST_F(Growth, WhatARecipeLeavesBehindWhenItGoesUnderAnOpenPage) {
    comeHome("otori");
    chooseForEvolution(idsOf(30, 50)[0]);
    // Blanks one recipe on the server while the page still shows the old one, then tries to use
    // it. The copy keeps its other fields, so the row is replaced and not added.
    const auto forget = [this](const char* table, auto recipe) {
        recipe.mst_unit_id = 0, recipe.require_items = "";
        world.putMasterRow(table, sample::toValue(recipe));
        tap("start-recipe"), tap("はい");
    };
    // With the evolution gone the contract is still possible, so the page shows that. Once the
    // contract is gone too, nothing is left for this unit and the choice of a base must come.
    forget("mst_evolution_cost", MEvolutionCostModel::findone({{"mst_unit_id", 30}}).value());
    waitFor("幻獣契約後");
    forget("mst_contract_cost", MContractCostModel::findone({{"mst_unit_id", 30}}).value());
    waitFor("進化元選択");
    expectSameAsServer();
}

TEST_F(RandomPlayer, AmongGrowingUnits) {
    // The counter lives in the lambda, so successive visits go through the four pages in turn.
    const auto visit = [round = 0]() mutable {
        const auto units = TUserUnitModel::find({}, "user_unit_id DESC");
        const auto ripe = TUserUnitModel::findone({{"mst_unit_id", 30}}, "level DESC");
        switch (round++ % 4) {
        case 0:
            // The list runs from the highest id down: the lowest becomes the base and the highest
            // the material, two different units as long as there are at least two.
            return PageController::addPage<UnitStrengthenPage>({units.back(), {units[0]}});
        case 1:
            // The random player may have used up the last such unit; then this visit opens
            // nothing.
            return ripe ? PageController::addPage<UnitEvolutionAndContractPage>({*ripe}) : void();
        case 2:
            return PageController::addPage("UnitStrengthenBaseUnitSelectPage");
        default:
            return PageController::addPage("UnitEvolutionAndContractBaseSelectPage");
        }
    };
    play({.account = "otori", .visit = visit, .words = {"これにする", "戻る", "合成開始", "はい", "いいえ"}});
}

TEST_F(RandomPlayer, AtAnEvolutionOrAContract) {
    const auto visit = [round = 0]() mutable {
        // Even rounds look for unit 23, odd ones for unit 30, both at level 50. If none is left,
        // the round stays on the page where it is.
        const auto ripe = TUserUnitModel::findone({{"mst_unit_id", round++ % 2 == 0 ? 23 : 30}, {"level", 50}});
        if (ripe) PageController::addPage<UnitEvolutionAndContractPage>({*ripe});
    };
    // Each way is a row of touches parted by blanks, so the player gets as far as the request more
    // often than by single touches.
    play({.account = "otori",
          .visit = visit,
          .ways = {"start-recipe はい", "幻獣契約 start-recipe はい",
                   "幻獣契約 UnitIcon UnitIcon これにする start-recipe はい"},
          .minutes = 1});
}

} // namespace
