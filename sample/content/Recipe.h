// A recipe makes one or a few files of the sample world's content. Each folder beside this file gathers its own.
#pragma once

#include "stage/base/Bytes.h"

#include <functional>
#include <string>
#include <vector>

namespace sample {

struct Recipe {
    std::vector<std::string> paths;                  // of the files, below the content root
    std::function<std::vector<stage::Bytes>()> cook; // their bytes, in the same order; the same on every run
    std::string told = ""; // what tables and texts give it: it is cooked again when this changes, or code
};

[[nodiscard]] std::vector<Recipe> uiRecipes();      // atlases, icons, buttons, banners
[[nodiscard]] std::vector<Recipe> sceneryRecipes(); // backgrounds
[[nodiscard]] std::vector<Recipe> figureRecipes();  // units and story characters, with their pictures
[[nodiscard]] std::vector<Recipe> effectRecipes();  // skeletal packs that show no figure
[[nodiscard]] std::vector<Recipe> soundRecipes();

// Cooks what is missing or made from other sources, on all cores, and removes what no recipe makes any more. Only files
// whose path contains `filter` are looked at. Reports failures on standard error and returns their number.
[[nodiscard]] int makeContent(const std::string& folder, const std::string& filter = "");

} // namespace sample
