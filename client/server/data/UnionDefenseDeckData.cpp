#include "client/server/data/UnionDefenseDeckData.h"

#include "client/database/model/player.h"

void UnionDefenseDeckData::parseDefenseUnitData(const stage::Value& data) {
    position1UnitId = data["position_1"].toInt32();
    position2UnitId = data["position_2"].toInt32();
}

void UnionDefenseDeckData::parseDefenseDeckData(const stage::Value& data) {
    const auto unit = [&](const char* position) {
        return data[position].isNone() ? Unit() : TUserUnitModel::toModelData(data[position]);
    };
    deckPosition1UnitData = unit("position_1");
    deckPosition2UnitData = unit("position_2");
    deckPosition3UnitData = unit("position_3");
    deckPosition4UnitData = unit("position_4");
}

bool UnionDefenseDeckData::getIsSameUnit(const Unit& userUnitData1, const Unit& userUnitData2) {
    return userUnitData1 && userUnitData2 && userUnitData1->user_unit_id > 0 &&
           userUnitData1->user_unit_id == userUnitData2->user_unit_id &&
           userUnitData1->user_id == userUnitData2->user_id;
}
