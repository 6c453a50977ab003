// All units, one row each.
#pragma once

#include "sample/content/figures/Motions.h"

namespace sample::figures {

struct Unit {
    int id, family, rarity, element; // as in the table of units
    std::function<Puppet()> build;
    std::vector<Script> motions;
    bool hasPicture = true, isColossus = false;
};

[[nodiscard]] const std::vector<Unit>& units();
[[nodiscard]] std::string fileId(const Unit& unit); // names all its files

} // namespace sample::figures
