// A unit's picture over the whole screen while a notable skill is invoked. It stands above the HUD, where the camera
// does not move it, and goes after one real second.
#pragma once

class BattleContext;
struct MActiveSkillModelData;
struct MUnitModelData;

class CutInAnimation final {
public:
    static void show(BattleContext& context, const MUnitModelData& unit, const MActiveSkillModelData& skill,
                     bool isPlayerSide);
    CutInAnimation() = delete;
};
