// One small scene with everything a page draws with, on the usual screens.
#include "stage/display/Image.h"
#include "stage/render/Texture.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"
#include "stage/text/TextField.h"
#include "tests/support/StageTest.h"
#include "tests/support/pictures.h"

#include <numbers>

using namespace stage;

namespace {

// A ball lit from the upper left on a clear ground; in two shades, so that the kept pictures stay small.
Pixels ball(int side, std::uint32_t color) {
    Pixels pixels(side, side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const double dx = (x + 0.5) * 2 / side - 1, dy = (y + 0.5) * 2 / side - 1;
            // The distance from the rim in pixels, held between 0 and 1, gives a soft edge one
            // pixel wide: a center half a pixel inside the rim is covered by half.
            const double cover = std::clamp((1 - std::hypot(dx, dy)) * side / 2, 0.0, 1.0);
            const double light = dx + dy < -0.4 ? 1 : 0.6;
            std::uint8_t* const p = pixels.at(x, y);
            for (int i = 0; i < 3; ++i) {
                // The color is multiplied by its cover, as pixels are expected to be, so the clear
                // corners are 0 in all four bytes.
                p[i] = static_cast<std::uint8_t>((color >> (16 - 8 * i) & 0xFF) * light * cover);
            }
            p[3] = static_cast<std::uint8_t>(255 * cover);
        }
    }
    return pixels;
}

// The window, the scale of the root, and the height of the bar left free above and below the
// scene.
struct Screen {
    int width, height;
    double scale, top;
};

class Scenes : public StageTest, public ::testing::WithParamInterface<Screen> {
protected:
    // The parameter is already set when the fixture is built, so the window can take its size from
    // it.
    Scenes() : StageTest(seen(GetParam().width, GetParam().height)) {}

    template <class Child> std::shared_ptr<Child> put(std::shared_ptr<Child> child, double x, double y) {
        // Returns the child with its own type, so that calls such as setWidth or setGrey can
        // follow directly.
        child->setPosition(x, y);
        return _root->addChild(std::move(child));
    }
};

TEST_P(Scenes, LookAsTheyDid) {
    const Screen screen = GetParam();
    const double top = screen.top, scale = screen.scale;
    // The factor 1.0 makes the width a double, since braces do not allow an int to be narrowed to
    // one.
    _stage.setViewPort({0, top, 1.0 * screen.width, screen.height - 2 * top});
    _stage.setColor(0x304060);
    _root->setScale(scale);
    _root->setAlpha(0.9999);

    // Goes through a PNG on the way, so that writing and decoding have a part in the scene too.
    const TexturePtr red = Texture::fromPicture(pack::writePng(ball(32, 0xFF5030)));
    put(make<Image>(red), 4, 4);
    // Mirrored about its left edge, it reaches from 72 back to 40 and fills the gap between its
    // neighbours.
    put(make<Image>(red), 72, 4)->setScaleX(-1);
    put(make<Image>(red), 76, 4)->setColor(0x80FF80);
    const auto grey = put(make<Image>(red), 112, 4);
    grey->setGrey(true);
    grey->setColor(0xFFFF99);
    put(make<Image>(red), 148, 4)->setAlpha(0.4);
    put(make<Quad>(32, 32, 0x406080), 184, 4);
    // The quad beneath gives the added light something to be added to.
    put(make<Image>(red), 184, 4)->setBlend(Blend::Add);

    // Clipped in a container that stands on its head.
    const auto upsideDown = put(make<Container>(), 36, 72);
    // Half a turn about 36, 72 brings the clip of 32 by 20 to x from 4 to 36 and y from 52 to 72.
    upsideDown->setRotation(std::numbers::pi);
    const auto clipped = upsideDown->addChild(make<Container>());
    clipped->setClip(Rect{0, 0, 32, 20});
    clipped->addChild(make<Quad>(100, 100, 0xE0C040));
    clipped->addChild(make<Image>(red))->setPosition(-8, -4);

    // Three pieces: the ends keep their size.
    const TexturePtr ends[] = {Texture::region(red, {0, 0, 14, 32}), Texture::region(red, {14, 0, 4, 32}),
                               Texture::region(red, {18, 0, 14, 32})};
    put(make<Image>(ends[0]), 40, 40);
    // Begins where the first end stops, at 40 + 14, and reaches 54 + 60.3 = 114.3, where the last
    // one is put. The seams thus lie between whole pixels.
    put(make<Image>(ends[1]), 54, 40)->setWidth(60.3);
    put(make<Image>(ends[2]), 114.3, 40);

    // Trimmed at the left and the top, and turned about the middle of its whole picture.
    const auto trimmed = put(make<Image>(Texture::region(red, {12, 8, 20, 24}, Rect{-12, -8, 32, 32})), 152, 56);
    // The pivot counts in the whole picture of 32 by 32, not in the 20 by 24 that are left of it.
    trimmed->setPivot(16, 16);
    trimmed->setRotation(0.5);
    put(make<Quad>(40, 3, 0xFFFFFF), 180, 60)->setRotation(-0.3);

    // Halfway through its motion; the body is small, the head keeps its size.
    const auto figure =
        SkeletalPack(
            pack::packSkeleton(
                {{{.name = "figure",
                   .bones = {{"body", "", {}}, {"head", "body", {.y = -24}}, {"arm", "body", {.y = -20}}},
                   .slots = {{"body", "body", {{"ball"}}}, {"arm", "arm", {{"ball"}}}, {"head", "head", {{"ball"}}}},
                   .motions = {{.name = "wave",
                                .bones = {{"arm", {{0, {.scaleX = 0.5}}, {1, {.rotation = 2, .scaleX = 0.5}}}},
                                          {"head", {{0, {}}, {1, {.x = 10, .scaleY = 0.5}}}}}}}}}},
                {{.name = "ball", .pixels = ball(24, 0x50A0FF), .pivotX = 12, .pivotY = 24}}))
            .build();
    put(figure, 24, 132);
    figure->bone("body")->setOffsetScale(1.2, 0.8);
    figure->play("wave");
    // The keys of the motion lie at 0 and 1, so both the arm and the head are caught between two
    // keys. The motion must be playing before it is advanced.
    figure->advance(0.5);

    const auto text = put(make<TextField>(150, 50, "炎の<font color='#ff3050' size='24'>剣士</font>は\n目覚めない",
                                          "mincho", 16, 0xFFFFFF, -6),
                          60, 84);
    text->setRich();
    text->setHAlign(HAlign::Center);
    text->setShadow(TextShadow{.blurX = 4, .blurY = 4, .strength = 5});

    const auto corner = [&] {
        // Only the part that the scene fills, cut down to whole pixels: 224 by 140 at scale 1 and
        // 477 by 298 at 2048 / 960.
        return support::part(_stage.picture(), 0, static_cast<int>(top), static_cast<int>(224 * scale),
                             static_cast<int>(140 * scale));
    };
    const Pixels picture = corner();
    // The name comes from the width of the part. The first two screens both have scale 1 and so
    // share scene224.png: a wider window must not change the scene.
    support::expectPicture("tests/stage/render/pictures/scene" + std::to_string(picture.width) + ".png", picture);
    _stage.loseContext();
    // Must be equal byte for byte, so textures, text and figure all have to come back as they
    // were.
    EXPECT_EQ(corner().rgba, picture.rgba) << "after a lost context";
}

INSTANTIATE_TEST_SUITE_P(Screens, Scenes,
                         ::testing::Values(Screen{960, 640, 1, 0}, Screen{1136, 640, 1, 0}, Screen{1280, 800, 1.25, 0},
                                           Screen{2048, 1536, 2048.0 / 960, 256 / 3.0}),
                         [](const auto& screen) { return "Width" + std::to_string(screen.param.width); });

TEST(TexturesTest, OutliveTheStageThatDrewThem) {
    const TexturePtr texture = Texture::fromPixels(ball(16, 0xFFFFFF));
    Pixels seen[2];
    for (Pixels& picture : seen) {
        // Each stage is gone before the next one is made, while the texture lives on and has to be
        // drawn by both.
        Stage stage({.width = 64, .height = 64, .byHand = true});
        stage.overlay()->addChild(make<Image>(texture));
        picture = stage.picture();
    }
    // This place is in the bright part of the ball, so two blank pictures cannot pass as equal.
    EXPECT_GT(seen[0].at(5, 5)[0], 100);
    EXPECT_EQ(seen[0].rgba, seen[1].rgba);
}

} // namespace
