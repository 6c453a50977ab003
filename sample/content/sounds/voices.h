// Who speaks in the sample world, and all that is said.
#pragma once

#include "sample/content/sounds/speech.h"

#include <map>
#include <string>

namespace sample::sound {

struct Voice {
    Speaker speaker;
    std::string line;
};
[[nodiscard]] std::map<std::string, Voice> voices(); // by the path of the file, without extension

} // namespace sample::sound
