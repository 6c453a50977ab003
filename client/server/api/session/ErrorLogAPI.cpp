/*
 * Sends a log text along with what is known of the sender, and reports the outcome through one of
 * two callbacks. An answer from the server ends in checkStatusCode, a failed transfer in
 * ioErrorHandler.
 */
#include "client/server/api/session/ErrorLogAPI.h"

#include "client/base/CommonConstant.h"
#include "client/database/model/player.h"
#include "client/server/core/codes.h"
#include "client/server/core/deviceData.h"

using stage::Value;

namespace {

// Errors can occur before a player row exists; then the device itself supplies the facts, with a
// user_info of 0.
Value sender() {
    if (const auto user = TUserBasicModel::findone())
        return {{"unique_id", user->unique_id}, {"os_version", user->os_version}, {"app_version", user->app_version}};
    return {{"user_info", 0},
            {"device_info", deviceInfo()},
            {"os_version", osVersion()},
            {"app_version", CommonConstant::APPLICATION_VERSION}};
}

Value with(Value fields, const char* name, const std::string& value) {
    fields.set(name, value);
    return fields;
}

} // namespace

ErrorLogAPI::ErrorLogAPI(const std::string& errorLogStrings, std::function<void()> onSendSuccess,
                         std::function<void()> onSendFailed)
    : APIBase({.file = "send_client_error",
               .urlVariables = with(sender(), "data", errorLogStrings),
               .isAsync = true,
               .mayOverlap = true}),
      _onSendSuccess(std::move(onSendSuccess)), _onSendFailed(std::move(onSendFailed)) {}

// An answer without contents counts as success too. Either callback may be empty.
void ErrorLogAPI::checkStatusCode() {
    const bool isTaken = status() == StatusCode::OK || status() == StatusCode::NO_CONTENTS;
    if (const auto& callback = isTaken ? _onSendSuccess : _onSendFailed) callback();
}

// True marks the failure as handled, even when there is no callback to tell.
bool ErrorLogAPI::ioErrorHandler() {
    if (_onSendFailed) _onSendFailed();
    return true;
}
