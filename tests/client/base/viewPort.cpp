/*
 * Feeds screen sizes to the one shared view port and compares the stage, screen and pixel
 * rectangles that it works out. The same object goes through all rows, each both ways round, so a
 * value left over from the row before would show up as a failure.
 */
#include "client/base/ViewPort.h"

#include <gtest/gtest.h>

#include <ostream>

namespace stage {
// GoogleTest finds this by the argument's namespace, so it has to stand in stage; a failed
// comparison then prints four numbers.
void PrintTo(const Rect& r, std::ostream* out) {
    *out << r.x << ", " << r.y << ", " << r.width << ", " << r.height;
}
} // namespace stage

namespace {

using stage::Rect;

struct Screen {
    double width, height;
    Rect stageViewPort, screenViewPort;
    int padding;
    double centre, scale;
    Rect pixels;
};

TEST(ViewPort, FitsTheStageToEveryScreen) {
    // Take 1280 x 800: the scale is 800 / 640 = 1.25, so 1280 / 1.25 = 1024 units are visible. The
    // stage of 1136 loses 56 at either side, the centre is 512, and the padding is half of what
    // exceeds 960, here 32.
    const Screen screens[] = {
        {960, 640, {-88, 0, 1136, 640}, {0, 0, 960, 640}, 0, 480, 1, {0, 0, 960, 640}},
        {1136, 640, {0, 0, 1136, 640}, {0, 0, 1136, 640}, 88, 568, 1, {0, 0, 1136, 640}},
        {1280, 800, {-56, 0, 1136, 640}, {0, 0, 1024, 640}, 32, 512, 1.25, {0, 0, 1280, 800}},
        {1920, 1080, {0, 0, 1136, 640}, {0, 0, 1136, 639}, 88, 568, 1.6875, {0, 0, 1917, 1080}},
        {2048, 1536, {-88, 0, 1136, 640}, {0, -40, 960, 720}, 0, 480, 2048 / 960.0, {0, 256 / 3.0, 2048, 4096 / 3.0}},
        {2436, 1125, {0, -57, 1136, 640}, {0, 0, 1136, 524}, 88, 568, 1.7578125, {219.5625, 0, 1996.875, 1125}},
    };
    ViewPort& viewPort = ViewPort::instance();
    EXPECT_EQ(viewPort.centerPoint(), (stage::Point{568, 320}));
    for (const Screen& screen : screens) {
        for (const bool isPortrait : {false, true}) {
            SCOPED_TRACE(testing::Message() << screen.width << " x " << screen.height << (isPortrait ? " turned" : ""));
            if (isPortrait) {
                // Swapped sides must give the same result as the upright call.
                viewPort.setViewPort(screen.height, screen.width);
            } else {
                viewPort.setViewPort(screen.width, screen.height);
            }
            // Has to leave the results of the call before untouched.
            viewPort.setViewPort(0, 0); // a minimised window
            EXPECT_EQ(viewPort.stageViewPort(), screen.stageViewPort);
            EXPECT_EQ(viewPort.screenViewPort(), screen.screenViewPort);
            EXPECT_EQ(viewPort.horizontalPadding(), screen.padding);
            EXPECT_EQ(viewPort.centerPoint(), (stage::Point{screen.centre, 320}));
            EXPECT_DOUBLE_EQ(viewPort.scale(), screen.scale);
            EXPECT_NEAR(viewPort.pixels().x, screen.pixels.x, 1e-9);
            EXPECT_NEAR(viewPort.pixels().y, screen.pixels.y, 1e-9);
            EXPECT_NEAR(viewPort.pixels().width, screen.pixels.width, 1e-9);
            EXPECT_NEAR(viewPort.pixels().height, screen.pixels.height, 1e-9);
        }
    }
    Run::end();
}

} // namespace
