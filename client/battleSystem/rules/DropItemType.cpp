/*
 * Turns what a unit carries into a list of drop kinds, and hands that list out once per unit.
 * takeDrops guards it with a flag on the unit, dropsOf walks over the gold and the items, and
 * getDropItemTypeByItemData sorts a single item, for units by material type and rarity.
 */
#include "client/battleSystem/rules/DropItemType.h"

#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/rules/UnitState.h"
#include "client/utils/ItemType.h"

#include <utility>

namespace {

int kindOfUnit(const MUnitModelData& unit) {
    const int rarity = unit.def_rarity;
    if (unit.material_type == 1)
        return rarity <= 2   ? DropItemType::UNIT_NORMAL
               : rarity == 3 ? DropItemType::UNIT_RARE
                             : DropItemType::UNIT_SUPER_RARE;
    if (unit.material_type >= 2 && unit.material_type <= 5)
        return rarity <= 4 ? DropItemType::STATUS_UP_UNIT_NORMAL : DropItemType::STATUS_UP_UNIT_RARE;
    return rarity <= 4 ? DropItemType::MATERIAL_UNIT_NORMAL : DropItemType::MATERIAL_UNIT_RARE;
}

} // namespace

int DropItemType::getDropItemTypeByItemData(int itemType, int itemId, const MUnitModelData* masterUnitData) {
    switch (itemType) {
    case ItemType::GOLD:
        return GOLD;
    case ItemType::UNIT: {
        if (masterUnitData) return kindOfUnit(*masterUnitData);
        const auto row = QuestRows::stored().unit(itemId);
        return row ? kindOfUnit(*row) : MATERIAL_UNIT_NORMAL;
    }
    case ItemType::EVOLUTION_ITEM:
        // Relies on consecutive constants: item 13 becomes EVOLUTION_ITEM_1 + 12, while 0 or 20
        // ends at EVOLUTION_ITEM_14.
        return itemId >= 1 && itemId <= 13 ? EVOLUTION_ITEM_1 + itemId - 1 : EVOLUTION_ITEM_14;
    default:
        return 0;
    }
}

// Gold gives one entry whatever its amount. An item of unknown type still gives one, a 0.
std::vector<int> dropsOf(const QuestDropItemData& carried) {
    std::vector<int> types;
    if (carried.gold > 0) types.push_back(DropItemType::GOLD);
    for (const DroppedItem& item : carried.items)
        types.push_back(DropItemType::getDropItemTypeByItemData(item.item_type, item.item_id));
    return types;
}

std::vector<int> takeDrops(UnitState& unit) {
    const auto& carried = unit.questUnitData.dropItem;
    // The flag is set only if the unit carries something; a second call gets an empty list.
    return carried && !std::exchange(unit.alreadyDroped, true) ? dropsOf(*carried) : std::vector<int>();
}
