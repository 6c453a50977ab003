// The server takes only newer versions: the one way on is the store.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/LockedBars.h"

#include <optional>

class BadVersionAlertDialog final : public CommonPopupDialog {
public:
    struct Parameter {};
    BadVersionAlertDialog();
    void dispose() override;

protected:
    void initialize() override;
    void createContents() override;

private:
    std::optional<LockedBars> _lockedBars;
};
