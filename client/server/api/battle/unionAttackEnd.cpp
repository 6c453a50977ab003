/*
 * Sends the end, the continue or the surrender of a union attack, each named by its battle token.
 * A clear does its own bookkeeping, in one transaction. The continue and the surrender only build
 * their requests here and leave the bookkeeping to their base classes.
 */
#include "client/server/api/battle/unionAttackEnd.h"

#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"

using stage::Value;

ClearUnionAttackAPI::ClearUnionAttackAPI(const std::string& unionBattleToken, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "clear_union_attack",
                            .urlVariables = {{"union_battle_token", unionBattleToken}},
                            .completeCallback = std::move(completeCallback)}) {}

// The order matters: the status is taken first, so that the orbs are added to the server's count
// and not overwritten by it. Each orb box builds on the one before: 10 gift orbs and boxes of 3
// and 2 make 13, then 15.
void ClearUnionAttackAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        UserStatusData& player = UserStatusData::instance();
        TUserQuestResumeDataModel::clear();
        if (const Value& userStatus = data()["user_status"]; !userStatus.isNone()) player.parseData(userStatus);
        storeGifts(data()["units"]["user_units"], data()["evolution_items"]);
        // The status does not hold the orbs of the two boxes yet.
        for (const Value& box : data()["charisma_items"].items())
            if (box["item_id"].toInt32() != 0 && box["item_type"].toInt32() == ItemType::ORB)
                player.setGiftOrb(boundedSum(player.giftOrb(), box["item_num"].toInt32()));
    });
}

// The count must go out as "retry_num", the name under which the base class reads it back to see
// whether this continue is paid.
RetryUnionAttackAPI::RetryUnionAttackAPI(const std::string& unionBattleToken, int retryCount, Callback completeCallback)
    : RetryAPIBase({.file = "retry_union_attack",
                    .urlVariables = {{"union_battle_token", unionBattleToken}, {"retry_num", retryCount}},
                    .completeCallback = std::move(completeCallback)}) {}

GiveUpUnionAttackAPI::GiveUpUnionAttackAPI(const std::string& unionBattleToken, Callback completeCallback)
    : GiveUpAPIBase({.file = "giveup_union_attack",
                     .urlVariables = {{"union_battle_token", unionBattleToken}},
                     .completeCallback = std::move(completeCallback)}) {}
