// Pictures that announce something: an area of the map, an event, a draw, a piece of news.
#pragma once

#include "sample/content/Recipe.h"

namespace sample {

[[nodiscard]] std::vector<Recipe> banners();

} // namespace sample
