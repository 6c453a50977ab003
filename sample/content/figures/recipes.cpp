#include "sample/content/Recipe.h"

namespace sample {

std::vector<Recipe> figureRecipes() {
    return {};
}

} // namespace sample
