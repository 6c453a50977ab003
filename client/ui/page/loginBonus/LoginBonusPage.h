// Tells what the player got on coming back. The server has credited it already.
#pragma once

#include "client/ui/shell/viewBases.h"

class CommonWindow;

class LoginBonusPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "LoginBonusPage";

protected:
    void createContents() override;

private:
    bool showNext(); // false when all has been told
    void show(const std::string& title, const std::string& body, int itemType);

    std::shared_ptr<CommonWindow> _window;
    std::shared_ptr<stage::DisplayObject> _picture; // of what was given
};
