// The pictures of the force skills, by their ids, and the tile they stand on.
#pragma once

#include "sample/content/draw/Icons.h"

namespace sample {

constexpr int skillCount = 40;

void skillTile(Canvas& canvas, int element, const std::function<void(Canvas&)>& motif); // the motif fills 120 x 120
void skillPicture(Canvas& canvas, int skill);

} // namespace sample
