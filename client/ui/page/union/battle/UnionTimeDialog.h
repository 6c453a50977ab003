// The day's four union battles: when they are, which are over, and what may be won in each.
#pragma once

#include "client/ui/shell/viewBases.h"

class UnionTimeDialog final : public PopupDialogBase {
private:
    void createContents() override;
    void addWindow(int number, double top);
    void addRewards(int number, double top);
};
