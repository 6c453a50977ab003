// How units grow. The client computes the same numbers for its previews, so both must agree to the last digit.
#pragma once

#include "client/database/data/units.h"

namespace sample {

struct Stats {
    int hp = 0, attack = 0, defense = 0, speed = 0;
};

[[nodiscard]] Stats statsAt(const MUnitModelData& unit, int level);
[[nodiscard]] int expAt(const MUnitModelData& unit, int level); // all that it takes to stand there
[[nodiscard]] int levelAt(const MUnitModelData& unit, int exp, int levelBefore = 1);

} // namespace sample
