// Every number here was worked out by hand. The sample server has formulas of its own, and is held to the same numbers.
#include "sample/world/Growth.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/units.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "tests/support/StoreTest.h"

#include <climits>

namespace {

using Util = UnitCalculationUtil;

class Growth : public StoreTest {
protected:
    ~Growth() override { Run::end(); }

    static MUnitModelData ofRarity(int rarity, int materialType = 1) {
        return {.def_rarity = rarity, .def_active_skill_1 = 1, .def_active_skill_2 = 2, .material_type = materialType};
    }
    static int chance(int rarity, int level1, int level2, std::size_t materials, int materialRarity, int held = 0) {
        return Util::getStrengthenSkillLevelUpProbability(
            {.active_skill_1_level = level1, .active_skill_2_level = level2, .skill_level_up_bonus_rate = held},
            ofRarity(rarity), std::vector(materials, ofRarity(materialRarity)));
    }
};

TEST_F(Growth, StatsFollowTheCurveOfTheirType) {
    // For the medium type the curve is a straight line cut down to whole numbers: level 10 of 50
    // gives 100 + 200 * 9 / 49 = 136.7, so 136. Levels 0 and 51 run on beyond the ends, but an
    // unknown type gives 0 there and 100 within. With a single level there is no distance to
    // divide by, and the first value holds.
    const struct {
        int lastLevel, level;
        int byType[4]; // fast, medium, slow, unknown
    } cases[] = {
        {50, 1, {100, 100, 100, 100}},  {50, 2, {108, 104, 100, 100}},  {50, 10, {166, 136, 107, 100}},
        {50, 25, {246, 197, 148, 100}}, {50, 49, {299, 295, 292, 100}}, {50, 50, {300, 300, 300, 100}},
        {50, 0, {91, 95, 100, 0}},      {50, 51, {300, 304, 308, 0}},   {1, 1, {100, 100, 100, 100}},
    };
    MUnitModelData unit;
    unit.def_hp = unit.def_attack = unit.def_defense = unit.def_speed = 100;
    unit.max_hp = unit.max_attack = unit.max_defense = unit.max_speed = 300;
    for (const auto& it : cases) {
        for (int type = 1; type <= 4; ++type) {
            SCOPED_TRACE(testing::Message() << "level " << it.level << " of " << it.lastLevel << ", type " << type);
            unit.max_level = it.lastLevel, unit.growth_type_params = type;
            const std::vector<int> expected(4, it.byType[type - 1]);
            const TUserUnitModelData here = Util::getUnitParameters(unit, it.level);
            EXPECT_EQ((std::vector{here.hp, here.attack, here.defense, here.speed}), expected);
            const sample::Stats there = sample::statsAt(unit, it.level);
            EXPECT_EQ((std::vector{there.hp, there.attack, there.defense, there.speed}), expected) << "on the server";
        }
    }
    unit.max_level = 50, unit.growth_type_params = 9;
    // The values handed in are weighed against the computed ones, which are 100 for the unknown
    // type 9: hp 222 is higher and stays, attack 999 is cut to the maximum of 300, and the missing
    // defense becomes 100. The level stays 7, though 10 is asked for.
    const auto kept = Util::getUnitParameters(unit, 10, {.level = 7, .hp = 222, .attack = 999});
    EXPECT_EQ((std::vector{kept.level, kept.hp, kept.attack, kept.defense}), (std::vector{7, 222, 300, 100}));
}

TEST_F(Growth, ExperienceAndTheLevelThatItReaches) {
    // The figures fit max_exp * ((level - 1) / 98) ^ 2.5, cut down: level 50 gives 1000000 * 0.5 ^
    // 2.5 = 176776.7. On paper the last row would give 103988, but 103987 is expected, so a change
    // in the order of the floating-point steps can break it.
    const struct {
        int scale, level, exp;
    } needed[] = {{1000000, 0, 0},        {1000000, 1, 0},         {1000000, 2, 10},
                  {1000000, 10, 2555},    {1000000, 20, 16550},    {1000000, 50, 176776},
                  {1000000, 99, 1000000}, {1000000, 100, 1025705}, {103988, 99, 103987}};
    for (const auto& it : needed) {
        EXPECT_EQ(Util::getRequiredExp({.max_exp = it.scale}, it.level), it.exp) << it.level;
        EXPECT_EQ(sample::expAt({.max_exp = it.scale}, it.level), it.exp) << it.level;
    }
    const MUnitModelData unit{.max_level = 50, .max_exp = 1000000};
    // Level 20 needs 16550: 2555 + 14000 = 16555 reaches it, and 2555 + 13994 = 16549 falls one
    // short. With level 10 and no experience the answer is 9, the level before the first that is
    // not paid for, and not 1. More than the last level is never given.
    const struct {
        int level, exp, added, reached;
    } reached[] = {
        {10, 2555, 14000, 20}, {10, 2555, 13994, 19}, {10, 2555, 10000000, 50}, {10, 0, 0, 9}, {60, 0, 0, 50}};
    for (const auto& it : reached) {
        EXPECT_EQ(Util::getReachLevel({.level = it.level, .exp = it.exp}, unit, it.added), it.reached);
        EXPECT_EQ(sample::levelAt(unit, it.exp + it.added, it.level), it.reached);
    }
    // Neither counts through all the numbers there are.
    EXPECT_EQ(Util::getReachLevel({.level = INT_MIN, .exp = INT_MIN}, unit, 1), 0);
    // With no max_exp given, the levels cost nothing, and the answer is the last one, INT_MAX. A
    // loop that stepped past it would overflow.
    EXPECT_EQ(Util::getReachLevel({.level = 1}, {.max_level = INT_MAX}, 1), INT_MAX);
}

TEST_F(Growth, WhatAStrengtheningGivesAndCosts) {
    MUnitModel::replace(MUnitModelData{.mst_unit_id = 5, .def_attribute = 2, .material_value = 33});
    const TUserUnitModelData material{.mst_unit_id = 5, .level = 7}, unknown{.mst_unit_id = 6, .level = 7};
    // A material gives 33 * 7 = 231, or one and a half times that, 346.5 cut to 346, when the
    // attribute is the same. Two give 692 and not 693, so the cut is made for each. The empty unit
    // and id 6, which has no row, add nothing.
    EXPECT_EQ(Util::getStrengthenExp({.def_attribute = 2}, {material}), 346);
    EXPECT_EQ(Util::getStrengthenExp({.def_attribute = 1}, {material}), 231);
    EXPECT_EQ(Util::getStrengthenExp({.def_attribute = 2}, {material, {}, unknown, material}), 692);

    const TUserUnitModelData base{.level = 20, .charisma = 30};
    const std::vector<TUserUnitModelData> three{{.level = 9, .charisma = 10}, {.charisma = 20}, {.charisma = 30}};
    EXPECT_EQ(Util::getStrengthenCost(base, three), 96000);
    EXPECT_EQ(Util::getStrengthenCost(base, {}), 0);
    ApplicationConfig::instance().unitStrengthenCostScale = 3;
    EXPECT_EQ(Util::getStrengthenCost(base, three), 288000);
}

TEST_F(Growth, TheChanceOfSkillLevels) {
    EXPECT_EQ(chance(5, 1, 1, 1, 5), 20);
    // Five materials give 103, more than five times the 20 of one, so the rounding down comes
    // after the sum and not for each material.
    EXPECT_EQ(chance(5, 1, 1, 5, 5), 103);
    EXPECT_EQ(chance(5, 4, 1, 5, 6), 202);
    EXPECT_EQ(chance(4, 4, 1, 2, 6), 175);
    EXPECT_EQ(chance(3, 1, 1, 5, 6), 400);
    EXPECT_EQ(chance(6, 8, 1, 0, 6, 166), 99);
    EXPECT_EQ(chance(6, 8, 1, 0, 6, 167), 100);
    EXPECT_EQ(chance(6, 10, 10, 5, 6), 0);
    EXPECT_EQ(chance(5, 1, 1, 5, 2, 7), 7) << "materials of rarity 2 add nothing";
    EXPECT_EQ(chance(2, 0, 0, 5, 6, 50), 0);

    const MUnitModelData fodder = ofRarity(5, MUnitModel::MATERIAL_TYPE_STRENGTHEN);
    EXPECT_FALSE(Util::getIsSkillLevelUpable(fodder) || Util::getIsSkillLevelUpable(fodder, true));
    EXPECT_EQ(Util::getStrengthenSkillLevelUpProbability({}, fodder, {ofRarity(6)}), 0);
    EXPECT_EQ(Util::getStrengthenSkillLevelUpProbability({}, ofRarity(5), {fodder, {}}), 0);

    MUnitModelData withoutFirst = ofRarity(4);
    withoutFirst.def_active_skill_1 = 0;
    // Skill 1 is missing and is passed over. For rarity 4 the second skill can rise from 4 but not
    // from 5, and 0 says that nothing is left to raise.
    EXPECT_EQ(Util::getNextLevelUpSkillNumber({.active_skill_2_level = 4}, withoutFirst), 2);
    EXPECT_EQ(Util::getNextLevelUpSkillNumber({.active_skill_2_level = 5}, withoutFirst), 0);
}

TEST_F(Growth, WhatTheConfigurationLacksGivesNothing) {
    ApplicationConfig& config = ApplicationConfig::instance();
    // A missing entry drops even the held 40, unlike materials of rarity 2, which leave the held
    // rate standing.
    EXPECT_EQ(chance(5, 1, 1, 6, 5, 40), 0) << "no bonus for six materials";
    EXPECT_EQ(chance(5, 1, 1, 1, 7, 40), 0) << "no points for rarity 7";
    EXPECT_EQ(Util::getMaxSkillLevel(ofRarity(7)), 0);
    config.activeSkillLevelUpRates.erase(3);
    EXPECT_EQ(chance(5, 1, 1, 5, 6), 100);
    config.activeSkillLevelDiffRarities.erase(5);
    EXPECT_EQ(chance(5, 1, 1, 1, 5, 40), 0);
    // Looking up a missing key must not add it, as operator[] of a map does.
    EXPECT_FALSE(config.activeSkillLevelDiffRarities.contains(5));
}

} // namespace
