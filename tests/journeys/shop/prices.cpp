// What is paid is what was asked, and what is shown is what the server has.
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/shop.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/quest/deckDialogs.h"
#include "client/utils/TextUtil.h"
#include "sample/world/values.h"
#include "tests/journeys/shop/Shopper.h"

#include <array>

namespace {

constexpr int DRAW = 2, OFFER = 10, QUEST = 11, FOOD = 121; // rows, and the kind of a unit

class Prices : public Shopper {
protected:
    // One way of spending. ask() opens the question and answers the text to wait for, yes is the
    // button that agrees, done is what appears on success, and raise() alters the price on the
    // server while the client still holds the old one.
    struct Deal {
        const char *endpoint, *yes, *done; // what the last shows
        std::function<std::string()> ask;  // answers the price that is shown, if any
        std::function<void()> raise;       // of the price, behind the client's back
    };

    // Edits a copy of the client's row and puts it into the server's master data. The client's own
    // table stays as it was, which is what makes its price out of date. The row must exist, or
    // value() throws.
    template <class Model, class Raise> void change(SqlText key, int id, Raise raise) {
        auto row = Model::findone({{key, id}}).value();
        raise(row);
        world.putMasterRow(std::string(Model::TABLE_NAME), sample::toValue(row));
    }
    static std::string openFusion() {
        // Needs two units of this kind at level 1: the first is strengthened and the second is
        // used up. With fewer, at() throws.
        const auto units = TUserUnitModel::find({{"mst_unit_id", FOOD}, {"level", 1}});
        PageController::openAlone<UnitStrengthenPage>({units.at(0), {units.at(1)}});
        return TextUtil::formatToCurrencyString(UnitCalculationUtil::getStrengthenCost(units.at(0), {units.at(1)}));
    }
    static void openParties() {
        DialogController::addDialog<QuestSelectDeckDialog>(
            {ChosenQuest{MQuestModel::findone({{"mst_quest_id", QUEST}}).value()},
             TUserFriendListModel::findone().value()});
    }

    // Orbs, medals, gold and AP.
    using Purse = std::array<int, 4>;
    // Bought and gift orbs are added up, so a comparison does not depend on which of them a deal
    // spends first.
    static Purse purse(const TUserStatusModelData& it) { return {it.orb + it.gift_orb, it.medal, it.gold, it.stamina}; }
    static Purse shown() { return purse(UserStatusData::instance().modelData()); }
    // Asks the server's player, whereas shown() reads the client's copy; the tests hold one
    // against the other.
    Purse real() { return purse(playerOnServer().status); }

    const std::vector<Deal> deals = {
        {"exec_gacha", "はい", "オーブに触れよ！",
         [this] {
             visit("gacha");
             tap("draw-1-2");
             return std::to_string(MGachaModel::findone({{"mst_gacha_id", DRAW}})->require_item_num) + "個";
         },
         [this] { change<MGachaModel>("mst_gacha_id", DRAW, [](auto& row) { row.require_item_num += 10; }); }},
        {"exec_medal_item", "はい", "を手に入れました",
         [this] {
             visit("gacha");
             tap("union_exchanger_icon");
             tap("offer-10");
             return std::to_string(MMedalShopItemModel::findone({{"mst_medal_shop_item_id", OFFER}})->medal_num) + "枚";
         },
         [this] {
             // This price falls by 350 instead of rising: a question must close on any difference,
             // even one in the player's favour.
             change<MMedalShopItemModel>("mst_medal_shop_item_id", OFFER, [](auto& row) { row.medal_num -= 350; });
         }},
        {"exec_strengthen_unit", "合成開始", "スキップ", openFusion,
         [this] {
             // The cost of a fusion follows from a scale in the configuration, not from a row that
             // change() could edit. openFusion() calculates it afresh at each call, so the second
             // question is awaited with whatever scale the client has by then.
             world.configure("unit_strengthen_cost_scale", 3);
             world.putMasterRow("mst_tips", {{"mst_tips_id", 9000}, {"title", "新着"}, {"body", "新しい話。"}});
         }},
        {"start_quest", "進軍する", "autoBattleButton",
         [] {
             PageController::openAlone("QuestMapPage");
             // The dialog is opened once the change to the map has finished, so that it lies over
             // the new page.
             PageController::afterChange(openParties);
             return "";
         },
         [this] { change<MQuestModel>("mst_quest_id", QUEST, [](auto& row) { row.stamina_cost += 4; }); }},
    };
};

TEST_F(Prices, AQuestionWhosePriceHasChangedClosesAndThePlayerDecides) {
    arrive("otori");
    // The deals share one account and run in order, so each starts with the purse the last one
    // left. That is why before is read anew in each round.
    for (const Deal& deal : deals) {
        SCOPED_TRACE(deal.endpoint);
        waitFor(deal.ask());
        rest();
        const Purse before = real();
        deal.raise();
        // Remembered before agreeing, to show that the refusal leaves the player on the page where
        // he was asked.
        const std::string_view page = PageController::getStack().back().name;
        tap(deal.yes);
        settle();
        expectNothingInTheWay();
        EXPECT_TRUE(PageController::isCurrent(page));
        // Neither side may have paid: the server turned down the old price, and the client must
        // not have deducted it in advance.
        EXPECT_EQ(real(), before);
        EXPECT_EQ(shown(), before);

        // The second question reads the price from the client's tables again. If the refusal had
        // not renewed them, the old price would be sent and refused once more, and done would not
        // appear.
        waitFor(deal.ask());
        tap(deal.yes);
        waitFor(deal.done);
        EXPECT_NE(real(), before);
        EXPECT_EQ(shown(), real());
        PageController::openAlone("MyPage");
        settle();
    }
    expectSameAlsoAfterAFetch();
}

// The server did the work, but the answer was lost; then the data here was renewed, and had the work in it already.
TEST_F(Prices, WorkThatTheRenewedDataHoldsIsNotCountedAgain) {
    arrive("otori");
    for (const Deal& deal : deals) {
        SCOPED_TRACE(deal.endpoint);
        waitFor(deal.ask());
        // The first request is carried out but its answer is lost; the retry then meets status
        // 602. The client has to find out from renewed data that the work is done.
        loseNextAnswer(deal.endpoint);
        world.next(deal.endpoint, {.status = 602});
        tap(deal.yes);
        tap("リトライ");
        // Read after the retry, when the server has already taken the price, so this is the final
        // purse.
        const Purse after = real();
        hand.until(
            [&] {
                // Checked at each look while waiting, because a later fetch could hide a double
                // deduction. With 100 medals and a price of 30, the client may show 100 and then
                // 70, but 40 would mean that the price was taken twice.
                for (std::size_t i = 0; i < after.size(); ++i) EXPECT_GE(shown()[i], after[i]);
                return hand.shows(deal.done);
            },
            deal.done);
        EXPECT_EQ(shown(), after);
        EXPECT_EQ(real(), after);
        PageController::openAlone("MyPage");
        settle();
    }
    expectSameAlsoAfterAFetch();
}

} // namespace
