// Only the touch that is asked for leads on.
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Header.h"
#include "tests/journeys/tutorial/FirstDay.h"

namespace {

// Touches everything but the lit control and checks that the tutorial neither leaves its path nor
// does anything twice. The sweeps, holds and drags pass over points that isLit() finds, so
// whatever they cause is a touch that should have been stopped. The first test runs them as the
// condition of playUntil(), so they also fall into page changes and talks. The second does the
// same by hand for the choice of the companion, with touches during the turn and a double touch at
// the end.
class Fidgety : public FirstDay {
protected:
    // With the margin that a footer's tab has.
    [[nodiscard]] bool isLit(stage::Point point) const {
        // The object hit may be a child deep within the lit layer, so the way up through the
        // parents is searched as well.
        for (const stage::DisplayObject* hit = stage.root()->hit(point); hit; hit = hit->parent())
            if (hit->name() == "lit") return true;
        return false;
    }
    void tapAllButTheLit(double pitch) {
        // A pitch of 140 gives columns at 70, 210, 350 and so on, and rows at 30, 170, 310, 450
        // and 590. The sweep ends with the back key, which must not lead away either.
        for (stage::Point point{pitch / 2, 0}; point.x < stage.width(); point.x += pitch) {
            for (point.y = 30; point.y < 640; point.y += pitch)
                if (!isLit(point)) hand.tap(point);
        }
        goBack();
    }
    void holdAndDrag() {
        for (const stage::Point point : {stage::Point{160, 190}, {300, 190}, {560, 330}, {60, 600}, {900, 70}}) {
            if (isLit(point)) continue;
            hand.press(point);
            hand.frames(20);
            hand.lift();
            hand.drag(point, {point.x + 200, point.y - 60}, 4);
        }
    }
};

TEST_F(Fidgety, CannotLeaveTheGuidedPages) {
    signUp();
    resumeAt(18);
    const std::size_t before = PageController::getStack().size();
    std::vector<std::string> seen, pointedOn;
    const auto look = [&] {
        // A page is noted only when it differs from the last one, so the list is the path taken
        // and not a count of frames.
        if (seen.empty() || seen.back() != page()) seen.emplace_back(page());
    };
    const auto fidget = [&] {
        look();
        tapAllButTheLit(140); // in every frame: of changes, talks, the fusion and the awaited reports
        if (const auto point = newcomer.pointedAt()) {
            pointedOn.emplace_back(page());
            rest();
            tapAllButTheLit(36);
            holdAndDrag();
            // The fine sweep, the holds and the drags must all have left the player on the same
            // page.
            EXPECT_EQ(page(), pointedOn.back());
            rest(); // some of them refuse haste
            hand.tap(*point);
            // The second touch meets the page while it is reacting to the first, and must not skip
            // a control or repeat a request.
            hand.tap(*point);
        }
        EXPECT_FALSE(DialogController::currentDialog());
        look(); // the last touch may have led on to the map
        // A failure ends the run too, as otherwise every later frame would sweep on and report it
        // again.
        return HasFailure() || !newcomer.isInTutorial() || page() == "TutorialFieldPage";
    };
    newcomer.playUntil(fidget, "the map");
    EXPECT_EQ(seen.size(), 14U);
    EXPECT_EQ(pointedOn.size(), 13U) << "three on the page of the materials, none on the last of each walkthrough";
    // Fourteen pages were seen, the first of them already open before; the other thirteen were
    // each put on the stack once.
    EXPECT_EQ(PageController::getStack().size(), before + 13);
    EXPECT_THAT(ownedUnits(), testing::ElementsAre(21, 44, 123, 125));
    EXPECT_THAT(party(), testing::ElementsAre(21, 44));
    EXPECT_EQ(Header::instance().gold(), 0);
}

TEST_F(Fidgety, ChoosesWhoStandsInTheMiddle) {
    int choices = 0;
    signUp();
    world.intercept([&](const std::string& endpoint, const sample::Fields&) {
        choices += endpoint == "chg_tutorial_data" ? 1 : 0;
        return sample::Trouble();
    });
    // Attribute 0 leaves the choice still to be made.
    resumeAt(4, 0);
    playUntilShown("take-along");
    ASSERT_FALSE(hand.shows("剣と火のことなら")) << "the introduction is still loading";
    hand.tap("left-arrow");
    hand.frames(5);
    const stage::Point button{ViewPort::instance().horizontalPadding() + 870.0, 550};
    for (const char* const name : {"left-arrow", "right-arrow"}) hand.tap(name); // during the turn
    hand.tap(button);
    // The button was touched while the ring was turning. The old name still stands there, so
    // neither it nor the arrows were obeyed.
    EXPECT_TRUE(hand.shows("[王国の騎士] カイル"));
    waitFor("従騎士のセシルと申します。");
    waitFor("[従騎士] セシル");
    // Three more turns go once round the ring and end at the companion with whom they began.
    for (const char* const name : {"[森のエルフ] リューネ", "[王国の騎士] カイル", "[従騎士] セシル"}) {
        tap("left-arrow");
        waitFor(name);
    }
    rest();
    hand.tap(button);
    hand.tap(button);
    waitFor("いい組み合わせです！");
    // The callback counts in a local variable, so it has to go before the test returns.
    world.intercept(nullptr);
    EXPECT_EQ(choices, 1);
    EXPECT_EQ(TutorialProgress::row().attribute_id, 3);
    EXPECT_EQ(TutorialProgress::row().termsOfServiceCompleted, 1);
}

} // namespace
