#include "sample/content/Recipe.h"

namespace sample {

std::vector<Recipe> uiRecipes() {
    return {};
}

} // namespace sample
