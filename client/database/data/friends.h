// Other players: friends, applications and requests, members of unions.
#pragma once

#include "stage/base/fields.h"

#include <cstdint>
#include <string>

// Builds the records of other players by inheritance: the lent unit's columns at the base, then
// the player's identity, then the last login, then what one table adds. The union member skips the
// step with the login and has its own times. Two macros spread the shared names into the FIELDS
// lists, since those lists name inherited members too. The type that leaderUnit() returns is only
// declared here, so a caller has to include player.h.
struct TUserUnitModelData;

// The unit that another player lends.
struct LeaderUnit {
    // A new column here also has to go into LEADER_UNIT_FIELDS and, if icons, details or battles
    // need it, into leaderUnit().
    int leader_unit_mst_id = 0, leader_unit_level = 0, leader_unit_charisma = 0, leader_unit_hp = 0,
        leader_unit_attack = 0, leader_unit_defense = 0, leader_unit_speed = 0, leader_unit_bonus_hp = 0,
        leader_unit_bonus_attack = 0, leader_unit_bonus_defense = 0, leader_unit_bonus_speed = 0,
        leader_unit_active_skill_1_level = 0, leader_unit_active_skill_2_level = 0;

    // As a record for icons, details and battles. It is nobody's own: its `user_unit_id` is 0.
    [[nodiscard]] TUserUnitModelData leaderUnit() const;
};
// Expands to thirteen names without brackets, so that it fits between the other arguments of
// FIELDS.
#define LEADER_UNIT_FIELDS                                                                                             \
    leader_unit_mst_id, leader_unit_level, leader_unit_charisma, leader_unit_hp, leader_unit_attack,                   \
        leader_unit_defense, leader_unit_speed, leader_unit_bonus_hp, leader_unit_bonus_attack,                        \
        leader_unit_bonus_defense, leader_unit_bonus_speed, leader_unit_active_skill_1_level,                          \
        leader_unit_active_skill_2_level

struct OtherPlayer : LeaderUnit {
    std::string user_customer_id;
    int user_id = 0;
    std::string name;
    int rank = 0;
    std::string comment, created;
};
// `created` is left out because the records name it themselves, at the end of their lists.
#define OTHER_PLAYER_FIELDS user_customer_id, user_id, name, rank, comment

// What friends, applications and requests have in common.
struct Friend : OtherPlayer {
    std::int64_t last_login = 0;
};

struct TUserFriendListModelData : Friend {
    // This user_unit_id is a column of the friend's row. The record that leaderUnit() returns
    // doesn't take it over and has 0 there.
    int user_friend_list_id = 0, user_position_id = 0, user_unit_id = 0;
};
FIELDS(TUserFriendListModelData, user_friend_list_id, OTHER_PLAYER_FIELDS, user_position_id, user_unit_id,
       LEADER_UNIT_FIELDS, last_login, created)
ALIAS(TUserFriendListModelData, "database.model.data.transaction.friend.TUserFriendListModelData")

struct TUserFriendApplyModelData : Friend {
    int user_friend_apply_id = 0;
};
FIELDS(TUserFriendApplyModelData, user_friend_apply_id, OTHER_PLAYER_FIELDS, LEADER_UNIT_FIELDS, last_login, created)

struct TUserFriendRequestModelData : Friend {
    int user_friend_request_id = 0;
};
FIELDS(TUserFriendRequestModelData, user_friend_request_id, OTHER_PLAYER_FIELDS, LEADER_UNIT_FIELDS, last_login,
       created)

struct TUnionMemberModelData : OtherPlayer {
    int user_friend_list_id = 0, policy = 0, point = 0, point_rank = 0, union_invitation_policy = 0, deleted = 0;
    // A member is not a Friend, so code written for Friend can't take one; there is no last_login
    // here, only last_access.
    std::int64_t last_access = 0, applied = 0;
    int invited = 0;
};
FIELDS(TUnionMemberModelData, user_friend_list_id, OTHER_PLAYER_FIELDS, policy, point, point_rank,
       union_invitation_policy, deleted, LEADER_UNIT_FIELDS, last_access, applied, invited, created)

struct TUserAccompanyCacheModelData {
    // Keeps only the player's user_id; name, rank and lent unit have to come from another record.
    int user_accompany_cache_id = 0, user_id = 0;
    std::string created;
};
FIELDS(TUserAccompanyCacheModelData, user_accompany_cache_id, user_id, created)
