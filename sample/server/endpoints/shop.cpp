// Draws by the weights of sample/data/draws.tsv, the medal exchange, what one orb buys, and the store's receipts.
#include "client/database/data/shop.h"

#include "client/utils/ItemType.h"
#include "sample/server/Endpoint.h"
#include "sample/server/Store.h"
#include "sample/world/Tables.h"

using stage::Value;

namespace sample {

// Trades what the player has for units, goods, stamina or room. draw takes orbs or friend points
// and picks units by the weights of the gacha's category, exchange takes medals, and recover and
// extendBox take an orb each. takeReceipt looks an order up by its receipt and credits its orbs to
// the caller, marking the order so that it pays once.
struct DrawWeight { // a line of draws.tsv
    int mst_gacha_category_id = 0, mst_unit_id = 0, weight = 0;
};
FIELDS(DrawWeight, mst_gacha_category_id, mst_unit_id, weight)

namespace {

constexpr int PAID_WITH_ORBS = 1, MOST_FRIEND_DRAWS = 10;
constexpr int SERVICE_PRICE = 1, BOX_STEP = 5, LARGEST_BOX = 300;

Value draw(Call& call) {
    // Read at the first draw and kept as long as the program runs, so a changed table counts after
    // a restart.
    static const std::vector<DrawWeight> weights = rows<DrawWeight>("draws");
    const auto row = call.master.get<MGachaModelData>(call.fields.integer("gacha_id"));
    const bool isForOrbs = row.gacha_type == PAID_WITH_ORBS;
    // For orbs this is 1, and the gacha's own row says how many units one payment brings. For
    // friend points it is both the number of payments and of units: 3 draws at 200 points cost 600
    // and give 3 units.
    const int num = call.fields.integer("num", 1, isForOrbs ? 1 : MOST_FRIEND_DRAWS);
    if (!isBetween(row.start_time, row.end_time, call.now))
        refuse(ErrorCode::GACHA_ALREADY_FINISHED, "このガチャは、いま開催されていません。");
    refuseOverfullBox(call.player);
    (isForOrbs ? payOrbs : payFriendPoints)(call.player, row.require_item_num * num);

    // Narrowed to the gacha's category once, before the loop, as each pick uses the same options.
    std::vector<Chance::Option> options;
    for (const DrawWeight& it : weights)
        if (it.mst_gacha_category_id == row.mst_gacha_category_id) options.push_back({it.mst_unit_id, it.weight});
    Gifts gifts = call.gifts();
    for (int i = 0; i < (isForOrbs ? row.num : num); ++i)
        gifts.giveBeyondRoom(ItemType::UNIT, call.chance.pick("draw", options), 1);
    return gifts.units();
}

Value exchange(Call& call) {
    const auto offer = call.master.get<MMedalShopItemModelData>(call.fields.integer("shop_item_id"));
    const bool isUnit = offer.item_type == ItemType::UNIT;
    // A reference, so the answer below shows the balance after the deduction.
    int& medals = call.player.status.medal;
    if (!isBetween(offer.start_time, offer.end_time, call.now)) refuse(0, "この品の交換は、いま受け付けていません。");
    if (medals < offer.medal_num) refuse(0, "メダルが足りません。");
    medals -= offer.medal_num;
    Gifts gifts = call.gifts();
    if (!gifts.give(offer.item_type, offer.item_id, offer.item_num))
        refuse(0, isUnit ? "ユニットBOXに空きがありません。" : "絆ポイントを、これ以上持てません。");
    Value data{{"medal", medals}};
    if (isUnit) data.set("exchange_data", Value{{"user_units", gifts.units()["user_units"]}});
    return data;
}

Value recover(Call& call) {
    // Tested before the payment, so a full player loses no orb.
    if (call.player.status.stamina >= call.player.status.max_stamina)
        refuse(ErrorCode::SHOP_ALREADEY_STAMINA_MAX, "APは、もう満タンです。");
    payOrbs(call.player, SERVICE_PRICE);
    refillStamina(call.player);
    return {{"stamina", call.player.status.stamina}};
}

Value extendBox(Call& call) {
    int& box = call.player.status.max_unit;
    // Looks at the size before the step: 295 grows to 300, and 300 is refused.
    if (box >= LARGEST_BOX) refuse(ErrorCode::SHOP_ALREADEY_UNIT_BOX_LIMIT, "ユニットBOXは、これ以上拡張できません。");
    payOrbs(call.player, SERVICE_PRICE);
    box += BOX_STEP;
    return {{"box", box}};
}

Value takeReceipt(Call& call) {
    // The orders belong to the realm and not to a player, so a receipt credited to one player is
    // refused to all others too.
    Shelf<Order>& orders = call.realm.shelf<Order>();
    for (const auto& [id, order] : orders) {
        // An order without a receipt is passed over; otherwise an empty field would match it.
        if (order->receipt.empty() || order->receipt != call.fields["receipt"]) continue;
        if (order->credited_to != 0)
            refuse(ErrorCode::PAYMENT_STATUS_USEDRECEIPT, "この購入のオーブは、すでにお渡ししています。");
        call.player.status.orb += order->orbs;
        // The loop is left right after this change, so it does not go on over a shelf that has
        // been altered.
        orders.change(id).credited_to = call.player.id();
        return {{"orb", call.player.status.orb}};
    }
    refuse(ErrorCode::PAYMENT_STATUS_INVALIDRECEIPT, "この購入を、ストアで確認できませんでした。");
}

} // namespace

Feature shopFeature() {
    return {.endpoints = {{"exec_gacha", Base::Update, {"gacha_id", "num"}, draw},
                          {"exec_medal_item", Base::Update, {"shop_item_id"}, exchange},
                          {"exec_item_stamina_recover", Base::Update, {}, recover},
                          {"exec_item_box_extend", Base::Update, {}, extendBox},
                          {"exec_payment", Base::Update, {"receipt"}, takeReceipt}}};
}

} // namespace sample
