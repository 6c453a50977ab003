/*
 * Opens the system's mail program with a prepared letter and fills templates with the player's
 * stored data. A template passes through two table rows in turn, and the result goes into a mailto
 * link. The dialog joins both steps: it fills its template and opens the mail when the player
 * presses OK.
 */
#include "client/ui/shell/supportMail.h"

#include "client/base/CommonConstant.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"
#include "stage/http/requests.h"
#include "stage/system/System.h"

namespace {

// Columns that are never put into a text; a placeholder with one of these names stays as written.
constexpr std::string_view CREDENTIALS[] = {"unique_id", "sha1_id", "session_id", "migration_token"};

std::string fill(std::string text, ARStatement row) {
    // Without a stored row the text comes back unchanged, placeholders included.
    if (!row.step()) return text;
    const stage::Value columns = row.row();
    for (const auto& [name, value] : columns.members())
        if (std::ranges::find(CREDENTIALS, name) == std::end(CREDENTIALS))
            text = TextUtil::xReplace(text, "{" + name + "}", value.toText("null"));
    return text;
}

} // namespace

void openSupportMail(const std::string& subject, const std::string& body) {
    // Expects bare "\n" in the body: "a\nb" ends up as "a%0D%0Ab" in the link.
    const std::string lines = TextUtil::xReplace(body, "\n", "\r\n"); // as mails have them
    // Subject and body are encoded because a bare "&" or "#" in them would end the field early.
    stage::System::openLink("mailto:" + CommonConstant::supportMailAddress() + "?subject=" +
                            stage::http::percentEncoded(subject) + "&body=" + stage::http::percentEncoded(lines));
}

std::string fillPlayerData(const std::string& text) {
    // The basic row goes first, so the status row only sees the placeholders that are left.
    return fill(fill(text, TUserBasicModel::instance().select()), TUserStatusModel::instance().select());
}

void SupportSendConfirmDialog::createContents() {
    addPopupContent(stage::make<CommonBasePanelB>(656, 440));
    addPopupContent(TextFieldUtil::createWithHTMLText(getString("お問い合わせ確認文言"),
                                                      {.place = stage::Rect{16, -50, 624, 450},
                                                       .hAlign = stage::HAlign::Center,
                                                       .vAlign = stage::VAlign::Center,
                                                       .size = TextFieldUtil::TEXT_SIZE_MS,
                                                       .color = Color::LIGHT_BROWN,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    const auto close = [] { DialogController::closeDialog(); };
    const auto ok = addPopupContent(stage::make<CommonButtonM>(getString("OK")));
    ok->setPosition(144, 342);
    ok->on<stage::Triggered>([this, close] {
        // Touches are turned off before the mail opens, so a second tap cannot open another while
        // the dialog closes.
        setTouchable(false); // one mail
        openSupportMail(_parameter->mailTitle, fillPlayerData(_parameter->mailBodyTemplate));
        close();
    });
    const auto back = addPopupContent(stage::make<CommonButtonM>(getString("戻る"), CommonButtonM::NEGATIVE));
    back->setPosition(344, 342);
    back->on<stage::Triggered>(close);
    // The device's back key does the same as the back button: it closes without a mail.
    _onTriggeredDeviceBackKey = close;
    PopupDialogBase::createContents();
}
