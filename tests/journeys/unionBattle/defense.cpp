// Dispatching units and arranging the union's party.
#include "tests/journeys/unionBattle/Defense.h"

#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/widgets/slicedButtons.h"

namespace {

using Ids = std::vector<std::pair<int, int>>; // of owners and units

// Turns a party into pairs that can be compared, with an empty place as 0 and 0. It serves the
// client's party and the server's alike, which lets expectParty() hold both against one list.
Ids idsOf(const UnionDefenseDeckData::Party& party) {
    Ids ids;
    for (const auto& unit : party) ids.emplace_back(unit ? unit->user_id : 0, unit ? unit->user_unit_id : 0);
    return ids;
}

// Adds picking a unit from the list and comparing the union's party. A choice counts as done only
// when client and server agree on it.
class Defense : public Front {
protected:
    // The list has to come to rest before the unit's middle is measured, or the tap would miss it.
    // Owner 0 with unit 0 stands for the entry that empties the place.
    void choose(int userId, int userUnitId) {
        rest();
        rest();
        hand.tap(middleOf(*listed(userId, userUnitId)));
        taps({"これにする"});
    }
    void expectParty(int unionId, const Ids& ids) {
        EXPECT_EQ(idsOf(UnionDefenseDeckData::instance().party()), ids);
        onServer([&](sample::Realm& realm, std::int64_t) { EXPECT_EQ(idsOf(defenseParty(realm, unionId)), ids); });
    }
};

// Tries the two placing rules directly, without pages. A member's two places close up to the
// front, while the union's party keeps its gaps.
TEST_F(Defense, UnitsChangePlaces) {
    start();
    UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
    // The columns are both places, the unit being replaced and its successor. With 1 and 2 placed,
    // putting 2 where 1 stands swaps them. Withdrawing 2 when it stands alone in the second place
    // moves it to the first, so the last unit stays.
    const struct {
        int first, second, before, after;
        std::array<int, 2> expected;
    } dispatches[] = {{1, 2, 1, 2, {2, 1}}, {1, 2, 2, 1, {2, 1}}, {1, 2, 2, 0, {1, 0}}, {0, 2, 2, 0, {2, 0}},
                      {1, 0, 0, 3, {1, 3}}, {0, 0, 0, 3, {3, 0}}, {0, 2, 0, 2, {2, 0}}, {1, 2, 1, 3, {3, 2}}};
    for (const auto& it : dispatches) {
        defense.position1UnitId = it.first;
        defense.position2UnitId = it.second;
        EXPECT_EQ(defense.dispatchWith(it.before, it.after), it.expected);
    }

    // Gives all units the same id, so the party must tell them apart by their owners; owner 0
    // stands for nobody.
    const auto of = [](int owner) { return TUserUnitModelData{.user_unit_id = owner > 0, .user_id = owner}; };
    defense.setParty({of(1), of(2), of(3), std::nullopt});
    // Each edit starts from the owners 1, 2, 3 and an empty fourth place, because partyWith()
    // returns a new party and leaves the stored one alone. Putting 2 into place 4 therefore
    // empties place 2 and gives 1, 0, 3, 2.
    const struct {
        int position, before, after;
        std::vector<int> owners;
    } edits[] = {{1, 1, 3, {3, 2, 1, 0}}, {2, 2, 0, {1, 0, 3, 0}}, {4, 0, 2, {1, 0, 3, 2}}, {3, 3, 9, {1, 2, 9, 0}}};
    for (const auto& it : edits) {
        std::vector<int> owners;
        for (const auto& ids : idsOf(defense.partyWith(it.position, of(it.before), of(it.after))))
            owners.push_back(ids.first);
        EXPECT_EQ(owners, it.owners);
    }
}

TEST_F(Defense, AMemberDispatchesSwapsAndWithdraws) {
    onServer([](sample::Realm& realm, std::int64_t now) { join(realm, 2, 1, now); });
    arrive("kayoi");
    taps({"ユニオン防衛パーティ"});
    EXPECT_EQ(std::ranges::count(seen<SlicedButton>(*PageController::currentPage()), false, &SlicedButton::enabled), 1);
    // Checks the outcome in the client and on the server. A failed ASSERT in here leaves just this
    // lambda, not the whole test.
    const auto change = [&](int position, int unit, int first, int second) {
        rest();
        ASSERT_TRUE(isOn("UnionDefenseDeckPage"));
        hand.tap(changeButton(position));
        choose(unit == 0 ? 0 : 2, unit);
        const UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
        EXPECT_EQ(std::pair(defense.position1UnitId, defense.position2UnitId), std::pair(first, second));
        EXPECT_EQ(std::pair(playerOnServer().defense_1, playerOnServer().defense_2), std::pair(first, second));
    };
    // The three changes build on one another: unit 2 trades places with unit 1, then the second
    // place is emptied, then unit 3 fills it.
    change(1, 2, 2, 1);
    change(2, 0, 2, 0);
    change(2, 3, 2, 3);

    taps({"派兵一覧"});
    ASSERT_TRUE(listed(2, 3) && listed(101, 1));
    EXPECT_TRUE(listed(101, 1)->getPartyTextImage() && !listed(115, 1)->getPartyTextImage());
    seen<UnitScrollView>().at(0)->setSortType(UnitScrollView::SORT_TYPE_CHARISMA);
    taps({"表示順変更"});
    EXPECT_EQ(seen<UnitScrollView>().at(0)->sortType(), UnitScrollView::SORT_TYPE_ATTRIBUTE);
    hand.tap(middleOf(*listed(101, 1)));
    rest();
    EXPECT_EQ(seen<UnitDetailDialog>().size(), 1U);
}

TEST_F(Defense, TheMasterArrangesTheUnitsOfSeveralMembers) {
    arrive("otori");
    taps({"ユニオン防衛パーティ", "編成"});
    expectParty(7, {{3, 1}, {168, 1}, {169, 1}, {170, 1}});

    taps({"defense-2"});
    EXPECT_TRUE(listed(3, 1)->unselectableColorFlag() && listed(168, 1)->unselectableColorFlag());
    choose(171, 1); // everybody's first unit has the same id
    expectParty(7, {{3, 1}, {171, 1}, {169, 1}, {170, 1}});
    taps({"defense-1"});
    // The first place offers no entry for emptying it, so the party always keeps a leader.
    EXPECT_FALSE(listed(0, 0));
    // 169 already stands in the third place, so it trades places with 3.
    choose(169, 1);
    expectParty(7, {{169, 1}, {171, 1}, {3, 1}, {170, 1}});
    taps({"defense-4"});
    choose(0, 0);
    loseNextAnswer("chg_defense_union_deck");
    taps({"defense-4"});
    // 171 moves here from the second place, which stays empty. The repeated request after the lost
    // answer must lead to the same party as a single one.
    choose(171, 1);
    taps({"リトライ"});
    EXPECT_TRUE(isOn("UnionDefenseDeckEditPage"));
    expectParty(7, {{169, 1}, {0, 0}, {3, 1}, {171, 1}});

    // With 169 gone the first place would be empty, so 3 moves up from the third. The other gaps
    // stay, and 171 keeps the fourth place.
    onServer([](sample::Realm& realm, std::int64_t now) { leave(realm, 169, now); });
    back();
    rest();
    expectParty(7, {{3, 1}, {0, 0}, {0, 0}, {171, 1}});
}

} // namespace
