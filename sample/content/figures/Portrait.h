// The still pictures of units, drawn from the same puppets.
#pragma once

#include "sample/content/figures/Units.h"

namespace sample::figures {

[[nodiscard]] Canvas thumbnail(const Unit& unit); // 128 square; the upper left 120 x 120 hold the picture
[[nodiscard]] Canvas picture(const Unit& unit);   // 512 square, on nothing
void portrait(Canvas& canvas, const Puppet& puppet, const Rect& place); // at rest; hair and shoulders lie around it

// The box round its body as it stands, without what it holds: its width and height in the master data.
[[nodiscard]] Rect bodyOf(const Unit& unit);

} // namespace sample::figures
