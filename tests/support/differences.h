// Where the running client and the sample server disagree about the player.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace sample {
struct Player;
}

// One line each. `except` names tables, or fields of the status.
[[nodiscard]] std::vector<std::string> differences(const sample::Player& player, std::int64_t serverTime,
                                                   const std::vector<std::string>& except);
