// The music of the sample world.
#pragma once

#include "sample/content/sounds/Song.h"

#include <string>
#include <vector>

namespace sample::sound {

struct Track {
    std::string name; // of the file below "sound", without extension
    Song (*song)();
    bool loops = true;
};
extern const std::vector<Track> tracks;

} // namespace sample::sound
