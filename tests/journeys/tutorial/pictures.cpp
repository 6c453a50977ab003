// Every station of the tutorial but the battles, for the eye.
#include "client/ui/shell/Footer.h"
#include "tests/journeys/tutorial/FirstDay.h"

namespace {

// Leads the newcomer to the stations of the tutorial and takes a picture at each, at both screen
// widths. findWithin() searches the display tree depth first, passing over invisible branches, and
// serves the checks that go with the pictures. walkThrough() joins them: at each control it waits
// for the cursor, takes the picture, compares the lit copy and the cursor's place with what is
// expected, and only then lets the newcomer touch. The tests reach their first station by signing
// up, and some of them jump on with resumeAt().
const stage::DisplayObject* findWithin(const stage::DisplayObject& object,
                                       const std::function<bool(const stage::DisplayObject&)>& fits) {
    if (!object.visible()) return nullptr;
    if (fits(object)) return &object;
    if (const auto* const container = dynamic_cast<const stage::Container*>(&object)) {
        for (const auto& child : container->children())
            if (const auto* const found = findWithin(*child, fits)) return found;
    }
    return nullptr;
}

class Stations : public FirstDay, public testing::WithParamInterface<int> {
protected:
    Stations() : FirstDay(GetParam()) {}

    void pictureOfTalk(const std::string& name) {
        waitFor(ScenarioPlayer::TOUCH_AREA_NAME);
        picture("tutorial-" + name);
    }
    // The control that is lit is a copy above the darkened page. It must lie exactly on a visible
    // object of the page or the footer, so bounds are compared in the coordinates of the root,
    // which both share.
    void expectTheLitCoversTheReal() {
        const stage::DisplayObject* const root = stage.root().get();
        // The cast of a null pointer gives null, so a missing layer is caught by the assertion
        // below.
        const auto* const lit =
            dynamic_cast<const stage::Container*>(findWithin(*root, [](auto& it) { return it.name() == "lit"; }));
        ASSERT_TRUE(lit && lit->numChildren() > 0);
        const auto& copy = lit->children().back(); // those before it have been chosen, and wear a mark
        const auto isUnder = [&](const stage::DisplayObject& real) { return real.bounds(root) == copy->bounds(root); };
        EXPECT_TRUE(findWithin(*PageController::currentPage(), isUnder) || findWithin(Footer::instance(), isUnder))
            << page();
    }
    void expectCursorAt(stage::Point place) { // on the central 960 points
        const auto* const cursor =
            findWithin(*stage.root(), [](auto& it) { return it.name().starts_with("cursorTap"); });
        // Taking the padding off makes one expected x serve both widths. The cursor is not checked
        // for null: walkThrough calls this only after the newcomer has been pointed somewhere.
        EXPECT_EQ(cursor->x() - ViewPort::instance().horizontalPadding(), place.x) << page();
        EXPECT_EQ(cursor->y(), place.y) << page();
    }
    // Each control that is lit, at the moment at which the finger touches it.
    void walkThrough(const std::string& name, const std::vector<stage::Point>& cursors) {
        int control = 0;
        for (const stage::Point cursor : cursors) {
            playUntilPointedAt();
            // Waiting for idleness once is not enough, since a finished thumbnail can start the
            // next; the wait is repeated for 101 frames.
            for (int frame = 0; frame < 101; ++frame) { // thumbnails come one after another
                hand.untilIdle();
                hand.frames(1);
            }
            // Numbers start at 1, so the first picture of the deck's walk is tutorial-deck-1 and
            // the last is tutorial-deck-5.
            pictureNow("tutorial-" + name + "-" + std::to_string(++control));
            expectTheLitCoversTheReal();
            expectCursorAt(cursor);
            EXPECT_THAT(hand.flaws(), testing::IsEmpty());
            // Only this touch moves the tutorial on. Everything above has to be done before it,
            // while the control is still lit.
            newcomer.goOn();
        }
    }
};
AT_BOTH_WIDTHS(Stations);

TEST_P(Stations, Download) {
    for (const std::string file : {"first", "second"}) world.addPack(file + ".zip", sample::zip({{file, {1, 2, 3}}}));
    // The first pack arrives whole and the second breaks off, which brings up the dialog to be
    // pictured. The errors this causes are expected and are dropped at the end.
    world.next("second.zip", {.line = sample::Trouble::Line::Cut});
    start();
    for (const char* const words : {TITLE, "同意する", "はじめてプレイする", "お任せ", "OK"}) tap(words);
    waitFor("ダウンロード失敗");
    picture("tutorial-download-failed");
    forgetErrors();
}

TEST_P(Stations, Opening) {
    signUp();
    hand.until([] { return TutorialProgress::row().current_scene_no == 4; }, "the last phrase");
    pictureNow("tutorial-prologue");
    pictureOfTalk("fire");
    playUntilShown("take-along");
    waitFor("王国の騎士、カイルだ！");
    // The companions stand in a ring. Each picture is taken before the arrow is touched, so the
    // names run from 21, who stands in the middle at first, by way of 24 to 27.
    for (const char* const name : {"21", "24", "27"}) {
        picture(std::string("tutorial-choice-") + name);
        tap("left-arrow");
    }
}

TEST_P(Stations, Strengthening) {
    signUp();
    resumeAt(18);
    pictureOfTalk("home");
    walkThrough("strengthen",
                {{209, 545}, {722, 110}, {130, 260}, {145, 430}, {420, 400}, {560, 400}, {178, 515}, {797, 440}});
    waitForPage("TutorialUnitStrengthenPage_7");
    pictureOfTalk("strengthened");
}

TEST_P(Stations, DeckAndMap) {
    signUp();
    resumeAt(25);
    walkThrough("deck", {{209, 545}, {242, 110}, {391, 302}, {270, 260}, {613, 532}});
    pictureOfTalk("deck-done");
    newcomer.playUntilPage("TutorialFieldPage");
    pictureOfTalk("field");
    hand.tap(ScenarioPlayer::SKIP_BUTTON_NAME);
    hand.frames(60);
    pictureNow("tutorial-zoomed");
    // Jumps over the steps between the map and the closing words, which have no picture here;
    // resumeAt() clears the pages that are open.
    resumeAt(42);
    pictureOfTalk("closing-words");
}

} // namespace
