// What the player can fight: quests and event quests, the lists that hold them, campaigns and battle backgrounds.
#pragma once

#include "client/utils/Schedule.h"
#include "stage/base/fields.h"

#include <cmath>
#include <string>

// What quests and event quests have in common. Lists in texts are separated by commas.
struct AnyQuest {
    // No macro gathers these members, so a new one has to be added by hand to the lists of both
    // MQuestModelData and MEventQuestModelData.
    int quest_no = 0, type = 0;
    std::string name;
    int stamina_cost = 0, boss_unit_id = 0, bgm_id = 0, boss_bgm_id = 0;
    // "4,9" stands for two ids. The text is kept whole here, and its reader has to split it.
    std::string narration_ids;
    int skill_rate = 0;
};

struct MQuestModelData : AnyQuest {
    // None of these can be reached through an AnyQuest. Event quests have no counterpart of
    // required_quest_id at all.
    int mst_quest_id = 0, mst_quest_list_id = 0, required_quest_id = 0, mst_quest_bg_id = 0;
};
// Inherited and own members are mixed here, in an order that differs from the declarations.
FIELDS(MQuestModelData, mst_quest_id, mst_quest_list_id, quest_no, required_quest_id, mst_quest_bg_id, type, name,
       stamina_cost, boss_unit_id, bgm_id, boss_bgm_id, narration_ids, skill_rate)
ALIAS(MQuestModelData, "database.model.data.master.quest.MQuestModelData")

struct MEventQuestModelData : AnyQuest {
    int mst_event_quest_id = 0, mst_event_quest_list_id = 0, mst_event_quest_bg_id = 0;
    std::string description;
};
FIELDS(MEventQuestModelData, mst_event_quest_id, mst_event_quest_list_id, quest_no, mst_event_quest_bg_id, type, name,
       description, stamina_cost, boss_unit_id, bgm_id, boss_bgm_id, narration_ids, skill_rate)
ALIAS(MEventQuestModelData, "database.model.data.master.quest.MEventQuestModelData")

#define SCHEDULE_FIELDS                                                                                                \
    date_flg, start_date, end_date, time_flg, start_time, end_time, offset_time, offset_num, day_flg, day

struct MQuestListModelData {
    // Unlike the event lists this has no Schedule, so nothing in the record limits when the list
    // is open.
    int mst_quest_list_id = 0, quest_list_no = 0, difficulty = 0;
    std::string name, description, first_clear_items;
    int attribute = 0;
};
FIELDS(MQuestListModelData, mst_quest_list_id, quest_list_no, difficulty, name, description, first_clear_items,
       attribute)

struct MEventQuestListModelData : Schedule {
    int mst_event_quest_list_id = 0, event_list_no = 0, type = 0;
    std::string name, description, first_clear_items;
};
// SCHEDULE_FIELDS puts ten names in here, which have to match members that Schedule declares.
FIELDS(MEventQuestListModelData, mst_event_quest_list_id, event_list_no, type, name, description, SCHEDULE_FIELDS,
       first_clear_items)

// A bonus on all quests of one list.
struct Campaign : Schedule {
    int type = 0;
    // NAN marks a scale that was not filled, as 0 would be a real factor. Test it with std::isnan:
    // NAN == NAN is false, and a product with it is NAN again.
    double scale = NAN;
    std::string scale_str;
};

struct MQuestCampaignModelData : Campaign {
    // The second id joins the campaign to a quest list. The quests it applies to are those with
    // the same mst_quest_list_id.
    int mst_quest_campaign_id = 0, mst_quest_list_id = 0;
};
FIELDS(MQuestCampaignModelData, mst_quest_campaign_id, mst_quest_list_id, type, scale, scale_str, SCHEDULE_FIELDS)

struct MEventQuestCampaignModelData : Campaign {
    int mst_event_quest_campaign_id = 0, mst_event_quest_list_id = 0;
};
FIELDS(MEventQuestCampaignModelData, mst_event_quest_campaign_id, mst_event_quest_list_id, type, scale, scale_str,
       SCHEDULE_FIELDS)

// The layers behind and before a battle, from back to front.
struct Background {
    int units_at_on = 0;
    std::string file_names, parallaxes, offset_ys, auto_scroll_xs;
    int zoom_center_y = 0;
};
// A property added to Background has to be named here once and then reaches the lists of all three
// background records.
#define BACKGROUND_FIELDS units_at_on, file_names, parallaxes, offset_ys, auto_scroll_xs, zoom_center_y

// The three backgrounds differ only in the name of their id, so shared code can take a Background
// by reference. Taken by value, the record would be cut down to its base and lose the id.
struct MQuestBGModelData : Background {
    int mst_quest_bg_id = 0;
};
FIELDS(MQuestBGModelData, mst_quest_bg_id, BACKGROUND_FIELDS)
ALIAS(MQuestBGModelData, "database.model.data.master.quest.MQuestBGModelData")

struct MEventQuestBGModelData : Background {
    int mst_event_quest_bg_id = 0;
};
FIELDS(MEventQuestBGModelData, mst_event_quest_bg_id, BACKGROUND_FIELDS)
ALIAS(MEventQuestBGModelData, "database.model.data.master.quest.MEventQuestBGModelData")

struct MUnionBattleBGModelData : Background {
    int mst_union_battle_bg_id = 0;
};
FIELDS(MUnionBattleBGModelData, mst_union_battle_bg_id, BACKGROUND_FIELDS)
ALIAS(MUnionBattleBGModelData, "database.model.data.master.quest.MUnionBattleBGModelData")
