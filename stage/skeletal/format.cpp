/*
 * Turns a sheet and a pack into one compressed stream and back. On the way back the steps build on
 * each other: the unpacked size is bounded, the atlas is checked, and then the armatures are read
 * and held against the names of its regions. A failure in any of these checks throws before a File
 * is returned.
 */
#include "stage/skeletal/format.h"

#include "stage/data/codecs.h"
#include "stage/data/serial.h"

#include <cmath>
#include <unordered_set>

namespace stage::skeletal {
namespace {

constexpr std::size_t LARGEST_ARMATURES = 8 << 20; // in bytes, all of them
// 16 MiB of pixels, at 4 bytes each, and 8 MiB of armatures: 24 MiB in all, the bound handed to
// inflate.
constexpr std::size_t LARGEST_FILE = std::size_t{LARGEST_SHEET} * LARGEST_SHEET * 4 + LARGEST_ARMATURES;

// The atlas as it is stored, in front of the armatures.
struct Atlas {
    int width = 0, height = 0;
    std::vector<Region> regions;
    Bytes pixels;
};
FIELDS(Atlas, width, height, regions, pixels)

void check(const Atlas& atlas) {
    // Compares with size - start because start + length could overflow. In a size of 100, start 90
    // with length 10 passes, with 11 it does not.
    const auto within = [](int start, int length, int size) {
        return start >= 0 && length >= 0 && start <= size && length <= size - start;
    };
    // Lets sides of 1 to LARGEST_SHEET pass. They are tested before the product is formed, so that
    // it comes from small positive numbers.
    if (!within(1, atlas.width - 1, LARGEST_SHEET) || !within(1, atlas.height - 1, LARGEST_SHEET) ||
        atlas.pixels.size() != static_cast<std::size_t>(atlas.width) * static_cast<std::size_t>(atlas.height) * 4) {
        throw DataError("the sheet of a skeletal pack has the wrong size");
    }
    for (const Region& it : atlas.regions) {
        if (!within(it.x, it.width, atlas.width) || !within(it.y, it.height, atlas.height) ||
            !std::isfinite(it.pivotX + it.pivotY)) {
            throw DataError("a picture of a skeletal pack lies outside its sheet");
        }
    }
}

} // namespace

Bytes write(const Sheet& sheet, const Pack& pack) {
    Bytes plain = serial::write(Atlas{sheet.pixels.width, sheet.pixels.height, sheet.regions, sheet.pixels.rgba});
    const Bytes armatures = serial::write(pack);
    // No length stands between the two; the reader finds the armatures at the position where the
    // atlas ended.
    plain.insert(plain.end(), armatures.begin(), armatures.end());
    return deflate(plain);
}

File read(const Bytes& file) {
    const Bytes plain = inflate(file, LARGEST_FILE);
    std::size_t position = 0;
    auto atlas = serial::read<Atlas>(plain, position);
    check(atlas);
    if (plain.size() - position > LARGEST_ARMATURES) throw DataError("the armatures of a skeletal pack are too large");
    File result{.pack = serial::read<Pack>(plain, position)};
    std::unordered_set<std::string> names;
    for (const Region& it : atlas.regions) names.insert(it.name);
    const auto faults = faultsOf(result.pack, [&](const std::string& name) { return names.contains(name); });
    // The error carries the first fault and leaves out the others.
    if (!faults.empty()) throw DataError("a skeletal pack cannot be built: " + faults.front());

    result.sheet.regions = std::move(atlas.regions);
    result.sheet.pixels.width = atlas.width;
    result.sheet.pixels.height = atlas.height;
    result.sheet.pixels.rgba = std::move(atlas.pixels);
    return result;
}

} // namespace stage::skeletal
