// The alerts for when the player lacks something, with the way to get it.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

// Not enough orbs, gold and so on. For orbs and stamina it leads to the shop.
class CommonShortageAlertDialog final : public CommonPopupDialog {
public:
    static constexpr int TYPE_ORB_SHORTAGE = 1;
    static constexpr int TYPE_GOLD_SHORTAGE = 2;
    static constexpr int TYPE_FRIEND_POINT_SHORTAGE = 3;
    static constexpr int TYPE_STAMINA_SHORTAGE = 4;
    static constexpr int TYPE_MEDAL_SHORTAGE = 5;

    struct Parameter {
        int type = TYPE_ORB_SHORTAGE, required = 0;
        // In place of the dialog's own answers; 1 for the second button and the back key. It closes the dialog.
        std::function<void(int index)> callback;
    };
    explicit CommonShortageAlertDialog(const std::shared_ptr<Parameter>& parameter);
};

[[nodiscard]] bool isUnitBoxOver();

// More units than the box holds: buy room, fuse some, or sell some.
class UnitBoxOverAlertDialog final : public CommonPopupDialog {
public:
    struct Parameter {};
    UnitBoxOverAlertDialog();
};

// The store has been paid and the server does not accept the receipt: a mail to the support desk brings it along.
class PurchaseAlertDialog final : public CommonPopupDialog {
public:
    struct Parameter {
        std::string message, receipt;
    };
    explicit PurchaseAlertDialog(const std::shared_ptr<Parameter>& parameter);
};
