// Quests, events, their lists and campaigns, and the battle backgrounds.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/quests.h"

// Binds the quest tables to their row types. Quests, lists, campaigns and backgrounds come in
// pairs, one table for normal quests and one for events, while union battles have only a
// background.
struct MQuestModel : TableModel<MQuestModelData, "mst_quest"> {
    static constexpr int QUEST_TYPE_NORMAL = 1, QUEST_TYPE_BONUS_STAGE = 2;
};
struct MQuestListModel : TableModel<MQuestListModelData, "mst_quest_list"> {};
struct MQuestCampaignModel : TableModel<MQuestCampaignModelData, "mst_quest_campaign"> {
    static constexpr int TYPE_DROP = 1, TYPE_AP = 2, TYPE_GOLD = 3, TYPE_EXP = 4; // for events as well
};
struct MEventQuestModel : TableModel<MEventQuestModelData, "mst_event_quest"> {};
// The numbers start at 1 again, so 2 means a boss arrival here but a bonus stage in MQuestModel.
struct MEventQuestListModel : TableModel<MEventQuestListModelData, "mst_event_quest_list"> {
    static constexpr int TYPE_REGULAR_MATERIAL_EVENT = 1, TYPE_BOSS_ARRIVAL_EVENT = 2;
};
// Declares no values of its own; 2 is TYPE_AP of MQuestCampaignModel.
struct MEventQuestCampaignModel : TableModel<MEventQuestCampaignModelData, "mst_event_quest_campaign"> {};
struct MQuestBGModel : TableModel<MQuestBGModelData, "mst_quest_bg"> {};
struct MEventQuestBGModel : TableModel<MEventQuestBGModelData, "mst_event_quest_bg"> {};
struct MUnionBattleBGModel : TableModel<MUnionBattleBGModelData, "mst_union_battle_bg"> {};
