/*
 * Opens a session in one of three ways: for a new player, for one taking over an account, or for a
 * member. The stored row decides which in fields(), and the later steps read the way back from the
 * init_flg that was sent. A member's row is updated, while the other two have theirs replaced
 * through moveIn. Finally the session id and the one-time token are set for the requests that
 * follow.
 */
#include "client/server/api/session/StartAPI.h"

#include "client/base/CommonConstant.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/native/androidextension/AndroidExtensionManager.h"
#include "client/native/pushnotification/NotificationManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/forgetPlayer.h"
#include "client/server/core/codes.h"
#include "client/server/core/deviceData.h"
#include "client/utils/DateUtil.h"

using stage::Value;

namespace {

Value fields(const std::optional<TUserBasicModelData>& user) {
    // Empty device info is sent as the text "null" and an empty version as "-1".
    const std::string info = deviceInfo(), version = osVersion();
    const bool isAndroid = CommonConstant::isAndroid();
    Value fields{{"app_version", CommonConstant::APPLICATION_VERSION},
                 {"device_type", isAndroid ? TUserBasicModel::DEVICE_TYPE_ANDROID : TUserBasicModel::DEVICE_TYPE_IOS},
                 {"device_info", info.empty() ? "null" : info},
                 {"os_version", version.empty() ? "-1" : version},
                 {"device_token", isAndroid ? AndroidExtensionManager::instance().GetRegistrasionId()
                                            : NotificationManager::manager().getTokenId()}};
    // The token is tested before the ids are used, because a row written by
    // ExecuteDataMigrationAPI holds a token and no ids yet.
    if (!user) {
        fields.set("init_flg", StartAPI::INIT_FLAG_INIT);
    } else if (!user->migration_token.empty()) {
        fields.set("init_flg", StartAPI::INIT_FLAG_MIGRATION);
        fields.set("migration_token", user->migration_token);
    } else {
        fields.set("init_flg", StartAPI::INIT_FLAG_MEMBER);
        fields.set("unique_id", user->unique_id);
        fields.set("sha1_id", user->sha1_id);
    }
    return fields;
}

// The tutorial lies behind a player who comes from another device. A new one has read the terms of service.
void moveIn(const TUserBasicModelData& user, bool isTakenOver) {
    // The old player goes before the new rows are inserted, and in the same transaction, so a
    // failure between the two does not leave the tables without a player row.
    LocalDB::transaction([&] {
        forgetPlayer();
        TUserBasicModel::insert(user);
        TUserTutorialModel::insert(isTakenOver
                                       ? TUserTutorialModelData{.completed = 1, .clearDialogIsOpend = 1}
                                       : TUserTutorialModelData{.user_tutorial_id = 1, .termsOfServiceCompleted = 1});
    });
}

} // namespace

StartAPI::StartAPI(const std::optional<TUserBasicModelData>& userBasicData, Callback completeCallback,
                   Callback errorCallback, Place place)
    : APIBase({.file = FILE,
               .urlVariables = fields(userBasicData),
               .completeCallback = std::move(completeCallback),
               .renews = Renews::Session}),
      _errorCallback(std::move(errorCallback)), _place(place) {}

// A member has sent his own ids and needs only a session; the other two ways must also be given
// unique_id and sha1_id, or there would be nothing to log in with next time.
bool StartAPI::isUsable() const {
    return brings({"session_id"}) &&
           (sent("init_flg").toInt32() == INIT_FLAG_MEMBER || brings({"unique_id", "sha1_id"}));
}

void StartAPI::okStatusProcess() {
    Value user{{"session_id", data()["session_id"]}};
    // Stored as they were sent; ErrorLogAPI later reads the versions from this row.
    for (const char* const name : {"app_version", "device_type", "device_info", "device_token", "os_version"})
        user.set(name, sent(name));
    const std::int64_t time = answer()["current_time"].toInt64();
    const bool isMember = sent("init_flg").toInt32() == INIT_FLAG_MEMBER;
    // Must come before the new session id and token are set further down. A member who starts
    // again away from the title skips it.
    if (_place == Place::Title || !isMember) dropSession();
    if (isMember) {
        // Only the columns in `user` change, so the member's ids and data dates remain, and
        // followClock can then set those dates back. A row from moveIn is given no such dates, so
        // it needs no correction.
        TUserBasicModel::update({}, user);
        if (time > 0) GetMasterDataAPI::followClock(time);
    } else {
        for (const char* const name : {"unique_id", "sha1_id", "app_id"}) user.set(name, data()[name]);
        moveIn(TUserBasicModel::toModelData(user), sent("init_flg").toInt32() == INIT_FLAG_MIGRATION);
    }
    AuthenticateAPIBase::sessionId() = data()["session_id"].toText();
    UpdateRequestAPIBase::oneTimeToken() = data()["token"].toText();
    // Without a server time the start date becomes an empty text; the device's clock is not used
    // instead.
    DateUtil::setStartDate(time > 0 ? DateUtil::format(DateUtil::getDate(static_cast<double>(time))) : "");
}

bool StartAPI::ngStatusProcess() {
    if (status() == StatusCode::FORBIDDEN) {
        // Or nobody could begin here until the token has expired.
        if (sent("init_flg").toInt32() == INIT_FLAG_MIGRATION) TUserBasicModel::delAll();
    } else if (errorNo() == ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT) {
        // Only at the title is the local player given up for an expired token; elsewhere the data
        // stays.
        if (_place == Place::Title) forgetPlayer();
    } else {
        return false;
    }
    // By now the clearing above is done, whether or not there is a callback. Without one, false
    // leaves the message to the general handling.
    if (!_errorCallback) return false;
    _errorCallback(answer());
    return true;
}
