/*
 * Logs a returning player in by mail address and password and starts the game with that account.
 * The path runs through callbacks: logIn checks the input and sends it, migrated reports success,
 * and closing that alert calls start, which opens the session and then fetches the app data that
 * decides the next page. The page stays locked along the way; a refusal at either request unlocks
 * it through askAgain.
 */
#include "client/ui/page/initUser/InitDataMigrationPage.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/session/ExecuteDataMigrationAPI.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/StartAPI.h"
#include "client/ui/page/title/refusedStart.h"
#include "client/ui/page/title/routeAfterAppData.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/accountInput.h"
#include "client/ui/widgets/CommonWindow.h"
#include "client/ui/widgets/panels.h"

namespace {

// Makes the page known by its NAME, by which the menu of InitUserPage opens it.
const OpensByName<InitDataMigrationPage> byName;

} // namespace

using stage::Value;

void InitDataMigrationPage::createContents() {
    addAnimated(pageDimming());
    NavigatorUnit::enter(*this, getString("復帰ログイン説明文言"));
    _window = stage::make<CommonWindow>(getString("復帰ログイン"), "", std::vector{getString("ログイン")},
                                        [this](int) { logIn(); });
    _window->setPosition(ViewPort::instance().horizontalPadding() + 488, 130);
    // Builds a caption, a background panel and a text area from one top edge. For y = 76 the panel
    // lies at 106 and the area at 120, added after the panel so that it is drawn over it.
    const auto input = [this](const char* caption, double y, InputTextFormat (*format)(double)) {
        _window->addChild(TextFieldUtil::create(
            getString(caption),
            {.place = stage::Rect{28, y, 400, 28}, .size = TextFieldUtil::TEXT_SIZE_MS, .color = Color::LIGHT_BROWN}));
        _window->addChild(stage::make<CommonInputBasePanel>(424))->setPosition(16, y + 30);
        const auto area = _window->addChild(InputTextManager::instance().createTextArea("", format(404)));
        area->setPosition(26, y + 44);
        return area;
    };
    _mailArea = input("メールアドレス", 76, mailAddressFormat);
    _passwordArea = input("パスワード", 184, passwordFormat);
    addAnimated(_window, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    setTitleBar(getString("復帰ログイン"));
    PageBase::createContents();
}

void InitDataMigrationPage::logIn() {
    // An empty string means that the input is fine. Otherwise the text is shown as it is and no
    // request goes out.
    const std::string fault = accountInputFault(_mailArea->text(), _passwordArea->text());
    if (!fault.empty()) {
        refused(fault);
        return;
    }
    // Keeps the player from sending twice; refused gives the page back.
    setTouchable(false);
    // The callbacks are wrapped by whileAlive because they use this page, which may be gone when
    // the answer comes.
    send<ExecuteDataMigrationAPI>(_mailArea->text(), _passwordArea->text(),
                                  whileAlive([this](const Value&) { migrated(); }),
                                  whileAlive([this](const std::string& message) { refused(message); }));
}

void InitDataMigrationPage::refused(const std::string& message) {
    askAgain();
    DialogController::addDialog<CommonAlertDialog>({.body = message},
                                                   {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

// Empties the password but keeps the address, so that a retry needs just the one field. The window
// has a touch state of its own, apart from the page's, and needs its own unlocking.
void InitDataMigrationPage::askAgain() {
    _passwordArea->setText("");
    setTouchable(true);
    _window->setTouchable(true);
}

// From here on the title, too, would go on with this account.
void InitDataMigrationPage::migrated() {
    // The session starts from the callback of the close, after the player has confirmed the alert.
    DialogController::addDialog<CommonAlertDialog>(
        {.body = getString("復帰ログインが完了しました。"),
         .callback = [start = whileAlive([this] { start(); })]() mutable { DialogController::closeDialog(0, start); }},
        {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

void InitDataMigrationPage::start() {
    // Runs after StartAPI has succeeded, so the app data is requested within the new session.
    const auto fetch = whileAlive([this](const Value&) { send<GetAppDataAPI>(whileAlive(routeAfterAppData)); });
    const auto refuse = whileAlive([this](const Value& answer) {
        askAgain();
        tellOfRefusedStart(answer);
    });
    // Reads the user row now, after the migration, rather than keeping an earlier copy.
    send<StartAPI>(TUserBasicModel::findone(), fetch, refuse, StartAPI::Place::Title);
}
