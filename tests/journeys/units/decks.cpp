// Arranging the parties.
#include "client/ui/page/deck/UserDeckPanel.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/units/DeckPager.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/units/UnitSkillSetPanel.h"
#include "tests/journeys/units/UnitsJourney.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// A change of a party goes through tapSlot, which opens the choice of units, and decideOn, which
// takes one and comes back. deck then reads the result from the server.
class Decks : public Units {
protected:
    std::array<int, 4> deck(std::size_t index = 0) { return playerOnServer().decks.at(index).positions(); }
    // Read from the client's own table, unlike deck, because it tells which party the player last
    // looked at.
    static int primary() { return TUserDeckModel::findone({{"primary_flg", 1}})->user_deck_no; }
    static DeckPager& pager() { return *allIn<DeckPager>(*PageController::currentPage()).at(0); }

    void tapSlot(int slot) {
        waitFor("リセット");
        rest();
        const stage::Point place = UserDeckPanel::slotPlace(slot);
        // The place is the slot's corner, so 60 both ways puts the finger inside it.
        hand.tap(stage::Point{place.x + 60, place.y + 60});
        rest();
    }
    void decideOn(int userUnitId) {
        tapUnit(userUnitId);
        tap("これにする");
        waitFor("リセット");
        // Compared after each decision, so a difference is found at the step that caused it.
        expectSameAsServer();
    }
};

TEST_F(Decks, UnitsAreReplacedSwappedRemovedAndMoved) {
    comeHome("kayoi");
    open("編成");
    const auto first = deck(), second = deck(1);
    // The fifth unit the player owns, used as one that is not in the party yet.
    const int a = first[0], b = first[1], c = first[2], d = first[3], spare = playerOnServer().units.at(4).user_unit_id;

    tapSlot(1);
    EXPECT_THAT(choosable(), Not(Contains(b)));
    decideOn(spare);
    EXPECT_THAT(deck(), ElementsAre(a, spare, c, d));

    tapSlot(0);
    // The first place may not be emptied, so there is no way to remove its unit.
    EXPECT_FALSE(hand.shows("外す"));
    // Choosing a unit that is already in the party exchanges the two places: c comes to the front
    // and a takes its old place, the third.
    decideOn(c);
    EXPECT_THAT(deck(), ElementsAre(c, spare, a, d));

    tapSlot(1);
    // Id 0 is the blank cell, which takes the unit out and leaves a 0 in its place.
    decideOn(0);
    EXPECT_THAT(deck(), ElementsAre(c, 0, a, d));

    tapSlot(1);
    EXPECT_FALSE(hand.shows("外す"));
    // Moving the leader here would leave the first place empty, so it cannot be chosen.
    EXPECT_THAT(choosable(), Not(Contains(c)));
    tapUnit(d);
    tap("skill-4");
    EXPECT_TRUE(hand.shows("0\n0\n0\n0")) << "of the empty place";
    for (const auto* panel : allIn<UnitSkillSetPanel>(*PageController::currentPage()))
        EXPECT_EQ(panel->selectedIndex(), 4);
    tap("戻る");
    waitFor("ユニット選択");
    // For an empty place the exchange is a move: d goes from the fourth place to the second, and a
    // 0 stays behind.
    decideOn(d);
    EXPECT_THAT(deck(), ElementsAre(c, d, a, 0));
    EXPECT_EQ(PageController::getStack().size(), 1U);

    hold(icon(d));
    waitFor("voice");
    back();
    tap("リセット");
    // A second chg_deck would get a 500, so the double tap passes only if one request goes out.
    allowOneRequest("chg_deck");
    tapTwice("はい");
    waitFor("empty-slot-1");
    // A reset keeps the leader and clears the other three places, and the second party stays as it
    // was.
    EXPECT_THAT(deck(), ElementsAre(c, 0, 0, 0));
    EXPECT_EQ(deck(1), second);
    expectSameAsServer();
    back();
    EXPECT_TRUE(PageController::isCurrent("UnitMenuPage"));
}

TEST_F(Decks, ThePartyLastLookedAtStandsOnTheHomePage) {
    world.changePlayer("kayoi", [](sample::Player& player, sample::GameServer&) {
        // The third party is left with two units, which is the number of figures looked for on the
        // home page at the end.
        player.decks[2].position_2 = player.units.back().user_unit_id;
        player.decks[2].position_3 = player.decks[2].position_4 = 0;
    });
    comeHome("kayoi");
    open("編成");
    EXPECT_FALSE(hand.shows("previous-deck"));
    tap("next-deck");
    // Pressed without waiting, so it falls into the movement of the pages and must do nothing.
    hand.tap("リセット");
    rest();
    EXPECT_FALSE(DialogController::currentDialog()) << "the pages were moving";
    EXPECT_EQ(primary(), 2);

    // The second deck is still under the finger when the third is on its way.
    tap("next-deck");
    const stage::Point slot = UserDeckPanel::slotPlace(0);
    hand.tap(stage::Point{slot.x + 60, slot.y + 60});
    // Thirty very short frames let the client work while the pages move by just 0.03 seconds.
    hand.frames(30, 0.001);
    waitFor("ユニット選択");
    EXPECT_EQ(primary(), 2);
    back();
    // Pages are counted from 0 and parties from 1, so page 1 is the party number 2 checked above.
    EXPECT_EQ(pager().currentPage(), 1);

    taps({"previous-deck"});
    EXPECT_EQ(primary(), 1);
    // Two swipes to the left lead from the first party to the third, where no further one is
    // offered.
    for (int page = 0; page < 2; ++page) hand.drag({800, 400}, {100, 400}, 5), rest();
    EXPECT_FALSE(hand.shows("next-deck"));
    tap("footerCommon_icon_home");
    rest();
    rest();
    EXPECT_EQ(primary(), 3);
    EXPECT_EQ(allIn<UnitFigure>(*MainGpuSprite::instance()).size(), 2U);
}

TEST_F(Decks, ALostAnswerChangesOnce) {
    comeHome("kayoi");
    open("編成");
    const auto before = deck();
    // Exchanges the first place with another member and stops at the question whether to retry. By
    // then the server has made the change and the client has not heard of it.
    const auto swapUnanswered = [&](int userUnitId) {
        tapSlot(0);
        tapUnit(userUnitId);
        loseNextAnswer("chg_deck");
        tapTwice("これにする");
        waitFor("リトライ");
    };
    swapUnanswered(before[1]);
    tap("リトライ");
    waitFor("リセット");
    EXPECT_THAT(deck(), ElementsAre(before[1], before[0], before[2], before[3]));
    expectSameAsServer();
    // Exchanges the same two units back. The game is ended before the retry, so the next start has
    // to bring the stored party from the server.
    swapUnanswered(before[0]);
    killAndStartAgain();
    comeHome();
    EXPECT_EQ(deck(), before);
    expectSameAsServer();
}

TEST_F(Decks, BrokenDecksAreShownWithoutHarm) {
    comeHome("kayoi");
    rest();
    // Deleted on the client alone, so the party names a unit that cannot be found. Its place must
    // be drawn as empty.
    TUserUnitModel::del({{"user_unit_id", deck()[0]}});
    open("編成");
    EXPECT_TRUE(hand.shows("empty-slot-0"));
    // Without a single party the page must still open, bear a swipe and let the player go back.
    TUserDeckModel::delAll();
    open("編成");
    EXPECT_FALSE(hand.shows("リセット") || hand.shows("PARTY"));
    hand.drag({800, 400}, {100, 400}, 10);
    back();
    EXPECT_TRUE(PageController::isCurrent("UnitMenuPage"));
}

} // namespace
