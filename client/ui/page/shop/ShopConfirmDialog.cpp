/*
 * Asks for consent to spend an orb on a service and carries the service out. The type picks one
 * entry of SERVICES, which supplies the constructor with title and question, and order with the
 * request and the success text. After a yes, order first checks the orbs, then for a recovery the
 * stamina, and sends the request only if both allow it.
 */
#include "client/ui/page/shop/ShopConfirmDialog.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/shop/shop.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/shell/notice.h"

namespace {

struct Service {
    const char *title, *question, *success;
    bool (*request)(APIBase::Callback&&);
};
// Indexed by ShopConfirmDialog::Type, so the entries must stand in the order of that enum.
constexpr Service SERVICES[] = {
    {"AP回復", "オーブを１個使用してＡＰを全回復できます。ＡＰを回復させますか？", "APを全回復しました",
     send<ExecuteItemStaminaRecoverAPI, APIBase::Callback>},
    {"ユニットBOX拡張", "オーブを１個使用してユニットBOXを５個拡張できます。ユニットBOXを拡張しますか？",
     "ユニットBOXを５個拡張しました", send<ExecuteItemBoxExtendAPI, APIBase::Callback>},
};

// The numbers are read at each call, so the success text takes those of the moment when the answer
// arrives, not those of the question.
std::string withBoxNumbers(const char* key) {
    return getString(key, TUserUnitModel::find().size(), UserStatusData::instance().maxUnitCount());
}

void order(ShopConfirmDialog::Type type) {
    const UserStatusData& player = UserStatusData::instance();
    // The orbs are checked first: a player with full stamina and too few orbs sees the shortage.
    // With enough orbs, full stamina ends in a notice and no request is sent.
    if (player.allOrbs() < OrbServiceAPIBase::REQUIRED_ORB_COUNT) {
        DialogController::addDialog<CommonShortageAlertDialog>({.type = CommonShortageAlertDialog::TYPE_ORB_SHORTAGE,
                                                                .required = OrbServiceAPIBase::REQUIRED_ORB_COUNT,
                                                                .callback = [](int) { DialogController::closeAll(); }});
    } else if (type == ShopConfirmDialog::TYPE_AP_RECOVERY && player.stamina() >= player.maxStamina()) {
        showNotice(getString("既に限界まで回復しています。"));
    } else {
        SERVICES[type].request([type](const stage::Value&) { showNotice(withBoxNumbers(SERVICES[type].success)); });
    }
}

} // namespace

ShopConfirmDialog::ShopConfirmDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonConfirmDialog(std::make_shared<CommonConfirmDialog::Parameter>(
          CommonConfirmDialog::Parameter{.body = withBoxNumbers(SERVICES[parameter->type].question),
                                         .title = getString(SERVICES[parameter->type].title),
                                         .yesCallback = [type = parameter->type] { order(type); },
                                         .noCallback = DialogController::closeAll})) {}
