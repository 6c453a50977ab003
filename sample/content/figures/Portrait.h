// The still pictures of units, drawn from the same puppets.
#pragma once

#include "sample/content/figures/Units.h"

namespace sample::figures {

[[nodiscard]] Canvas thumbnail(const Unit& unit); // 128 square; the upper left 120 x 120 hold the picture
[[nodiscard]] Canvas picture(const Unit& unit);   // 512 square, on nothing

} // namespace sample::figures
