/*
 * Reads and changes the union's defence deck. What is fetched or successfully changed is mirrored
 * in UnionDefenseDeckData, which lives in memory; the list of available units is instead converted
 * on demand for whoever holds the answer.
 */
#include "client/server/api/union/defense.h"

#include "client/database/model/player.h"

using stage::Value;

namespace {

// Positions count from 1, and an empty slot is sent as zeros, not left out, so the server hears of
// each slot. Unit 12 of user 7 followed by an empty slot gives position_1=12,
// position_1_user_id=7, position_2=0 and position_2_user_id=0.
Value fieldsOf(const UnionDefenseDeckData::Party& party) {
    Value fields;
    for (std::size_t i = 0; i < party.size(); ++i) {
        const std::string position = "position_" + std::to_string(i + 1);
        fields.set(position, party[i] ? party[i]->user_unit_id : 0);
        fields.set(position + "_user_id", party[i] ? party[i]->user_id : 0);
    }
    return fields;
}

} // namespace

GetDefenseUnionDeckAPI::GetDefenseUnionDeckAPI(Callback completeCallback)
    : AuthenticateAPIBase({.file = "get_defense_union_deck", .completeCallback = std::move(completeCallback)}) {}

void GetDefenseUnionDeckAPI::okStatusProcess() {
    UnionDefenseDeckData::instance().parseDefenseDeckData(data());
}

GetDefenseUnionDeckListAPI::GetDefenseUnionDeckListAPI(Callback completeCallback)
    : AuthenticateAPIBase({.file = "get_defense_union_deck_list", .completeCallback = std::move(completeCallback)}) {}

std::vector<TUserUnitModelData> GetDefenseUnionDeckListAPI::unitsIn(const Value& responseData) {
    std::vector<TUserUnitModelData> units;
    // Anything but a list under "data", as when the answer has none, gives an empty result.
    if (!responseData["data"].isList()) return units;
    for (const Value& entry : responseData["data"].items()) {
        TUserUnitModelData& unit = units.emplace_back(TUserUnitModel::toModelData(entry));
        // Cleared after the conversion, which would otherwise bring in whatever the entry says
        // about them.
        unit.exp = unit.locked = 0; // these three are its owner's business
        unit.skill_level_up_bonus_rate = 0;
    }
    return units;
}

ChangeRequestDefenseUnionDeckAPI::ChangeRequestDefenseUnionDeckAPI(int position1, int position2,
                                                                   Callback completeCallback)
    : UpdateRequestAPIBase({.file = "chg_request_defense_union_deck",
                            .urlVariables = {{"position_1", position1}, {"position_2", position2}},
                            .completeCallback = std::move(completeCallback)}) {}

void ChangeRequestDefenseUnionDeckAPI::okStatusProcess() {
    UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
    // Taken from the request itself and only on success, so a refused change leaves the former two
    // units in place.
    defense.position1UnitId = sent("position_1").toInt32();
    defense.position2UnitId = sent("position_2").toInt32();
}

// fieldsOf reads the party while the base is being constructed, before the party is moved into
// `_party`.
ChangeDefenseUnionDeckAPI::ChangeDefenseUnionDeckAPI(UnionDefenseDeckData::Party party, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "chg_defense_union_deck",
                            .urlVariables = fieldsOf(party),
                            .completeCallback = std::move(completeCallback)}),
      _party(std::move(party)) {}

void ChangeDefenseUnionDeckAPI::okStatusProcess() {
    // The party that was sent becomes the current one here, without fetching the deck again.
    UnionDefenseDeckData::instance().setParty(_party);
}
