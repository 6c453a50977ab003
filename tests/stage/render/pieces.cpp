// Each pixel belongs to exactly one of two pieces that meet, and shows nothing of a neighbour on the sheet.
#include "stage/display/Image.h"
#include "tests/support/StageTest.h"
#include "tests/support/pictures.h"

#include <numbers>

using namespace stage;
using std::numbers::pi;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00;

// The rectangle must lie inside the picture, for nothing is clipped here. Later calls paint over
// earlier ones.
void paint(Pixels& pixels, int x, int y, int width, int height, std::uint32_t color) {
    for (int row = y; row < y + height; ++row) {
        for (int column = x; column < x + width; ++column) {
            std::uint8_t* const p = pixels.at(column, row);
            p[0] = color >> 16 & 0xFF, p[1] = color >> 8 & 0xFF, p[2] = color & 0xFF, p[3] = 255;
        }
    }
}

int count(const Pixels& pixels, const std::function<bool(const std::uint8_t*)>& test) {
    int found = 0;
    // Steps from pixel to pixel, four bytes each; the test gets a pointer to the red byte and may
    // read the three behind it.
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) found += test(&pixels.rgba[i]);
    return found;
}

class Pieces : public StageTest {
protected:
    Pieces() : StageTest(seen(480, 320)) {}
};

// Scales and places of the usual screens, half pixels, mirrored and turned ones.
struct Pose {
    // The scale holds for both directions; mirror is 1 or -1 and goes into the horizontal scale
    // alone. The rotation is in radians.
    double scale, x, y, mirror, rotation;
};
// At scale 1, a place of 200.5 puts the edges exactly on pixel centers, where it must be settled
// which side owns the pixel.
constexpr Pose POSES[] = {{1, 200, 140, 1, 0},           {1, 200.5, 140.5, 1, 0},       {1.25, 180.3, 130.7, 1, 0},
                          {1.6875, 190, 140, -1, 0},     {2048.0 / 960, 150, 99, 1, 0}, {0.62, 220.2, 150.1, -1, 0},
                          {1.7578125, 200, 150, 1, pi},  {1, 201.3, 140, 1, 0.4},       {1.3, 240, 160, -1, pi / 2},
                          {2048.0 / 960, 230, 160, 1, 3}};

TEST_F(Pieces, ShowNothingOfTheirNeighbours) {
    Pixels sheet(60, 50);
    paint(sheet, 0, 0, 60, 50, RED);
    // Green with red on all four sides: a trace of red in the picture means that a texel from
    // outside the region was read.
    paint(sheet, 20, 15, 17, 11, GREEN);
    const TexturePtr texture = Texture::region(Texture::fromPixels(std::move(sheet)), {20, 15, 17, 11});
    const auto image = _root->addChild(make<Image>(texture));
    // Only the width is stretched, so the two directions can differ, one reduced and the other
    // enlarged. 1.02 is very near a plain copy without being one.
    for (const double stretch : {0.4, 1.0, 1.02, 5.0}) {
        for (const Pose& pose : POSES) {
            image->setPosition(pose.x, pose.y);
            image->setScaleX(pose.scale * pose.mirror * stretch);
            image->setScaleY(pose.scale);
            image->setRotation(pose.rotation);
            const Pixels seen = _stage.picture();
            EXPECT_EQ(count(seen, [](const std::uint8_t* p) { return p[0] > 2; }), 0)
                << "scale " << pose.scale << " x " << stretch << ", rotation " << pose.rotation;
            // Guards against passing with nothing drawn. The smallest piece is 17 * 0.62 * 0.4 =
            // 4.2 by 11 * 0.62 = 6.8 pixels, about 28 in area, so 20 is within reach.
            EXPECT_GT(count(seen, [](const std::uint8_t* p) { return p[1] > 250; }), 20);
        }
    }
}

// Fine lines at a fifth of their size and less: one look for each pixel would show them as specks, or not at all.
TEST_F(Pieces, MuchReducedShowTheMeanOfTheirOwnTexels) {
    Pixels sheet(240, 240);
    paint(sheet, 0, 0, 240, 240, RED);
    paint(sheet, 20, 20, 200, 200, 0x0000FF);
    // Two columns in every four get green as well, so the mean green is about 128, while blue is
    // full in both kinds of column.
    for (int x = 20; x < 220; x += 4) paint(sheet, x, 20, 2, 200, 0x00FFFF);
    const auto image =
        _root->addChild(make<Image>(Texture::region(Texture::fromPixels(std::move(sheet)), {20, 20, 200, 200})));
    for (const Pose& pose : {Pose{0.2, 200, 140, 1, 0}, {0.21, 200.4, 140.3, -1, 0}, {0.115, 200, 140, 1, 0.3}}) {
        image->setPosition(pose.x, pose.y);
        image->setScaleX(pose.scale * pose.mirror);
        image->setScaleY(pose.scale);
        image->setRotation(pose.rotation);
        const Pixels seen = _stage.picture();
        // Full blue picks the pixels that lie wholly inside the piece. The smallest is 200 * 0.115
        // = 23 pixels wide, 529 in area, which leaves some for the rim.
        EXPECT_GT(count(seen, [](const std::uint8_t* p) { return p[2] > 250; }), 400);
        // A single look at one texel would give a green of 0 or 255, well over 70 from the mean.
        // At 0.2 a pixel spans five texels, two or three of them lit, which gives 102 to 153.
        EXPECT_EQ(count(seen, [](const std::uint8_t* p) { return p[2] > 250 && std::abs(p[1] - 128) > 70; }), 0)
            << pose.scale;
        EXPECT_EQ(count(seen, [](const std::uint8_t* p) { return p[0] > 2; }), 0) << pose.scale;
    }
}

// Nine pieces laid out as boards are: each has its own place and size, and nothing is rounded.
TEST_F(Pieces, MeetWithoutSeams) {
    Pixels pixels(40, 40);
    paint(pixels, 0, 0, 40, 40, GREEN);
    const TexturePtr texture = Texture::fromPixels(std::move(pixels));
    const auto board = _root->addChild(make<Container>());
    constexpr double cuts[] = {0, 13, 27, 40}, width = 101.7, height = 77.3;
    // The corners keep their 13 pixels and the middle takes the rest: 14 texels are stretched to
    // 101.7 - 26 = 75.7 across and 51.3 down.
    const double xs[] = {0, 13, width - 13, width}, ys[] = {0, 13, height - 13, height};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect region{cuts[column], cuts[row], cuts[column + 1] - cuts[column], cuts[row + 1] - cuts[row]};
            const auto piece = board->addChild(make<Image>(Texture::region(texture, region)));
            piece->setPosition(xs[column], ys[row]);
            piece->setWidth(xs[column + 1] - xs[column]);
            piece->setHeight(ys[row + 1] - ys[row]);
        }
    }
    // Board and quad turn about the same middle, so that one pose puts them on the same pixels.
    board->setPivot(width / 2, height / 2);
    const auto whole = _root->addChild(make<Quad>(width, height, GREEN));
    whole->setPivot(width / 2, height / 2);
    // At half strength both faults can be seen: a pixel drawn twice comes to 0.75, about 191
    // instead of 128, and one left out stays at the ground.
    board->setAlpha(0.5); // where two pieces met on one pixel, it would be brighter
    whole->setAlpha(0.5);
    for (const Pose& pose : POSES) {
        for (DisplayObject* const it :
             {static_cast<DisplayObject*>(board.get()), static_cast<DisplayObject*>(whole.get())}) {
            it->setPosition(pose.x, pose.y);
            it->setScaleX(pose.scale * pose.mirror);
            it->setScaleY(pose.scale);
            it->setRotation(pose.rotation);
        }
        // Only one of the two is shown for each picture, or they would blend with each other.
        board->setVisible(true), whole->setVisible(false);
        const Pixels pieces = _stage.picture();
        board->setVisible(false), whole->setVisible(true);
        const Pixels one = _stage.picture();
        int different = 0;
        // Starts at 1 to compare the green bytes, the one color that both have.
        for (std::size_t i = 1; i < one.rgba.size(); i += 4) different += pieces.rgba[i] != one.rgba[i];
        EXPECT_LE(different, pose.rotation == 0 ? 0 : 2) // turned outer edges bend by parts of a pixel
            << "scale " << pose.scale << ", rotation " << pose.rotation;
    }
}

TEST_F(Pieces, AtTheirOwnSizeAreCopies) {
    Pixels pixels(31, 17);
    // Steps of 89, cut to a byte, make neighbouring texels differ strongly, so that a shift by one
    // or any mixing shows.
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i)
        pixels.rgba[i] = i % 4 == 3 ? 255 : static_cast<std::uint8_t>(i * 89);
    const auto image = _root->addChild(make<Image>(Texture::fromPixels(pixels)));
    // Too little to change a byte: 255 * 0.9999 is 254.97, which still rounds to 255.
    _root->setAlpha(0.9999);
    for (const double shift : {0.0, 0.3, 0.5, 0.9}) {
        image->setPosition(100 + shift, 50 + shift);
        // A pixel belongs to the piece when its center does. At 0.3 and 0.5 the center 100.5 is
        // still in, the edge itself counting as inside; at 0.9 the first center is 101.5.
        const int at = shift > 0.5 ? 1 : 0;
        EXPECT_EQ(support::part(_stage.picture(), 100 + at, 50 + at, 31, 17).rgba, pixels.rgba) << shift;
    }
}

// Large and small pieces have different shaders, and a turned neighbour sends the rasteriser another way.
TEST_F(Pieces, TakeTheirTintWhateverTheirSize) {
    Pixels pixels(8, 8);
    paint(pixels, 0, 0, 8, 8, 0xC86432);
    const TexturePtr texture = Texture::fromPixels(std::move(pixels));
    const std::shared_ptr<Image> images[] = {_root->addChild(make<Image>(texture)),
                                             _root->addChild(make<Image>(texture))};
    images[0]->setColor(0x80FF40);
    images[1]->setColor(0x0000FF);
    // Tints and alpha both multiply: the second image gives only blue, 50 * 0.5 = 25, and adds it
    // to what the first has drawn.
    images[1]->setAlpha(0.5);
    images[1]->setBlend(Blend::Add);
    // The pieces are 32, 240 and 4000 pixels wide. Position 15, 15 lies inside both images at each
    // of these sizes, turned or not.
    for (const double scale : {4, 30, 500}) {
        for (const double rotation : {0.0, 0.1}) {
            for (const auto& image : images) image->setScale(scale);
            images[1]->setRotation(rotation);
            const Pixels seen = _stage.picture();
            // 200 * 128 / 255 is 100, 100 stays as it is, and 50 * 64 / 255 is 13, to which the
            // second image adds 25.
            constexpr int EXPECTED[] = {100, 100, 13 + 25};
            for (int i = 0; i < 3; ++i) EXPECT_NEAR(seen.at(15, 15)[i], EXPECTED[i], 2) << scale << ", " << rotation;
        }
    }
}

// The clear parts of a huge piece are left out. A small clip has it drawn whole, and that must look the same.
TEST_F(Pieces, ThatAreMostlyHoleLoseNothing) {
    Pixels pixels(101, 67);
    paint(pixels, 0, 0, 101, 2, 0xFF8000);
    paint(pixels, 100, 0, 1, 67, 0x00FF80);
    // Single texels strewn over the clear part, which would be lost if a piece of it were left out
    // wrongly.
    for (int i = 0; i < 13; ++i) paint(pixels, 3 + i * 7, 4 + i * 29 % 60, 1, 1, 0xFFFFFF);
    const auto holder = _root->addChild(make<Container>());
    const auto image = holder->addChild(make<Image>(Texture::fromPixels(std::move(pixels))));
    constexpr int SIDE = 160;
    for (const double scale : {4.6, -4.7}) {
        image->setScale(scale);
        // A negative scale draws to the left and upwards from the position, so the second pose
        // starts near the lower right corner. Both poses leave the last pixel of the window
        // uncovered.
        image->setPosition(scale > 0 ? -7.4 : 476.3, scale > 0 ? 3.2 : 317.5);
        holder->setClip(std::nullopt);
        const Pixels whole = _stage.picture();
        int lit = 0, unlike = 0;
        for (int top = 0; top < whole.height; top += SIDE) {
            for (int left = 0; left < whole.width; left += SIDE) {
                // Six squares of 160 cover the window. The holder stands at the origin unscaled,
                // so the clip is in window pixels.
                holder->setClip(Rect{static_cast<double>(left), static_cast<double>(top), SIDE, SIDE});
                const Pixels part = _stage.picture();
                for (int y = top; y < std::min(top + SIDE, whole.height); ++y) {
                    for (int x = left; x < std::min(left + SIDE, whole.width); ++x) {
                        // The last pixel shows the bare ground, so this counts what was drawn. At
                        // scale 4.6 the band brings about 4200 pixels and the column about 1400,
                        // enough for the 5000 asked below.
                        lit += part.at(x, y)[1] != whole.at(whole.width - 1, whole.height - 1)[1];
                        unlike += std::abs(part.at(x, y)[1] - whole.at(x, y)[1]) > 4;
                    }
                }
            }
        }
        EXPECT_GT(lit, 5000) << scale;
        EXPECT_EQ(unlike, 0) << scale;
    }
}

// The corners choose what is shown; a trimmed picture is mirrored and cut as if its margins were there.
TEST_F(Pieces, CornersMirrorAndCutTrimmedPictures) {
    Pixels pixels(20, 10);
    paint(pixels, 0, 0, 10, 10, RED);
    paint(pixels, 10, 0, 10, 10, GREEN);
    const TexturePtr trimmed =
        Texture::region(Texture::fromPixels(std::move(pixels)), {0, 0, 20, 10}, Rect{-30, 0, 100, 10});
    const auto image = _root->addChild(make<Image>(trimmed)); // red from 30 to 40, green to 50
    const auto extent = [&](int channel) {
        const Pixels seen = _stage.picture();
        int first = -1, last = -1;
        for (int x = 0; x < seen.width; ++x) {
            if (seen.at(x, 5)[channel] < 200) continue;
            if (first < 0) first = x;
            last = x + 1;
        }
        // The end is one past the last pixel found, as in the widths above; with no pixel found
        // both are -1. Only row 5 is looked at, and gaps between are not noticed.
        return std::pair(first, last);
    };
    EXPECT_EQ(image->width(), 100);
    EXPECT_EQ(extent(0), std::pair(30, 40));
    EXPECT_EQ(extent(1), std::pair(40, 50));
    image->setCorners({1, 0}, {0, 0}, {1, 1}, {0, 1});
    // Mirrored within the whole 100: red from 30 to 40 goes to 100 - 40 = 60 and ends at 70.
    EXPECT_EQ(extent(0), std::pair(60, 70));
    EXPECT_EQ(extent(1), std::pair(50, 60));
    image->setCorners({0, 0}, {0.4, 0}, {0, 1}, {0.4, 1}); // only the red part remains, two and a half times as wide
    // The first 40 of 100 fill the whole width, so 30 becomes 75 and 40 becomes 100. The width of
    // the image does not change.
    EXPECT_EQ(extent(0), std::pair(75, 100));
    EXPECT_EQ(extent(1), std::pair(-1, -1));
}

TEST_F(Pieces, StayInsideTheViewPort) {
    _stage.setViewPort({20.4, 10.33, 300, 200.4});
    _stage.setColor(GREEN);
    const auto inside = [&](int channel) {
        return count(_stage.picture(), [&](const std::uint8_t* p) { return p[channel] == 255; });
    };
    // The edges are rounded, not the size: 10.33 + 200.4 = 210.73 goes to 211, which makes 201
    // rows out of 200.4.
    EXPECT_EQ(inside(1), 300 * 201); // from 20 to 320 and from 10 to 211
    _root->addChild(make<Quad>(2000, 2000, RED))->setPosition(-50, -50);
    EXPECT_EQ(inside(0), 300 * 201);
    _stage.overlay()->addChild(make<Quad>(480, 320, RED)); // the overlay has the whole window
    EXPECT_EQ(inside(0), 480 * 320);
}

TEST_F(Pieces, KeepTheirSizeWhenTheTextureChanges) {
    const auto image = _root->addChild(make<Image>(nullptr));
    EXPECT_EQ(count(_stage.picture(), [](const std::uint8_t* p) { return p[0] || p[1] || p[2]; }), 0);
    image->setTexture(Texture::transparent(30, 20));
    // Without a texture there was no size to keep, so the first one sets it.
    EXPECT_EQ(image->width(), 30);
    image->setWidth(60);
    Pixels pixels(5, 5);
    paint(pixels, 0, 0, 5, 5, GREEN);
    image->setTexture(Texture::fromPixels(std::move(pixels)));
    EXPECT_EQ(image->width(), 60);
    // The height was not set by hand, yet it stays 20 from the first texture and does not become
    // 5.
    EXPECT_EQ(count(_stage.picture(), [](const std::uint8_t* p) { return p[1] == 255; }), 60 * 20);
}

} // namespace
