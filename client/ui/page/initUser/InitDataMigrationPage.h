// Takes over an account from another device, by the address and the password that were registered there.
#pragma once

#include "client/ui/shell/viewBases.h"

class CommonWindow;
class InputTextDisplayArea;
namespace stage {
class Value;
}

class InitDataMigrationPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "InitDataMigrationPage";

protected:
    void createContents() override;

private:
    void logIn();
    void migrated();
    void start();
    void refused(const std::string& message);
    void askAgain();

    std::shared_ptr<CommonWindow> _window;
    std::shared_ptr<InputTextDisplayArea> _mailArea, _passwordArea;
};
