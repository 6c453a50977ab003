// Evolution and contract.
#include "client/database/model/units.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/growth/evolutionPages.h"
#include "sample/server/unionFront.h"
#include "tests/journeys/growth/Growth.h"

namespace {

class Recipes : public Growth {
protected:
    // Taps both buttons twice, although a single request may come of it. It hides the function of
    // the same name that takes a text.
    void confirm() {
        tapTwice("start-recipe");
        tapTwice("はい");
    }
    // The unit that comes out is the one that the tab shows.
    TUserUnitModelData carryOut(const std::string& endpoint) {
        rest();
        TUserUnitModelData shown;
        for (const UnitIcon* it : allIn<UnitIcon>(*PageController::currentPage()))
            if (it->name() == "preview") shown = it->userUnitData();
        // Set before the buttons are tapped, so a second request from the double taps or from
        // disturbShow() would be noticed.
        allowOneRequest(endpoint);
        confirm();
        disturbShow();
        hand.until([] { return PageController::currentPage()->visible(); }, "the page under the fading white");
        EXPECT_FALSE(onStage<UnitAcquisitionEffectBase>());
        passNewUnit();
        expectSameAsServer();
        // Searched by kind and level and not by id, as some units get a new id when they change.
        const TUserUnitModelData got =
            TUserUnitModel::findone({{"mst_unit_id", shown.mst_unit_id}, {"level", shown.level}}).value();
        const auto numbers = [](const TUserUnitModelData& it) {
            return std::array{
                it.hp, it.attack, it.defense, it.speed, it.charisma, it.bonus_hp, it.active_skill_1_level};
        };
        EXPECT_EQ(numbers(got), numbers(shown));
        return got;
    }
    void expectDisabled() {
        rest();
        // The tap throws when the button can't be reached. rest() comes first, so a button that is
        // merely covered by a page change isn't taken for a disabled one.
        EXPECT_THROW(hand.tap("start-recipe"), std::runtime_error);
    }
};

// The parameter tells whether the unit is expected to keep its id: one kind does, the other comes
// back under a new one. Decks and the lock have to follow in both cases.
class InTwoDecks : public Recipes, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(KeepsItsId, InTwoDecks, testing::Bool());

TEST_P(InTwoDecks, AUnitEvolves) {
    const bool keeps = GetParam();
    const int base = give("kayoi", keeps ? HINOKO : 21, 30, [](auto& it) { it.bonus_hp = 7, it.locked = 1; });
    change("kayoi", [&](sample::Player& player) { player.decks[0].position_1 = player.decks[1].position_3 = base; });
    world.configure("unit_evolution_cost_scale", 3);
    comeHome("kayoi");
    chooseForEvolution(base);
    // The price shows the scale set above: 15,000 is 3 times 5,000. Of 11 items 5 are taken, which
    // leaves 6.
    EXPECT_TRUE(hand.shows("15,000") && hand.shows("11 → 6"));
    hold(icon(base));
    settle();
    EXPECT_TRUE(onStage<UnitDetailDialog>());
    back();
    // Refusing the question must leave the recipe ready for the real attempt.
    tap("start-recipe");
    tap("いいえ");
    const TUserUnitModelData got = carryOut("exec_evolution_unit");
    EXPECT_EQ(got.user_unit_id == base, keeps);
    EXPECT_EQ(got.locked, 1);
    EXPECT_EQ(TUserDeckModel::find()[1].position_3, got.user_unit_id);
    EXPECT_EQ(TUserDeckModel::find()[0].position_1, got.user_unit_id);
    back();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
    // The home page has to show the new form as well, recognised by its file id in the tree.
    settle();
    EXPECT_THAT(hand.tree(),
                testing::HasSubstr(MUnitModel::findone({{"mst_unit_id", got.mst_unit_id}})->mst_unit_file_id));
}

TEST_F(Recipes, ABeastIsRaisedForAContractAndTheLevelNeverFalls) {
    // The beast gets level 2 for a reason: idsOf() looks for level 1, so fillSlots(idsOf(HINOKO))
    // below takes the others as materials and not the base itself.
    const int base = give("kayoi", 23, 50), third = give("kayoi", HINOKO, 2);
    give("kayoi", RIKORO, 1);
    change("kayoi", [](sample::Player& player) { player.status.gold = 200000; });
    comeHome("kayoi");
    chooseForEvolution(base);
    // The contract isn't possible yet. It becomes so once the beast has been raised to charisma 3.
    expectDisabled();
    chooseBase(third);
    fillSlots(idsOf(HINOKO));
    tap("合成開始");
    waitFor("OK");
    EXPECT_EQ(unit(third).charisma, 3);

    chooseForEvolution(base);
    EXPECT_TRUE(hand.shows(icon(third)));
    EXPECT_EQ(carryOut("exec_contract_unit").user_unit_id, base);
    chooseBase(base);
    tap("slot-1");
    waitFor("選択クリア");
    tapUnit(idsOf(PORON)[0]);
    // A unit that kept level 50 through the contract gains nothing from more material, but must
    // not drop either.
    EXPECT_TRUE(hand.shows("50→50"));
    tap("OK");
    tap("合成開始");
    waitFor("OK");
    EXPECT_EQ(unit(base).level, 50);
    expectSameAsServer();
}

TEST_F(Recipes, ASlotIsSwappedAndRefusalsLeaveTheTabAsItWas) {
    const int other = give("otori", HINOKO, 9, [](auto& it) { it.charisma = 6; });
    comeHome("otori");
    const int first = ofCharisma(HINOKO, 5);
    chooseForEvolution(idsOf(30, 50)[0]);
    // Ends on the contract tab after going to and fro. Nothing of the evolution tab may be left on
    // the page.
    for (const char* tab : {"幻獣契約", "進化合成", "幻獣契約"}) tap(tab);
    EXPECT_FALSE(hand.shows("進化開始"));
    tap(icon(first));
    waitFor("ユニット一覧");
    EXPECT_THAT(choosable(), testing::UnorderedElementsAre(first, other));
    tapUnit(other);
    waitFor("幻獣契約後");
    // Choosing another beast goes back to the recipe and doesn't pile a further page on the stack.
    EXPECT_EQ(PageController::getStack().size(), 3U);
    // Both refusals must leave the swapped beast in its slot, as carryOut() goes on right after
    // them without choosing again.
    refuseTwice("otori", other, [&] { confirm(); });
    EXPECT_EQ(carryOut("exec_contract_unit").mst_unit_id, 54);
    // The beast that was swapped out is still there, so the chosen one was spent and not the first
    // proposal.
    EXPECT_EQ(ofCharisma(HINOKO, 5), first);
}

TEST_F(Recipes, ALentUnitStaysLentInItsNewFormAndIsNobodysMaterial) {
    const int lent = give("otori", 21, 30);
    // The loan is recorded in two places, in the player's data and in the party of the union. Both
    // are set here and both have to get the new id.
    change("otori", [&](sample::Player& player) { player.defense_1 = lent; });
    const auto guards = [&] { return world.with([](auto& game) { return defenseParty(game.realm, 7); }); };
    // The party is written as a whole, so it is read first and just one place is changed.
    sample::DefenseParty party = guards();
    party[2] = TUserUnitModelData{.user_unit_id = lent, .user_id = world.player("otori").id()};
    world.with([&](auto& game) { setDefenseParty(game.realm, 7, party); });
    comeHome("otori");
    chooseForEvolution(lent);
    const int evolved = carryOut("exec_evolution_unit").user_unit_id;
    // If the id stayed the same, the checks below would pass without anything having been updated.
    ASSERT_NE(evolved, lent);
    EXPECT_EQ(playerOnServer().defense_1, evolved);
    EXPECT_EQ(guards()[2].value_or(TUserUnitModelData()).user_unit_id, evolved) << "it keeps its place in the party";
    EXPECT_EQ(UnionDefenseDeckData::instance().position1UnitId, evolved) << "the next dispatch sends it along";
    open("売却");
    EXPECT_THAT(choosable(), testing::Not(testing::Contains(evolved)));
}

TEST_F(Recipes, WhatIsShortDisablesTheButton) {
    const auto item = [](int id, int num) { return stage::Value{{"mst_evolution_item_id", id}, {"num", num}}; };
    const auto recipe = [&](int id, int kind, stage::Value::List items) {
        world.putMasterRow("mst_evolution_cost",
                           {{"mst_evolution_cost_id", id},
                            {"mst_unit_id", kind},
                            {"after_unit_id", kind + 1},
                            {"require_items", stage::writeJson(stage::Value::list(std::move(items)))},
                            {"gold", 5000}});
    };
    // The same item stands in the recipe twice, and the amounts have to be added: 6 + 6 = 12 of 11
    // is one short. Each entry by itself would seem to be covered.
    recipe(3, 24, {item(4, 6), item(4, 6)}); // of 11
    // Again split in two, but 6 + 5 = 11 takes the stock exactly to 0 and is allowed.
    recipe(1, 21, {item(4, 6), item(1, 1), item(2, 1), item(5, 1), item(6, 1), item(4, 5)});
    const int cecil = give("kayoi", 24, 30), young = give("kayoi", 21, 29), kyle = give("kayoi", 21, 30);
    comeHome("kayoi");
    const int gold = UserStatusData::instance().gold();
    // One shortage in each row: an item, a level (29 instead of 30) and a single coin (4,999 of
    // 5,000).
    for (const auto& [base, text, purse] :
         {std::tuple{cecil, "あと1", gold}, {young, "Lv不足", gold}, {kyle, "進化開始", 4999}}) {
        // Changes the client's number alone and has to come before the recipe is opened. The real
        // amount is put back before the evolution is carried out.
        UserStatusData::instance().setGold(purse);
        chooseForEvolution(base);
        EXPECT_TRUE(hand.shows(text)) << text;
        expectDisabled();
    }
    UserStatusData::instance().setGold(gold);
    chooseForEvolution(kyle);
    EXPECT_TRUE(hand.shows("11 → 0"));
    carryOut("exec_evolution_unit"); // with more items than the show has places
}

TEST_F(Recipes, TheRoadEndsWhereThePlayerLeavesIt) {
    comeHome("otori");
    const int base = idsOf(30, 50)[0];
    // Wherever the player leaves, the unit menu must come up with no dialog over it, and client
    // and server must agree.
    const auto leave = [&] {
        hand.tap(UNIT_TAB);
        rest(), settle(), rest();
        EXPECT_TRUE(PageController::isCurrent("UnitMenuPage"));
        EXPECT_FALSE(DialogController::currentDialog());
        expectSameAsServer();
    };
    chooseForEvolution(base);
    tap("start-recipe");
    tap("はい");
    leave();
    // The same base is chosen again, so leaving right after the question must not have spent it.
    chooseForEvolution(base);
    confirm();
    touchNewUnit();
    // A narrow gap: the footer can be tapped again, but the details have not come up yet.
    hand.until([&] { return hand.canTap(UNIT_TAB); }, "the moment before the details");
    leave();
    // Of the two attempts just the second has produced a unit, and leaving early didn't lose it.
    EXPECT_EQ(idsOf(31).size(), 1U);

    chooseForEvolution(idsOf(23, 50)[0]);
    confirm();
    touchNewUnit();
    // A page is laid over the road before the details appear. When it is closed, the choice of a
    // base has to be there, and not the recipe of a unit that no longer exists in that form.
    PageController::addPage("UnitListPage");
    rest();
    PageController::closePage();
    rest();
    EXPECT_TRUE(PageController::isCurrent("UnitEvolutionAndContractBaseSelectPage"));
}

} // namespace
