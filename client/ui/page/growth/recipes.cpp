/*
 * Turns the JSON list of a recipe into what a page can show, joining each entry with its master
 * row and with what the player holds. Both listings read the list through one helper that refuses
 * an empty one, so they give at least one result or throw. Nothing here writes to the player's
 * data; the preview of the finished unit is computed on a copy.
 */
#include "client/ui/page/growth/recipes.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/utils/amounts.h"

#include <algorithm>
#include <map>
#include <stdexcept>

using stage::Value;

namespace {

// A missing list and an empty one fail alike, so no caller goes on with a recipe that asks for
// nothing.
Value::Items entriesOf(const Recipe& recipe) {
    Value::Items entries = (recipe.require_items.empty() ? Value() : stage::parseJson(recipe.require_items)).items();
    if (entries.empty()) throw std::runtime_error("不正なデータです。");
    return entries;
}

template <class Row> Row required(std::optional<Row> row) {
    if (!row) throw std::runtime_error("必要なマスタデータの取得に失敗しました。");
    return std::move(*row);
}

} // namespace

// Level and experience survive only if `transform_flg` is set; otherwise the unit starts again at
// level 1 with 0 experience. Charisma, bonuses and skill levels are carried over in both cases.
TUserUnitModelData previewOf(const TUserUnitModelData& base, const Recipe& recipe, const MUnitModelData& after) {
    const bool keepsLevel = recipe.transform_flg != 0;
    const TUserUnitModelData unit{.user_unit_id = base.user_unit_id,
                                  .mst_unit_id = after.mst_unit_id,
                                  .level = keepsLevel ? base.level : 1,
                                  .exp = keepsLevel ? base.exp : 0,
                                  .charisma = base.charisma,
                                  .bonus_hp = base.bonus_hp,
                                  .bonus_attack = base.bonus_attack,
                                  .bonus_defense = base.bonus_defense,
                                  .bonus_speed = base.bonus_speed,
                                  .active_skill_1_level = base.active_skill_1_level,
                                  .active_skill_2_level = base.active_skill_2_level};
    return UnitCalculationUtil::getUnitParameters(after, unit.level, unit);
}

// Totals need a second pass, as a later entry can name the same item again: entries of 2, 1 and 3
// for items A, B and A give three results that need 5, 1 and 5.
std::vector<RequiredItem> requiredItems(const MEvolutionCostModelData& recipe) {
    std::vector<RequiredItem> items;
    std::map<int, int> sums;
    for (const Value& entry : entriesOf(recipe)) {
        const int id = entry["mst_evolution_item_id"].toInt32();
        // No row means that the player holds none, which is no error, unlike a missing master row.
        const auto held = TUserEvolutionItemModel::findone({{"mst_evolution_item_id", id}});
        items.push_back({.master = required(MEvolutionItemModel::findone({{"mst_evolution_item_id", id}})),
                         .owned = held ? bounded(held->num) : 0});
        sums[id] = boundedSum(sums[id], entry["num"].toInt32());
    }
    for (RequiredItem& item : items) item.needed = sums[item.master.mst_evolution_item_id];
    return items;
}

// The search puts the lowest level first, and the lower id among equals. With units of levels 1
// and 5 and two entries that accept both, the first slot takes level 1 and the second level 5. If
// none will do, the slot is kept without a unit, so slots match the entries one to one.
std::vector<ContractSlot> fillContractSlots(const MContractCostModelData& recipe) {
    std::vector<ContractSlot> slots;
    std::vector<int> placed;
    for (const Value& entry : entriesOf(recipe)) {
        const int kind = entry["mst_unit_id"].toInt32();
        ContractSlot slot{required(MUnitModel::findone({{"mst_unit_id", kind}})), entry["charisma"].toInt32()};
        for (const TUserUnitModelData& unit : TUserUnitModel::find({{"mst_unit_id", kind}}, "level, user_unit_id")) {
            if (unit.charisma < slot.necessaryCharisma || std::ranges::count(placed, unit.user_unit_id) > 0) continue;
            placed.push_back(unit.user_unit_id);
            slot.unit = unit;
            break;
        }
        slots.push_back(std::move(slot));
    }
    return slots;
}
