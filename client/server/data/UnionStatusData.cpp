/*
 * Turns the server's union object into fields and derives the player's status from the master's
 * id. Control runs from parseData through setLeaderUserId to setStatus, which dispatches Changed,
 * even when the status is the same as before. The player's own id must already be in
 * UserStatusData by then, or a master is taken for a plain member.
 */
#include "client/server/data/UnionStatusData.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/player.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UserStatusData.h"
#include "stage/data/Value.h"

void UnionStatusData::setStatus(int value) {
    _status = value;
    if (value < STATUS_MEMBER)
        UnionDefenseDeckData::instance().parseDefenseUnitData({}); // the units have come back, and can be sold or fused
    dispatch(Changed{});
}

void UnionStatusData::setLeaderUserId(int value) {
    _leaderUserId = value;
    if (value > 0) {
        setStatus(value == UserStatusData::instance().userId() ? STATUS_MASTER : STATUS_MEMBER);
        return;
    }
    // Without a union, the stored clear of one configured quest decides between locked and merely
    // not joined.
    const bool isUnlocked =
        TUserQuestClearStatusModel::findone({{"mst_quest_id", ApplicationConfig::instance().unionUnlockRequiredQuestId},
                                             {"status", TUserQuestClearStatusModel::STATUS_CLEARED}})
            .has_value();
    setStatus(isUnlocked ? STATUS_NOT_JOINED : STATUS_LOCKED);
}

// The single entry keeps the object from being none, so parseData goes on to overwrite every
// field. An empty value would return early and leave the old name and memo.
void UnionStatusData::forget() {
    parseData({{"union_id", 0}});
}

void UnionStatusData::parseData(const stage::Value& data) {
    if (data.isNone()) {
        setLeaderUserId(0);
        return;
    }
    unionId = data["union_id"].toInt32();
    classType = data["class"].toInt32();
    policy = data["policy"].toInt32();
    joiningLimit = data["joining_limit"].toInt32();
    memberCount = data["member_num"].toInt32();
    name = data["name"].toText();
    memo = data["memo"].toText();
    rate = data["rate"].toInt32();
    comment = data["comment"].toText();
    leaderUserName = data["leader_user_name"].toText();
    // Must stay last: it dispatches Changed, and listeners should find the new fields by then.
    setLeaderUserId(data["leader_user_id"].toInt32());
}
