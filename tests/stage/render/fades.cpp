// A figure that fades is one picture: nothing of it shows through its own limbs.
#include "stage/display/Quad.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"
#include "tests/support/StageTest.h"
#include "tests/support/pictures.h"

using namespace stage;

namespace {

Pixels plain(std::uint32_t color) {
    Pixels pixels(40, 40);
    // i % 4 picks the channel: 0, 1 and 2 shift the color by 16, 8 and 0 bits for red, green and
    // blue, and 3 is the alpha, kept opaque.
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i)
        pixels.rgba[i] = i % 4 == 3 ? 255 : static_cast<std::uint8_t>(color >> (16 - 8 * (i % 4)));
    return pixels;
}

class Fades : public StageTest {
protected:
    Fades() : StageTest(seen(200, 120)) { _stage.setColor(0x000060); }

    // A red body, and at its right half a green arm before it.
    std::shared_ptr<Armature> figure(double x) {
        // The slots are drawn in this order, so the arm covers the body where they overlap. A
        // figure at x thus shows red from x to x + 20 and green from x + 20 to x + 60; the places
        // that the tests look at rest on this.
        const SkeletalPack pack(pack::packSkeleton(
            {{{.name = "figure",
               .bones = {{"body", "", {}}, {"arm", "", {.x = 20}}},
               .slots = {{"body", "body", {{"body"}}}, {"arm", "arm", {{"arm"}}}},
               .motions = {{.name = "wait"}}}}},
            {{.name = "body", .pixels = plain(0xFF0000)}, {.name = "arm", .pixels = plain(0x00FF00)}}));
        const auto made = _root->addChild(pack.build());
        made->setPosition(x, 20);
        return made;
    }
    std::uint32_t at(const Pixels& picture, int x, int y = 40) {
        const std::uint8_t* const p = picture.at(x, y);
        return static_cast<std::uint32_t>(p[0] << 16 | p[1] << 8 | p[2]);
    }
    void expectNear(std::uint32_t seen, std::uint32_t wanted) {
        for (int shift = 0; shift < 24; shift += 8)
            EXPECT_NEAR(seen >> shift & 0xFF, wanted >> shift & 0xFF, 2) << std::hex << seen << " for " << wanted;
    }
};

TEST_F(Fades, KeepALimbBeforeWhatItCovers) {
    const auto left = figure(20), right = figure(50); // which covers half of the left one's arm
    // Alphas multiply down the tree: this figure and the left one end at 0.5 * 0.8 = 0.4, the
    // right one at 0.8. Red then gives 255 * 0.4 = 0x66, and the ground keeps 0x60 * 0.6 = 0x39 of
    // its blue.
    figure(130)->setAlpha(0.5);
    left->setAlpha(0.5);
    _root->setAlpha(0.8);
    for (const bool isAnew : {false, true}) {
        if (isAnew) _stage.loseContext();
        const Pixels picture = _stage.picture();
        expectNear(at(picture, 30), 0x660039);
        expectNear(at(picture, 45), 0x006639); // no red
        // The right body at 0.8 lies over the left arm: 0xCC of red, and a fifth of 0x006639 from
        // below.
        expectNear(at(picture, 60), 0xCC140B);
        expectNear(at(picture, 80), 0x00CC13);
        expectNear(at(picture, 140), 0x660039);
        expectNear(at(picture, 155), 0x006639);
        expectNear(at(picture, 10), 0x000060);
    }
}

TEST_F(Fades, AreAsManyAsThereMayBe) {
    // Ten halves in one place leave 1/1024 of the ground, so full colors are expected. Limbs
    // blended one by one would leave about a third of red in the green part.
    for (int i = 0; i < 20; ++i) figure(i < 10 ? 20 : 110)->setAlpha(0.5); // the layer has room for nine
    const Pixels picture = _stage.picture();
    expectNear(at(picture, 30), 0xFF0000);
    expectNear(at(picture, 45), 0x00FF00);
    expectNear(at(picture, 120), 0xFF0000);
    expectNear(at(picture, 135), 0x00FF00);
}

TEST_F(Fades, StayInsideTheirClipAndBeneathWhatCoversThem) {
    figure(20)->setAlpha(0.5);
    _root->setClip(Rect{0, 0, 200, 50});
    // The clip ends at row 50, so row 49 is the last to show the figure.
    expectNear(at(_stage.picture(), 45, 49), 0x008030);
    expectNear(at(_stage.picture(), 45, 51), 0x000060);
    _root->setClip(std::nullopt);
    _root->addChild(make<Quad>(200, 120, 0x405060));
    figure(20)->setAlpha(0.5);
    // Half red over 0x405060: (0xFF + 0x40) / 2 is 0xA0, and the other channels are halved.
    expectNear(at(_stage.picture(), 30), 0xA02830);
    _root->addChild(make<Quad>(200, 120, 0x405060));
    expectNear(at(_stage.picture(), 30), 0x405060);
}

} // namespace
