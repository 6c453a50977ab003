/*
 * Turns a character's number into JSON that gives bones their scX and scY. The character's rows in
 * a constant table are gathered into one value: the bones that a row lists and, for a body row,
 * those of BODY as well.
 */
#include "client/ui/shell/ScenarioUnitHeadsHighData.h"

#include "stage/data/Value.h"

#include <vector>

namespace {

using Bones = std::vector<const char*>;

struct Scale {
    int character;
    double x, y;
    bool isBody; // of all the bones below, too
    Bones bones;
};

// The head keeps its size.
const Bones BODY = {"root",
                    "inner_arm_upper",
                    "inner_arm_lower",
                    "inner_arm_hand",
                    "inner_arm_weapon",
                    "inner_leg_upper",
                    "inner_leg_lower",
                    "inner_leg_foot",
                    "outer_arm_upper",
                    "outer_arm_lower",
                    "outer_arm_hand",
                    "outer_leg_upper",
                    "outer_leg_lower",
                    "outer_leg_foot",
                    "body_upper",
                    "body_lower",
                    "body_hip"};
// A character may have several rows. For 5, the first scales its own 4 bones and the 17 of BODY by
// 0.9, and the other two add the neck and front_hair3 with scales of their own: 23 bones in all.
// No bone comes twice for one character.
const Scale SCALES[] = {
    {1, 0.9, 0.9, true, {"neck", "bast_normal", "back_hair"}},
    {3, 0.8, 0.8, true, {"neck", "outer_cloak", "inner_cloak", "inner_arm_weapon0", "back_part1"}},
    {4, 1.15, 1.05, true, {"neck", "back_part_2"}},
    {5, 0.9, 0.9, true, {"outer_cloak", "inner_cloak", "bast_normal", "back_part1"}},
    {5, 1, 1.2, false, {"neck"}},
    {5, 0.8, 0.8, false, {"front_hair3"}},
};

} // namespace

std::string ScenarioUnitHeadsHighData::headsHighData(int characterId) {
    stage::Value bones;
    for (const Scale& scale : SCALES) {
        if (scale.character != characterId) continue;
        const stage::Value value{{"scX", scale.x}, {"scY", scale.y}};
        for (const char* const bone : scale.bones) bones.set(bone, value);
        if (!scale.isBody) continue;
        for (const char* const bone : BODY) bones.set(bone, value);
    }
    // A character without a row, such as 2, has set nothing and gets the empty string.
    return bones.isNone() ? "" : stage::writeJson(bones);
}
