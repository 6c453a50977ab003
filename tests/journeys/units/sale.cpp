// Selling units and crafting items.
#include "client/database/model/units.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/unit/EvolutionItem.h"
#include "client/ui/page/unit/UnitEvolutionItemPage.h"
#include "client/ui/shell/alerts.h"
#include "sample/server/Endpoint.h"
#include "sample/world/values.h"
#include "tests/journeys/units/UnitsJourney.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

class Sale : public Units {
protected:
    // Chooses the first units that can be chosen and returns their ids in the order of the taps.
    // At least count of them must be there, since resize would otherwise fill up with zeros.
    std::vector<int> pick(std::size_t count) {
        std::vector<int> ids = choosable();
        ids.resize(count);
        for (const int id : ids) tapUnit(id);
        return ids;
    }
    // Reads the server's player, not the client's tables, so a comparison with it tells what was
    // really sold.
    std::vector<int> owned() {
        std::vector<int> ids;
        for (const TUserUnitModelData& unit : playerOnServer().units) ids.push_back(unit.user_unit_id);
        return ids;
    }
    // Works on its own copy and keeps the order of the rest, so comparing it with owned() also
    // shows that the remaining units were not reordered. Ids that are not in the list change
    // nothing.
    static std::vector<int> without(std::vector<int> ids, const std::vector<int>& gone) {
        for (const int id : gone) std::erase(ids, id);
        return ids;
    }
};

TEST_F(Sale, TenUnitsGoAndNoOthers) {
    world.configure("unit_sell_price_scale", 2);
    comeHome("tamekomi");
    open("売却");
    // Taken before the first choice, because choosable() shrinks once ten are chosen.
    const std::vector<int> before = owned(), free = choosable();
    const int gold = playerOnServer().status.gold;
    // With nothing chosen, the button must not bring up the question.
    tap("sell");
    rest();
    EXPECT_FALSE(DialogController::currentDialog());
    pick(3);
    tap("選択クリア");
    EXPECT_TRUE(hand.shows("0/10"));

    std::vector<int> picks = pick(10);
    // At the limit of ten, just the chosen units still take a touch, to be given up again. The tap
    // on the last free unit must therefore leave the count at 10/10, and giving up one opens all
    // the others again.
    EXPECT_EQ(choosable(), picks);
    tapUnit(free.back());
    EXPECT_TRUE(hand.shows("10/10"));
    tapUnit(picks[1]);
    EXPECT_EQ(choosable(), free);
    EXPECT_EQ(grid().iconOf(picks[2])->selectingIndex(), 2);
    tap("表示順変更");
    // The assignment inside the call keeps picks equal to what is chosen: the last free unit takes
    // the place of the one given up. The choice made before the change of order has to survive it.
    tapUnit(picks[1] = free.back());
    int price = 0;
    // Two is the unit_sell_price_scale set above: units of 100 and 250 would bring 700. The same
    // sum is checked on the page and then in the server's gold.
    for (const int id : picks) price += 2 * grid().iconOf(id)->masterUnitData->sale_price;
    EXPECT_TRUE(hand.shows(std::to_string(price)));

    tap("sell");
    tap("いいえ");
    tap("sell");
    // The double tap on yes may lead to one request and no more.
    allowOneRequest("exec_sell_unit");
    tapTwice("はい");
    waitFor("20/30");
    EXPECT_THAT(owned(), UnorderedElementsAreArray(without(before, picks)));
    EXPECT_EQ(playerOnServer().status.gold, gold + price);
    expectSameAsServer();
    back();
    EXPECT_TRUE(PageController::isCurrent("UnitMenuPage"));
}

TEST_F(Sale, NothingGoesAtAnotherPrice) {
    comeHome("tamekomi");
    open("売却");
    const int id = pick(1).at(0);
    // A copy, since the icon's own row must keep the old price until the server's new one arrives.
    // The row is replaced after the unit was chosen, so the yes agrees to a price that no longer
    // holds.
    MUnitModelData row = *grid().iconOf(id)->masterUnitData;
    row.sale_price = 1;
    world.putMasterRow("mst_unit", sample::toValue(row));
    const std::vector<int> before = owned();
    tap("sell");
    tap("はい");
    // Instead of a sale, the yes brings the new row into the client's master data. The unit is
    // still owned, and the second attempt, made at the price now shown, goes through.
    hand.until([&] { return MUnitModel::findone({{"mst_unit_id", row.mst_unit_id}})->sale_price == 1; }, "the row");
    rest();
    EXPECT_EQ(owned(), before);
    tapUnit(id); // on the page as it is now
    tap("sell");
    tap("はい");
    rest();
    EXPECT_EQ(owned(), without(before, {id}));
}

// The grid's icons go on beyond its window, and lie beside and under the question.
TEST_F(Sale, StrayTouchesAddNothingToASale) {
    comeHome("tamekomi");
    open("売却");
    tap("表示順変更");
    const std::vector<int> before = owned(), picks = pick(2);
    const auto& page = dynamic_cast<UnitListPageBase&>(*PageController::currentPage());
    // Taps the middle of the icons of choosable units, 60 right of and below their corner, if it
    // lies between y = 60 and bottom. With bottom 110, a corner at y = 20 gives 80 and is tapped,
    // one at 70 gives 130 and is not.
    const auto touchUnitsAbove = [&](double bottom) {
        int touched = 0;
        for (const int id : choosable()) {
            const stage::Point place = *page.placeOfUnit(id), middle{place.x + 60, place.y + 60};
            if (middle.y < 60 || middle.y > bottom) continue;
            hand.tap(middle);
            ++touched;
        }
        // Without this the test would pass even if no icon lay in the band.
        EXPECT_GT(touched, 0);
    };
    grid().setCurrentScrollContainerPosition(-230); // the second row stands behind the plates
    rest();
    touchUnitsAbove(110);
    tap("sell");
    // The same touches are made while the question is open, and again after the yes before the new
    // count shows. In the end the two picks alone may be gone.
    touchUnitsAbove(530);
    tap("はい");
    touchUnitsAbove(530);
    waitFor("28/30");
    EXPECT_EQ(owned(), without(before, picks));
    expectSameAsServer();
}

TEST_F(Sale, AnOverfullBoxLeadsHereAndBackHome) {
    // One more than the thirty the box holds, added before the client loads its data.
    world.changePlayer("tamekomi", [](sample::Player& player, sample::GameServer& game) {
        sample::addUnit(player, game.master.get<MUnitModelData>(1), 1, game.now());
    });
    comeHome("tamekomi");
    rest();
    DialogController::addDialog<UnitBoxOverAlertDialog>();
    tap("売却する");
    waitFor("31/30");
    pick(1);
    tap("sell");
    tap("はい");
    waitFor("30/30");
    back();
    // Reached through the alert, the sale page leads back to MyPage, not to UnitMenuPage as it
    // does when opened from the unit menu.
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
    expectSameAsServer();
}

TEST_F(Sale, TheServerKeepsWhatHasBecomeDearMeanwhile) {
    comeHome("tamekomi");
    open("売却");
    const std::vector<int> before = owned(), picks = pick(3);
    // The change is made on the server after the choice, so the client still offers the sale and
    // the server has to refuse it. One protected unit stops the whole sale: all three stay, on the
    // server and in the client, and stay chosen for the next attempt.
    const auto expectRefusal = [&](std::string_view words, const std::function<void(sample::Player&)>& change) {
        world.changePlayer("tamekomi", [&](sample::Player& player, sample::GameServer&) { change(player); });
        tap("sell");
        tap("はい");
        waitFor(words);
        tap("OK");
        rest();
        EXPECT_TRUE(hand.shows("3/10"));
        EXPECT_EQ(owned(), before);
        EXPECT_EQ(TUserUnitModel::find().size(), before.size());
    };
    expectRefusal("パーティやユニオン", [&](sample::Player& player) { player.decks.back().position_4 = picks[2]; });
    // The deck still holds picks[2] from the call before, so both reasons now apply, and the words
    // about the lock must show.
    expectRefusal("保護されている", [&](sample::Player& player) { sample::unitOf(player, picks[1]).locked = 1; });
    expectSameAsServer({"user_unit", "user_deck"});
}

TEST_F(Sale, ALostAnswerSellsOnce) {
    comeHome("tamekomi");
    open("売却");
    // The second round goes on from the state the first one left, hence the fresh before and
    // picks. First the player retries, then the game is killed and started again. Either way
    // exactly the two picks are gone, and client and server agree.
    for (const bool isKilled : {false, true}) {
        const std::vector<int> before = owned(), picks = pick(2);
        loseNextAnswer("exec_sell_unit");
        tap("sell");
        tap("はい");
        waitFor("リトライ");
        if (isKilled) {
            killAndStartAgain();
            comeHome();
        } else {
            tap("リトライ");
            waitFor("28/30");
        }
        rest();
        EXPECT_EQ(owned(), without(before, picks));
        expectSameAsServer();
    }
}

TEST_F(Sale, LeavingRightAfterYesBreaksNothing) {
    comeHome("tamekomi");
    for (const std::string_view way : {"footerCommon_icon_home", UNIT_TAB, ""}) {
        // With 0 the player leaves before another frame has run, with 5 a little later. The sale
        // must be completed in both cases, wherever the player went.
        for (const int frames : {0, 5}) {
            open("売却");
            const std::vector<int> before = owned(), picks = pick(1);
            tap("sell");
            tap("はい");
            hand.frames(frames);
            way.empty() ? goBack() : hand.tap(way);
            rest();
            rest();
            EXPECT_EQ(owned(), without(before, picks)) << way << frames;
            // Going back after the yes leaves the sale page in place, while the two footer buttons
            // do change the page.
            EXPECT_TRUE(PageController::isCurrent(way.empty()       ? "UnitSellPage"
                                                  : way == UNIT_TAB ? "UnitMenuPage"
                                                                    : "MyPage"));
            expectSameAsServer();
        }
    }
}

class Crafting : public Units {
protected:
    // Compares the counts on the page with the server's and returns the page's. All 14 ids start
    // at zero because the server may hold no row for an item, while the page must still list it.
    // The item page has to be the current one, or the cast throws.
    std::map<int, int> counts() {
        std::map<int, int> there, here;
        for (int id = 1; id <= 14; ++id) there[id] = 0;
        for (const auto& item : playerOnServer().items) there[item.mst_evolution_item_id] = item.num;
        for (const auto& [id, view] : dynamic_cast<UnitEvolutionItemPage&>(*PageController::currentPage()).items())
            here[id] = view->itemCount();
        EXPECT_EQ(here, there);
        return here;
    }
};

TEST_F(Crafting, AllCountsFollowTheAnswer) {
    comeHome("kayoi");
    open("進化アイテム");
    EXPECT_THROW(hand.tap("craft-2"), std::runtime_error) << "three are too few";
    // Done behind the open page, which still shows the old counts. The answer to the crafting must
    // therefore bring all of them, not just those the recipe touches: item 5, erased here, has to
    // read 0 afterwards.
    world.changePlayer("kayoi", [](sample::Player& player, sample::GameServer& game) {
        sample::Gifts(player, game.master, game.now()).giveBeyondRoom(5, 14, 1500);
        std::erase_if(player.items, [](const auto& item) { return item.mst_evolution_item_id == 5; });
    });
    tap("craft-6");
    allowOneRequest("exec_evolution_item");
    tapTwice("はい");
    waitFor("水の音核を錬成しました。");
    tap("OK");
    rest();
    auto now = counts();
    EXPECT_THAT((std::vector{now[6], now[11], now[5]}), ElementsAre(1, 1, 0));
    EXPECT_TRUE(hand.shows("999"));
    // The first crafting used up what the recipe needs, so the button takes no more touches.
    EXPECT_THROW(hand.tap("craft-6"), std::runtime_error);
    expectSameAsServer();
}

TEST_F(Crafting, ALostAnswerCraftsOnce) {
    comeHome("kayoi");
    open("進化アイテム");
    const auto craftUnanswered = [&] {
        loseNextAnswer("exec_evolution_item");
        tap("craft-1");
        tap("はい");
        waitFor("リトライ");
    };
    craftUnanswered();
    tap("リトライ");
    waitFor("錬成成功");
    back();
    EXPECT_FALSE(DialogController::currentDialog());
    // Crafting takes five of item 1. The count is 19 after the retry and 14 after the restart; a
    // craft carried out twice would have taken ten.
    EXPECT_EQ(counts()[1], 19);
    craftUnanswered();
    killAndStartAgain();
    comeHome();
    open("進化アイテム");
    EXPECT_EQ(counts()[1], 14);
    expectSameAsServer();
}

// The retry builds the question anew, and the answer may come before, with or after it.
TEST_F(Crafting, ImpatienceAfterARetryCraftsOnce) {
    comeHome("otori");
    open("進化アイテム");
    // For the first slowFrames frames the loop does not wait for idleness, so the answer can fall
    // at different moments against the rebuilt question.
    for (const int slowFrames : {0, 12}) {
        const int before = counts()[1];
        loseNextAnswer("exec_evolution_item");
        tap("craft-1");
        tap("はい");
        tap("リトライ");
        for (int frame = 0; frame < 60 && !hand.shows("錬成成功"); ++frame) {
            if (frame >= slowFrames) hand.untilIdle();
            // Tries the yes once a frame, as a player tapping on and on would. A missing or
            // disabled button is expected here, so the exception is dropped.
            try {
                hand.tap("はい");
            } catch (const std::runtime_error&) { // it is not there, or takes no touch
            }
            hand.frames(1);
        }
        // Fails if the success never came within the 60 frames, so a lost crafting is noticed too.
        tap("OK");
        rest();
        EXPECT_EQ(counts()[1], before - 5) << slowFrames;
    }
    expectSameAsServer();
}

TEST_F(Sale, AnAnswerWithoutItsDataStoresNothing) {
    comeHome("kayoi");
    const int gold = UserStatusData::instance().gold();
    open("売却");
    pick(1);
    // A success status with nothing in it takes the place of the server's answer. The client must
    // then leave its gold and units as they are, still matching the server's.
    world.next("exec_sell_unit", {.status = 200});
    tap("sell");
    tap("はい");
    rest();
    rest();
    EXPECT_TRUE(DialogController::currentDialog());
    EXPECT_EQ(UserStatusData::instance().gold(), gold);
    EXPECT_EQ(TUserUnitModel::find().size(), owned().size());

    killAndStartAgain();
    comeHome();
    open("進化アイテム");
    world.next("exec_evolution_item", {.status = 200});
    tap("craft-1");
    tap("はい");
    rest();
    // The status alone must not be taken for a success, nor may the number of stored items change.
    EXPECT_FALSE(hand.shows("錬成成功"));
    EXPECT_EQ(TUserEvolutionItemModel::find().size(), playerOnServer().items.size());
}

} // namespace
