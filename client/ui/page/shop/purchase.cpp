#include "client/ui/page/shop/purchase.h"

#include "client/database/data/shop.h"
#include "client/language/getString.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/payment/InAppBillingManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/core/codes.h"
#include "client/ui/page/shop/ShopPage.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"

namespace {

bool isInShop() {
    return PageController::isCurrent(ShopPage::NAME) || ShopPage::isOnlyOrbMenuOpen();
}

// In the shop it takes the place of the confirmation. Elsewhere the dialog below may be what a battle waits for.
template <class Dialog> void tell(typename Dialog::Parameter parameter) {
    DialogController::afterChange([=] { DialogController::addDialog<Dialog>(parameter, {.stackFlag = !isInShop()}); });
}

void completed(const MChargeModelData& pack) {
    AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_PURCHASE, pack.product_id, pack.price);
    platform<TrackingKit>()->sendPurchase({.eventName = "課金",
                                           .action = "オーブ購入",
                                           .itemName = pack.product_id,
                                           .price = static_cast<double>(pack.price)});
    tell<CommonAlertDialog>({.body = getString("購入しました")});
}

// The shop's own way out of this alert is the footer, which a battle hides.
void offerRetry(const std::string& message) {
    const auto retry = [] {
        // Only in the shop does the outcome replace this question. Elsewhere it would come back with nothing to post.
        if (!isInShop()) DialogController::closeDialog();
        InAppBillingManager::manager().postToServer();
    };
    if (PageController::isCurrent(ShopPage::NAME)) {
        tell<CommonAlertDialog>({.body = message, .buttonLabel = getString("リトライ"), .callback = retry});
    } else {
        tell<CommonConfirmDialog>(
            {.body = message, .yesLabel = getString("リトライ"), .noLabel = getString("閉じる"), .yesCallback = retry});
    }
}

void failed(const stage::Value& answer) {
    if (answer.isNone()) {
        if (isInShop()) tell<CommonAlertDialog>({.body = getString("購入をキャンセルしました")});
        return;
    }
    const int errorNo = answer["error_no"].toInt32();
    const std::string message = answer["message"].toText();
    if (errorNo == ErrorCode::PAYMENT_STATUS_TIMEOUT) return offerRetry(message);
    tell<CommonAlertDialog>({.body = message.empty() ? getString("通信エラー") : message});
    if (errorNo == ErrorCode::PAYMENT_STATUS_USEDRECEIPT) fetchWhenFree<GetAppDataAPI>();
}

} // namespace

void offerOrbs(const MChargeModelData& pack) {
    DialogController::addDialog<CommonConfirmDialog>({
        .body = getString("未成年の場合、オーブの購入には親権者の許可が必要となります。20歳以上もしくは親権者の許可を得"
                          "ている場合は「購入開始」をタッチしてください"),
        .yesLabel = getString("購入開始"),
        .noLabel = getString("キャンセル"),
        .yesCallback =
            [pack] {
                InAppBillingManager::manager().RequestShowPurchase(
                    pack.product_id, [pack] { completed(pack); }, failed);
            },
    });
}

void finishOpenPurchases() {
    InAppBillingManager::manager().cleanTransactionsAnywhere([](const std::string& receipt) {
        tell<PurchaseAlertDialog>({.message = getString("エラーが発生しました。下記ボタンよりお問い合わせ下さい。"),
                                   .receipt = receipt,
                                   .mayClose = PageController::isCurrent("BattlePage")});
    });
}
