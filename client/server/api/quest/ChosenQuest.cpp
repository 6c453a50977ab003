/*
 * Works out what a quest costs now from its database row and the campaign of its list. The record
 * in ChosenQuest gives only its kind and id, since a cost that is already lowered there would be
 * lowered twice.
 */
#include "client/server/api/quest/ChosenQuest.h"

#include "client/database/model/quests.h"
#include "client/utils/DateUtil.h"
#include "stage/base/numbers.h"

namespace {

// Only a campaign of TYPE_AP changes the cost: 20 at a scale of 0.5 becomes 10, and without such a
// campaign it stays 20.
int lowered(int cost, const std::optional<Campaign>& campaign) {
    return campaign && campaign->type == MQuestCampaignModel::TYPE_AP ? stage::toInt32(cost * campaign->scale) : cost;
}

} // namespace

std::optional<Campaign> runningCampaignOf(const MQuestListModelData& area) {
    const auto row = MQuestCampaignModel::findone({{"mst_quest_list_id", area.mst_quest_list_id}});
    if (!row || DateUtil::getEndSessionRemainingSeconds(*row) < 0) return std::nullopt;
    return *row;
}

std::optional<Campaign> runningCampaignOf(const MEventQuestListModelData& event) {
    const auto row = MEventQuestCampaignModel::findone({{"mst_event_quest_list_id", event.mst_event_quest_list_id}});
    if (!row || DateUtil::getEndSessionRemainingSeconds(*row) <= 0) return std::nullopt;
    return *row;
}

std::optional<int> ChosenQuest::staminaCostNow() const {
    if (normal()) {
        const auto quest = MQuestModel::findone({{"mst_quest_id", id()}});
        if (!quest) return std::nullopt;
        // runningCampaignOf reads nothing but the list's id, so a record with only that filled in
        // saves a lookup.
        return lowered(quest->stamina_cost,
                       runningCampaignOf(MQuestListModelData{.mst_quest_list_id = quest->mst_quest_list_id}));
    }
    const auto quest = MEventQuestModel::findone({{"mst_event_quest_id", id()}});
    if (!quest) return std::nullopt;
    MEventQuestListModelData event;
    event.mst_event_quest_list_id = quest->mst_event_quest_list_id;
    return lowered(quest->stamina_cost, runningCampaignOf(event));
}
