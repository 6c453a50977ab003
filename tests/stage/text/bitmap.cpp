/*
 * Packs a font of two white squares and a blank, reads it back and checks where its pixels land
 * when a text field draws it at half size. The second test gives the reader a missing sheet and
 * then damaged descriptions. Fonts are registered by name outside the tests, so the first test
 * takes its own out again at the end.
 */
#include "Canvas.h"
#include "stage/base/Retired.h"
#include "stage/text/BitmapFont.h"
#include "stage/text/TextField.h"
#include "stage/text/fonts.h"
#include "tests/support/fuzz.h"

#include <gtest/gtest.h>

namespace stage {
namespace {

Pixels square(int size) {
    Pixels result(size, size);
    std::fill(result.rgba.begin(), result.rgba.end(), 255);
    return result;
}

pack::Font digits() {
    return pack::packFont({{'0', square(20), 2, 10, 32}, {'1', square(10), 2, 10, 16}, {' ', {}, 0, 0, 16}}, 64, 80);
}

TEST(BitmapFont, DrawsTintedPicturesAtItsOwnMeasures) {
    const pack::Font packed = digits();
    registerBitmapFont("digits", BitmapFont::read(packed.description, Texture::fromPixels(packed.sheet)));
    // Packed at size 64 with lines of 80, the font is halved by size 32: 0 and 1 advance 16 and 8,
    // together 24, and two lines of 40 make 80.
    const auto text = make<TextField>(0, 0, "0?1\n0 ", "digits", 32, 0xFF0000);
    text->setAutoSize(AutoSize::BothDirections);
    EXPECT_EQ(text->width(), 24); // the missing glyph is skipped
    EXPECT_EQ(text->height(), 80);

    testing::Canvas canvas(40, 80);
    canvas.draw(*text, 0, 0);
    const auto color = [&](int x, int y) {
        const std::uint8_t* const at = canvas.pixels.at(x, y);
        return at[0] << 16 | at[1] << 8 | at[2];
    };
    EXPECT_EQ(color(1, 5), 0xFF0000);
    EXPECT_EQ(color(10, 14), 0xFF0000);
    EXPECT_EQ(color(12, 5), 0);
    // The 1 starts after the 16 of the 0, plus its own offset of 2 halved.
    EXPECT_EQ(color(17, 5), 0xFF0000);
    EXPECT_EQ(color(1, 45), 0xFF0000);

    registerBitmapFont("digits", nullptr);
    EXPECT_FALSE(bitmapFont("digits"));
}

TEST(BitmapFont, DamagedDescriptionsAreRefused) {
    const pack::Font packed = digits();
    const TexturePtr sheet = Texture::fromPixels(packed.sheet);
    EXPECT_THROW((void)BitmapFont::read(packed.description, nullptr), std::runtime_error);
    testing::fuzz({testing::bytesOf(packed.description)}, [&](const Bytes& bytes) {
        (void)BitmapFont::read({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, sheet);
    });
}

} // namespace
} // namespace stage
