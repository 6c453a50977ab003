// Rich text: `font` elements with `color='#rrggbb'` and `size='n'`, `<br>`, and the five basic entities. Other tags
// vanish; a "<" that opens no tag is text. Players write such texts, so that nothing here is ever an error.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

constexpr double LARGEST_TEXT_SIZE = 512; // above every screen's needs; a glyph's picture must stay possible

struct TextStyle {
    double size = 16;
    std::uint32_t color = 0;
    bool operator==(const TextStyle&) const = default;
};

struct StyledText {
    struct Span {
        std::size_t begin; // byte; it reaches to the next one
        TextStyle style;
    };
    std::string text;        // valid UTF-8, its lines parted by "\n"
    std::vector<Span> spans; // by place, the first at 0
};

[[nodiscard]] StyledText plainText(std::string_view text, const TextStyle& style);
[[nodiscard]] StyledText parseMarkup(std::string_view text, const TextStyle& style);

} // namespace stage
