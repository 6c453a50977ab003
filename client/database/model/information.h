// News, help, tips, ranks, missions, campaigns that take a code, and the catalogue of files.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/information.h"

// Binds the tables of news, help, tips, ranks, missions, campaigns and files to their row types.
// The operations come from TableModel; what is added here is named values for some columns.
struct MNewsModel : TableModel<MNewsModelData, "mst_news"> {
    static constexpr int TYPE_EVENT = 1, TYPE_IMPORTANT = 2, TYPE_OTHER = 3;
};
struct MHelpModel : TableModel<MHelpModelData, "mst_help"> {};
struct MTipsModel : TableModel<MTipsModelData, "mst_tips"> {};
struct MSupportCategoryModel : TableModel<MSupportCategoryModelData, "mst_support_category"> {};
struct MRankModel : TableModel<MRankModelData, "mst_rank"> {};
// These numbers overlap with those of MNewsModel: 2 is an event quest here but important news
// there.
struct MMissionNoteModel : TableModel<MMissionNoteModelData, "mst_mission_note"> {
    static constexpr int TYPE_QUEST = 1, TYPE_EVENT_QUEST = 2, TYPE_TOTAL_LOGIN = 3;
};
struct MCampaignModel : TableModel<MCampaignModelData, "mst_campaign"> {};
struct MInvitationModel : TableModel<MInvitationModelData, "mst_invitation"> {};
// File types are texts, not numbers, and compare by exact case: "MP3" does not equal
// FILE_TYPE_MP3.
struct MFileClientDataModel : TableModel<MFileClientDataModelData, "mst_file_client_data"> {
    static constexpr std::string_view FILE_TYPE_ATF = "atf", FILE_TYPE_SKELETAL = "skeletal",
                                      FILE_TYPE_PARTICLE = "particle", FILE_TYPE_MP3 = "mp3";
};
