/*
 * Exchanges mail address and password for a migration token and stores it in the player's row.
 * StartAPI sends that token when it is given this row, and only its answer brings the ids of the
 * account.
 */
#include "client/server/api/session/ExecuteDataMigrationAPI.h"

#include "client/database/model/player.h"
#include "client/server/core/codes.h"

ExecuteDataMigrationAPI::ExecuteDataMigrationAPI(const std::string& mailAddress, const std::string& password,
                                                 Callback completeCallback,
                                                 std::function<void(const std::string& message)> errorCallback)
    : APIBase({.file = "exec_data_migration",
               .urlVariables = {{"mail", mailAddress}, {"pass", password}},
               .completeCallback = std::move(completeCallback)}),
      _errorCallback(std::move(errorCallback)) {}

void ExecuteDataMigrationAPI::okStatusProcess() {
    TUserBasicModel::insert({.migration_token = data()["migration_token"].toText()});
}

// Only the two known refusals reach the callback. Without a callback they too return false, like
// other errors.
bool ExecuteDataMigrationAPI::ngStatusProcess() {
    const bool isKnown =
        errorNo() == ErrorCode::DATA_MIGRATION_NOT_FOUND || errorNo() == ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT;
    if (!isKnown || !_errorCallback) return false;
    _errorCallback(message());
    return true;
}
