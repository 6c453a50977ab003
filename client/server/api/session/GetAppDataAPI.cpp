#include "client/server/api/session/GetAppDataAPI.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/player.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/TableImport.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/server/data/bonuses.h"
#include "client/utils/amounts.h"

using stage::Value;

namespace {

// Adds to those that are cleared already.
template <class Model, class Quest>
void storeCleared(const Value& ids, Quest Model::ModelData::*quest, SqlText column) {
    if (ids.isNone()) return;
    ARTransaction transaction = Model::begin();
    Model::del({{column, integerKeys(ids)}});
    for (const Value& id : ids.items()) {
        if (id.toInt32() <= 0) continue; // no later answer would take it away
        typename Model::ModelData row;
        row.*quest = id.toInt32();
        row.status = TUserQuestClearStatusModel::STATUS_CLEARED;
        Model::insert(row);
    }
    transaction.commit();
}

} // namespace

// --- GetMasterDataAPI ------------------------------------------------------------------------------------------------

std::vector<std::string> packsIn(const stage::Value& answer) {
    std::vector<std::string> paths;
    for (const stage::Value& path : answer["data"]["contents_data"].items()) paths.push_back(path.toText());
    return paths;
}

void GetMasterDataAPI::okStatusProcess() {
    completeLater();
    RequestScreen::setLoading(true);
    ApplicationConfig& config = ApplicationConfig::instance();
    config.parseData(data()["app_config"]);
    const std::int64_t version = data()["contents_timestamp"].toInt64();
    config.contentsTimestamp = version > 0 ? std::to_string(version) : "";
    processDataUpdate([this, self = shared_from_this()] {
        completeDataUpdate();
        RequestScreen::setLoading(false);
        complete();
    });
}

void GetMasterDataAPI::processDataUpdate(std::function<void()> done) {
    TableImport::run(data(), TableImport::masterTables(), std::move(done));
}

// From now on the server sends only what is newer. The contents follow when they have been fetched.
void GetMasterDataAPI::completeDataUpdate() {
    const std::int64_t time = answer()["current_time"].toInt64();
    if (time <= 0) return;
    Value row{{"mst_timestamp", time}, {"current_mst_timestamp", time}};
    if (!data()["contents_data"].items().empty()) row.set("contents_timestamp", time);
    TUserBasicModel::update({}, row);
}

// --- GetAppDataAPI ---------------------------------------------------------------------------------------------------

void GetAppDataAPI::processDataUpdate(std::function<void()> done) {
    if (const Value& user = data()["user_basic"][0]; !user.isNone())
        TUserBasicModel::update({}, {{"ignore_push_notification_flgs", user["ignore_push_notification_flgs"].toText()},
                                     {"mail", user["mail"].toText()}});
    LoginBonusData::instance().parseData(data()["login_bonus"]);
    storeCleared<TUserQuestClearStatusModel>(data()["user_quest_clear_status"],
                                             &TUserQuestClearStatusModelData::mst_quest_id, "mst_quest_id");
    storeCleared<TUserEventQuestClearStatusModel>(data()["user_event_quest_clear_status"],
                                                  &TUserEventQuestClearStatusModelData::mst_event_quest_id,
                                                  "mst_event_quest_id");
    // Whether unions are open to the player follows from the configuration and the cleared quests.
    UnionStatusData::instance().parseData(data()["union_status"]);
    UnionDefenseDeckData::instance().parseDefenseUnitData(data()["request_defense_union_deck_list"]);

    static const TableImport::Tables tables = [] {
        TableImport::Tables all = TableImport::masterTables();
        all.insert(all.end(), TableImport::userTables().begin(), TableImport::userTables().end());
        return all;
    }();
    TableImport::run(data(), tables, std::move(done));
}

void GetAppDataAPI::completeDataUpdate() {
    UserStatusData& status = UserStatusData::instance();
    const int before = status.friendPoint();
    if (const Value& user = data()["user_status"][0]; !user.isNone()) status.parseData(user);
    // After a take-over the player's id is known only now, and with it whether the player leads the union.
    UnionStatusData& unionStatus = UnionStatusData::instance();
    unionStatus.setLeaderUserId(unionStatus.leaderUserId());
    // Friend points beyond the login bonus were earned by lending a unit to others.
    const int earned =
        boundedRest(boundedRest(status.friendPoint(), before), LoginBonusData::instance().loginBonusFriendPoint);
    if (earned > 0 && !status.isInitialData) {
        AccompanyBonusData::instance().friendPoint = earned;
        AccompanyBonusData::instance().isReceived = false;
    }
    GetMasterDataAPI::completeDataUpdate();
    GetMyPageDataAPI::noteTime(answer());
}
