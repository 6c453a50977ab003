/*
 * Builds the shop's requests and mirrors their success in the local tables. For draws and medal
 * items the offer is copied at construction: isPriceKept compares that copy with the current
 * master row, and okStatusProcess books from the same copy, so the two must agree on what was
 * offered. The orb services share one base and differ only in a small description of file, answer
 * field, limit error and setter. Receipts go their own way, since their caller hears of failures
 * as well.
 */
#include "client/server/api/shop/shop.h"

#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/database/model/shop.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"

#include <tuple>

namespace {

constexpr int LONGEST_CLEAN_UP = 15; // seconds: the player has asked for nothing, and waits

} // namespace

// Units keep the answer's order and their repetitions, while new masters go into a set. If master
// 7 is new and drawn twice, `units` has two entries for it and `newMasterIds` a single 7.
DrawnUnits DrawnUnits::in(const stage::Value& answer) {
    DrawnUnits drawn;
    for (const stage::Value& unit : answer["data"]["user_units"].items())
        drawn.units.push_back({unit["mst_unit_id"].toInt32(), unit["user_unit_id"].toInt32()});
    for (const stage::Value& id : answer["data"]["new_units"].items()) drawn.newMasterIds.insert(id.toInt32());
    return drawn;
}

// The base is constructed before the members, so the id is read from the offer before the offer is
// moved into `_masterGachaData`.
ExecuteGachaAPI::ExecuteGachaAPI(MGachaModelData masterGachaData, int executeCount, Callback completeCallback,
                                 std::function<void()> errorCallback)
    : UpdateRequestAPIBase({.file = "exec_gacha",
                            .urlVariables = {{"gacha_id", masterGachaData.mst_gacha_id}, {"num", executeCount}},
                            .completeCallback = std::move(completeCallback),
                            .hasCheckDateChanged = true}),
      _masterGachaData(std::move(masterGachaData)), _errorCallback(std::move(errorCallback)) {}

// An offer that has vanished from the master table counts as changed. `terms` ties references, not
// copies, so both rows must live until the comparison is done, as they do here.
bool ExecuteGachaAPI::isPriceKept() const {
    const auto terms = [](const MGachaModelData& row) {
        return std::tie(row.gacha_type, row.num, row.require_item_num);
    };
    const auto now = MGachaModel::findone({{"mst_gacha_id", _masterGachaData.mst_gacha_id}});
    return now && terms(*now) == terms(_masterGachaData);
}

void ExecuteGachaAPI::okStatusProcess() {
    // Units and payment share one transaction, so that neither is stored without the other.
    LocalDB::transaction([this] {
        storeGifts(data()["user_units"], {});
        UserStatusData& player = UserStatusData::instance();
        // The count is the one that was actually sent, and the product is formed in 64 bits before
        // it is brought back to an int: a price of 5 with num 10 costs 50.
        const int cost = bounded(_masterGachaData.require_item_num * sent("num").toInt64());
        if (_masterGachaData.gacha_type == MGachaModel::GACHA_TYPE_RARE) {
            player.payOrbs(cost);
        } else {
            // Every type other than the rare one is paid in friend points.
            player.setFriendPoint(player.friendPoint() - cost);
        }
    });
}

bool ExecuteGachaAPI::ngStatusProcess() {
    if (errorNo() != ErrorCode::GACHA_ALREADY_FINISHED) return false;
    // Taking the callback out before calling it means it runs at most once, even if this method is
    // entered again.
    if (const auto ended = std::exchange(_errorCallback, nullptr)) ended();
    return showMessage();
}

ExecMedalItemAPI::ExecMedalItemAPI(MMedalShopItemModelData shopItemData, Callback completeCallback,
                                   std::function<void()> errorCallback)
    : UpdateRequestAPIBase({.file = "exec_medal_item",
                            .urlVariables = {{"shop_item_id", shopItemData.mst_medal_shop_item_id}},
                            .completeCallback = std::move(completeCallback)}),
      _shopItemData(std::move(shopItemData)), _errorCallback(std::move(errorCallback)) {}

// The item's type, id and number count as well as the price, because okStatusProcess credits them
// from the copy and not from the answer.
bool ExecMedalItemAPI::isPriceKept() const {
    const auto terms = [](const MMedalShopItemModelData& row) {
        return std::tie(row.medal_num, row.item_type, row.item_id, row.item_num);
    };
    const auto now = MMedalShopItemModel::findone({{"mst_medal_shop_item_id", _shopItemData.mst_medal_shop_item_id}});
    return now && terms(*now) == terms(_shopItemData);
}

void ExecMedalItemAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        UserStatusData& player = UserStatusData::instance();
        // The medals are the server's new balance and replace the old one. Gold, orbs and friend
        // points are added to what is held here: 500 gold and an item of 100 give 600.
        player.setMedal(data()["medal"].toInt32());
        const int count = bounded(_shopItemData.item_num);
        switch (_shopItemData.item_type) {
        case ItemType::GOLD:
            return player.setGold(player.gold() + count);
        case ItemType::ORB:
            return player.setGiftOrb(player.giftOrb() + count);
        case ItemType::FRIEND_POINT:
            return player.setFriendPoint(player.friendPoint() + count);
        case ItemType::UNIT:
            // Units need the rows that the server has made for them, so they are taken from the
            // answer.
            return storeGifts(data()["exchange_data"]["user_units"], {});
        case ItemType::EVOLUTION_ITEM:
            return TUserEvolutionItemModel::add(_shopItemData.item_id, count);
        // With a type that is not listed, only the medal balance changes.
        default:
            return;
        }
    });
}

bool ExecMedalItemAPI::ngStatusProcess() {
    // The status is tested first, so the shortage alert appears for this status alone; otherwise
    // false leaves the refusal to the base class.
    return status() == StatusCode::INTERNAL_SERVER_ERROR && showShortage(_errorCallback);
}

OrbServiceAPIBase::OrbServiceAPIBase(const Service& service, Callback completeCallback)
    : UpdateRequestAPIBase({.file = service.file, .completeCallback = std::move(completeCallback)}), _service(service) {
}

void OrbServiceAPIBase::okStatusProcess() {
    // The new value is put in place before the orb is paid, so that the write in payOrbs finds it.
    _service.mirror(data()[_service.member].toInt32());
    UserStatusData::instance().payOrbs(REQUIRED_ORB_COUNT); // stores both
}

// The lambda captures nothing, which lets it convert to the plain function pointer `mirror`; a
// capture would not compile.
ExecuteItemStaminaRecoverAPI::ExecuteItemStaminaRecoverAPI(Callback completeCallback)
    : OrbServiceAPIBase({"exec_item_stamina_recover", "stamina", ErrorCode::SHOP_ALREADEY_STAMINA_MAX,
                         [](int stamina) {
                             UserStatusData::instance().setStamina(stamina);
                             UserStatusData::instance().setStaminaTimeStamp(0);
                         }},
                        std::move(completeCallback)) {}

ExecuteItemBoxExtendAPI::ExecuteItemBoxExtendAPI(Callback completeCallback)
    : OrbServiceAPIBase({"exec_item_box_extend", "box", ErrorCode::SHOP_ALREADEY_UNIT_BOX_LIMIT,
                         [](int box) { UserStatusData::instance().setMaxUnitCount(box); }},
                        std::move(completeCallback)) {}

// One callback serves twice: the base calls it on success, and `_refused` keeps a copy for tell().
// Only a request without a buyer gets the time limit of 15 seconds.
ExecutePaymentAPI::ExecutePaymentAPI(const std::string& receipt, const Callback& completeCallback, bool hasBuyer)
    : UpdateRequestAPIBase({.file = FILE,
                            .urlVariables = {{"receipt", receipt}},
                            .completeCallback = completeCallback,
                            .longest = hasBuyer ? 0 : LONGEST_CLEAN_UP}),
      _refused(completeCallback), _hasBuyer(hasBuyer) {}

bool ExecutePaymentAPI::isUsable() const {
    // An OK answer without "orb" is not accepted, as okStatusProcess would otherwise overwrite the
    // balance with a number that was never sent.
    return status() == StatusCode::OK && brings({"orb"});
}

void ExecutePaymentAPI::okStatusProcess() {
    UserStatusData::instance().setOrb(data()["orb"].toInt32());
    makeWay();
}

// True means that the refusal is dealt with here, false that the base class goes on with it. A
// buyer's request therefore gets the usual treatment for everything but an internal server error,
// whose whole answer goes to the callback.
bool ExecutePaymentAPI::ngStatusProcess() {
    switch (status()) {
    case StatusCode::INTERNAL_SERVER_ERROR:
        return tell(answer());
    case StatusCode::BAD_VERSION:
        return false; // as with every other request
    case StatusCode::CONTENTS_VERSION_UP:
    case StatusCode::MASTER_DATA_VERSION_UP:
        // Without a buyer the data is updated and the request retried; if that cannot be started,
        // the callback gets an empty answer.
        return !_hasBuyer && (updateAndRetry() || tell({}));
    default:
        return !_hasBuyer && tell({});
    }
}

bool ExecutePaymentAPI::tell(const stage::Value& answer) {
    // Way is made before the callback runs, since the callback may post the next receipt at once.
    makeWay();
    if (_refused) _refused(answer);
    return true;
}
