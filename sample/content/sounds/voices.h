// Who speaks in the sample world, and all that is said.
#pragma once

#include "sample/content/sounds/speech.h"

#include <string>
#include <vector>

namespace sample::sound {

struct Voice {
    std::string path; // of the file, below the content root
    Speaker speaker;
    std::string line;
};
[[nodiscard]] std::vector<Voice> voices();

} // namespace sample::sound
