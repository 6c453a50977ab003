// What the pages tell the player, ranks, missions, campaigns that take a code, and the catalogue of files.
#pragma once

#include "stage/base/fields.h"

#include <string>

// Declares plain records without methods, one for each kind of row, with a FIELDS list after each
// that names its members. A fresh record has 0 for numbers and empty texts, so a column that was
// not filled can't be told from a stored 0 or a stored empty text. Periods are kept as text and
// have to be parsed before they can be compared with a clock.
struct MNewsModelData {
    int mst_news_id = 0;
    std::string title, body;
    int type = 0;
    std::string image_file_id, start_time, end_time, updated;
};
FIELDS(MNewsModelData, mst_news_id, title, body, type, image_file_id, start_time, end_time, updated)

struct MHelpModelData {
    int mst_help_id = 0;
    std::string head, sub_title, sub_image, description;
};
FIELDS(MHelpModelData, mst_help_id, head, sub_title, sub_image, description)

struct MTipsModelData {
    int mst_tips_id = 0;
    std::string title, body;
};
FIELDS(MTipsModelData, mst_tips_id, title, body)

struct MSupportCategoryModelData {
    int mst_support_category_id = 0;
    std::string name, mail_title, mail_body;
};
FIELDS(MSupportCategoryModelData, mst_support_category_id, name, mail_title, mail_body)

struct MRankModelData {
    // mst_rank_id identifies the row, while rank is a value in it; nothing here makes the two
    // equal, so don't use one for the other in a search.
    int mst_rank_id = 0, rank = 0, required_exp = 0, friend_num = 0, stamina = 0;
};
FIELDS(MRankModelData, mst_rank_id, rank, required_exp, friend_num, stamina)

struct MMissionNoteModelData {
    int mst_mission_note_id = 0;
    std::string name, description;
    // The last three describe an item in the same way as in TUserPresentBoxModelData and
    // MMedalShopItemModelData: item_id needs item_type beside it to be understood.
    int type = 0, value = 0, item_type = 0, item_id = 0, item_num = 0;
};
FIELDS(MMissionNoteModelData, mst_mission_note_id, name, description, type, value, item_type, item_id, item_num)

struct MCampaignModelData {
    int mst_campaign_id = 0;
    std::string name;
    int available_limit = 0, disp_separate_flg = 0;
    std::string start_time, end_time;
};
FIELDS(MCampaignModelData, mst_campaign_id, name, available_limit, disp_separate_flg, start_time, end_time)

struct MInvitationModelData {
    int mst_invitation_id = 0;
    std::string name;
    int invitation_limit = 0;
    std::string start_time, end_time;
};
FIELDS(MInvitationModelData, mst_invitation_id, name, invitation_limit, start_time, end_time)

struct MFileClientDataModelData {
    int mst_file_client_data_id = 0;
    std::string category, file_name, file_type, description;
};
FIELDS(MFileClientDataModelData, mst_file_client_data_id, category, file_name, file_type, description)
ALIAS(MFileClientDataModelData, "database.model.data.master.MFileClientDataModelData")
