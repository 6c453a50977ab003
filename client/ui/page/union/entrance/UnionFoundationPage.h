// Founds a union: the form, and the dialog that shows what was entered and sends it.
#pragma once

#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;
class UnionUserInputForm;

class UnionFoundationPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionFoundationPage";

protected:
    void createContents() override;

private:
    void createButtonHandler();

    std::shared_ptr<UnionUserInputForm> _form;
    std::shared_ptr<InputTextDisplayArea> _introduction;
};

class UnionFoundationConfirmationDialog final : public PopupDialogBase {
public:
    struct Parameter {
        std::string name, policyLabel, joiningLimitLabel, introduction;
        Callback okCallBack;   // the union has been founded, and the player has read that
        Callback backCallBack; // it has not; closes the dialogs
    };
    explicit UnionFoundationConfirmationDialog(std::shared_ptr<Parameter> parameter)
        : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    void okButtonHandler();
    void backButtonHandler();

    std::shared_ptr<Parameter> _parameter;
};
