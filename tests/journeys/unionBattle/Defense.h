// The way through the lists of the defense pages.
#pragma once

#include "client/ui/units/list/UnitScrollView.h"
#include "tests/journeys/unionBattle/Front.h"

// The icon of a member's unit in the list on show; with 0 and 0 the cell that removes.
inline UnitIcon* listed(int userId, int userUnitId) {
    for (const UnitScrollView::Row& row : seen<UnitScrollView>().at(0)->userUnitDataListArray())
        if (row.unit.user_id == userId && row.unit.user_unit_id == userUnitId) return row.icon.get();
    return nullptr;
}

inline stage::Point changeButton(int position) {
    return named("dispatch-" + std::to_string(position)).at(0)->convert({60, 148}, *MainGpuSprite::instance());
}
