/*
 * Computes a unit's stats, the experience a level takes, and the level that experience buys,
 * straight from the unit's row and without state. levelAt inverts expAt by trying its thresholds
 * in turn, so a change to the curve in expAt carries over to both.
 */
#include "sample/world/Growth.h"

#include <algorithm>
#include <cmath>

namespace sample {

Stats statsAt(const MUnitModelData& unit, int level) {
    // Doubles keep the divisions below from being cut to whole numbers; the result is truncated
    // just once, at the end.
    const double last = unit.max_level, now = level;
    const auto grown = [&](double first, double most) {
        double value = 0; // of a growth type that nobody knows
        // The three curves share their ends and differ between them. From 100 to 200 over 5
        // levels, level 2 gives 140 with type 1 (early gains), 125 with type 2 (even gains) and
        // 110 with type 3 (late gains).
        if (unit.growth_type_params == 1)
            value = most - 2 * (most - first) / (last * (last - 1)) * ((last - now) * (last - now + 1) / 2);
        else if (unit.growth_type_params == 2)
            value = first + (most - first) * (now - 1) / (last - 1);
        else if (unit.growth_type_params == 3)
            value = first + 2 * (most - first) / (last * (last - 1)) * (now * (now - 1) / 2);
        // With last = 1 the formulas divide by zero and give NaN, which std::min and std::max
        // would not sort out. The 0 set here is then raised to the first value by the next line.
        if (!std::isfinite(value)) value = 0; // a unit with only one level
        // Levels outside 1 to max_level are not clamped and follow the formula beyond its ends.
        if (level > 0 && level <= unit.max_level) value = std::min(std::max(value, first), most);
        return static_cast<int>(value);
    };
    return {grown(unit.def_hp, unit.max_hp), grown(unit.def_attack, unit.max_attack),
            grown(unit.def_defense, unit.max_defense), grown(unit.def_speed, unit.max_speed)};
}

int expAt(const MUnitModelData& unit, int level) {
    if (level <= 1) return 0;
    // The factor 50 / 49 makes level 50 come out as 50 to the power 2.5: with max_exp 100000 that
    // is 17677 after truncation. Level 99 is the one that takes about max_exp itself.
    return static_cast<int>(unit.max_exp / 100000.0 * std::pow((level - 1) * 50 / 49.0, 2.5));
}

int levelAt(const MUnitModelData& unit, int exp, int levelBefore) {
    int level = levelBefore - 1;
    while (level < unit.max_level && exp >= expAt(unit, level + 1)) ++level;
    // Holds the result down even when levelBefore lies far above max_level, where the loop does
    // not run.
    return std::min(level, unit.max_level);
}

} // namespace sample
