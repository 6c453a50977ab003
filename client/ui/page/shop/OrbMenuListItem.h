// One pack of orbs with its price. Its name is the product's id.
#pragma once

#include "client/database/data/shop.h"
#include "client/ui/widgets/buttons.h"

class OrbMenuListItem final : public TextureMountedButton {
public:
    explicit OrbMenuListItem(MChargeModelData chargeData);
    [[nodiscard]] const MChargeModelData& chargeData() const { return _chargeData; }

private:
    MChargeModelData _chargeData;
};
