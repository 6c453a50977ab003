// The thirteen lands and the other places where battles are fought, each in four layers from far to near. A layer is a
// strip of 2048 x 640 whose right end meets its left one; units stand on the third, between heights 400 and 512.
#pragma once

#include "sample/content/draw/Scenery.h"

#include <string>
#include <vector>

namespace sample {

struct Place {
    std::string name; // of its pictures, which end in _1 to _4
    int land;         // 1 to 13 are the lands, above them stand the bell yard and the first forest
    enum class Hour { Day, Dusk, Night, Drained } hour;
};

constexpr int bellYard = 14, firstForest = 15, layerCount = 4;

[[nodiscard]] std::vector<Place> places();
[[nodiscard]] Place placeOfLand(int questList);                           // 1 to 26, the upper half by night
void drawLayer(Canvas& canvas, const Place& place, int layer);            // 1 to 4
[[nodiscard]] Canvas view(const Place& place, double from, double width); // all layers over one another, 640 high

} // namespace sample
