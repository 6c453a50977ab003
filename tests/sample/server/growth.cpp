// The server's own numbers for a strengthening, against the same worked ones as the client's, and what it refuses.
#include "client/database/data/units.h"
#include "sample/server/rules.h"
#include "sample/world/values.h"
#include "tests/support/Client.h"
#include "tests/support/GameTest.h"

namespace {

// Plays as otori in a world where the great success is fixed to fail, so experience comes out
// exact until a test turns it on.
class GrowthServer : public GameTest {
protected:
    GrowthServer() {
        world.start();
        world.fix("great success", false);
        client.emplace(world);
        client->login = world.login("otori");
    }

    // Of a kind of its own, which is a relative of all with the same `root_unit_id`.
    std::string add(MUnitModelData kind, TUserUnitModelData unit = {.level = 1}) {
        // Kind and unit share one fresh number, from 9001 up, so each call makes a kind that no
        // other unit belongs to.
        kind.mst_unit_id = unit.mst_unit_id = unit.user_unit_id = ++_lastId;
        // These overwrite whatever the caller put into the kind. The limits are wide, so that a
        // test meets only the maximum it sets itself.
        kind.max_level = 50, kind.max_exp = 1000000, kind.def_active_skill_1 = kind.def_active_skill_2 = 1;
        kind.material_type = std::max(kind.material_type, 1);
        world.putMasterRow("mst_unit", sample::toValue(kind));
        world.changePlayer("otori", [&](sample::Player& player, auto&) { player.units.push_back(unit); });
        return std::to_string(_lastId);
    }
    Value ask(const std::string& endpoint, const Client::Fields& fields) {
        // Start and fetch come before each request, so what they bring by themselves, like the
        // day's bonus, must be over before a test notes its gold.
        client->start();
        client->fetch();
        return client->change(endpoint, fields);
    }
    Value fuse(const std::string& base, const std::vector<std::string>& materials) {
        Client::Fields fields{{"base_unit_id", base}};
        // The base is already in the map, so its size is 1 for the first material and the keys run
        // from material_unit_id_1 upwards without a gap.
        for (const std::string& id : materials) fields["material_unit_id_" + std::to_string(fields.size())] = id;
        return ask("exec_strengthen_unit", fields)["data"]["user_unit"];
    }
    int gold() { return world.player("otori").status.gold; }

    sample::SampleWorld world;
    std::optional<Client> client;

private:
    int _lastId = 9000;
};

TEST_F(GrowthServer, GoldExperienceAndBonuses) {
    const auto charming = [&](int charisma) { return add({}, {.level = 1, .charisma = charisma}); };
    client->start(); // the day's bonus comes first
    client->fetch();
    const int before = gold();
    // 30 + 10 + 20 + 30 would be 90, but max_charisma holds it at 70.
    EXPECT_EQ(fuse(add({.max_charisma = 70}, {.level = 20, .charisma = 30}),
                   {charming(10), charming(20), charming(30)})["charisma"],
              70);
    EXPECT_EQ(before - gold(), 96000);

    const auto seventh = [&](int attribute) {
        return add({.def_attribute = attribute, .material_value = 33}, {.level = 7});
    };
    // A material gives 33 * 7 = 231. Of the base's own attribute it gives half as much again,
    // 346.5, cut to 346 for each one: two make 692, where cutting only the sum would give 693. The
    // third has another attribute and stays at 231.
    EXPECT_EQ(fuse(add({.def_attribute = 1}), {seventh(1), seventh(1), seventh(2)})["exp"], 692 + 231);
    const auto gaining = [&](int exp) {
        return fuse(add({}, {.level = 10, .exp = 2555}), {add({.def_attribute = 1, .material_value = exp})});
    };
    // 2555 + 14000 = 16555 is enough for level 20, while 2555 + 13994 = 16549 stays at 19, so the
    // step lies between them.
    EXPECT_EQ(gaining(14000)["level"], 20);
    EXPECT_EQ(gaining(13994)["level"], 19);
    // The surplus is dropped: experience stops here, far below the max_exp of 1000000 that add()
    // sets.
    EXPECT_EQ(gaining(10000000)["exp"], 176776);
    world.fix("great success", true);
    // A great success makes 1500 out of 1000. It stays switched on for the rest of the test.
    EXPECT_EQ(gaining(1000)["exp"], 2555 + 1500);

    const auto bell = [&] { return add({.material_type = 3}, {.level = 1, .bonus_hp = 8, .bonus_attack = 8}); };
    const Value unit =
        fuse(add({.max_bonus_hp = 50, .max_bonus_attack = 50}, {.level = 1, .bonus_attack = 40}), {bell(), bell()});
    // The attack stops at its maximum of 50. The bonus_hp stays at 0, although each bell holds 8
    // and there is room for 50.
    EXPECT_EQ(unit["bonus_attack"], 50);
    EXPECT_EQ(unit["bonus_hp"], 0);
}

// Each case fixes the skill roll and compares both levels and the rate carried over to the next
// time.
TEST_F(GrowthServer, Skills) {
    struct Case {
        // The rarity and the first skill's level of the base, the rate it already holds, then the
        // rarity and number of the materials.
        int rarity, level, held, materialRarity, count;
        bool hits;
        std::array<int, 3> after; // the two levels and the bonus
    };
    // A miss keeps its rate: one material of rarity 5 leaves 20. Enough of them make a level sure
    // even on a miss, as five do here, with 3 left over. Two of rarity 6 take a base of rarity 4
    // from 4 to 5 and leave 75; if the roll hits, that rest becomes one more level, which goes to
    // the second skill, and 0 is held. Materials of rarity 2 change nothing, not even with 99 held
    // and a hit.
    for (const Case& it : {Case{5, 1, 0, 5, 1, false, {1, 1, 20}},
                           {5, 1, 0, 5, 1, true, {2, 1, 0}},
                           {5, 1, 0, 5, 5, false, {2, 1, 3}},
                           {5, 4, 0, 6, 5, false, {6, 1, 2}},
                           {4, 4, 0, 6, 2, false, {5, 1, 75}},
                           {4, 4, 0, 6, 2, true, {5, 2, 0}},
                           {3, 1, 0, 6, 5, true, {3, 3, 0}},
                           {5, 5, 50, 3, 1, false, {5, 1, 50}},
                           {5, 1, 99, 2, 5, true, {1, 1, 99}},
                           {2, 1, 0, 6, 1, true, {1, 1, 0}}}) {
        world.fix("skill", it.hits);
        std::vector<std::string> materials;
        for (int i = 0; i < it.count; ++i) materials.push_back(add({.def_rarity = it.materialRarity}));
        const Value unit = fuse(add({.def_rarity = it.rarity}, {.level = 1,
                                                                .active_skill_1_level = it.level,
                                                                .active_skill_2_level = 1,
                                                                .skill_level_up_bonus_rate = it.held}),
                                materials);
        // Compared as one array, so a failure shows all three numbers together.
        EXPECT_EQ((std::array{unit["active_skill_1_level"].toInt32(), unit["active_skill_2_level"].toInt32(),
                              unit["skill_level_up_bonus_rate"].toInt32()}),
                  it.after);
    }
}

TEST_F(GrowthServer, WhatIsRefusedChangesNothing) {
    // Added before the copy called before is taken, so the comparison at the end covers them too.
    const std::string plain = add({}), other = add({}), drop = add({.material_type = 6}),
                      dear = add({}, {.charisma = 5000});
    // Without items the evolution of a fully grown unit gets as far as 2601; at level 40 it is
    // turned down earlier, with a complaint.
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.items.clear(); });
    client->start();
    client->fetch();
    const sample::Player before = world.player("otori");
    // Finds one of otori's own units by kind, level and charisma. It reads the copy, so the ids
    // stay the same from case to case, and such a unit has to be in the box.
    const auto id = [&](int kind, int level, int charisma = 1) {
        const auto unit = std::ranges::find_if(before.units, [&](const TUserUnitModelData& it) {
            return it.mst_unit_id == kind && it.level == level && it.charisma == charisma;
        });
        return std::to_string(unit->user_unit_id);
    };
    const auto contract = [&](const std::string& beasts) {
        return Client::Fields{
            {"base_user_unit_id", id(23, 50)}, {"mst_contract_cost_id", "1"}, {"material_user_unit_ids", beasts}};
    };
    const auto evolution = [](const std::string& base) {
        return Client::Fields{{"base_user_unit_id", base}, {"mst_evolution_cost_id", "7"}};
    };
    // Stands for requests that break the form or the basic conditions: they carry error number 0
    // and leave one complaint. The numbered refusals leave none.
    constexpr int COMPLAINT = 0;
    const std::tuple<const char*, Client::Fields, int> cases[] = {
        {"exec_strengthen_unit", {{"base_unit_id", plain}, {"material_unit_id_1", plain}}, COMPLAINT},
        {"exec_strengthen_unit", {{"base_unit_id", drop}, {"material_unit_id_1", plain}}, COMPLAINT},
        {"exec_strengthen_unit", {{"base_unit_id", plain}, {"material_unit_id_1", "999999"}}, COMPLAINT},
        {"exec_strengthen_unit",
         {{"base_unit_id", plain}, {"material_unit_id_1", other}, {"material_unit_id_3", drop}},
         COMPLAINT},
        {"exec_strengthen_unit", {{"base_unit_id", plain}, {"material_unit_id_1", dear}}, 1010},
        {"exec_evolution_unit", evolution(id(23, 50)), COMPLAINT},
        {"exec_evolution_unit", evolution(id(30, 40)), COMPLAINT},
        {"exec_evolution_unit", evolution(id(30, 50)), 2601},
        {"exec_contract_unit", contract(id(44, 40) + "," + id(121, 30)), COMPLAINT},
        {"exec_contract_unit", contract(id(44, 40) + "," + plain), COMPLAINT},
        {"exec_contract_unit", contract(id(44, 40) + "," + id(44, 40)), 2304},
        {"exec_contract_unit", contract(id(44, 40) + "," + id(23, 50)), 2304},
    };
    for (const auto& [endpoint, fields, error] : cases) {
        const Value answer = ask(endpoint, fields);
        EXPECT_NE(answer["status"].toInt32(), 200);
        EXPECT_EQ(answer["error_no"].toInt32(), error) << answer["message"].toText();
        // The exchange empties the list as it is counted, so each case answers only for its own
        // complaint.
        EXPECT_EQ(world.with([](auto& game) { return std::exchange(game.complaints, {}).size(); }),
                  error == COMPLAINT ? 1U : 0U);
    }
    // Checked once after all the cases: the units are compared with every field that toValue()
    // writes, and the gold must be untouched.
    EXPECT_TRUE(sample::toValue(world.player("otori").units) == sample::toValue(before.units));
    EXPECT_EQ(gold(), before.status.gold);
}

} // namespace
