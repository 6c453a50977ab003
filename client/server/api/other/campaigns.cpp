/*
 * Sends serial codes and invitation codes, and hands the server's text to the caller when a code
 * is refused. Success stores no present here; it only sets the time of the last home page fetch to
 * 0, so that the data is fetched anew. Both requests share this through CodeAPIBase, and each
 * picks in its own ngStatusProcess the refusals to pass on.
 */
#include "client/server/api/other/campaigns.h"

#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"

CodeAPIBase::CodeAPIBase(Request request, ErrorCallback errorCallback)
    : UpdateRequestAPIBase(std::move(request)), _errorCallback(std::move(errorCallback)) {}

void CodeAPIBase::okStatusProcess() {
    GetMyPageDataAPI::lastGetDataTime() = 0;
}

// Returns true even without a callback, so that ngStatusProcess can end with it and count the
// refusal as handled.
bool CodeAPIBase::tellCaller() {
    if (_errorCallback) _errorCallback(message());
    return true;
}

SetSerialCodeAPI::SetSerialCodeAPI(int masterCampaignId, const std::string& serialCode, Callback completeCallback,
                                   ErrorCallback errorCallback)
    : CodeAPIBase({.file = "set_serial_code",
                   .urlVariables = {{"campaign_id", masterCampaignId}, {"code", serialCode}},
                   .completeCallback = std::move(completeCallback)},
                  std::move(errorCallback)) {}

bool SetSerialCodeAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::CAMPAIGN_CODE_EXPIRED:
        // The order matters: tellCaller always returns true, so in first place it would keep
        // updateAndRetry from ever running. The caller hears of the refusal only if updateAndRetry
        // returns false.
        return updateAndRetry() || tellCaller();
    case ErrorCode::CAMPAIGN_CODE_INVALID:
    case ErrorCode::CAMPAIGN_CODE_SPENT:
    case ErrorCode::CAMPAIGN_CODE_LIMIT:
    case ErrorCode::ESSENTIAL_ITEM_NOT_INPUT:
        return tellCaller();
    default:
        return false;
    }
}

SetInvitationAPI::SetInvitationAPI(const std::string& invitationCode, Callback completeCallback,
                                   ErrorCallback errorCallback)
    : CodeAPIBase({.file = "set_invitation",
                   .urlVariables = {{"code", invitationCode}},
                   .completeCallback = std::move(completeCallback)},
                  std::move(errorCallback)) {}

void SetInvitationAPI::okStatusProcess() {
    // This override replaces the one of the base class, which has to be called by name, or the
    // home page data would not be marked as outdated.
    CodeAPIBase::okStatusProcess();
    UserStatusData::instance().setInvited(true);
}

bool SetInvitationAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::INVITATION_CODE_NOT_FOUND:
    case ErrorCode::INVITATION_CODE_INVITED:
    case ErrorCode::INVITATION_CODE_SAME_TIME_INPUT:
        return tellCaller();
    default:
        return false;
    }
}
