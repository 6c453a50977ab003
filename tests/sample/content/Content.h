// The made content and its catalogue, for tests of every kind of file. The first test that asks has it made.
#pragma once

#include "stage/base/Bytes.h"

#include <nlohmann/json.hpp>

#include <string>

namespace content {

[[nodiscard]] const nlohmann::json& catalogue();
[[nodiscard]] stage::Bytes bytes(const std::string& path); // throws when there is no such file
[[nodiscard]] const stage::Pixels& picture(const std::string& path);

struct Region {
    stage::Pixels pixels; // with the margins that were trimmed away
    bool trimmed = false;
};
[[nodiscard]] Region region(const std::string& atlas, const std::string& name); // throws when it is not there

} // namespace content
