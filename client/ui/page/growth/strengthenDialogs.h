// The questions on the way to a strengthening.
#pragma once

#include "client/ui/page/growth/strengthening.h"
#include "client/ui/shell/CommonPopupDialog.h"

// Shows the unit that shall be the base, and leads to the strengthening page.
class UnitStrengthenBaseConfirmDialog final : public DialogBase {
public:
    struct Parameter {
        TUserUnitModelData unit;
        Materials materials; // those in the slots already; the unit leaves them
    };
    explicit UnitStrengthenBaseConfirmDialog(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    void createContents() override;
    void cancel();
    void decide();

    const std::shared_ptr<Parameter> _parameter;
};

class UnitStrengthenBaseLevelMaxWarningPopupDialog final : public CommonConfirmDialog {
public:
    struct Parameter {
        Callback yesCallback, noCallback;
    };
    explicit UnitStrengthenBaseLevelMaxWarningPopupDialog(const std::shared_ptr<Parameter>& parameter);
};

class UnitStrengthenExecuteConfirmPopupDialog final : public CommonConfirmDialog {
public:
    struct Parameter {
        Callback yesCallback, noCallback;
        StrengthenWarnings warnings;
    };
    explicit UnitStrengthenExecuteConfirmPopupDialog(const std::shared_ptr<Parameter>& parameter);
};

class UnitStrengthenExecuteConfirmController final {
public:
    // Asks when there is something to warn of, and leaves the question open for the callbacks to close. Else it calls
    // back at once: `canceled` without any material.
    static void confirm(const TUserUnitModelData& base, const Materials& materials,
                        const std::function<void()>& executed, const std::function<void()>& canceled);

    UnitStrengthenExecuteConfirmController() = delete;
};
