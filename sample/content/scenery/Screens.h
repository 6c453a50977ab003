// Pictures that fill the screen or a good part of it.
#pragma once

#include "sample/content/draw/Drawing.h"

namespace sample {

[[nodiscard]] Drawings maps();    // of the quests, and of the union battle
[[nodiscard]] Drawings screens(); // behind shows, and the first things to be seen

void unit(Canvas& canvas, int id, const Rect& place); // one of those that players collect, ready to fight

} // namespace sample
