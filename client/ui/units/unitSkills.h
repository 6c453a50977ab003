// A unit's four skills as the player reads them.
#pragma once

#include "stage/render/Texture.h"

#include <array>
#include <string>

class VantorAssetManager;
struct MUnitModelData;
struct TUserUnitModelData;

// One that the unit lacks has no texts.
struct UnitSkill {
    enum Kind { LEADER, ACTIVE_1, ACTIVE_2, SPECIAL_ABILITY };

    Kind kind = LEADER;
    std::string name, description; // that of an active skill with the numbers of its level
    int activeSkillId = 0, level = 0;

    // Icons are 120 points square. Those of active skills are files of their own, and none without the skill.
    void enqueueIcon(VantorAssetManager& assets) const;
    [[nodiscard]] stage::TexturePtr icon(const VantorAssetManager& assets) const;
};

using UnitSkills = std::array<UnitSkill, 4>; // by kind
[[nodiscard]] UnitSkills unitSkills(const TUserUnitModelData& unit, const MUnitModelData& master);
