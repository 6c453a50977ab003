// All units, one row each.
#pragma once

#include "sample/content/figures/Motions.h"

namespace sample::figures {

struct Unit {
    int id, family; // the first of those that grow into one another
    int rarity;     // 99: a colossus
    int element;
    std::function<Puppet()> build;
    std::vector<Script> motions;
    bool hasPicture = true;
};

[[nodiscard]] const std::vector<Unit>& units();
[[nodiscard]] std::string fileId(const Unit& unit); // names all its files

} // namespace sample::figures
