// Draws a text that has been laid out into pixels.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/text/layout.h"

namespace stage {

struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;
    [[nodiscard]] bool empty() const { return width <= 0 || height <= 0; }
};

// What glyphs and shadow cover at this scale, in whole pixels from the top left of the text's box.
[[nodiscard]] PixelArea inkArea(const TextLayout& layout, const std::optional<TextShadow>& shadow, double scale);
[[nodiscard]] Pixels drawText(const TextLayout& layout, const std::optional<TextShadow>& shadow, double scale,
                              const PixelArea& area);

} // namespace stage
