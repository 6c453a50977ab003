#include "sample/content/ui/BitmapFont.h"

#include "client/database/data/units.h"
#include "sample/content/draw/Canvas.h"
#include "sample/world/Tables.h"
#include "stage/base/text16.h"
#include "stage/pack/writer.h"

#include <set>

namespace sample {

namespace {

constexpr double size = 32, margin = 4; // the outline reaches as far round the letters
constexpr Lettering style{.size = size, .edge = 7, .edgeColor = 0x2A1C24, .weight = 1.8};

// Digits are half as wide as the font is high, so that two of them fill a square.
double widest(char32_t letter) {
    return letter < 0x80 ? size / 2 : size;
}

stage::pack::Glyph drawLetter(char32_t letter) {
    std::string text;
    stage::appendUtf8(text, letter);
    Canvas canvas(size + margin * 2, size + margin * 2 + 4);
    Canvas trial(1, 1);
    const double width = trial.write(text, {}, style), room = std::min(1.0, widest(letter) / width);
    canvas.placed({room, 0, 0, 1, margin, margin}, [&] { canvas.write(text, {}, style); });
    return {static_cast<std::uint32_t>(letter), canvas.pixels(), -margin, -margin, width * room};
}

// Signs take the color of the text round them, so they are drawn in white.
stage::pack::Glyph drawSign(char32_t letter, const Shape& shape) {
    Canvas canvas(size + margin * 2, size + margin * 2 + 4);
    const Shape placed = shape.moved(margin, margin + 1);
    canvas.line(placed, style.edgeColor, style.edge - 1);
    canvas.fill(placed, 0xFFFFFF);
    canvas.shade(placed, Color(0x404050, 0.45), {-1, -3}, 4);
    return {static_cast<std::uint32_t>(letter), canvas.pixels(), -margin, -margin, size * 0.94};
}

} // namespace

Recipe bitmapFont() {
    // Digits, the level's sign, the word that empties a place, and the kinds of units.
    std::string texts = "0123456789 Lv外す";
    for (const auto& type : masterRows<MUnitTypeModelData>()) texts += type.name;
    return {{"ui/common/minchoOutlinedBitmapFont.png", "ui/common/minchoOutlinedBitmapFont.fnt"},
            [texts] {
                std::vector<stage::pack::Glyph> glyphs{
                    drawSign(0xC0, polygon({{4, 27}, {1, 7}, {9, 14}, {15, 2}, {21, 14}, {29, 7}, {26, 27}})),
                    drawSign(0xC1, star({15, 16}, 15))};
                std::set<char32_t> letters;
                for (std::size_t at = 0; at < texts.size();) letters.insert(stage::nextCodePoint(texts, at));
                for (const char32_t letter : letters) glyphs.push_back(drawLetter(letter));
                const stage::pack::Font font = stage::pack::packFont(std::move(glyphs), size, size);
                return std::vector<stage::Bytes>{stage::pack::writePng(font.sheet),
                                                 {font.description.begin(), font.description.end()}};
            },
            texts};
}

} // namespace sample
