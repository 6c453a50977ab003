#include "sample/content/Recipe.h"

namespace sample {

std::vector<Recipe> soundRecipes() {
    return {};
}

} // namespace sample
