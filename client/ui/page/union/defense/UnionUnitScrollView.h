// The units that a union's members have dispatched. Those of the union's party carry the mark.
#pragma once

#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/units/list/UnitScrollView.h"

// Its units and the blocked ones are fixed when it is made, so a new answer from the server needs
// a new view. The mark alone depends on data outside it.
class UnionUnitScrollView final : public UnitScrollView {
public:
    using Units = std::vector<UnionDefenseDeckData::Unit>;
    // The deck's choice page blocks the unit it is about to replace and, for places other than 1,
    // the leader.
    UnionUnitScrollView(std::vector<TUserUnitModelData> defenseUnitDataList, IconCallback touchCallback,
                        bool useRemoveOption = false, Units unselectableUnits = {});

private:
    // Hands out a copy, so the base may sort or filter it freely.
    [[nodiscard]] std::vector<TUserUnitModelData> listedUnits() const override { return _defenseUnitDataList; }
    [[nodiscard]] bool isDeckUnit(const TUserUnitModelData& unit) const override;
    [[nodiscard]] bool isUnselectable(const UnitIcon& icon) const override;

    const std::vector<TUserUnitModelData> _defenseUnitDataList;
    const Units _unselectableUnits;
};
