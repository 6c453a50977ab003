// Raw bytes, and a picture's pixels.
#pragma once

#include <cstdint>
#include <vector>

namespace stage {

using Bytes = std::vector<std::uint8_t>;

// Red, green, blue, alpha for each pixel, row by row from the top; colors already multiplied by alpha.
struct Pixels {
    int width = 0, height = 0;
    Bytes rgba;

    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), rgba(static_cast<std::size_t>(w) * static_cast<std::size_t>(h) * 4) {}
    [[nodiscard]] std::uint8_t* at(int x, int y) { return rgba.data() + (static_cast<std::size_t>(y) * width + x) * 4; }
    [[nodiscard]] const std::uint8_t* at(int x, int y) const {
        return rgba.data() + (static_cast<std::size_t>(y) * width + x) * 4;
    }
};

} // namespace stage
