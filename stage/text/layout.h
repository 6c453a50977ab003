// Puts a text into lines and places every glyph, in points.
#pragma once

#include "stage/text/TextField.h"
#include "stage/text/markup.h"

namespace stage {

class BitmapFont;

struct TextFrame { // all that places a text but its own letters
    double width = 0, height = 0;
    double leading = 0;
    HAlign hAlign = HAlign::Left;
    VAlign vAlign = VAlign::Top;
    AutoSize autoSize = AutoSize::BothDirections;
};

struct TextLayout {
    struct Ink {
        int face; // of Faces; of no meaning for bitmap fonts
        TextStyle style;
    };
    struct Glyph {
        std::uint32_t id; // in its face; the code point for bitmap fonts
        std::uint32_t ink;
        double x, y; // on the baseline; for bitmap fonts at the top of the line
    };
    std::vector<Ink> inks;
    std::vector<Glyph> glyphs;
    double width = 0, height = 0; // of the box
    double squeeze = 1;           // all that goes across, the width too, is drawn at this share
    int lostLines = 0;            // with letters, and outside the box
};

[[nodiscard]] TextLayout layOut(const StyledText& source, std::string_view font, const TextFrame& frame);
[[nodiscard]] TextLayout layOut(const StyledText& source, const BitmapFont& font, const TextFrame& frame);

} // namespace stage
