// Effects as the stage shows them, from their packs.
#pragma once

#include <string>

namespace sample {

// Every motion of every effect whose file has this in its name, frame by frame.
void effectSheets(const std::string& content, const std::string& out, const std::string& filter);

} // namespace sample
