// Takes the name of a new player and registers him or her.
#pragma once

#include "client/ui/shell/viewBases.h"

class CommonWindow;
class InputTextDisplayArea;
namespace stage {
class Value;
}

class InitUserNameInputPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "InitUserNameInputPage";

protected:
    void createContents() override;

private:
    void suggestName();
    void confirm();
    void registerPlayer();
    void sendName();
    void accepted(const stage::Value& answer);
    void refused(const std::string& message);

    std::shared_ptr<CommonWindow> _window;
    std::shared_ptr<InputTextDisplayArea> _nameArea;
};
