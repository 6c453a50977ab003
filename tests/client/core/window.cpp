/*
 * Checks how a page 640 points high is fitted and centred in a window of changing shape. The width
 * in points, 960 or 1136, is chosen when a page opens; a resize changes only the scale and the
 * margins of the page that stands. So the test resizes, looks, opens a page and looks again, and
 * both helpers wait for the work to end.
 */
#include "client/base/ViewPort.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/GameTest.h"

namespace {

class TallWindow : public GameTest {
protected:
    TallWindow() : GameTest(tall()) {}

    void resize(double width, double height) {
        stage.put({stage::Notice::Kind::Resized, width, height});
        hand.untilIdle();
    }
    void openAPage() {
        hand.until([] { return !PageController::isExecuting(); }, "the end of the change");
        PageController::openAlone("TitlePage");
        hand.until([] { return !PageController::isExecuting(); }, "the next page");
    }
    void expectShown(double points, const stage::Rect& pixels) {
        EXPECT_EQ(ViewPort::instance().width(), points);
        EXPECT_NEAR(stage.root()->scaleX() * points, pixels.width, 0.01);
        EXPECT_NEAR(stage.viewPort().x, pixels.x, 0.01);
        EXPECT_NEAR(stage.viewPort().y, pixels.y, 0.01);
        EXPECT_NEAR(stage.viewPort().width, pixels.width, 0.01);
        EXPECT_NEAR(stage.viewPort().height, pixels.height, 0.01);
    }

private:
    static stage::Settings tall() {
        stage::Settings settings = unseen();
        settings.width = 960, settings.height = 1080;
        return settings;
    }
};

TEST_F(TallWindow, ShowsEveryPageWholeWhateverShapeItTakes) {
    start();
    expectShown(960, {0, 220, 960, 640});
    resize(1136, 640);
    expectShown(960, {88, 0, 960, 640});
    openAPage();
    expectShown(1136, {0, 0, 1136, 640});
    resize(852, 780);
    // 852 / 1136 is 0.75, so 640 points take 480 pixels, and (780 - 480) / 2 leaves 150 above.
    expectShown(1136, {0, 150, 852, 480});
    resize(0, 0); // minimised
    resize(900, 780);
    openAPage();
    // 900 / 960 is 0.9375, so 640 points take 600 pixels and leave 90 above; the size of 0 has
    // left no trace.
    expectShown(960, {0, 90, 900, 600});
}

} // namespace
