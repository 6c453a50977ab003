/*
 * Fills the menu with buttons that lead to the friend pages by name, and lets the title bar lead
 * back to the default page. The buttons are added before the base class initialises.
 */
#include "client/ui/page/friend/FriendMenuPage.h"

#include "client/base/ApplicationConfig.h"
#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<FriendMenuPage> byName;

} // namespace

void FriendMenuPage::initialize() {
    // Where invitations are switched off the button is left out altogether, and the search comes
    // first.
    if (ApplicationConfig::instance().invitationEnabled) addMenuButton(getString("フレンド招待"), "FriendInvitePage");
    addMenuButton(getString("フレンド検索"), "FriendSearchPage");
    addMenuButton(getString("フレンドリスト"), "FriendListPage");
    addMenuButton(getString("フレンド申請"), "FriendRequestPage");
    MenuPageBase::initialize();
}

void FriendMenuPage::createContents() {
    setTitleBar(getString("フレンドメニュー"));
    MenuPageBase::createContents();
}

void FriendMenuPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}
