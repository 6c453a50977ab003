// The list of all pictures that the client asks for.
#pragma once

#include "stage/base/geometry.h"

#include <string>
#include <vector>

namespace sample {

struct Slices {
    enum class Kind { None, Three, Nine } kind = Kind::None;
    bool upright = false;         // of three: they lie below one another
    double first = 0, second = 0; // of three: how long these are; the last one takes the rest
    stage::Rect centre;           // of nine
};

struct TextureEntry {
    std::string name, file, kind, state;
    double width = 0, height = 0;
    Slices slices;
};

[[nodiscard]] std::vector<TextureEntry> catalogueTextures();

} // namespace sample
