// One message of the union's board: a member's post, or what the server has to tell.
#pragma once

#include "client/database/data/player.h"

#include <memory>
#include <vector>

namespace stage {
class Value;
}

struct BBSBalloonData {
    static constexpr int DATA_TYPE_MEMBER_CHAT = 1, DATA_TYPE_UNION_JOIN = 2, DATA_TYPE_UNION_LEAVE = 3,
                         DATA_TYPE_UNION_EXPULSION = 4, DATA_TYPE_UNION_MASTER_CHANGE = 5, DATA_TYPE_BATTLE_YELL = 6,
                         DATA_TYPE_BATTLE_PRAY = 7, DATA_TYPE_BATTLE_ATTACK_SUCCESS = 8,
                         DATA_TYPE_BATTLE_ATTACK_FAIL = 9, DATA_TYPE_FRIEND_REWARD = 10, DATA_TYPE_RANKING = 11;
    static constexpr int CHARISMA_REWARD_HAS_RECEIVED = 1;

    [[nodiscard]] static std::shared_ptr<BBSBalloonData> generate(const stage::Value& chatData);
    [[nodiscard]] static TUserUnitModelData unitOf(const stage::Value& fields); // somebody else's

    std::string chatId;      // compared as a text
    std::int64_t number = 0; // the same, to order by: a larger one is newer
    int userId = 0, type = 0;
    std::string name, body;
    std::int64_t time = 0;
    std::shared_ptr<const TUserUnitModelData> leaderUnitData; // the store's, which follows the user; may be none
    std::vector<TUserUnitModelData> deckUnitData;             // of an attack

    // Of a reward
    std::vector<TUserPresentBoxModelData> friendRewardData;
    std::string unionBattleCharismaUserItemId;
    int received = 0;

    int playerUserId = -1, leaderUserId = -1; // set by the board when it shows the message

    [[nodiscard]] bool isMine() const { return playerUserId == userId; }
    [[nodiscard]] bool isLeader() const { return playerUserId == leaderUserId; } // who reads it is the master
    [[nodiscard]] std::string title() const;                                     // plain text
    [[nodiscard]] double contentsHeight() const;                                 // of its row
};
