/*
 * Copies the figures of a clear out of the answer into plain numbers and lists, all in the
 * constructor. The lists keep the order of the answer and its duplicates, so nothing is added up
 * here.
 */
#include "client/server/data/ClearResult.h"

#include "stage/data/Value.h"

using stage::Value;

namespace {

std::vector<ClearResult::Item> itemsOf(const Value& list) {
    std::vector<ClearResult::Item> items;
    for (const Value& item : list.items()) items.push_back({item["item_type"].toInt32(), item["item_id"].toInt32()});
    return items;
}

} // namespace

ClearResult::ClearResult(const Value& data)
    : gold(data["gold"].toInt32()), exp(data["exp"].toInt32()), point(data["point"].toInt32()),
      clearItems(itemsOf(data["clear_items"])), charismaItems(itemsOf(data["charisma_items"])) {
    for (const Value& item : data["evolution_items"].items())
        evolutionItems.push_back({item["mst_evolution_item_id"].toInt32(), item["add_num"].toInt32()});
    for (const Value& unit : data["units"]["user_units"].items()) userUnitIds.push_back(unit["user_unit_id"].toInt32());
    for (const Value& id : data["units"]["new_units"].items()) newUnitMasterIds.push_back(id.toInt32());
    // Anything but an object leaves `rankUp` empty, which tells a clear without these figures from
    // one whose maxima are 0.
    if (const Value& before = data["rankup_data"]; before.isMap())
        rankUp = RankUp{before["pre_max_stamina"].toInt32(), before["pre_max_friend_count"].toInt32()};
}
