// The pause: the two leader skills, and the choice to go on or to retire. Going on starts the battle's time again.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class BattleContext;

class BattlePauseDialog final : public CommonPopupDialog {
public:
    explicit BattlePauseDialog(const std::shared_ptr<Parameter>& parameter) : CommonPopupDialog(parameter) {}

    static void open(BattleContext& context);

private:
    void createContents() override;
};
