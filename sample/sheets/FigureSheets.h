// Figures as the stage shows them, from their packs.
#pragma once

#include <string>

namespace sample {

// Every motion of every figure, frame by frame; all of them together; a battle; and the speakers of the story.
void figureSheets(const std::string& content, const std::string& out);

} // namespace sample
