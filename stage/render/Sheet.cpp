/*
 * Keeps a sheet's pixels, or the file to decode them from again, and a coarse map of where
 * anything shows. The map is made once from the first pixels and outlives them, so `isClear` works
 * after `uploaded` has dropped them.
 */
#include "stage/render/Sheet.h"

#include "stage/render/picture.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace stage {
namespace {

constexpr int CELL = 4; // texels each way

// Rounded up: 10 texels take 3 cells.
std::size_t cells(int texels) {
    return static_cast<std::size_t>((texels + CELL - 1) / CELL);
}

std::vector<std::uint8_t> cellsThatShow(const Pixels& pixels) {
    const std::size_t across = cells(pixels.width), row = static_cast<std::size_t>(pixels.width) * 4;
    std::vector<std::uint8_t> shows(across * cells(pixels.height));
    for (std::size_t y = 0; y < static_cast<std::size_t>(pixels.height); ++y) {
        std::uint8_t* cell = shows.data() + y / CELL * across;
        const std::uint8_t* const bytes = pixels.rgba.data() + y * row;
        std::size_t at = 0;
        // Four texels, one cell's width, at a time. What is left of a narrower last cell is looked
        // at byte by byte below.
        for (std::uint64_t words[2]; at + sizeof words <= row; at += sizeof words) {
            static_assert(sizeof words == std::size_t{CELL} * 4);
            std::memcpy(words, bytes + at, sizeof words);
            *cell++ |= (words[0] | words[1]) != 0;
        }
        for (; at < row; ++at) *cell |= bytes[at] != 0;
    }
    return shows;
}

} // namespace

Sheet::Sheet(Pixels pixels) : Sheet({}, std::move(pixels)) {}

// The size is read before the pixels are moved, and the map after: this hangs on the order of the
// members.
Sheet::Sheet(Bytes file, Pixels pixels)
    : _width(pixels.width), _height(pixels.height), _file(std::move(file)), _pixels(std::move(pixels)),
      _shows(cellsThatShow(_pixels)) {}

const Pixels& Sheet::pixels() {
    if (_pixels.rgba.empty()) _pixels = decodePicture(_file);
    return _pixels;
}

void Sheet::uploaded() {
    if (!_file.empty()) _pixels = {};
}

bool Sheet::isClear(double left, double top, double right, double bottom) const {
    // Also turns away edges that are not numbers.
    if (_shows.empty() || !(left <= right && top <= bottom)) return false;
    const auto cell = [](double texel, int size) {
        return static_cast<std::size_t>(std::clamp(texel, 0.0, size - 1.0)) / CELL;
    };
    // Edges beyond the sheet count as its outermost texels, and the last cell is included.
    const std::size_t across = cells(_width), first = cell(left, _width), last = cell(right, _width);
    for (std::size_t y = cell(top, _height), end = cell(bottom, _height); y <= end; ++y) {
        if (std::memchr(&_shows[y * across + first], 1, last - first + 1)) return false;
    }
    return true;
}

} // namespace stage
