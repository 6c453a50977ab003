/*
 * Checks what is laid over the pages on the HIGH layer: cursors, a gray background and fades. The
 * title empties that layer, so the overlays must be able to return after goToTitle(). The tests
 * ask the layer itself which child is there, how high it lies and what a touch would hit, and they
 * count frames until a fade calls back.
 */
#include "tests/journeys/story/Scenes.h"

namespace {

class Overlays : public Journey {
protected:
    Overlays() { goHome("kayoi"), rest(); }

    [[nodiscard]] static SpriteWrapper& layer() {
        return MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH);
    }
    [[nodiscard]] static int height(std::string_view name) { return layer().childIndex(*layer().childByName(name)); }
    void goToTitle() {
        PageController::reset();
        waitFor("画面をタッチしてください");
    }
};

TEST_F(Overlays, ComeBackAfterTheTitleInTheOrderOfShowing) {
    TutorialCommonImage& overlays = TutorialCommonImage::instance();
    // One request must wait for the pack, while the other is withdrawn before the pack arrives and
    // must not turn up late.
    overlays.showCursorTapAbove(130, 260); // before their pack is there
    overlays.showCursorTapBelow(1, 1);
    overlays.hideCursorTapBelow();
    waitFor("cursorTapAbove");
    // This cursor is moved by 88, from 130 to 218; the other one below keeps the 209 it is given.
    EXPECT_EQ(layer().childByName("cursorTapAbove")->x(), 218);
    EXPECT_FALSE(hand.shows("cursorTapBelow"));

    goToTitle();
    overlays.hideCursorTapBelow();
    overlays.showGrayBG();
    layer().addChild(stage::make<QuadWrapper>(10, 10))->setName("control");
    overlays.showCursorTapBelow(209, 545);
    EXPECT_EQ(layer().childByName("cursorTapBelow")->x(), 209);
    EXPECT_LT(height("grayBackground"), height("control"));
    EXPECT_LT(height("control"), height("cursorTapBelow"));
    // A touch near the far corner lands on the background, so nothing beneath it can be reached.
    EXPECT_EQ(layer().hit({1130, 630}), layer().childByName("grayBackground").get());

    TutorialCommonImage::hideAll();
    EXPECT_FALSE(hand.shows("grayBackground") || hand.shows("cursorTapBelow") || layer().hit({500, 300}));
}

TEST_F(Overlays, AFadeCoversUntilItIsEnded) {
    goToTitle();
    TutorialCommonImage& overlays = TutorialCommonImage::instance();
    int calls = 0;
    const auto count = [&] { ++calls; };
    const auto framesUntilCalled = [&] {
        int frames = 0;
        for (calls = 0; calls == 0 && frames < 200; ++frames) hand.frames(1);
        return frames;
    };
    const auto cover = [] { return layer().hit({500, 300}); };
    // Ending a black fade that is not there does not call back, so the count runs to its bound of
    // 200. The white one below does call back without a cover, after 30 frames.
    overlays.offBlackOutAnimation(count);
    EXPECT_EQ(framesUntilCalled(), 200) << "there was none";

    overlays.onWhiteOutAnimation(count);
    ASSERT_TRUE(cover());
    EXPECT_NEAR(framesUntilCalled(), 60, 1);
    EXPECT_EQ(cover()->alpha(), 1);
    ViewPort::instance().forceSetViewPort(960, 640); // as between two pages, when the window has changed
    EXPECT_DOUBLE_EQ(cover()->width(), 960);
    overlays.offWhiteOutAnimation(count);
    EXPECT_NEAR(framesUntilCalled(), 150, 1);
    EXPECT_FALSE(cover());
    overlays.offWhiteOutAnimation(count, 1);
    EXPECT_FALSE(cover());
    EXPECT_NEAR(framesUntilCalled(), 30, 1);

    calls = 0;
    overlays.onBlackOutAnimation(nullptr);
    overlays.onBlackOutAnimation(count);
    hand.frames(2);
    // The fade loses its cover halfway, and its callback must then stay silent.
    layer().removeChildren(); // as the title does
    rest();
    EXPECT_EQ(calls, 0);
}

} // namespace
