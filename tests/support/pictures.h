// Pictures to look at, in build/pictures/, and small ones to compare with.
#pragma once

#include "stage/data/files.h"
#include "stage/pack/writer.h"
#include "stage/render/picture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>

namespace support {

[[nodiscard]] inline stage::Pixels part(const stage::Pixels& from, int x, int y, int width, int height) {
    stage::Pixels result(width, height);
    for (int row = 0; row < height; ++row) std::copy_n(from.at(x, y + row), width * 4, result.at(0, row));
    return result;
}

// Compares with a picture kept beside the test. Drivers round differently, so a little may differ a little; both are in
// coarse shades, which keeps the files small.
inline void expectPicture(const std::string& reference, stage::Pixels pixels) {
    for (std::uint8_t& value : pixels.rgba) value = static_cast<std::uint8_t>(std::min(255, (value + 4) / 8 * 8));
    const std::filesystem::path kept = std::filesystem::path(SOURCE_FOLDER) / reference;
    const std::string seen = std::string(SOURCE_FOLDER) + "/build/pictures/" + kept.filename().string();
    stage::files::write(seen, stage::pack::writePng(pixels));
    const std::string advice = "look at " + seen + "; if it is right, copy it to " + kept.string();
    ASSERT_TRUE(std::filesystem::exists(kept)) << advice;
    const stage::Pixels expected = stage::decodePicture(stage::files::read(kept));
    ASSERT_EQ(pixels.width, expected.width) << advice;
    ASSERT_EQ(pixels.height, expected.height) << advice;
    int different = 0;
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) {
        int most = 0;
        for (std::size_t j = i; j < i + 4; ++j) most = std::max(most, std::abs(pixels.rgba[j] - expected.rgba[j]));
        if (most > 16) ++different;
    }
    EXPECT_LE(different, pixels.width * pixels.height / 500) << advice;
}

} // namespace support
