// The colors that everything in this world is painted with.
#pragma once

#include <cstdint>

namespace sample {

struct Color {
    double red = 0, green = 0, blue = 0, alpha = 1;

    constexpr Color() = default;
    constexpr Color(std::uint32_t rgb, double opacity = 1)
        : red((rgb >> 16 & 255) / 255.0), green((rgb >> 8 & 255) / 255.0), blue((rgb & 255) / 255.0), alpha(opacity) {}

    [[nodiscard]] constexpr Color mixed(const Color& other, double share) const {
        Color result;
        result.red = red + (other.red - red) * share;
        result.green = green + (other.green - green) * share;
        result.blue = blue + (other.blue - blue) * share;
        result.alpha = alpha + (other.alpha - alpha) * share;
        return result;
    }
    [[nodiscard]] constexpr Color faded(double opacity) const {
        Color result = *this;
        result.alpha *= opacity;
        return result;
    }
    // Towards lamplight, and towards the night: shades keep some color, so nothing turns grey.
    [[nodiscard]] constexpr Color lit(double share) const { return mixed(Color(0xFFF2D0, alpha), share); }
    [[nodiscard]] constexpr Color dim(double share) const { return mixed(Color(0x1C1830, alpha), share); }
};

namespace colors {

inline constexpr Color white = 0xFFFFFF;
inline constexpr Color night = 0x1F2A44;     // skies, grounds behind everything, dims
inline constexpr Color oak = 0x5A3A24;       // frames
inline constexpr Color ink = 0x382830;       // outlines, dark text on boards
inline constexpr Color parchment = 0xEFE2C2; // boards, text areas
inline constexpr Color brass = 0xC59A45;     // rims, bells, rarity frames
inline constexpr Color verdigris = 0x5F9C86; // old bronze, calm buttons
inline constexpr Color lamp = 0xFFCF7A;      // light, highlights, what can be touched
inline constexpr Color copper = 0x9C4F32;    // decisive buttons, warnings

// By the number of the element: fire, tree, water, light, dark. Any other number stands for all of them.
[[nodiscard]] constexpr Color element(int id) {
    constexpr Color all[] = {0xC59A45, 0xE2583A, 0x6FAE4F, 0x3F8FCF, 0xF2D06B, 0x7B5AA6};
    return all[id >= 1 && id <= 5 ? id : 0];
}

} // namespace colors

} // namespace sample
