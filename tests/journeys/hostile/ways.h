// For each endpoint, the shortest way to make the real client ask it, and to see all that comes of its answer.
#pragma once

#include "tests/journeys/hostile/Player.h"
#include "tests/journeys/hostile/spoiling.h"

namespace sample {
class SampleWorld;
}

namespace hostile {

struct Way {
    std::string endpoint;
    std::string account; // whose device it is; none: a new one
    Steps there;         // from the title; the last one sends the request
    Steps onward = {};   // through what reads the answer; taken as far as a spoiled one allows
    std::function<void(sample::SampleWorld&)> arrange = nullptr; // before the game starts
    std::string variant = {};                                    // of a further way to the same endpoint
    bool bringsMasterData = false;                               // the account's device has none yet
};

[[nodiscard]] const std::vector<Way>& allWays();

} // namespace hostile
