#include "sample/content/Recipe.h"

namespace sample {

std::vector<Recipe> effectRecipes() {
    return {};
}

} // namespace sample
