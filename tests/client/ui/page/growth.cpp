// What materials bring, what the player is warned of, and what recipes ask for.
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/ui/page/growth/recipes.h"
#include "client/ui/page/growth/strengthening.h"
#include "tests/support/StoreTest.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Every row sends one unit and its materials through getDataInstance, then passes the resulting
// gain on to StrengthenWarnings::of, so the warnings are judged on gains already cut to the
// limits.
TEST(Strengthening, BonusesAndWarnings) {
    struct Material {
        // By default a material is unrelated, since family 2 differs from the master's
        // root_unit_id 1. A row overrides fields in this order, so {3} changes just the type.
        int type = 1, family = 2, rarity = 1;
        int bonus = 8; // of each of the four
    };
    struct Case {
        const char* what;
        int level, attackBefore;
        std::vector<Material> materials;
        std::array<int, 4> gains;
        std::array<bool, 3> warnings; // rarity, status limit, bonus limit
    };
    // Types 2 to 5 raise hp, attack, defense and speed in turn; type 1 raises all four, but for
    // family 1 alone. Two type 3 materials on attack 40 would reach 56, so 10 of their 16 count
    // and the bonus warning comes. From 42 the sum is exactly 50, without a warning. In the last
    // row attack gains nothing, yet the whole hp gain keeps the warning away.
    const Case cases[] = {
        {"a bell", 1, 40, {{3}}, {0, 8, 0, 0}, {}},
        {"two are cut", 1, 40, {{3}, {3}}, {0, 10, 0, 0}, {false, false, true}},
        {"exactly to the limit", 1, 42, {{3}}, {0, 8, 0, 0}, {}},
        {"each bell its own", 1, 0, {{2}, {4, 1}, {5}}, {8, 0, 8, 8}, {}},
        {"a stranger", 1, 0, {{}}, {}, {}},
        {"a relative", 1, 0, {{1, 1}}, {8, 8, 8, 8}, {}},
        {"precious", 1, 0, {{1, 2, 3}}, {}, {true, false, false}},
        {"at the last level", 30, 0, {{1, 2, 2}}, {}, {false, true, false}},
        {"and precious", 30, 50, {{3, 2, 3}}, {}, {true, true, false}},
        {"at the last level, with a gain", 30, 0, {{3}}, {0, 8, 0, 0}, {}},
        {"a bell for nothing", 1, 50, {{3}}, {}, {false, false, true}},
        {"by its type, though it brings none", 1, 0, {{3, 2, 1, 0}}, {}, {false, false, true}},
        {"cut to nothing beside a whole gain", 1, 50, {{3}, {2}}, {8, 0, 0, 0}, {}},
    };
    const MUnitModelData master{.root_unit_id = 1,
                                .max_level = 30,
                                .max_bonus_hp = 50,
                                .max_bonus_attack = 50,
                                .max_bonus_defense = 50,
                                .max_bonus_speed = 50};
    for (const Case& it : cases) {
        const TUserUnitModelData base{.level = it.level, .bonus_attack = it.attackBefore};
        Materials materials;
        std::vector<MUnitModelData> kinds;
        for (const Material& material : it.materials) {
            const int bonus = material.bonus;
            // Materials and kinds run in parallel: the same index in both describes one material.
            materials.push_back(
                {.bonus_hp = bonus, .bonus_attack = bonus, .bonus_defense = bonus, .bonus_speed = bonus});
            kinds.push_back(
                {.root_unit_id = material.family, .def_rarity = material.rarity, .material_type = material.type});
        }
        const auto gain = UnitStrengthenGainBonusData::getDataInstance(base, master, materials, kinds);
        const auto warnings = StrengthenWarnings::of(base, master, kinds, gain);
        EXPECT_EQ((std::array{gain.bonusGainHp, gain.bonusGainAttack, gain.bonusGainDefense, gain.bonusGainSpeed}),
                  it.gains)
            << it.what;
        EXPECT_EQ((std::array{warnings.rarity, warnings.statusAlreadyReachedLimit, warnings.bonusExceedLimit}),
                  it.warnings)
            << it.what;
    }
}

// Four equal slots ask for unit 7 with charisma of at least 3. Unit 2 has the lowest level but
// falls short with 2. Units 3 and 4 come before the stronger unit 1, the lock on 3
// notwithstanding. No unit fills two slots, so the fourth stays empty.
TEST_F(StoreTest, ContractSlotsTakeTheLowestUnitsThatWillDo) {
    MUnitModel::insert({.mst_unit_id = 7});
    TUserUnitModel::insert({.user_unit_id = 1, .mst_unit_id = 7, .level = 10, .charisma = 9});
    TUserUnitModel::insert({.user_unit_id = 2, .mst_unit_id = 7, .level = 1, .charisma = 2});
    TUserUnitModel::insert({.user_unit_id = 3, .mst_unit_id = 7, .level = 9, .charisma = 3, .locked = 1});
    TUserUnitModel::insert({.user_unit_id = 4, .mst_unit_id = 7, .level = 9, .charisma = 3});
    const std::string entry = R"({"mst_unit_id": "7", "charisma": 3})";
    MContractCostModelData recipe;
    recipe.require_items = "[" + entry + "," + entry + "," + entry + "," + entry + "]";
    std::vector<int> ids;
    // An empty slot holds no unit and is written down as 0.
    for (const ContractSlot& slot : fillContractSlots(recipe)) ids.push_back(slot.unit ? slot.unit->user_unit_id : 0);
    EXPECT_THAT(ids, ElementsAre(3, 4, 1, 0));

    // An unusable recipe has to throw instead of giving no slots. The last one names unit 8, for
    // which no row was inserted.
    for (const char* broken : {"", "[]", R"([{"mst_unit_id": 8}])"}) {
        recipe.require_items = broken;
        EXPECT_THROW((void)fillContractSlots(recipe), std::runtime_error) << broken;
    }
}

} // namespace
