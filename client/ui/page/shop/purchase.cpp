/*
 * Asks before a purchase, starts it in the store and turns its outcome into a dialog. offerOrbs
 * gives the billing manager two callbacks: one for what was paid, one for failures. A failure with
 * a receipt has been paid for as far as the store knows, so it goes to refused, which may offer
 * retries or support; one without a receipt only gets a few words. Each dialog about an outcome
 * passes through tell, which waits for the dialog change and then looks where the player is.
 */
#include "client/ui/page/shop/purchase.h"

#include "client/database/model/shop.h"
#include "client/language/getString.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/payment/InAppBillingManager.h"
#include "client/server/core/codes.h"
#include "client/ui/page/shop/ShopPage.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"

namespace {

constexpr int MOST_RETRIES = 3;
constexpr const char* UNCERTAIN =
    "購入の結果を確認できませんでした。お支払いが済んでいる場合、オーブは後ほど自動で届きます。";

bool isInShop() {
    return PageController::isCurrent(ShopPage::NAME) || ShopPage::isOnlyOrbMenuOpen();
}

// In the shop it takes the place of the confirmation. Elsewhere the dialog below may be what a battle waits for.
template <class Dialog> void tell(typename Dialog::Parameter parameter) {
    // The place is judged inside the deferred call, when the dialog is really added. Judged before
    // it, the answer could be stale, since the player may leave the shop meanwhile.
    DialogController::afterChange([=] { DialogController::addDialog<Dialog>(parameter, {.stackFlag = !isInShop()}); });
}

// What was paid may be an earlier order, whose outcome has only now become known.
void completed(const MChargeModelData& chosen, const std::string& paidProduct) {
    // Looked up by what was paid, for the same device type. Without such a row the chosen pack
    // stands in, and isChosen below is then true.
    const MChargeModelData pack =
        MChargeModel::findone({{"product_id", paidProduct}, {"device_type", chosen.device_type}}).value_or(chosen);
    AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_PURCHASE, pack.product_id, pack.price);
    platform<TrackingKit>()->sendPurchase({.eventName = "課金",
                                           .action = "オーブ購入",
                                           .itemName = pack.product_id,
                                           .price = static_cast<double>(pack.price)});
    const bool isChosen = pack.product_id == chosen.product_id;
    tell<CommonAlertDialog>({.body = getString(isChosen ? "購入しました" : "前回の購入が完了しました")});
}

// It is posted again in any case, at the next clean-up.
void offerRetry(const std::string& message) {
    tell<CommonConfirmDialog>(
        {.body = message, .yesLabel = getString("リトライ"), .noLabel = getString("閉じる"), .yesCallback = [] {
             // Closed before the post, so that this call cannot close a dialog which the answer
             // brings.
             DialogController::closeDialog();
             InAppBillingManager::manager().postToServer();
         }});
}

void offerSupport(const std::string& receipt) {
    tell<PurchaseAlertDialog>(
        {.message = getString("エラーが発生しました。下記ボタンよりお問い合わせ下さい。"), .receipt = receipt});
}

void refused(const InAppBillingManager::Failure& refusal, int& timeouts) {
    // An invalid receipt is not posted again, so nothing would come later.
    const bool isOver = refusal.errorNo == ErrorCode::PAYMENT_STATUS_INVALIDRECEIPT;
    const std::string message =
        refusal.message.empty() ? getString(isOver ? "購入できませんでした" : UNCERTAIN) : refusal.message;
    // Only timeouts are counted. With MOST_RETRIES at 3, the first three offer a retry and the
    // fourth offers support with the receipt.
    if (refusal.errorNo != ErrorCode::PAYMENT_STATUS_TIMEOUT) {
        tell<CommonAlertDialog>({.body = message});
    } else if (++timeouts <= MOST_RETRIES) {
        offerRetry(message);
    } else {
        offerSupport(refusal.receipt);
    }
}

std::string wordsFor(int result) {
    switch (result) {
    case InAppBillingManager::USER_CANCELED:
    case InAppBillingManager::IABHELPER_USER_CANCELLED:
        return getString("購入をキャンセルしました");
    case InAppBillingManager::IABHELPER_UNKNOWN_PURCHASE_RESPONSE:
        return getString(UNCERTAIN);
    default:
        return getString("購入できませんでした");
    }
}

} // namespace

void offerOrbs(const MChargeModelData& pack) {
    // The count lives in the callback itself, hence mutable, and each call of offerOrbs starts it
    // at 0.
    const auto failed = [timeouts = 0](const InAppBillingManager::Failure& failure) mutable {
        if (!failure.receipt.empty()) return refused(failure, timeouts);
        // Without a receipt the failure is told only while the shop is open; elsewhere it passes
        // in silence.
        if (isInShop()) tell<CommonAlertDialog>({.body = wordsFor(failure.result)});
    };
    // The pack is captured by copy, because the reference may be gone when the player confirms or
    // the outcome arrives.
    const auto buy = [pack, failed] {
        InAppBillingManager::manager().RequestShowPurchase(
            pack.product_id, [pack](const std::string& paidProduct) { completed(pack, paidProduct); }, failed);
    };
    DialogController::addDialog<CommonConfirmDialog>({
        .body = getString("未成年の場合、オーブの購入には親権者の許可が必要となります。20歳以上もしくは親権者の許可を得"
                          "ている場合は「購入開始」をタッチしてください"),
        .yesLabel = getString("購入開始"),
        .noLabel = getString("キャンセル"),
        .yesCallback = buy,
    });
}

// These orders do not pass through refused: a receipt handed to the callback leads straight to
// support, without a question about retrying.
void finishPurchases() {
    InAppBillingManager::manager().cleanTransactionsAnywhere(offerSupport);
}
