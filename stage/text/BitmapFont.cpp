#include "stage/text/BitmapFont.h"

#include <nlohmann/json.hpp>

#include <cstdio>
#include <stdexcept>

namespace stage {
namespace {

double number(const nlohmann::json& from, const char* name, double least, double most) {
    const double value = from.at(name).get<double>();
    if (!(value >= least && value <= most)) throw std::out_of_range(std::string(name) + " is out of range");
    return value;
}

} // namespace

std::shared_ptr<const BitmapFont> BitmapFont::read(std::string_view description, const TexturePtr& sheet) {
    constexpr double LARGEST = 4096;
    try {
        if (!sheet) throw std::invalid_argument("its picture is missing");
        const nlohmann::json json = nlohmann::json::parse(description);
        const std::shared_ptr<BitmapFont> font(new BitmapFont);
        font->size_ = number(json, "size", 1, LARGEST);
        font->lineHeight_ = number(json, "lineHeight", 1, LARGEST);
        for (const nlohmann::json& it : json.at("glyphs")) {
            Glyph glyph;
            const double x = number(it, "x", 0, sheet->storedWidth()), y = number(it, "y", 0, sheet->storedHeight());
            const Rect place{x, y, number(it, "width", 0, sheet->storedWidth() - x),
                             number(it, "height", 0, sheet->storedHeight() - y)};
            if (!place.empty()) glyph.picture = Texture::region(sheet, place);
            glyph.offsetX = number(it, "offsetX", -LARGEST, LARGEST);
            glyph.offsetY = number(it, "offsetY", -LARGEST, LARGEST);
            glyph.advance = number(it, "advance", 0, LARGEST);
            font->glyphs_[static_cast<char32_t>(number(it, "id", 0, 0x10FFFF))] = std::move(glyph);
        }
        return font;
    } catch (const std::exception& error) {
        throw std::runtime_error(std::string("damaged bitmap font: ") + error.what());
    }
}

const BitmapFont::Glyph* BitmapFont::glyph(char32_t codePoint) const {
    const auto found = glyphs_.find(codePoint);
    if (found != glyphs_.end()) return &found->second;
    if (told_.insert(codePoint).second) {
        std::fprintf(stderr, "a bitmap font lacks U+%04X\n", static_cast<unsigned>(codePoint));
    }
    return nullptr;
}

} // namespace stage
