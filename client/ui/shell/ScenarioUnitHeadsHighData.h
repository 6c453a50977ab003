// The proportions of the speakers in stories, for SkeletalUtil::setHeadsHighData. Units bring theirs along.
#pragma once

#include <string>

class ScenarioUnitHeadsHighData final {
public:
    [[nodiscard]] static std::string headsHighData(int characterId); // empty: as the figure was made
    ScenarioUnitHeadsHighData() = delete;
};
