// What a drop looks like on the battlefield and in the results.
#pragma once

#include <vector>

class UnitState;
struct MUnitModelData;
struct QuestDropItemData;

struct DropItemType {
    static constexpr int GOLD = 1;
    static constexpr int UNIT_NORMAL = 11, UNIT_RARE = 12, UNIT_SUPER_RARE = 13, STATUS_UP_UNIT_NORMAL = 14,
                         STATUS_UP_UNIT_RARE = 15, MATERIAL_UNIT_NORMAL = 16, MATERIAL_UNIT_RARE = 17;
    static constexpr int EVOLUTION_ITEM_1 = 30, EVOLUTION_ITEM_14 = 43;

    // A unit's kind comes from its row, which is looked up when none is given. 0: nothing to show.
    [[nodiscard]] static int getDropItemTypeByItemData(int itemType, int itemId = 0,
                                                       const MUnitModelData* masterUnitData = nullptr);
    DropItemType() = delete;
};

// The kinds of what an enemy carries: its gold as one, then each piece.
[[nodiscard]] std::vector<int> dropsOf(const QuestDropItemData& carried);
[[nodiscard]] std::vector<int> takeDrops(UnitState& unit); // the same, but only once: it may be felled again
