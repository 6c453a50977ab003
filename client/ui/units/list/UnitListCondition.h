// What pages tell a list of units: which of them it shall grey, or keep.
//
//     UnitListCondition(&TUserUnitModelData::user_unit_id, base.user_unit_id)
//     UnitListCondition(&MUnitModelData::material_type, MUnitModel::MATERIAL_TYPE_SELL)
//     UnitListUnselectableFunctionData::checkCharismaShortage(30)
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"

#include <functional>

class UnitIcon;

// A column of the unit's own row, or of its master row, holds a value.
class UnitListCondition final {
public:
    template <class Value>
    UnitListCondition(Value TUserUnitModelData::*column, std::type_identity_t<Value> value)
        : _test([=](const TUserUnitModelData& unit, const MUnitModelData&) { return unit.*column == value; }) {}
    template <class Value>
    UnitListCondition(Value MUnitModelData::*column, std::type_identity_t<Value> value)
        : _test([=](const TUserUnitModelData&, const MUnitModelData& master) { return master.*column == value; }) {}

    [[nodiscard]] bool check(const TUserUnitModelData& unit, const MUnitModelData& master) const {
        return _test(unit, master);
    }

private:
    std::function<bool(const TUserUnitModelData&, const MUnitModelData&)> _test;
};

// A reason to grey a unit that takes more than one column.
class UnitListUnselectableFunctionData final {
public:
    // It can neither evolve nor enter a contract, by the recipes as they are now.
    [[nodiscard]] static UnitListUnselectableFunctionData checkMasterEvolutionOrContractCostExists();
    [[nodiscard]] static UnitListUnselectableFunctionData checkCharismaShortage(int necessaryCharisma);

    [[nodiscard]] bool check(const UnitIcon& unitIcon) const { return _test(unitIcon); } // true: grey

private:
    explicit UnitListUnselectableFunctionData(std::function<bool(const UnitIcon&)> test) : _test(std::move(test)) {}

    std::function<bool(const UnitIcon&)> _test;
};
