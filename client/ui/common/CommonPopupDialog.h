// A board with a text and up to three buttons. It does not close itself.
#pragma once

#include "client/ui/core/pages.h"

class CommonPopupDialog : public PopupDialogBase {
public:
    struct Parameter {
        std::string body, title, titleBarLabel; // empty: none
        std::vector<std::string> buttonLabels;
        std::function<void(int index)> callback; // of the button that was tapped
    };
    explicit CommonPopupDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    std::shared_ptr<const Parameter> _parameter;
};
