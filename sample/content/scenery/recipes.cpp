#include "sample/content/Recipe.h"

namespace sample {

std::vector<Recipe> sceneryRecipes() {
    return {};
}

} // namespace sample
