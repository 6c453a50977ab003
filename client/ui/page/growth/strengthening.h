// What materials bring a base besides experience, and what the player is warned of before they are used up.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"

#include <vector>

// At most five, in the order of the slots; the slots after them are empty.
using Materials = std::vector<TUserUnitModelData>;

[[nodiscard]] MUnitModelData masterOf(const TUserUnitModelData& unit); // blank when the table lacks it
[[nodiscard]] std::vector<MUnitModelData> mastersOf(const Materials& materials);

struct UnitStrengthenGainBonusData {
    int bonusGainHp = 0, bonusGainAttack = 0, bonusGainDefense = 0, bonusGainSpeed = 0;
    // The gain has been cut at the base's limit.
    bool hpBonusExcessFlag = false, attackBonusExcessFlag = false, defenseBonusExcessFlag = false,
         speedBonusExcessFlag = false;

    [[nodiscard]] static UnitStrengthenGainBonusData
    getDataInstance(const TUserUnitModelData& base, const MUnitModelData& master, const Materials& materials,
                    const std::vector<MUnitModelData>& materialMasters);
};

struct StrengthenWarnings {
    bool rarity = false;                    // a precious material
    bool statusAlreadyReachedLimit = false; // neither the level nor a bonus can rise
    bool bonusExceedLimit = false;

    [[nodiscard]] static StrengthenWarnings of(const TUserUnitModelData& base, const MUnitModelData& master,
                                               const std::vector<MUnitModelData>& materialMasters,
                                               const UnitStrengthenGainBonusData& gain);
    [[nodiscard]] bool any() const { return rarity || statusAlreadyReachedLimit || bonusExceedLimit; }
};
