/*
 * Checks how marked-up text gets its color and size, and how pictures are cut into three or nine
 * pieces and stretched. The text tests render a field and count its pixels, so they judge what is
 * seen rather than what a getter says. The slicing tests compare rectangles: where each piece is
 * stored in its texture, and where it lands in the stretched image.
 */
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/sliced.h"
#include "tests/support/StageTest.h"

#include <map>

namespace {

class Texts : public StageTest {
protected:
    Texts() : StageTest(seen(200, 100)) {}

    // The color that most of its ink has, on black.
    std::string inkOf(const std::shared_ptr<TextFieldWrapper>& field) {
        _root->addChild(field);
        const stage::Pixels picture = _stage.picture();
        field->removeFromParent();
        // Counts each color other than black, packed as red, green and blue. The most frequent
        // wins, so blended pixels along the edges of the glyphs do not decide.
        std::map<int, int> colors;
        for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
            const auto* const it = picture.rgba.data() + i;
            if (it[0] + it[1] + it[2] > 0) ++colors[it[0] << 16 | it[1] << 8 | it[2]];
        }
        const auto most = std::ranges::max_element(colors, {}, [](const auto& it) { return it.second; });
        return most == colors.end() ? "none" : Color::toCSSStyleString(most->first);
    }
};

TEST_F(Texts, RichOnesNameTheirColorsAndSizes) {
    // Attributes may use either quote and need no space between them. In the fourth case neither
    // value is a name, and the text comes out white at 16 instead of keeping the field's own aqua
    // and 20. An unknown size name such as HUGE keeps the field's 20.
    const struct {
        const char *markup, *color;
        int size;
    } CASES[] = {
        {"<font color='RED'>■■</font>", "#ff3050", 20},
        {"<font color=\"DARK_RED\">■■</font>", "#881010", 20},
        {"<font size='ML'color='RED'>■■</font>", "#ff3050", 24},
        {"<font color='#00ff00' size=\"24\">■■</font>", "#ffffff", 16},
        {"<font color='TEXT_EFF_LIGHT' size='HUGE'>■■</font>", "#30f0ff", 20},
        {"<font size='XXS'>■■</font>", "#30f0ff", 10},
        {"■■", "#30f0ff", 20},
    };
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.markup);
        const auto field = TextFieldUtil::createWithHTMLText(it.markup, {.size = 20, .color = Color::AQUA});
        EXPECT_EQ(inkOf(field), it.color);
        // The size is judged by width, against the same two squares set plainly at the expected
        // size.
        EXPECT_EQ(field->width(), TextFieldUtil::create("■■", {.size = static_cast<double>(it.size)})->width());
        EXPECT_EQ(field->text(), it.markup);
    }
}

TEST_F(Texts, PlayersWordsStayAsTheyAre) {
    // Escaped words must be shown unchanged. The &lt; is the hard one: its own ampersand has to be
    // escaped too, or it would turn into a bracket.
    for (const char* const words : {"<font color='RED'>x</font>", "a & b &lt; \"c\"", "color='RED'", "<br>"}) {
        EXPECT_EQ(TextFieldUtil::createWithHTMLText(HTMLTextField::escape(words))->shown(), words);
    }
}

// A picture of 40 x 30 points without the margins that are clear: 4 left, 3 on top, 2 right, 1 below.
TEST(Sliced, CutsCountFromTheUntrimmedEdges) {
    const auto whole = stage::Texture::fromPixels(stage::Pixels(40, 30));
    // The negative offsets say that the stored picture begins 4 and 3 points inside its untrimmed
    // frame of 40 x 30.
    const auto trimmed = stage::Texture::region(stage::Texture::fromPixels(stage::Pixels(34, 26)), {0, 0, 34, 26},
                                                stage::Rect{-4, -3, 40, 30});
    using Stored = std::vector<stage::Rect>;
    const auto stored = [](const SlicedTexture& texture) {
        Stored result;
        for (const auto& piece : texture.pieces()) result.push_back(piece->place());
        return result;
    };
    EXPECT_EQ(stored(Scale3Texture(whole, 10, 20)), (Stored{{0, 0, 10, 30}, {10, 0, 20, 30}, {30, 0, 10, 30}}));
    // The left piece loses the clear margin, 10 - 4 = 6, and the right one 10 - 2 = 8; the middle
    // keeps its 20.
    EXPECT_EQ(stored(Scale3Texture(trimmed, 10, 20)), (Stored{{0, 0, 6, 26}, {6, 0, 20, 26}, {26, 0, 8, 26}}));
    // The same from top to bottom: 10 - 3 = 7, then 15, then 5 - 1 = 4.
    EXPECT_EQ(stored(Scale3Texture(trimmed, 10, 15, Scale3Texture::DIRECTION_VERTICAL)),
              (Stored{{0, 0, 34, 7}, {0, 7, 34, 15}, {0, 22, 34, 4}}));
    const Scale9Texture nine(trimmed, {10, 10, 20, 15});
    // Pieces are listed row by row from the top left, so index 4 is the middle and 8 the lower
    // right.
    EXPECT_EQ(stored(nine), (Stored{{0, 0, 6, 7},
                                    {6, 0, 20, 7},
                                    {26, 0, 8, 7},
                                    {0, 7, 6, 15},
                                    {6, 7, 20, 15},
                                    {26, 7, 8, 15},
                                    {0, 22, 6, 4},
                                    {6, 22, 20, 4},
                                    {26, 22, 8, 4}}));
    // A corner keeps its untrimmed size of 10 x 10 in its frame, so the clear margin still takes
    // up room when drawn. The middle touches no margin and needs no frame.
    EXPECT_EQ(nine.pieces()[0]->frame(), (stage::Rect{-4, -3, 10, 10}));
    EXPECT_EQ(nine.pieces()[4]->frame(), std::nullopt);
    EXPECT_EQ(nine.pieces()[8]->frame(), (stage::Rect{0, 0, 10, 5}));
}

TEST(Sliced, OnlyTheMiddleStretches) {
    const auto texture = stage::Texture::fromPixels(stage::Pixels(40, 30));
    const auto box = [](const SlicedImage& image, std::size_t piece) { return image.childAt(piece)->bounds(&image); };
    const auto nine = stage::make<Scale9Image>(Scale9Texture(texture, {10, 10, 20, 15}));
    EXPECT_EQ(nine->bounds(), (stage::Rect{0, 0, 40, 30}));
    // A foreign child must not stay among the pieces, since they are found by index.
    nine->addChild(stage::make<SpriteWrapper>());
    nine->setStretchedWidth(100);
    nine->setStretchedHeight(50);
    EXPECT_EQ(nine->numChildren(), 9u);
    EXPECT_EQ(box(*nine, 0), (stage::Rect{0, 0, 10, 10}));
    // The ends keep 10 on each side, 10 on top and 5 below, which leaves 100 - 20 = 80 by 50 - 15
    // = 35.
    EXPECT_EQ(box(*nine, 4), (stage::Rect{10, 10, 80, 35}));
    EXPECT_EQ(box(*nine, 8), (stage::Rect{90, 45, 10, 5}));
    nine->setStretchedWidth(15); // too small: the ends overlap
    // Two ends of 10 do not fit into 15; the right one still ends at the edge and so begins at 15
    // - 10 = 5.
    EXPECT_EQ(box(*nine, 2), (stage::Rect{5, 0, 10, 10}));
    // Widening again has to bring the middle back to its full 80.
    nine->setStretchedWidth(100);
    EXPECT_EQ(box(*nine, 1), (stage::Rect{10, 0, 80, 10}));

    const auto three = stage::make<Scale3Image>(Scale3Texture(texture, 10, 20), 100, 60);
    // Across the cutting direction all three pieces stretch, here from 30 to 60.
    EXPECT_EQ(box(*three, 0), (stage::Rect{0, 0, 10, 60}));
    EXPECT_EQ(box(*three, 1), (stage::Rect{10, 0, 80, 60}));
    EXPECT_EQ(box(*three, 2), (stage::Rect{90, 0, 10, 60}));
}

} // namespace
