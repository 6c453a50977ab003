// What people write in place of ids. Forms of one name differ by rarity: "ハラリ" is the lowest, "★3ハラリ" the one
// with three stars.
#pragma once

#include "client/database/data/units.h"

#include <map>
#include <string>
#include <vector>

namespace sample {

[[nodiscard]] const std::map<int, MUnitModelData>& units();   // by id
[[nodiscard]] std::string nameOf(const MUnitModelData& unit); // without the title before it
[[nodiscard]] bool isColossus(const MUnitModelData& unit);    // players meet these, but never own one

// Both throw when nothing has the name.
[[nodiscard]] int unitNamed(const std::string& name);
[[nodiscard]] int evolutionItemNamed(const std::string& name);

[[nodiscard]] std::vector<std::string> split(const std::string& text, const std::string& separator);

} // namespace sample
