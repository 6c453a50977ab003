// The layout of a ".skel" file: one zlib stream over the atlas and, after it, the armatures.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/skeletal/data.h"

namespace stage::skeletal {

struct Region {
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    double pivotX = 0, pivotY = 0; // the point that lies on the bone, from the region's top left corner
};
FIELDS(Region, name, x, y, width, height, pivotX, pivotY)

constexpr int LARGEST_SHEET = 2048; // in width and height

struct Sheet {
    Pixels pixels;
    std::vector<Region> regions;
};

[[nodiscard]] Bytes write(const Sheet& sheet, const Pack& pack);

struct File {
    Sheet sheet;
    Pack pack;
};
// Throws when anything in it is damaged. What it returns can be built without further checks.
[[nodiscard]] File read(const Bytes& file);

} // namespace stage::skeletal
