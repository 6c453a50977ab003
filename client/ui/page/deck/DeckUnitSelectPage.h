// The units from which the player chooses one for a slot of a deck.
#pragma once

#include "client/ui/units/list/UnitListPageBase.h"

class DeckUnitSelectPage : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "DeckUnitSelectPage";

    struct Parameter {
        TUserDeckModelData deck;
        int deckIndex = 0, slotIndex = 0;
        std::optional<TUserUnitModelData> unitInSlot;
    };
    explicit DeckUnitSelectPage(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

    const std::shared_ptr<const Parameter> _parameter;
};
