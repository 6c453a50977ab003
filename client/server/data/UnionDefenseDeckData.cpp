/*
 * Keeps the ids of the player's two dispatched units and the four slots of the union's party, each
 * group read from its own server object. dispatchWith and partyWith only work out what an exchange
 * would give and leave the fields alone; setParty puts a whole party in place. Both exchanges swap
 * rather than copy, so a unit that stood once does not come to stand twice.
 */
#include "client/server/data/UnionDefenseDeckData.h"

#include "client/database/model/player.h"

#include <algorithm>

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

UnionDefenseDeckData::Party UnionDefenseDeckData::party() const {
    return {deckPosition1UnitData, deckPosition2UnitData, deckPosition3UnitData, deckPosition4UnitData};
}

void UnionDefenseDeckData::setParty(const Party& units) {
    deckPosition1UnitData = units[0];
    deckPosition2UnitData = units[1];
    deckPosition3UnitData = units[2];
    deckPosition4UnitData = units[3];
}

// With 11 and 12 dispatched, (11, 12) gives {12, 11} and (11, 30) gives {30, 12}. A `before` that
// is not the first id counts as the second; when both are 0, the first place is filled.
std::array<int, 2> UnionDefenseDeckData::dispatchWith(int before, int after) const {
    const int first = position1UnitId, second = position2UnitId;
    if (before == first) return {after, second == after ? first : second};
    return {first == after ? second : first, after};
}

// A position outside 1 to 4 makes at() throw std::out_of_range.
UnionDefenseDeckData::Party UnionDefenseDeckData::partyWith(int position, const Unit& before, const Unit& after) const {
    Party units = party();
    Unit& edited = units.at(static_cast<std::size_t>(position - 1));
    // Searched before the slot is overwritten, and without that slot itself. An empty `after`
    // matches nobody, so clearing a slot moves no other unit.
    const auto held =
        std::ranges::find_if(units, [&](const Unit& it) { return &it != &edited && getIsSameUnit(it, after); });
    if (held != units.end()) *held = before;
    edited = after;
    return units;
}

// Two empty slots are not the same unit. The owner is compared too, because the party mixes units
// of several members.
bool UnionDefenseDeckData::getIsSameUnit(const Unit& userUnitData1, const Unit& userUnitData2) {
    return userUnitData1 && userUnitData2 && userUnitData1->user_unit_id > 0 &&
           userUnitData1->user_unit_id == userUnitData2->user_unit_id &&
           userUnitData1->user_id == userUnitData2->user_id;
}
