// Asks whether an orb shall be spent on full stamina or on a larger box, and does it.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class ShopConfirmDialog final : public CommonConfirmDialog {
public:
    enum Type { TYPE_AP_RECOVERY, TYPE_BOX_EXPAND };
    struct Parameter {
        Type type = TYPE_AP_RECOVERY;
    };
    explicit ShopConfirmDialog(const std::shared_ptr<Parameter>& parameter);
};
