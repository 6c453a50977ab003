/*
 * Draws one texture in many ways on a stage turned by hand: tinted, grey, turned, mirrored by
 * corners and by scale, and added to the ground. The picture is kept once as drawn and once more
 * after the graphics context was lost, when everything must be drawn anew. The root is used only
 * after start and a first turn.
 */
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/display/Image.h"
#include "tests/support/pictures.h"

namespace stage {
namespace {

Pixels pattern(int width, int height) {
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::uint8_t* const p = pixels.at(x, y);
            // The yellow rim shows cut or bleeding edges. Inside, red grows to the right and green
            // downwards, so a mirrored or turned picture can be told from the plain one.
            const bool edge = x == 0 || y == 0 || x == width - 1 || y == height - 1;
            p[0] = static_cast<std::uint8_t>(edge ? 255 : 255 * x / width);
            p[1] = static_cast<std::uint8_t>(edge ? 255 : 255 * y / height);
            p[2] = edge ? 0 : 128;
            p[3] = 255;
        }
    }
    return pixels;
}

TEST(Picture, Smoke) {
    Stage stage({.width = 1280, .height = 800, .byHand = true});
    stage.start([] { return make<Container>(); }, [] {});
    stage.turn();
    stage.root()->setScale(1.25);
    stage.setColour(0x203040);
    const auto texture = Texture::fromPixels(pattern(64, 48));
    const auto add = [&](double x, double y) {
        auto image = stage.root()->addChild(make<Image>(texture));
        image->setPosition(x, y);
        return image;
    };
    add(10, 10);
    add(100, 10)->setColour(0xFF8080);
    add(200, 10)->setGrey(true);
    add(300, 10)->setRotation(0.3);
    add(400, 10)->setCorners({1, 0}, {0, 0}, {1, 1}, {0, 1});
    add(600, 10)->setScaleX(-1);
    add(620, 10)->setBlend(Blend::Add);
    stage.root()->addChild(make<Quad>(100, 50, 0x00FF00))->setPosition(10, 100);
    support::keepPicture("smoke", stage.picture());
    stage.loseContext();
    support::keepPicture("smoke2", stage.picture());
}

} // namespace
} // namespace stage
