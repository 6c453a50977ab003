// A font whose glyphs are pictures on one texture.
#pragma once

#include "stage/render/Texture.h"

#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace stage {

class BitmapFont final {
public:
    struct Glyph {
        TexturePtr picture;              // none for a blank
        double offsetX = 0, offsetY = 0; // from the pen and the top of the line
        double advance = 0;
    };

    // The JSON that pack::packFont writes, and its sheet. Throws DataError when it is damaged.
    [[nodiscard]] static std::shared_ptr<const BitmapFont> read(std::string_view description, const TexturePtr& sheet);

    [[nodiscard]] double size() const { return _size; } // of the glyphs as they are stored
    [[nodiscard]] double lineHeight() const { return _lineHeight; }
    [[nodiscard]] const Glyph* glyph(char32_t codePoint) const; // none, and a line in the log, when it is missing

private:
    BitmapFont() = default;

    double _size = 0, _lineHeight = 0;
    std::unordered_map<char32_t, Glyph> _glyphs;
    mutable std::unordered_set<char32_t> _told; // missing ones, each logged once
};

} // namespace stage
