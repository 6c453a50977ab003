/*
 * Computes how many bonus points the materials add to the base, and from that which warnings
 * apply. A table with one row per stat drives both steps, so the rules are written once and hold
 * for HP, attack, defense and speed alike. The caller looks up the masters first, then has the
 * gain computed, then hands that gain to StrengthenWarnings::of, which relies on the cut flags in
 * it.
 */
#include "client/ui/page/growth/strengthening.h"

#include "client/database/model/units.h"
#include "client/utils/amounts.h"

#include <algorithm>
#include <stdexcept>

namespace {

using Gain = UnitStrengthenGainBonusData;

// Ties a stat to the fields that belong to it in three different records, by member pointers. A
// row that mixed up two stats would still compile, as the fields have the same types.
struct Bonus {
    int materialType; // of those that hand on this bonus alone
    int TUserUnitModelData::*held;
    int MUnitModelData::*limit;
    int Gain::*gain;
    bool Gain::*isCut;
};
constexpr Bonus BONUSES[] = {
    {MUnitModel::MATERIAL_TYPE_HP_BONUS, &TUserUnitModelData::bonus_hp, &MUnitModelData::max_bonus_hp,
     &Gain::bonusGainHp, &Gain::hpBonusExcessFlag},
    {MUnitModel::MATERIAL_TYPE_ATTACK_BONUS, &TUserUnitModelData::bonus_attack, &MUnitModelData::max_bonus_attack,
     &Gain::bonusGainAttack, &Gain::attackBonusExcessFlag},
    {MUnitModel::MATERIAL_TYPE_DEFENSE_BONUS, &TUserUnitModelData::bonus_defense, &MUnitModelData::max_bonus_defense,
     &Gain::bonusGainDefense, &Gain::defenseBonusExcessFlag},
    {MUnitModel::MATERIAL_TYPE_SPEED_BONUS, &TUserUnitModelData::bonus_speed, &MUnitModelData::max_bonus_speed,
     &Gain::bonusGainSpeed, &Gain::speedBonusExcessFlag},
};

bool isBonusMaterial(const MUnitModelData& unit) {
    return std::ranges::count(BONUSES, unit.material_type, &Bonus::materialType) > 0;
}

} // namespace

MUnitModelData masterOf(const TUserUnitModelData& unit) {
    // A blank record instead of an error lets callers go on without a check of their own.
    return MUnitModel::findone({{"mst_unit_id", unit.mst_unit_id}}).value_or(MUnitModelData());
}

std::vector<MUnitModelData> mastersOf(const Materials& materials) {
    std::vector<MUnitModelData> masters;
    for (const TUserUnitModelData& material : materials) masters.push_back(masterOf(material));
    return masters;
}

// For each stat, adds up what the materials hand on and cuts it at the room the base has left.
// With 8 points brought and room for 5, the gain is 5 and the cut flag is set; with exactly 5
// brought, the gain is 5 and the flag stays off.
Gain Gain::getDataInstance(const TUserUnitModelData& base, const MUnitModelData& master, const Materials& materials,
                           const std::vector<MUnitModelData>& materialMasters) {
    Gain result;
    if (materials.empty()) return result;
    if (materials.size() != materialMasters.size()) throw std::invalid_argument("不正な引数値です。");
    for (const Bonus& bonus : BONUSES) {
        int brought = 0;
        for (std::size_t i = 0; i < materials.size(); ++i) {
            const MUnitModelData& kind = materialMasters[i];
            // A bonus material hands on the one stat of its type, whatever its root unit. Any
            // other material hands on all four, but only when it shares the base's root unit.
            const bool handsOn = isBonusMaterial(kind) ? kind.material_type == bonus.materialType
                                                       : kind.root_unit_id == master.root_unit_id;
            if (handsOn) brought = boundedSum(brought, materials[i].*bonus.held);
        }
        const int room = boundedRest(master.*bonus.limit, base.*bonus.held);
        result.*bonus.gain = std::min(brought, room);
        result.*bonus.isCut = brought > room;
    }
    return result;
}

StrengthenWarnings StrengthenWarnings::of(const TUserUnitModelData& base, const MUnitModelData& master,
                                          const std::vector<MUnitModelData>& materialMasters, const Gain& gain) {
    StrengthenWarnings warnings;
    warnings.rarity = std::ranges::any_of(
        materialMasters, [](const MUnitModelData& it) { return it.def_rarity >= MUnitModel::RARITY_SUPER_RARE; });
    // The cases exclude each other. If some bonus rises, the warning concerns a rising bonus that
    // was cut. If none rises and the level is at its maximum, the strengthening changes no status.
    // If none rises but the level still can, a bonus material among the materials sets the limit
    // warning.
    if (std::ranges::any_of(BONUSES, [&](const Bonus& it) { return gain.*it.gain != 0; })) {
        warnings.bonusExceedLimit =
            std::ranges::any_of(BONUSES, [&](const Bonus& it) { return gain.*it.gain != 0 && gain.*it.isCut; });
    } else if (base.level >= master.max_level) {
        warnings.statusAlreadyReachedLimit = true;
    } else {
        warnings.bonusExceedLimit = std::ranges::any_of(materialMasters, isBonusMaterial);
    }
    return warnings;
}
