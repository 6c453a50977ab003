// The player's units that help to defend the union, and the union's party of four. Nothing of it is stored.
#pragma once

#include "client/base/Run.h"
#include "client/database/data/player.h"

#include <optional>

namespace stage {
class Value;
}

class UnionDefenseDeckData final : public Singleton<UnionDefenseDeckData> {
public:
    using Unit = std::optional<TUserUnitModelData>;

    int position1UnitId = 0, position2UnitId = 0; // of the player's own units; 0: none
    // Of any members; the first one leads.
    Unit deckPosition1UnitData, deckPosition2UnitData, deckPosition3UnitData, deckPosition4UnitData;

    void parseDefenseUnitData(const stage::Value& data);
    void parseDefenseDeckData(const stage::Value& data);

    [[nodiscard]] static bool getIsSameUnit(const Unit& userUnitData1, const Unit& userUnitData2);
    [[nodiscard]] bool getIsLeaderUnit(const Unit& userUnitData) const {
        return getIsSameUnit(deckPosition1UnitData, userUnitData);
    }

private:
    friend Singleton;
    UnionDefenseDeckData() = default;
};
