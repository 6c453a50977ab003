/*
 * Registers a mail address and a password in one dialog and shows the outcome in a second. The
 * first builds two input areas, which submit() reads: input with a fault is answered by an alert,
 * the rest is sent to the server. Success leads to the result dialog, which is handed the address
 * and only the length of the password. Both dialogs share the frame and button helpers, and the
 * board width from which positions are reckoned.
 */
#include "client/ui/page/other/migrationDialogs.h"

#include "client/language/getString.h"
#include "client/server/api/other/settings.h"
#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/accountInput.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

namespace {

// The frame is centred on the board, (656 - 540) / 2 = 58, so FRAME_X has to follow when either
// width changes.
constexpr double WIDTH = 656, FRAME_X = 58, FRAME_WIDTH = 540, FRAME_HEIGHT = 40;

// Call this before adding the text that belongs in the frame, so that the frame lies behind it.
void addFrame(stage::Container& board, double y) {
    board.addChild(stage::make<CommonInputBasePanel>(FRAME_WIDTH, FRAME_HEIGHT))->setPosition(FRAME_X, y);
}

void addButton(stage::Container& board, std::string_view label, bool isNegative, stage::Point place,
               const std::function<void()>& triggered) {
    const auto button = board.addChild(stage::make<CommonButtonM>(getString(label), isNegative));
    button->setPosition(place.x, place.y);
    button->on<stage::Triggered>(triggered);
}

} // namespace

void DataMigrationInfoSetDialog::createContents() {
    constexpr double MAIL_Y = 208, PASSWORD_Y = 304, BUTTONS_Y = 384;
    const auto board = addPopupContent(stage::make<TitledBoard>(WIDTH, 488, getString("アカウント登録")));
    board->addChild(TextFieldUtil::createWithHTMLText(getString("アカウント登録設定文言2"),
                                                      boardText({16, 72, 624, 90}, TextFieldUtil::TEXT_SIZE_MS)));
    // One text for both captions, with two empty lines between them.
    TextFormat captions =
        boardText({FRAME_X + 4, MAIL_Y - 32, 400, 160}, TextFieldUtil::TEXT_SIZE_MS, stage::HAlign::Left);
    captions.vAlign = stage::VAlign::Top;
    captions.leading = 3;
    board->addChild(TextFieldUtil::create(getString("メールアドレスパスワード"), captions));

    // Handed to the cancel button below as well, so it must be assigned first, or the button would
    // be given an empty function.
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(); };
    addButton(*board, "登録", false, {144, BUTTONS_Y}, [this] { submit(); });
    addButton(*board, "キャンセル", true, {344, BUTTONS_Y}, _onTriggeredDeviceBackKey);
    // Centres the area by the width of its own format: one of 380 starts at (656 - 380) / 2 = 138.
    const auto addArea = [&](InputTextFormat format, double y) {
        addFrame(*board, y);
        format.vAlign = stage::VAlign::Center;
        const auto area = board->addChild(InputTextManager::instance().createTextArea("", format));
        area->setPosition((WIDTH - format.width) / 2, y);
        return area;
    };
    _mailArea = addArea(mailAddressFormat(WIDTH), MAIL_Y);
    _passwordArea = addArea(passwordFormat(380), PASSWORD_Y);
    PopupDialogBase::createContents();
}

void DataMigrationInfoSetDialog::submit() {
    const std::string &mailAddress = _mailArea->text(), &password = _passwordArea->text();
    // An empty string means that there is no fault. Otherwise nothing is sent, and both areas keep
    // their text for the player to correct.
    if (const std::string fault = accountInputFault(mailAddress, password); !fault.empty()) {
        DialogController::addDialog<CommonAlertDialog>({.body = fault});
        return;
    }
    // After a question for a retry another dialog stands here, so the result holds nothing of the present one.
    const DataMigrationInfoSetResultDialog::Parameter result{mailAddress, password.size()};
    // Holds its own copy of the result and no pointer to this dialog. That is why it goes without
    // whileAlive, which the failure callback needs because it uses this.
    const auto showResult = [result](const stage::Value&) {
        DialogController::addAfterChange<DataMigrationInfoSetResultDialog>(result);
    };
    const bool isSent =
        send<PutUserMailPassAPI>(mailAddress, password, showResult, whileAlive([this] { setTouchable(true); }));
    // While a request is under way the dialog takes no touches, so a second tap on the button
    // cannot send it again. The last callback of send gives them back; if nothing was sent, they
    // stay on.
    setTouchable(!isSent);
}

void DataMigrationInfoSetResultDialog::createContents() {
    const auto board = addPopupContent(stage::make<TitledBoard>(WIDTH, 500, getString("アカウント登録完了")));
    board->addChild(TextFieldUtil::createWithHTMLText(getString("アカウント登録完了文言"),
                                                      boardText({16, 76, 624, 140}, TextFieldUtil::TEXT_SIZE_MS)));
    // The text is inset by 16 on both sides of the frame, 540 - 32 = 508, and squeezed if it is
    // longer than that.
    const auto addLine = [&](const std::string& text, double y) {
        addFrame(*board, y);
        board->addChild(
            TextFieldUtil::create(text, {.place = stage::Rect{FRAME_X + 16, y, FRAME_WIDTH - 32, FRAME_HEIGHT},
                                         .vAlign = stage::VAlign::Center,
                                         .autoSize = stage::AutoSize::Squeeze,
                                         .size = TextFieldUtil::TEXT_SIZE_MS,
                                         .color = Color::BLACK}));
    };
    addLine(getString("メールアドレス{0}", TextUtil::getLimitedLengthText(_parameter->mailAddress, 30)), 236);
    // Pads an empty text with dots up to the length of the password: a length of 8 gives eight
    // dots.
    addLine(getString("パスワード{0}", TextUtil::fixDigit("", static_cast<int>(_parameter->passwordLength), "●")), 304);
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(0); };
    addButton(*board, "OK", false, {244, 392}, _onTriggeredDeviceBackKey);
    PopupDialogBase::createContents();
}
