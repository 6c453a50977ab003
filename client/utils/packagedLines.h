// A list that ships with the game, one entry a line.
#pragma once

#include <string>
#include <string_view>
#include <vector>

[[nodiscard]] std::vector<std::string> packagedLines(std::string_view file); // "ngWords.txt"; throws when it is missing
