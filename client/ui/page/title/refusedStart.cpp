/*
 * Tells the player in an alert why no session was opened. Usually it shows the server's own
 * message; for a suspended account it has fixed words and a button that leads to a mail to
 * support.
 */
#include "client/ui/page/title/refusedStart.h"

#include "client/language/getString.h"
#include "client/server/core/codes.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/supportMail.h"
#include "stage/data/Value.h"

namespace {

// In place of the alert, which would come back when the mail has been closed.
void writeToSupport() {
    DialogController::addDialog<SupportSendConfirmDialog>(
        {.mailTitle = getString("【アカウントの停止お問い合わせ】"),
         .mailBodyTemplate = getString("アカウント停止お問い合わせメールテンプレート")},
        {.stackFlag = false});
}

} // namespace

void tellOfRefusedStart(const stage::Value& answer) {
    // The plain alert is built first. For FORBIDDEN the whole parameter is replaced, so the
    // server's message is not shown then.
    CommonAlertDialog::Parameter alert{.body = answer["message"].toText()};
    if (answer["status"].toInt32() == StatusCode::FORBIDDEN)
        alert = {.body = getString("アカウント停止ダイアログ文言"),
                 .title = getString("アカウント停止"),
                 .buttonLabel = getString("お問い合わせ"),
                 .callback = writeToSupport};
    DialogController::addDialog<CommonAlertDialog>(std::move(alert),
                                                   {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}
