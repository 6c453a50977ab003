// Asks whether a unit shall take a slot of a deck. One that stands in the deck already changes places with the slot's.
#pragma once

#include "client/ui/units/UnitComparisonPageBase.h"

#include <optional>

class DeckEditConfirmPage : public UnitComparisonPageBase {
public:
    static constexpr std::string_view NAME = "DeckEditConfirmPage";

    struct Parameter {
        TUserDeckModelData deck;
        int slotIndex = 0;
        std::optional<TUserUnitModelData> before, after; // none, or a blank record: the slot is empty
    };
    explicit DeckEditConfirmPage(std::shared_ptr<const Parameter> parameter);

protected:
    void createContents() override;
    void decide() override;

    const std::shared_ptr<const Parameter> _parameter;
};
