/*
 * Builds a board with an optional title, a body and a row of buttons from one Parameter; the
 * question and the message only fill in that Parameter and translate the index into their own
 * callbacks. Buttons and back key share one path to the callback. Subclasses can adjust the body
 * and the buttons once createContents has run.
 */
#include "client/ui/shell/CommonPopupDialog.h"

#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "stage/loop/TouchOffer.h"

namespace {

constexpr std::size_t MOST_BUTTONS = 3;
// The entry is chosen by count - 1. Two buttons stand at 144 and 344, three at 52, 244 and 436.
constexpr struct { double first, step; } PLACES[] = {{244, 200}, {144, 200}, {52, 192}}; // by the number of buttons

// Only the usual label goes through getString; a caller's own label is shown as it was passed.
std::string labelOr(const std::string& label, std::string_view usual) {
    return label.empty() ? getString(usual) : label;
}

void callOrClose(const std::function<void()>& callback) {
    if (callback) {
        callback();
    } else {
        DialogController::closeDialog();
    }
}

} // namespace

void CommonPopupDialog::createContents() {
    const bool hasTitle = !_parameter->title.empty();
    // Without a title the board is 24 lower and the buttons move up by as much, from 296 to 272,
    // so 104 points stay between their top and the board's lower edge either way.
    addPopupContent(stage::make<CommonBasePanelB>(656, hasTitle ? 400 : 376));
    if (hasTitle) {
        addPopupContent(TextFieldUtil::createWithHTMLText(_parameter->title,
                                                          {.place = stage::Rect{128, 17, 400, 44},
                                                           .hAlign = stage::HAlign::Center,
                                                           .size = TextFieldUtil::TEXT_SIZE_ML,
                                                           .color = Color::BROWN,
                                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
        addPopupContent(commonImage("dividerHorizontal"))->setPosition(108, 24);
    }
    _bodyTextField = addPopupContent(
        TextFieldUtil::createWithHTMLText(_parameter->body, {.place = stage::Rect{16, hasTitle ? 80.0 : 48.0, 624, 200},
                                                             .hAlign = stage::HAlign::Center,
                                                             .vAlign = stage::VAlign::Center,
                                                             .size = TextFieldUtil::TEXT_SIZE_M,
                                                             .color = Color::LIGHT_BROWN,
                                                             .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));

    const auto call = [this](int index) {
        // The touchable state doubles as the mark for an answer, and so holds for the back key
        // too. It is cleared before the callback, which may close the dialog or lead back here.
        if (!touchable()) return; // it has been answered
        setTouchable(false);
        if (_parameter->callback) _parameter->callback(index);
    };
    // Labels after the third are dropped. With none the loop does not run, so `count - 1` is never
    // used as an index.
    const std::size_t count = std::min(_parameter->buttonLabels.size(), MOST_BUTTONS);
    for (std::size_t i = 0; i < count; ++i) {
        const int index = static_cast<int>(i);
        const auto& button = _buttons.emplace_back(addPopupContent(
            stage::make<CommonButtonM>(_parameter->buttonLabels[i], index == _parameter->negativeButton)));
        button->setPosition(PLACES[count - 1].first + PLACES[count - 1].step * index, hasTitle ? 296 : 272);
        button->on<stage::Triggered>([call, index] { call(index); });
        if (_parameter->comesUnasked) stage::awaitQuiet(*button);
    }
    if (count == 1) _buttons.front()->off<stage::TouchOffer>(); // a message, no question
    // The back key gives the index of the button it stands for, so the callback cannot tell the
    // two apart.
    if (_parameter->backKeyButton >= 0)
        _onTriggeredDeviceBackKey = [call, index = _parameter->backKeyButton] { call(index); };
    if (!_parameter->titleBarLabel.empty()) setTitleBar(_parameter->titleBarLabel);
    PopupDialogBase::createContents();
}

void CommonPopupDialog::dispose() {
    _buttons.clear();
    _bodyTextField.reset();
    PopupDialogBase::dispose();
}

CommonConfirmDialog::CommonConfirmDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = parameter->body,
          .title = parameter->title,
          .buttonLabels = {labelOr(parameter->yesLabel, "はい"), labelOr(parameter->noLabel, "いいえ")},
          .callback =
              [parameter](int index) {
                  if (index <= 0) {
                      // Unlike the refusal this has no fallback: an empty function would throw, so
                      // the caller must set it.
                      parameter->yesCallback();
                  } else {
                      callOrClose(parameter->noCallback);
                  }
              },
          .negativeButton = 1,
          .backKeyButton = 1,
          .comesUnasked = parameter->comesUnasked,
      }) {}

// The button and the back key both answer with 0, so the index is ignored.
CommonAlertDialog::CommonAlertDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = parameter->body,
          .title = parameter->title,
          .buttonLabels = {labelOr(parameter->buttonLabel, "OK")},
          .callback = [parameter](int) { callOrClose(parameter->callback); },
          .backKeyButton = 0,
      }) {}
