// Registers the mail address and the password with which the account can be taken over on another device.
#pragma once

#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;

class DataMigrationInfoSetDialog final : public PopupDialogBase {
protected:
    void createContents() override;

private:
    void submit();

    std::shared_ptr<InputTextDisplayArea> _mailArea, _passwordArea;
};

class DataMigrationInfoSetResultDialog final : public PopupDialogBase {
public:
    struct Parameter {
        std::string mailAddress;
        std::size_t passwordLength = 0; // the password itself is kept nowhere
    };
    explicit DataMigrationInfoSetResultDialog(std::shared_ptr<Parameter> parameter)
        : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
};
