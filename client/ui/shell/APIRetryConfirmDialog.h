// The server could not be reached: try again, or go back to the title.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class APIRetryConfirmDialog final : public CommonPopupDialog {
public:
    struct Parameter {
        std::function<void()> retry; // closes the dialog and sends again
        bool retryOnly = false;      // there is no way back
    };
    explicit APIRetryConfirmDialog(const std::shared_ptr<Parameter>& parameter);
};
