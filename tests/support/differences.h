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

// Others change these, and so does what the player does elsewhere. The last is a report that the player may give up
// when its answer is lost. The device hears of it all at its next login.
inline const std::vector<std::string> LAGGING_TABLES{"user_box",          "user_mission_note",   "user_friend_list",
                                                     "user_friend_apply", "user_friend_request", "unionTutorialFlg"};
