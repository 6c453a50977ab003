/*
 * Replaces the stored friends, missions and presents with the server's, hands the union's part to
 * its own data objects and notes when this happened. GetAppDataAPI notes its time here as well, so
 * both requests share one time.
 */
#include "client/server/api/session/GetMyPageDataAPI.h"

#include "client/base/playerState.h"
#include "client/database/LocalDB.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/core/TableImport.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/utils/DateUtil.h"

using stage::Value;

// Returns a reference, so callers can set the time to 0 as well as read it.
std::int64_t& GetMyPageDataAPI::lastGetDataTime() {
    struct Time {
        std::int64_t seconds = 0;
    };
    return playerState<Time>().seconds;
}

// An answer without a time would make every home page ask again.
void GetMyPageDataAPI::noteTime(const Value& answer) {
    const std::int64_t time = answer["current_time"].toInt64();
    lastGetDataTime() = time > 0 ? time : Value(DateUtil::currentTime()).toInt64();
}

void GetMyPageDataAPI::okStatusProcess() {
    if (data().isNone()) return; // it tells nothing, not that the player is in no union; the next home page asks again
    for (const ModelBase* const table :
         {&TUserFriendApplyModel::instance(), &TUserFriendListModel::instance(), &TUserFriendRequestModel::instance(),
          &TUserMissionNoteModel::instance(), &TUserPresentBoxModel::instance()}) {
        const Value& rows = data()[table->info().tableName];
        // A table the answer leaves out keeps its rows, while one sent as an empty list is
        // emptied.
        if (rows.isNone()) continue;
        // Deleting and refilling share a transaction, so a table is not left empty halfway.
        LocalDB::transaction([&] {
            table->delAll();
            for (const Value& row : rows.items()) importRow(*table, row);
        });
    }
    UnionStatusData::instance().parseData(data()["union_status"]);
    UnionDefenseDeckData::instance().parseDefenseUnitData(data()["request_defense_union_deck_list"]);
    // Noted last, when everything above has been stored.
    noteTime(answer());
}

void refreshMyPageData(std::function<void()> fetched) {
    const auto done = [fetched = std::move(fetched)](const Value&) {
        if (fetched) fetched();
    };
    // `done` is captured by copy, because the request may be sent only after this function has
    // returned.
    APIBase::whenFree(GetMyPageDataAPI::FILE, [done] { send<GetMyPageDataAPI>(done); });
}
