// What an evolution or a contract asks for, and what comes of it. A broken recipe throws.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"

#include <optional>
#include <vector>

// The unit as the recipe will leave it. It is only shown, never stored.
[[nodiscard]] TUserUnitModelData previewOf(const TUserUnitModelData& base, const Recipe& recipe,
                                           const MUnitModelData& after);

struct RequiredItem {
    MEvolutionItemModelData master;
    int needed = 0; // by all the entries that name this item
    int owned = 0;
};
[[nodiscard]] std::vector<RequiredItem> requiredItems(const MEvolutionCostModelData& recipe); // one an entry

struct ContractSlot {
    MUnitModelData master; // the kind of unit that it asks for
    int necessaryCharisma = 0;
    std::optional<TUserUnitModelData> unit;
};
// Each with the lowest unit that will do and stands in no earlier slot, also a protected one or a member of a deck.
[[nodiscard]] std::vector<ContractSlot> fillContractSlots(const MContractCostModelData& recipe);
