// Strengthening, evolution and contract. The numbers are worked out here by themselves, not with the client's formulas:
// only then does it mean something that preview and result agree.
#include "sample/world/Growth.h"

#include "client/database/data/units.h"
#include "sample/server/Endpoint.h"
#include "sample/server/unionFront.h"
#include "sample/world/values.h"

#include <algorithm>
#include <set>

using stage::Value;

namespace sample {

namespace {

using Unit = TUserUnitModelData;
using Kind = MUnitModelData;

// The number of materials is also fixed by the fields listed in growthFeature and by the six
// entries of the up_rate_bonuses, for 0 to 5 materials. They have to change together.
constexpr int MOST_MATERIALS = 5, GREAT_SUCCESS_PERCENT = 10;
constexpr int ORDINARY = 1, FIRST_BELL = 2, LAST_BELL = 5; // material types; later ones are never a base

// In the diff_rarities the outer key is the rarity of the base and the inner one that of the
// material. The up_rates go by the level to be reached, not the present one. Both greater_than
// values are themselves still enough, as trainSkills compares with >=.
constexpr const char* CONFIG = R"({
    "unit_strengthen_cost_scale": 1, "unit_evolution_cost_scale": 1, "unit_contract_cost_scale": 1,
    "active_skill_level_base_rarity_greater_than": 3, "active_skill_level_material_rarity_greater_than": 3,
    "active_skill_level_max": {"1": 1, "2": 1, "3": 3, "4": 5, "5": 7, "6": 10},
    "active_skill_level_diff_rarities": {
        "3": {"3": 20, "4": 50, "5": 100, "6": 200}, "4": {"3": 10, "4": 20, "5": 50, "6": 100},
        "5": {"3": 5, "4": 10, "5": 20, "6": 50}, "6": {"3": 1, "4": 5, "5": 10, "6": 20}},
    "active_skill_level_up_rate_bonuses": [0, 0, 0, 0, 0, 3],
    "active_skill_level_up_rates": {
        "1": 1, "2": 1, "3": 1, "4": 1, "5": 0.8, "6": 0.8, "7": 0.8, "8": 0.6, "9": 0.6, "10": 0.3}
})";

struct Material {
    Unit unit;
    Kind kind;
};

// The four values are always worked out anew from kind and level, so the kind must be the one the
// unit has by then.
void setLevel(Unit& unit, const Kind& kind, int level) {
    const Stats stats = statsAt(kind, level);
    unit.level = level;
    unit.hp = stats.hp;
    unit.attack = stats.attack;
    unit.defense = stats.defense;
    unit.speed = stats.speed;
}

// Adds up to the limit but never takes away: with a limit of 100, 95 and 10 give 100, while a
// value already at 105 stays there.
void raise(int& value, int gain, int most) {
    value = std::max(value, std::min(value + gain, most));
}

std::vector<Material> takeMaterials(Call& call, int baseId) {
    std::vector<Material> materials;
    for (int number = 1; number <= MOST_MATERIALS; ++number) {
        const std::string field = "material_unit_id_" + std::to_string(number);
        if (!call.fields.has(field)) continue;
        // If only 1 and 3 are sent, one material has been taken when 3 comes up where two are
        // expected, and the call is turned down.
        if (std::ssize(materials) != number - 1) complain("there is a gap among the materials");
        if (call.fields.integer(field) == baseId) complain("the base is among its own materials");
        const Unit unit =
            giveUp(call.player, call.fields.integer(field),
                   {ErrorCode::LOCKED_UNIT_NOT_STRENGTHEN_MATERIAL, ErrorCode::DECK_UNIT_NOT_STRENGTHEN_MATERIAL});
        materials.push_back({unit, call.master.get<Kind>(unit.mst_unit_id)});
    }
    return materials;
}

// A bell hands on one bonus; a relative all four, and its charisma.
void inherit(Unit& base, const Kind& kind, const Material& material) {
    const bool isRelative = material.kind.root_unit_id == kind.root_unit_id;
    const int type = material.kind.material_type;
    const bool isBell = type >= FIRST_BELL && type <= LAST_BELL;
    const auto bonus = [&](int bell, int Unit::*field, int most) {
        // For a bell its type decides, even if it is also a relative: type 3 is FIRST_BELL + 1 and
        // hands on attack alone. What is added is the bonus the material has itself, up to the
        // limit of the base's kind.
        if (isBell ? type == FIRST_BELL + bell : isRelative) raise(base.*field, material.unit.*field, most);
    };
    bonus(0, &Unit::bonus_hp, kind.max_bonus_hp);
    bonus(1, &Unit::bonus_attack, kind.max_bonus_attack);
    bonus(2, &Unit::bonus_defense, kind.max_bonus_defense);
    bonus(3, &Unit::bonus_speed, kind.max_bonus_speed);
    if (isRelative) raise(base.charisma, material.unit.charisma, kind.max_charisma);
}

// Points come from what earlier misses left, from each material that counts and from their number.
// Each level then either is certain and costs points, or is drawn for once, which ends the
// training. The first skill is raised to its limit before the second gets anything.
void trainSkills(Call& call, Unit& base, const Kind& kind, const std::vector<Material>& materials) {
    const auto setting = [&](const std::string& name) -> const Value& {
        return call.config["active_skill_level_" + name];
    };
    const auto counts = [&](const Kind& it, const char* least) {
        return it.material_type == ORDINARY && it.def_rarity >= setting(least).toInt32();
    };
    // Bells and units of low rarity bring no points, and as a base they are not trained. This also
    // keeps to the rarities for which the table has rows.
    if (!counts(kind, "base_rarity_greater_than")) return;
    const std::string rarity = std::to_string(kind.def_rarity);
    int points = base.skill_level_up_bonus_rate, counted = 0;
    for (const Material& material : materials) {
        if (!counts(material.kind, "material_rarity_greater_than")) continue;
        points += setting("diff_rarities")[rarity][std::to_string(material.kind.def_rarity)].toInt32();
        ++counted;
    }
    // Without a material that counts there is no draw, and what earlier misses left stays as it
    // is.
    if (counted == 0) return;
    points += setting("up_rate_bonuses")[counted].toInt32();

    const int limit = setting("max")[rarity].toInt32();
    int least = base.skill_level_up_bonus_rate; // that a miss leaves
    for (const auto& [skill, level] : {std::pair{kind.def_active_skill_1, &base.active_skill_1_level},
                                       std::pair{kind.def_active_skill_2, &base.active_skill_2_level}}) {
        // A skill of 0 is one the unit doesn't have.
        while (skill > 0 && *level < limit) {
            const double rate = setting("up_rates")[std::to_string(*level + 1)].toReal();
            // A base of rarity 4 with both skills at level 1 and two materials of rarity 6 has 200
            // points. At rate 1 levels 2 and 3 are certain and cost 100 each; for level 4 no
            // points are left, and the chance is 0.
            const int percent = static_cast<int>(points * rate);
            if (percent < 100) {
                const bool hits = call.chance.happens("skill", percent);
                if (hits) ++*level;
                // A hit uses everything up. A miss never leaves less than there was: with 30 left
                // from before, 10 new points and a rate of 0.6, the chance is 24 percent, and 30
                // stays.
                base.skill_level_up_bonus_rate = hits ? 0 : std::max(percent, least);
                return;
            }
            ++*level;
            // A lower rate makes a certain level dearer, as it takes 100 / rate points to reach
            // 100 percent.
            points -= static_cast<int>(100 / rate);
            // The old remainder has gone into this level, so a later miss must not bring it back.
            least = 0;
        }
    }
    // Reached only if no draw took place, because both skills are at their limit or missing.
    base.skill_level_up_bonus_rate = least;
}

Value strengthen(Call& call) {
    const int baseId = call.fields.integer("base_unit_id");
    const std::vector<Material> materials = takeMaterials(call, baseId);
    // Fetched only after the materials are given up, so that no reference is held while the
    // player's units change.
    Unit& base = unitOf(call.player, baseId);
    const Kind kind = call.master.get<Kind>(base.mst_unit_id);
    if (kind.material_type > LAST_BELL) complain("such a unit is never a base");

    // Taken before the loop, where inherit may raise the charisma: the price goes by what the base
    // had before. For a base of level 10 with charisma 2 and one material with charisma 1, it is
    // 2000 + 1000 + 1000 = 4000.
    std::int64_t gold = base.charisma * 1000LL;
    int exp = 0;
    for (const Material& material : materials) {
        gold += base.level * 100LL + material.unit.charisma * 1000LL;
        const int worth = material.unit.level * material.kind.material_value;
        // Half as much again for the same attribute, rounded down: 15 becomes 22.
        exp += material.kind.def_attribute == kind.def_attribute ? worth + worth / 2 : worth;
        inherit(base, kind, material);
    }
    payGold(call.player, gold * call.config["unit_strengthen_cost_scale"].toInt32());
    const bool isGreat = call.chance.happens("great success", GREAT_SUCCESS_PERCENT);
    // A great success adds half of the whole sum, not of each material. The limit is the
    // experience that the last level takes.
    raise(base.exp, isGreat ? exp + exp / 2 : exp, expAt(kind, kind.max_level));
    // A unit never loses levels here, even if its experience alone would give a lower one.
    setLevel(base, kind, std::max(base.level, levelAt(kind, base.exp)));
    trainSkills(call, base, kind, materials);
    return {{"user_unit", toValue(base)}, {"great_success_flg", isGreat ? 1 : 0}};
}

// A recipe that keeps the level keeps the unit's id too, and the others give a new one: clients must bear both.
Value transform(Call& call, const Recipe& recipe, const char* scale) {
    Player& player = call.player;
    const int baseId = call.fields.integer("base_user_unit_id");
    Unit& unit = unitOf(player, baseId);
    if (unit.mst_unit_id != recipe.mst_unit_id) complain("this is the recipe of another unit");
    // Has to be asked while the unit is still of its old kind, since the last level of that kind
    // is meant.
    if (unit.level < call.master.get<Kind>(unit.mst_unit_id).max_level) complain("the unit is below its last level");
    payGold(player, std::int64_t{recipe.gold} * call.config[scale].toInt32());

    const Kind after = call.master.get<Kind>(recipe.after_unit_id);
    const bool keepsLevel = recipe.transform_flg != 0;
    unit.mst_unit_id = after.mst_unit_id;
    // Another kind may need more experience for the same level, so a unit that keeps its level
    // gets at least that much. The others start again at level 1 with none.
    unit.exp = keepsLevel ? std::max(unit.exp, expAt(after, unit.level)) : 0;
    setLevel(unit, after, keepsLevel ? unit.level : 1);
    rememberOwned(player, after.mst_unit_id);
    if (!keepsLevel) unit.user_unit_id = ++player.last_id;

    // Every place where the player's own data name the unit by its ID. They are gathered as
    // pointers so that one loop can put in the new ID; a place left out would go on naming a unit
    // that is gone. If the ID stays, the loop changes nothing.
    std::vector<int*> places{&player.defense_1, &player.defense_2};
    for (TUserDeckModelData& deck : player.decks)
        places.insert(places.end(), {&deck.position_1, &deck.position_2, &deck.position_3, &deck.position_4});
    for (int* const place : places)
        if (*place == baseId) *place = unit.user_unit_id;
    // The guard is kept outside the player's decks, so the loop above doesn't reach it.
    renumberGuard(call.realm, player, baseId, unit.user_unit_id);
    return {{"user_unit", toValue(unit)}};
}

Value evolve(Call& call) {
    const auto recipe = call.master.get<MEvolutionCostModelData>(call.fields.integer("mst_evolution_cost_id"));
    // Also checks that the recipe fits the unit and that it is at its last level, before any items
    // are taken.
    Value answer = transform(call, recipe, "unit_evolution_cost_scale");
    for (const Value& item : stage::parseJson(recipe.require_items).items())
        payItems(call.player, item["mst_evolution_item_id"].toInt32(), item["num"].toInt32());
    return answer;
}

Value contract(Call& call) {
    const auto recipe = call.master.get<MContractCostModelData>(call.fields.integer("mst_contract_cost_id"));
    const std::vector<int> ids = call.fields.numbers("material_user_unit_ids");
    // Kept as a value of its own, because the parsed text is gone at the end of this line.
    const Value::Items wanted = stage::parseJson(recipe.require_items).items();
    if (ids.size() != wanted.size()) complain("the contract asks for another number of beasts");
    // Starts with the base, so that naming it among the beasts is refused just like naming a beast
    // twice.
    std::set<int> named{call.fields.integer("base_user_unit_id")};
    for (std::size_t i = 0; i < ids.size(); ++i) {
        if (!named.insert(ids[i]).second)
            refuse(ErrorCode::DECK_UNIT_NOT_EVOLUTION_MATERIAL, "同じユニットを重ねて使うことはできません。");
        const Unit beast =
            giveUp(call.player, ids[i],
                   {ErrorCode::LOCKED_UNIT_NOT_EVOLUTION_MATERIAL, ErrorCode::DECK_UNIT_NOT_EVOLUTION_MATERIAL});
        // Beasts are compared place by place, so they must be sent in the order of the recipe. The
        // charisma is a minimum; more is welcome.
        if (beast.mst_unit_id != wanted[i]["mst_unit_id"].toInt32() || beast.charisma < wanted[i]["charisma"].toInt32())
            complain("the contract asks for another beast");
    }
    return transform(call, recipe, "unit_contract_cost_scale");
}

} // namespace

// Fields with a question mark may be left out, which is why takeMaterials asks for each before
// reading it. The first material has to be there.
Feature growthFeature() {
    return {.endpoints =
                {
                    {"exec_contract_unit",
                     Base::Update,
                     {"base_user_unit_id", "mst_contract_cost_id", "material_user_unit_ids"},
                     contract},
                    {"exec_evolution_unit", Base::Update, {"base_user_unit_id", "mst_evolution_cost_id"}, evolve},
                    {"exec_strengthen_unit",
                     Base::Update,
                     {"base_unit_id", "material_unit_id_1", "material_unit_id_2?", "material_unit_id_3?",
                      "material_unit_id_4?", "material_unit_id_5?"},
                     strengthen},
                },
            .config = stage::parseJson(CONFIG)};
}

} // namespace sample
