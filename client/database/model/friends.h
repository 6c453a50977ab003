// Friends, applications, requests, borrowed units, and members of unions.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/friends.h"

struct TUserFriendListModel : TableModel<TUserFriendListModelData, "user_friend_list"> {
    // The row of a player whom the server describes, for any of the three friend tables or for `toModelData`.
    [[nodiscard]] static stage::Value parseData(const stage::Value& entry);
    // The same from the list of those who may accompany a union attack.
    [[nodiscard]] static stage::Value parseDataForUnion(const stage::Value& entry);

    // At most five friends whose units are offered for a quest: those who logged in last, without the players whose
    // units came along on the last five quests.
    [[nodiscard]] static std::vector<TUserFriendListModelData> getFriendAccompanyList();
};
struct TUserFriendApplyModel : TableModel<TUserFriendApplyModelData, "user_friend_apply"> {};
struct TUserFriendRequestModel : TableModel<TUserFriendRequestModelData, "user_friend_request"> {};
struct TUserAccompanyCacheModel : TableModel<TUserAccompanyCacheModelData, "user_accompany_cache"> {};

// Members of unions are shown and never stored.
struct TUnionMemberModel {
    [[nodiscard]] static TUnionMemberModelData parseData(const stage::Value& entry);
};
