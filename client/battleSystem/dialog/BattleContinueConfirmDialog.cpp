/*
 * Runs the question after a defeat as a chain of callbacks. The answer yes buys at once or leads
 * through the shop back to the same question; no leads to the confirmation of retiring. Dialogs
 * and requests can outlast the battle, and the callbacks hold the context by reference, so they go
 * through whileAlive before they touch it.
 */
#include "client/battleSystem/dialog/BattleContinueConfirmDialog.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/dialog/BattleRetireConfirmDialog.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/alerts.h"

namespace {

using Callback = std::function<void()>;

constexpr int PRICE = 1; // orbs

// The answer to a request that was sent again may come while its retry dialog is still closing.
Callback closeAllThen(const BattleContext& context, const Callback& next) {
    // Nothing closes until the returned function is called. It then waits for a running change of
    // dialogs, and closes them before `next` runs.
    const Callback close = context.whileAlive([next] {
        DialogController::closeDialog(0);
        next();
    });
    return [close] { DialogController::afterChange(close); };
}

// `askAgain` goes to the host together with the wish to open the shop, so the question can return
// afterwards.
void offerShop(BattleContext& context, const Callback& askAgain) {
    const Callback openShop = context.whileAlive([&context, askAgain] { context.host.openOrbShop(askAgain); });
    DialogController::addDialog<CommonShortageAlertDialog>(
        {.type = CommonShortageAlertDialog::TYPE_ORB_SHORTAGE, .required = PRICE, .callback = [openShop](int index) {
             // The shop is passed as the callback of closing rather than called directly. Any
             // other button only closes.
             index == 0 ? DialogController::closeDialog(0, openShop) : DialogController::closeDialog();
         }});
}

} // namespace

// The number of orbs is read once, here, so asking again after the shop needs a new dialog to show
// the new number.
BattleContinueConfirmDialog::BattleContinueConfirmDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonConfirmDialog(std::make_shared<CommonConfirmDialog::Parameter>(CommonConfirmDialog::Parameter{
          .body = getString("コンティニュー確認文言", UserStatusData::instance().allOrbs()),
          .title = getString("コンティニュー？"),
          .yesCallback = parameter->yes,
          .noCallback = parameter->no,
          .comesUnasked = true})) {}

void BattleContinueConfirmDialog::ask(BattleContext& context, Callback retry, Callback giveUp) {
    // Holds copies of both answers, so every further round ends in the same two callbacks.
    const Callback askAgain = context.whileAlive([&context, retry, giveUp] { ask(context, retry, giveUp); });
    const auto yes = [&context, askAgain, paid = closeAllThen(context, retry)] {
        // The orbs are counted when the button is pressed. With a price of 1, none leads to the
        // shop and one is enough to buy; `paid` is handed on and not called here.
        UserStatusData::instance().allOrbs() < PRICE ? offerShop(context, askAgain)
                                                     : context.manager->buyContinue(paid);
    };
    // Giving up takes a second confirmation, so `giveUp` is only handed on.
    const auto no = [&context, confirmed = closeAllThen(context, giveUp)] {
        BattleRetireConfirmDialog::ask(context, confirmed);
    };
    const Parameter answers{context.whileAlive(yes), context.whileAlive(no)};
    // The question may be asked while another dialog is still closing, so it waits for that to
    // end.
    DialogController::afterChange(context.whileAlive(
        [answers] { DialogController::addDialog<BattleContinueConfirmDialog>(answers, {.stackFlag = false}); }));
}
