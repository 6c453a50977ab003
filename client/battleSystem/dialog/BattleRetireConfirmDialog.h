// The last question before a quest is given up. "いいえ" leads back to the dialog below.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class BattleContext;

class BattleRetireConfirmDialog final : public CommonConfirmDialog {
public:
    explicit BattleRetireConfirmDialog(const std::shared_ptr<Parameter>& parameter) : CommonConfirmDialog(parameter) {}

    static void ask(const BattleContext& context, std::function<void()> giveUp); // closing it is up to that
};
