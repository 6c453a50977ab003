// Mails to the support desk. The system's own mail program sends them, once the player agrees.
#pragma once

#include "client/ui/shell/viewBases.h"

void openSupportMail(const std::string& subject, const std::string& body);

// Puts what is stored of the device and the player in the place of "{name}", "{os_version}" and so on, by column. What
// would let somebody else log in stays out.
[[nodiscard]] std::string fillPlayerData(const std::string& text);

// The last step before the mail, with what to know about it.
class SupportSendConfirmDialog final : public PopupDialogBase {
public:
    struct Parameter {
        std::string mailTitle, mailBodyTemplate; // the template as for fillPlayerData
    };
    explicit SupportSendConfirmDialog(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
};
