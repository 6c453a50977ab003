// A board with a text and up to three buttons, and the two that most others come down to: a question and a message.
//
//     DialogController::addDialog<CommonConfirmDialog>({.body = getString("…"), .yesCallback = [this] { sell(); }});
//
// The first answer, by a button or the back key, makes the dialog untouchable and calls back; no second one is taken.
// Closing it is up to the callback; a button without one closes by itself.
#pragma once

#include "client/ui/shell/viewBases.h"

class CommonButtonM;
class HTMLTextField;

class CommonPopupDialog : public PopupDialogBase {
public:
    struct Parameter {
        std::string body, title, titleBarLabel; // rich texts, but for the last; empty: none
        std::vector<std::string> buttonLabels;
        std::function<void(int index)> callback; // of the button that was tapped
        int negativeButton = -1;                 // looks and sounds so; -1: none
        int backKeyButton = -1;                  // what the back key stands for; -1: it does nothing
        bool comesUnasked = false;               // its buttons wait until the finger has been quiet for a moment
    };
    explicit CommonPopupDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}
    explicit CommonPopupDialog(Parameter parameter)
        : _parameter(std::make_shared<const Parameter>(std::move(parameter))) {}

    void dispose() override;

protected:
    void createContents() override;

    std::vector<std::shared_ptr<CommonButtonM>> _buttons;
    std::shared_ptr<HTMLTextField> _bodyTextField;

private:
    std::shared_ptr<const Parameter> _parameter;
};

class CommonConfirmDialog : public CommonPopupDialog {
public:
    struct Parameter {
        std::string body, title;
        std::string yesLabel, noLabel; // empty: "はい" and "いいえ"
        std::function<void()> yesCallback;
        std::function<void()> noCallback; // also for the back key; none: the dialog closes
        bool comesUnasked = false;        // see above
    };
    explicit CommonConfirmDialog(const std::shared_ptr<Parameter>& parameter);
};

class CommonAlertDialog : public CommonPopupDialog {
public:
    struct Parameter {
        std::string body, title;
        std::string buttonLabel;        // empty: "OK"
        std::function<void()> callback; // also for the back key; none: the dialog closes
    };
    explicit CommonAlertDialog(const std::shared_ptr<Parameter>& parameter);
};
