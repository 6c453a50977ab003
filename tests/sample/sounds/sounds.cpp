/*
 * Compares the sound files that the catalogue names with the paths that the recipes make, and
 * plays an encoded loop to hear whether its end meets its beginning.
 */
#include "sample/content/Recipe.h"
#include "sample/content/sounds/Signal.h"
#include "stage/sound/Mp3.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <cmath>
#include <fstream>
#include <set>

namespace sample {
namespace {

TEST(Sounds, EverySoundOfTheCatalogueIsMade) {
    std::set<std::string> made;
    for (const Recipe& recipe : soundRecipes()) made.insert(recipe.paths.begin(), recipe.paths.end());
    std::ifstream in(SOURCE_FOLDER "/sample/content/catalogue.json");
    const auto catalogue = nlohmann::json::parse(in);
    for (const auto& sound : catalogue.at("sounds")) {
        const std::string file = sound.at("file");
        // Names that contain a brace pass without being looked up.
        EXPECT_TRUE(file.find('{') != file.npos || made.contains(file)) << file;
    }
}

TEST(Sounds, ALoopClosesWithoutASeam) {
    constexpr double TONE = 441, LENGTH = 0.7321; // seconds; no whole number of frames
    sound::Stereo loop(LENGTH);
    // 441 * 0.7321 is about 322.86, rounded to 323 whole waves, so the tone itself joins at its
    // ends and a jump can only come from encoding or playing.
    const double pace = 2 * sound::PI * std::round(TONE * LENGTH) / static_cast<double>(loop.left.size());
    for (std::size_t i = 0; i < loop.left.size(); ++i)
        loop.left[i] = loop.right[i] = static_cast<float>(0.5 * std::cos(pace * static_cast<double>(i)));
    stage::Mp3 player(std::make_shared<const stage::Bytes>(sound::mp3(loop, true)), true);
    // Room for three rounds in two channels, which crosses the seam twice.
    std::vector<float> heard(loop.left.size() * 2 * 3);
    ASSERT_EQ(player.read(heard), heard.size());
    double worst = 0;
    for (std::size_t i = 0; i < heard.size() / 2; ++i)
        worst = std::max(worst, std::abs(heard[i * 2] - 0.5 * std::cos(pace * static_cast<double>(i))));
    EXPECT_LT(worst, 0.04);
}

} // namespace
} // namespace sample
