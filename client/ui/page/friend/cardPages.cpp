/*
 * Both pages build on addCard(), which sets the title and centres the card, and then add their own
 * buttons below it. Removing a friend and applying to a player follow the same path: a request is
 * sent, its callback shows a notice, and goBack, handed to that notice, closes the page.
 */
#include "client/ui/page/friend/cardPages.h"

#include "client/language/getString.h"
#include "client/server/api/friend/friends.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/notice.h"
#include "client/ui/units/player/FriendDetailItem.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

constexpr double CENTER_X = 480, CARD_Y = 216, BUTTONS_Y = 444;

void goBack() {
    PageController::closePage();
}

void removeFriend(int userId) {
    send<DeleteFriendAPI>(userId, [](const stage::Value&) { showNotice(getString("削除しました"), goBack); });
}

} // namespace

void FriendCardPage::addCard(const std::string& title) {
    setTitleBar(title);
    put(stage::make<FriendDetailItem>(_friendData), {CENTER_X - FriendDetailItem::CENTER_X, CARD_Y});
}

void FriendListDetailPage::createContents() {
    addCard(getString("フレンド詳細"));
    const auto button = stage::make<CommonButtonM>(getString("削除"));
    // The ID is copied into both callbacks, so neither the question nor the request needs this
    // page.
    put(button, {CENTER_X - button->width() / 2, BUTTONS_Y})->on<stage::Triggered>([id = _friendData.user_id] {
        DialogController::addDialog<CommonConfirmDialog>(
            {.body = getString("フレンドを削除しますよろしいですか？"), .yesCallback = [id] { removeFriend(id); }});
    });
    PageBase::createContents();
}

void FriendSearchResultPage::createContents() {
    // Leaves 16 between the buttons: the right one starts at 480 + 8 = 488, the left one ends at
    // 472.
    constexpr int WIDTH = 184, GAP = 8;
    addCard(getString("フレンド申請"));
    const auto yes = stage::make<CommonBasedButtonS>(getString("申請する"), WIDTH);
    put(yes, {CENTER_X - GAP - yes->width(), BUTTONS_Y})->on<stage::Triggered>([this] { apply(); });
    put(stage::make<CommonBasedButtonS>(getString("申請しない"), WIDTH), {CENTER_X + GAP, BUTTONS_Y})
        ->on<stage::Triggered>(goBack);
    PageBase::createContents();
}

// Touch goes off only when the request was really sent, which keeps a second tap from applying
// twice. The last callback gives touch back; the success callback does not, since it leads off the
// page.
void FriendSearchResultPage::apply() {
    const bool isSent = send<CreateFriendApplyAPI>(
        _friendData, [](const stage::Value&) { showNotice(getString("フレンド申請が完了しました"), goBack); },
        whileAlive([this] { setTouchable(true); }));
    setTouchable(!isSent);
}
