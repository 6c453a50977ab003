/*
 * Builds a font from a JSON description and the texture that holds its glyphs, then looks glyphs
 * up by code point. Reading checks each number before it is used and throws at the first bad one,
 * so no half-read font gets out. Afterwards only the set of missing letters already logged still
 * changes.
 */
#include "stage/text/BitmapFont.h"

#include "stage/data/Value.h"

#include <cstdio>
#include <limits>

namespace stage {
namespace {

constexpr double LARGEST = 4096;

double number(const Value& from, const char* name, double least, double most) {
    const double value = from[name].toReal(std::numeric_limits<double>::quiet_NaN());
    // NaN fails both comparisons, so the negated test refuses it along with the values out of
    // range.
    if (!(value >= least && value <= most)) throw DataError(std::string("a bitmap font has a damaged ") + name);
    return value;
}

} // namespace

std::shared_ptr<const BitmapFont> BitmapFont::read(std::string_view description, const TexturePtr& sheet) {
    const Value json = parseJson(description);
    if (!sheet || !json["glyphs"].isList()) throw DataError("a bitmap font lacks its picture or its glyphs");
    const std::shared_ptr<BitmapFont> font(new BitmapFont);
    font->_size = number(json, "size", 1, LARGEST);
    font->_lineHeight = number(json, "lineHeight", 1, LARGEST);
    for (const Value& it : json["glyphs"].items()) {
        Glyph glyph;
        const double x = number(it, "x", 0, sheet->storedWidth()), y = number(it, "y", 0, sheet->storedHeight());
        // What x leaves is the limit: on a sheet 256 wide, a glyph at 200 may be at most 56 wide,
        // so no region reaches beyond the picture.
        const Rect place{x, y, number(it, "width", 0, sheet->storedWidth() - x),
                         number(it, "height", 0, sheet->storedHeight() - y)};
        if (!place.empty()) glyph.picture = Texture::region(sheet, place);
        glyph.offsetX = number(it, "offsetX", -LARGEST, LARGEST);
        glyph.offsetY = number(it, "offsetY", -LARGEST, LARGEST);
        glyph.advance = number(it, "advance", 0, LARGEST);
        // A later entry with the same id replaces the earlier one.
        font->_glyphs[static_cast<char32_t>(number(it, "id", 0, 0x10FFFF))] = std::move(glyph);
    }
    return font;
}

const BitmapFont::Glyph* BitmapFont::glyph(char32_t codePoint) const {
    const auto found = _glyphs.find(codePoint);
    if (found != _glyphs.end()) return &found->second;
    if (_told.insert(codePoint).second) {
        std::fprintf(stderr, "a bitmap font lacks U+%04X\n", static_cast<unsigned>(codePoint));
    }
    return nullptr;
}

} // namespace stage
