// The letters with a drawn outline, for captions on unit icons and for counts in battles.
#pragma once

#include "sample/content/Recipe.h"

namespace sample {

[[nodiscard]] Recipe bitmapFont();

} // namespace sample
