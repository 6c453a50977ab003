// The questions before units are given up. As with its base, closing it after "はい" is up to the callback.
#pragma once

#include "client/ui/shell/CommonPopupDialog.h"

class UnitConfirmDialog final : public CommonConfirmDialog {
public:
    enum Type {
        TYPE_UNIT_DISPOSAL,
        TYPE_UNIT_STRENGTHEN,
        TYPE_EVOLUTION_NOMAL,
        TYPE_EVOLUTION_GOD1,
        TYPE_EVOLUTION_GOD2,
    };
    struct Parameter {
        Type type = TYPE_UNIT_DISPOSAL;
        std::function<void()> yesCallback;
        std::function<void()> noCallback; // also for the back key; none: the dialog closes
    };
    explicit UnitConfirmDialog(const std::shared_ptr<Parameter>& parameter);
};
