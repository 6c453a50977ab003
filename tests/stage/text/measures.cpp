#include "Canvas.h"
#include "stage/base/Retired.h"
#include "stage/text/TextField.h"
#include "stage/text/layout.h"

#include <gtest/gtest.h>

#include <map>

namespace stage {
namespace {

// Without a width the field grows in both directions and breaks only at line breaks; with one, the
// given autoSize decides.
std::shared_ptr<TextField> field(std::string text, double size = 20, double width = 0, AutoSize autoSize = {}) {
    const auto result = make<TextField>(width, 100, std::move(text), "mincho", size);
    result->setAutoSize(width > 0 ? autoSize : AutoSize::BothDirections);
    return result;
}

std::string repeated(std::string_view text, int times) {
    std::string result;
    while (times-- > 0) result += text;
    return result;
}

TEST(TextMeasures, LinesAreAsHighAsTheirLargestSizeSays) {
    struct Case {
        std::string text;
        double size, leading, width, height; // width 0: as wide as the text
    };
    // Leading stands between lines and not after the last: four lines of 29 with -4 make 116 - 12
    // = 104. A hundred kanji at width 520 stand 26 to a line, so four lines with -7 make 116 - 21
    // = 95. A final line break opens one more line, and an empty line is as high as the size of
    // its own break.
    const Case cases[] = {
        {"", 16, 0, 0, 24},
        {"あ", 20, 0, 0, 29},
        {"☆→Ág", 22, 0, 0, 32},
        {"漢", 24, 0, 0, 35},
        {"漢", 40, 0, 0, 58},
        {"体力\n攻撃力\n防御力\n速さ", 20, -4, 0, 4 * 25 + 4},
        {" +1\n +2\n\n +4\n", 16, 1, 0, 5 * 25 - 1},
        {"a\r\nb\rc", 16, 0, 0, 72},
        {repeated("漢", 100), 20, -7, 520, 95},
        {repeated("漢", 100), 22, -10, 580, 98},
        {"<font size='24'>大</font>小\n<font size='40'>\n</font>", 16, 0, 0, 35 + 58 + 24},
    };
    for (const Case& it : cases) {
        const auto text = field(it.text, it.size, it.width, AutoSize::Vertical);
        text->setLeading(it.leading);
        text->setRich();
        EXPECT_EQ(text->height(), it.height) << it.text;
    }
}

TEST(TextMeasures, WidthIsTheLongestLineWithAllItsBlanks) {
    EXPECT_EQ(field("漢字")->width(), 40);
    EXPECT_EQ(field("漢字\n漢　\n")->width(), 40);
    EXPECT_EQ(field("　漢　　")->width(), 60);
    EXPECT_EQ(field("")->width(), 0);
    // Averaged over a hundred blanks, which evens out any rounding of the width.
    const double blank = field(std::string(100, ' '))->width() / 100;
    EXPECT_GT(blank, 3);
    EXPECT_NEAR(field("      12")->width(), field("12")->width() + 6 * blank, 1);
    // A font of the machine would measure otherwise.
    EXPECT_EQ(field("Lv.12 HP")->width(), 93);
}

// How many letters stand on each line.
std::vector<int> lines(const std::string& text, double width) {
    // Glyphs of one line share their y, and the map sorts by it, so the counts come out from top
    // to bottom. Blanks have glyphs too and are counted; an empty line would leave no entry.
    std::map<double, int> byHeight;
    const TextFrame frame{.width = width, .autoSize = AutoSize::Vertical};
    for (const TextLayout::Glyph& glyph : layOut(plainText(text, {20, 0}), "mincho", frame).glyphs) ++byHeight[glyph.y];
    std::vector<int> result;
    for (const auto& [y, count] : byHeight) result.push_back(count);
    return result;
}

TEST(TextMeasures, LinesBreakWhereReadersExpectIt) {
    struct Case {
        std::string text;
        double width;
        std::vector<int> letters;
    };
    // At width 45 two kanji fit, but the full stop may not begin a line, so it takes the second
    // kanji down with it: 1, 2, 2. At 220 eleven letters fit, which would leave two behind; the
    // break moves back to the start of their word, giving 7 and 6. Even a width of 1 keeps one
    // letter on its line.
    const Case cases[] = {
        {"漢字漢字漢", 40, {2, 2, 1}},
        {"漢字。漢字", 45, {1, 2, 2}},       // no full stop begins a line
        {"漢字（漢）", 60, {2, 3}},          // no bracket ends one
        {"漢ABC DEF", 60, {1, 4, 3}},        // Latin words stay whole,
        {"漢ABCDEFGH", 40, {1, 2, 2, 2, 2}}, // unless they are longer than the line
        {"漢字　　　漢", 40, {5, 1}},        // blanks hang over the end
        {"漢", 1, {1}},
        {"いらないものを売りません。", 220, {7, 6}}, // no letter is left alone: its word comes along,
        {"ああああああ", 100, {4, 2}},               // or the one before it
        {"あああああの鐘", 120, {5, 2}},
        {"あああああの銀鐘", 120, {6, 2}}, // a word of two letters may stand there
    };
    for (const Case& it : cases) EXPECT_EQ(lines(it.text, it.width), it.letters) << it.text;
}

TEST(TextMeasures, ATextThatIsTooLongForItsBoxIsDrawnSmallerAndNarrower) {
    struct Case {
        int letters;
        double width, height;
        int lostLines;
    };
    const Case cases[] = {{5, 100, 30, 0},  {10, 100, 30, 0}, {20, 100, 30, 0},
                          {60, 100, 30, 1}, {20, 100, 60, 0}, {40, 200, 58, 0}};
    for (const Case& it : cases) {
        const TextFrame frame{.width = it.width, .height = it.height, .autoSize = AutoSize::None};
        const TextLayout layout = layOut(plainText(repeated("漢", it.letters), {20, 0}), "mincho", frame);
        // Only whether lines were lost is compared, not how many.
        EXPECT_EQ(layout.lostLines > 0, it.lostLines > 0) << it.letters;
        // The layout's width is the one before squeezing, so the product must give the width of
        // the box. The x of a glyph below is unsqueezed in the same way.
        EXPECT_NEAR(layout.width * layout.squeeze, it.width, 0.01) << it.letters;
        EXPECT_NEAR(layout.height, it.height, 0.01) << it.letters;
        for (const TextLayout::Glyph& glyph : layout.glyphs) {
            // The size is read from the layout because it may have been made smaller; 0.99 leaves
            // room for rounding.
            EXPECT_LE((glyph.x + layout.inks[0].style.size * 0.99) * layout.squeeze, it.width) << it.letters;
        }
    }
}

TEST(TextMeasures, LinesAreAlignedInTheBox) {
    const auto firstGlyph = [](HAlign hAlign, VAlign vAlign, const std::string& text, AutoSize autoSize) {
        const TextFrame frame{100, 60, 0, hAlign, vAlign, autoSize};
        const TextLayout::Glyph glyph = layOut(plainText(text, {20, 0}), "mincho", frame).glyphs.at(0);
        return Point{glyph.x, glyph.y};
    };
    // A glyph's y does not start at the top of its line, so the vertical cases are compared with
    // this one.
    const Point corner = firstGlyph(HAlign::Left, VAlign::Top, "漢字", AutoSize::None);
    EXPECT_EQ(corner.x, 0);
    EXPECT_EQ(firstGlyph(HAlign::Center, VAlign::Top, "漢字", AutoSize::None).x, 30);
    EXPECT_EQ(firstGlyph(HAlign::Right, VAlign::Top, "漢字", AutoSize::None).x, 60);
    // The box has shrunk to its longest line of 40, not the 100 of the frame, so the single kanji
    // starts at 20.
    EXPECT_EQ(firstGlyph(HAlign::Right, VAlign::Top, "漢\n漢字", AutoSize::BothDirections).x, 20);
    EXPECT_EQ(firstGlyph(HAlign::Left, VAlign::Center, "漢字", AutoSize::None).y, corner.y + (60 - 29) / 2.0);
    // Taller than the box: of five lines the middle three are seen.
    EXPECT_EQ(firstGlyph(HAlign::Left, VAlign::Center, "漢\n漢\n漢\n漢\n漢", AutoSize::None).y,
              corner.y + (60 - 5 * 29) / 2.0 + 29);
}

TEST(TextField, IsDrawnLazilyInTilesAtThePixelsOfTheScreen) {
    // 201 lines of 29, the last one empty, make a field 5829 high.
    const auto text = field(repeated("漢字\n", 200));
    testing::Canvas small(200, 200), large(400, 400, 2);
    small.draw(*text, 0, 0);
    EXPECT_EQ(small.images, 1); // of six
    small.draw(*text, 0, -3300);
    EXPECT_EQ(small.images, 2);
    small.draw(*field("far below in a list"), 0, 300);
    EXPECT_EQ(small.images, 2);
    large.draw(*text, 0, 0);
    const auto inked = [](const testing::Canvas& canvas) {
        int count = 0;
        for (std::size_t i = 3; i < canvas.pixels.rgba.size(); i += 4) count += canvas.pixels.rgba[i] == 255;
        return count;
    };
    // The small canvas carries the ink of two draws by now, the large one of a single draw.
    EXPECT_GT(inked(large), inked(small) * 2); // sharper, not only larger
    text->dispose();
    text->dispose();
}

} // namespace
} // namespace stage
