/*
 * Asks whether to send a friend request to a player and calls back once when the matter is
 * settled. Declining goes straight to finish(); applying sends the request, shows an alert and
 * reaches finish() when that is closed. finish() first clears away open dialogs and only then
 * calls back. The callback is emptied on use and on disposal, so it can't run twice or too late.
 */
#include "client/ui/page/battleResult/BattleResultFriendApplyDialog.h"

#include "client/language/getString.h"
#include "client/server/api/friend/friends.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/player/FriendDetailItem.h"
#include "client/ui/widgets/commonButtons.h"
#include "stage/loop/TouchOffer.h"

namespace {

constexpr double CENTER_X = FriendDetailItem::CENTER_X, CENTER_Y = 150;
constexpr int BUTTON_WIDTH = 184;
// The plate counts in the offset on both sides of BUTTON_WIDTH, so the two buttons end and begin
// exactly 8 points from the centre.
constexpr double PLATE_WIDTH = BUTTON_WIDTH + 2 * CommonBasedButtonS::BUTTON_OFFSET_X, GAP = 16, BUTTONS_Y = 212;

} // namespace

BattleResultFriendApplyDialog::BattleResultFriendApplyDialog(Friend friendApplyData, Callback completeCallback)
    : _friendApplyData(std::move(friendApplyData)), _completeCallback(std::move(completeCallback)) {
    // The pivot lies in the middle of the contents, so placing or scaling the dialog works from
    // there.
    setPivot(CENTER_X, CENTER_Y);
}

void BattleResultFriendApplyDialog::createContents() {
    addAnimated(stage::make<FriendDetailItem>(_friendApplyData));
    const auto addButton = [this](const char* label, double left, Callback answer) {
        const auto button = stage::make<CommonBasedButtonS>(getString(label), BUTTON_WIDTH);
        button->setPosition(left, BUTTONS_Y);
        addAnimated(button)->on<stage::Triggered>([this, answer] {
            // Blocks both buttons before the answer is handled, so a second tap can't give another
            // one.
            setTouchable(false);
            answer();
        });
        return button;
    };
    stage::refuseHaste(*addButton("申請する", CENTER_X - GAP / 2 - PLATE_WIDTH, [this] { apply(); }));
    addButton("申請しない", CENTER_X + GAP / 2, [this] { finish(); });
    UIContainerBase::createContents();
}

void BattleResultFriendApplyDialog::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    // The parts given to addAnimated() in createContents() are in place by now.
    startDisplayAnimation();
}

void BattleResultFriendApplyDialog::apply() {
    // Wrapped because the answer may arrive after this dialog has gone.
    const Callback tell = whileAlive([this] {
        DialogController::addDialog<CommonAlertDialog>(
            {.body = getString("フレンド申請が完了しました"), .callback = whileAlive([this] { finish(); })});
    });
    // After a retry, the question may still be closing.
    send<CreateFriendApplyAPI>(_friendApplyData, [tell](const stage::Value&) { DialogController::afterChange(tell); });
}

void BattleResultFriendApplyDialog::finish() {
    if (DialogController::currentDialog()) {
        // Comes back here after each closing, until no dialog is left. With just the alert open,
        // the first call closes it and the second one calls back.
        DialogController::closeDialog(0, whileAlive([this] { finish(); }));
    } else if (const Callback call = std::exchange(_completeCallback, nullptr)) {
        call();
    }
}

void BattleResultFriendApplyDialog::dispose() {
    // A finish() still to come then finds nothing to call.
    _completeCallback = nullptr;
    UIContainerBase::dispose();
}
