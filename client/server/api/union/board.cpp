/*
 * Builds the requests for reading the union's board and for collecting the items attached to a
 * message. Reading stores nothing here and leaves the answer to its callback; collecting credits
 * the player from two sources, the announced items and the answer.
 */
#include "client/server/api/union/board.h"

#include "client/server/api/rewards/rewards.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"

#include <algorithm>

using stage::Value;

namespace {

// Filters that are not set are left out instead of being sent empty. The default query yields only
// category 99; with `fromId` "5" and `limit` 20 it also carries from_id and limit.
Value fieldsOf(const GetUnionChatAPI::Query& query) {
    Value fields{{"category", query.category}};
    if (!query.fromId.empty()) fields.set("from_id", query.fromId);
    if (query.limit > 0) fields.set("limit", query.limit);
    if (!query.toId.empty()) fields.set("to_id", query.toId);
    return fields;
}

} // namespace

GetUnionChatAPI::GetUnionChatAPI(Callback completeCallback, const Query& query)
    : AuthenticateAPIBase({.file = "get_union_chat",
                           .urlVariables = fieldsOf(query),
                           .completeCallback = std::move(completeCallback),
                           .isAsync = query.isAsync,
                           .mayOverlap = query.mayOverlap,
                           .endCallback = query.endCallback}) {}

// Only the two ids are sent. `itemData` stays here until the success is booked.
ReceiveUnionAttackCharismaItemsAPI::ReceiveUnionAttackCharismaItemsAPI(const std::string& chatId,
                                                                       const std::string& unionBattleCharismaUserItemId,
                                                                       std::vector<TUserPresentBoxModelData> itemData,
                                                                       UnionCallbacks callbacks)
    : UnionAPIBase("receive_union_attack_charisma_items",
                   {{"chat_id", chatId}, {"union_battle_charisma_user_item_id", unionBattleCharismaUserItemId}},
                   std::move(callbacks), ABOVE_ALL),
      _itemData(std::move(itemData)) {}

void ReceiveUnionAttackCharismaItemsAPI::okStatusProcess() {
    UserStatusData& user = UserStatusData::instance();
    for (const TUserPresentBoxModelData& item : _itemData) {
        // The sum is bounded above and never falls below zero: 100 held and 50 more give 150,
        // while 30 held and an item of -50 give 0.
        const auto raised = [&](int held) { return std::max(0, boundedSum(held, item.item_num)); };
        if (item.item_type == ItemType::GOLD) user.setGold(raised(user.gold()));
        if (item.item_type == ItemType::ORB) user.setGiftOrb(raised(user.giftOrb()));
        if (item.item_type == ItemType::FRIEND_POINT) user.setFriendPoint(raised(user.friendPoint()));
    }
    // Units and evolution items in `_itemData` match none of the tests above, so they are credited
    // once, from the answer.
    const Value& items = data()["charisma_items"];
    storeGifts(items["user_units"], items["evolution_items"]);
}
