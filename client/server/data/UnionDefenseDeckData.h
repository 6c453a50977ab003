// The player's units that help to defend the union, and the union's party of four. Nothing of it is stored.
#pragma once

#include "client/base/Run.h"
#include "client/database/data/player.h"

#include <array>
#include <optional>

namespace stage {
class Value;
}

class UnionDefenseDeckData final : public Singleton<UnionDefenseDeckData> {
public:
    using Unit = std::optional<TUserUnitModelData>;
    using Party = std::array<Unit, 4>;

    int position1UnitId = 0, position2UnitId = 0; // of the player's own units; 0: none
    // Of any members; the first one leads.
    Unit deckPosition1UnitData, deckPosition2UnitData, deckPosition3UnitData, deckPosition4UnitData;

    void parseDefenseUnitData(const stage::Value& data);
    void parseDefenseDeckData(const stage::Value& data);

    [[nodiscard]] Party party() const;
    void setParty(const Party& units);
    // What would come of one unit's taking another's place: where it stands already, the two change places. Units are
    // ids for the dispatch, with 0 for none; positions count from 1.
    [[nodiscard]] std::array<int, 2> dispatchWith(int before, int after) const;
    [[nodiscard]] Party partyWith(int position, const Unit& before, const Unit& after) const;

    [[nodiscard]] static bool getIsSameUnit(const Unit& userUnitData1, const Unit& userUnitData2);
    [[nodiscard]] bool getIsLeaderUnit(const Unit& userUnitData) const {
        return getIsSameUnit(deckPosition1UnitData, userUnitData);
    }

private:
    friend Singleton;
    UnionDefenseDeckData() = default;
};
