// The yard of the bell tower, high over the valley: where players come home to. Drawn as it lies on the screen.
#pragma once

#include "sample/content/draw/Canvas.h"

namespace sample::effects::yard {

inline constexpr Point towerBell{190, 108}; // hangs from here
inline constexpr Point crownFoot{1000, 270};

void whole(Canvas& canvas); // all that stands still
void tower(Canvas& canvas);
void crown(Canvas& canvas); // of the old lime tree
void lantern(Canvas& canvas, Point top, double height);
void flowers(Canvas& canvas, Point foot, double size, int seed);

} // namespace sample::effects::yard
