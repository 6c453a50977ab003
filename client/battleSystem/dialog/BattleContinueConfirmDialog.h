// After a defeat: go on for an orb, or give up. A player without one is offered the shop, and then asked again.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class BattleContext;

class BattleContinueConfirmDialog final : public CommonConfirmDialog {
public:
    struct Parameter {
        std::function<void()> yes, no;
    };
    explicit BattleContinueConfirmDialog(const std::shared_ptr<Parameter>& parameter); // with the orbs held now

    // Calls one of the two, once: `retry` when the orb is paid, `giveUp` when the player has confirmed that. Neither
    // when the battle has gone meanwhile.
    static void ask(BattleContext& context, std::function<void()> retry, std::function<void()> giveUp);
};
