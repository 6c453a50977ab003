/*
 * Supplies UnitScrollView with a ready-made list of units, where the base asks which to show,
 * which to mark and which to block. Units are compared through getIsSameUnit rather than by id
 * alone.
 */
#include "client/ui/page/union/defense/UnionUnitScrollView.h"

#include "client/language/getString.h"

#include <algorithm>

namespace {

// Each member counts units from 1, so an id alone tells nothing here.
bool isAmong(const TUserUnitModelData& unit, const auto& others) {
    return std::ranges::any_of(others, [&](const auto& it) { return UnionDefenseDeckData::getIsSameUnit(it, unit); });
}

} // namespace

UnionUnitScrollView::UnionUnitScrollView(std::vector<TUserUnitModelData> defenseUnitDataList,
                                         IconCallback touchCallback, bool useRemoveOption, Units unselectableUnits)
    : UnitScrollView(
          {.touchCallback = std::move(touchCallback), .kind = OneChoice{useRemoveOption ? getString("外す") : ""}}),
      _defenseUnitDataList(std::move(defenseUnitDataList)), _unselectableUnits(std::move(unselectableUnits)) {}

bool UnionUnitScrollView::isDeckUnit(const TUserUnitModelData& unit) const {
    // Looked up in the shared deck data at each call, not kept from construction.
    return isAmong(unit, UnionDefenseDeckData::instance().party());
}

bool UnionUnitScrollView::isUnselectable(const UnitIcon& icon) const {
    return isAmong(icon.userUnitData(), _unselectableUnits);
}
