/*
 * Builds three alerts on the common popup, each by handing it a filled-in parameter with texts,
 * buttons and an answer to the button index. The shortage alert takes its wording, its reading of
 * the player's stock and its shop button from a table chosen by type. The box alert leads to a
 * page for each button, and the purchase alert composes a mail with the receipt. Stock and unit
 * counts are read when the alert is built, so an open alert does not follow later changes.
 */
#include "client/ui/shell/alerts.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/supportMail.h"
#include "client/utils/TextUtil.h"

namespace {

struct Shortage {
    const char* text;
    // The width to which both numbers in the text are padded, so that required and held amounts
    // line up.
    int digits;
    int (*held)(const TUserStatusModelData& status);
    const char* remedy; // the button that leads to the shop; none: it has nothing of the kind
};
using Status = TUserStatusModelData;
// The order is that of the TYPE_ constants, which start at 1: type 4 reads entry 3, stamina. A new
// type needs its entry at the matching place, or the alert shows another text and amount.
constexpr Shortage SHORTAGES[] = {
    {"オーブ不足文言", 5, [](const Status& it) { return it.orb + it.gift_orb; }, "購入"},
    {"ゴルド不足文言", 9, [](const Status& it) { return it.gold; }, nullptr},
    {"絆ポイント不足文言", 6, [](const Status& it) { return it.friend_point; }, nullptr},
    {"AP不足文言", 4, [](const Status& it) { return it.stamina; }, "回復する"},
    {"メダル不足文言", 4, [](const Status& it) { return it.medal; }, nullptr},
};

CommonPopupDialog::Parameter tell(const std::shared_ptr<CommonShortageAlertDialog::Parameter>& parameter) {
    const Shortage& shortage = SHORTAGES[parameter->type - 1];
    const auto aligned = [&](int number) { return TextUtil::fixDigit(number, shortage.digits, "  "); };
    const auto isShop = [] { return PageController::isCurrent("ShopPage"); };
    // In the shop the orb alert has no use for a button that leads there, so it shows only OK.
    // Stamina keeps its two buttons everywhere.
    const bool isOfferNeeded =
        shortage.remedy && (parameter->type != CommonShortageAlertDialog::TYPE_ORB_SHORTAGE || !isShop());
    return {
        .body = getString(shortage.text, aligned(parameter->required),
                          aligned(shortage.held(UserStatusData::instance().modelData()))),
        .buttonLabels = isOfferNeeded ? std::vector{getString(shortage.remedy), getString("キャンセル")}
                                      : std::vector{getString("OK")},
        .callback =
            [parameter, &shortage, isShop](int index) {
                // A callback of the caller's replaces everything below, closing included. The
                // table entry may be held by reference because the table is static and outlives
                // the dialog.
                if (parameter->callback) {
                    parameter->callback(index);
                } else if (shortage.remedy && index == 0 && !isShop()) {
                    PageController::addPage("ShopPage");
                } else {
                    DialogController::closeDialog();
                }
            },
        .negativeButton = 1,
        .backKeyButton = 1,
    };
}

constexpr const char* GREETING = "お問い合わせメール本文文言";
constexpr const char* PURCHASE_MAIL = R"(
【発生日時】
【購入数】
【注文番号】
【プレイヤー名】{name}
【お客様ＩＤ】{user_customer_id}
【プレイ端末】{device_info}, {os_version}
【OS情報】{device_type}
【バージョン情報】{app_version}
【レシート情報】
)";

void mailReceipt(const std::string& receipt) {
    const std::string greeting = getString(GREETING);
    // The player's data is filled in before the receipt is appended, so braces within the receipt
    // are left as they are. Without a translation the key itself serves as the greeting.
    openSupportMail("【05オーブ購入エラーについて】",
                    (greeting.empty() ? GREETING : greeting) + fillPlayerData(PURCHASE_MAIL) + receipt + "\n");
}

// Positive only when there are too many: 105 units with room for 100 give 5, while exactly 100
// give 0 and count as not over.
int unitsBeyondTheBox() {
    return static_cast<int>(TUserUnitModel::find().size()) - UserStatusData::instance().maxUnitCount();
}

} // namespace

CommonShortageAlertDialog::CommonShortageAlertDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog(tell(parameter)) {}

bool isUnitBoxOver() {
    return unitsBeyondTheBox() > 0;
}

UnitBoxOverAlertDialog::UnitBoxOverAlertDialog()
    : CommonPopupDialog(CommonPopupDialog::Parameter{
          .body = getString(
              "{0}体オーバーしています。BOXを拡張するか、ユニットの合成/売却を行って、ユニット数を減らしてください。",
              unitsBeyondTheBox()),
          .title = getString("ユニット枠がいっぱいです"),
          .buttonLabels = {getString("拡張する"), getString("合成する"), getString("売却する")},
          .callback =
              [](int index) {
                  // In the order of the button labels above; change both together, since the index
                  // is used unchecked.
                  constexpr const char* PAGES[] = {"ShopPage", "UnitStrengthenBaseUnitSelectPage", "UnitSellPage"};
                  PageController::openAlone(PAGES[index]);
              },
      }) {}

PurchaseAlertDialog::PurchaseAlertDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = parameter->message,
          .buttonLabels = {getString("お問い合わせ"), getString("閉じる")},
          .callback =
              [this, parameter](int index) {
                  if (index > 0) return DialogController::closeDialog();
                  mailReceipt(parameter->receipt);
                  // The alert stays open after the mail and takes touches again, so the player can
                  // write once more or close it.
                  setTouchable(true);
              },
          .negativeButton = 1,
          .backKeyButton = 1,
      }) {}
