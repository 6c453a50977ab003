#include "client/server/api/session/GetAppDataAPI.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/server/data/bonuses.h"
#include "client/utils/amounts.h"
#include "stage/Stage.h"

#include <algorithm>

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

constexpr auto AHEAD = &TUserGameSettingModelData::server_clock_ahead;

// The device's clock may be wrong, but it goes on evenly.
std::int64_t aheadOfDevice(std::int64_t time) {
    return time - stage::Stage::instance().clock().wall() / 1000;
}

} // namespace

// --- GetMasterDataAPI ------------------------------------------------------------------------------------------------

std::vector<std::string> packsIn(const stage::Value& answer) {
    std::vector<std::string> paths;
    for (const stage::Value& path : answer["data"]["contents_data"].items()) paths.push_back(path.toText());
    return paths;
}

// Any member may be missing; but without `data` every table of the player would be emptied. And whoever has no master
// data yet and gets none would be dated as if he had all of it, and never be sent any.
bool GetMasterDataAPI::isUsable() const {
    const auto bringsRows = [this](const ModelBase* table) {
        return !data()[table->info().tableName]["up"].items().empty();
    };
    return !data().isNone() &&
           (sent("mst_timestamp").toInt64() > 0 || std::ranges::any_of(TableImport::masterTables(), bringsRows));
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
    importTables(TableImport::masterTables(), std::move(done));
}

// Who says that there is no master data here is sent all of it, and never hears what is gone.
void GetMasterDataAPI::importTables(const TableImport::Tables& tables, std::function<void()> done) const {
    const bool isWhole = sent("mst_timestamp").toInt64() == 0;
    TableImport::run(data(), tables, std::move(done),
                     isWhole ? TableImport::Master::Whole : TableImport::Master::Changes);
}

// From now on the server sends only what is newer. The contents follow when they have been fetched.
void GetMasterDataAPI::completeDataUpdate() {
    const std::int64_t time = answer()["current_time"].toInt64();
    if (time <= 0) return;
    Value row{{"mst_timestamp", time}, {"current_mst_timestamp", time}};
    if (!data()["contents_data"].items().empty()) row.set("contents_timestamp", time);
    TUserBasicModel::update({}, row);
    TUserGameSettingModel::setValue(AHEAD, aheadOfDevice(time));
}

void GetMasterDataAPI::followClock(std::int64_t time) {
    constexpr std::int64_t DRIFT = 600; // seconds, of a device's clock and from one server to another
    const std::int64_t back = TUserGameSettingModel::getValue(AHEAD) - aheadOfDevice(time);
    const auto user = TUserBasicModel::findone();
    if (!user || back < DRIFT) return;
    const auto earlier = [back](std::int64_t date) { return std::max<std::int64_t>(0, date - back - DRIFT); };
    LocalDB::transaction([&] {
        TUserBasicModel::update({}, {{"mst_timestamp", earlier(user->mst_timestamp)},
                                     {"current_mst_timestamp", earlier(user->current_mst_timestamp)},
                                     {"contents_timestamp", earlier(user->contents_timestamp)},
                                     {"current_contents_timestamp", earlier(user->current_contents_timestamp)}});
        TUserGameSettingModel::setValue(AHEAD, aheadOfDevice(time));
    });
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
    importTables(tables, std::move(done));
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

void refreshAppData(std::function<void()> fetched) {
    const auto done = [fetched = std::move(fetched)](const Value&) {
        if (fetched) fetched();
    };
    APIBase::whenFree(GetAppDataAPI::FILE, [done] { send<GetAppDataAPI>(done); });
}
