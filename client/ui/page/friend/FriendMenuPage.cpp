#include "client/ui/page/friend/FriendMenuPage.h"

#include "client/base/ApplicationConfig.h"
#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<FriendMenuPage> byName;

} // namespace

void FriendMenuPage::initialize() {
    if (ApplicationConfig::instance().invitationEnabled)
        addMenuButton(getString("フレンド招待"), "letter", "FriendInvitePage");
    addMenuButton(getString("フレンド検索"), "eye", "FriendSearchPage");
    addMenuButton(getString("フレンドリスト"), "friends", "FriendListPage");
    addMenuButton(getString("フレンド申請"), "heart", "FriendRequestPage");
    MenuPageBase::initialize();
}

void FriendMenuPage::createContents() {
    setTitleBar(getString("フレンドメニュー"));
    MenuPageBase::createContents();
}

void FriendMenuPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}
