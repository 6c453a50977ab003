// What skill levels are worth. A level out of range counts as the nearest.
#pragma once

#include <algorithm>

struct SkillLevelRatio {
    [[nodiscard]] static constexpr double getSkillLevelRatio(int level) {
        constexpr double RATIOS[] = {1, 1.03, 1.06, 1.09, 1.12, 1.15, 1.18, 1.21, 1.24, 1.3};
        return RATIOS[std::clamp(level, 1, 10) - 1];
    }
    [[nodiscard]] static constexpr int getTurnUpSkillLevelRatio(int level) { return level >= 5 ? 1 : 0; }
    SkillLevelRatio() = delete;
};
