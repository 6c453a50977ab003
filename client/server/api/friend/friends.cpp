/*
 * Sends the friend requests of the player and mirrors each accepted change in the local friend
 * tables; a search only reads. Which row to touch comes from the request, not from the answer.
 * Refusals that are expected are picked by error number in ngStatusProcess, and any other number
 * returns false there.
 */
#include "client/server/api/friend/friends.h"

#include "client/database/LocalDB.h"
#include "client/database/model/friends.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/utils/DateUtil.h"

SearchFriendAPI::SearchFriendAPI(const std::string& friendUserCustomerId, Callback completeCallback,
                                 std::function<void(const std::string&)> errorCallback)
    : AuthenticateAPIBase({.file = "search_friend",
                           .urlVariables = {{"friend_user_customer_id", friendUserCustomerId}},
                           .completeCallback = std::move(completeCallback)}),
      _errorCallback(std::move(errorCallback)) {}

// An id of 0 or less means that nobody was found, so no record is built from the rest of the
// answer.
std::optional<TUserFriendListModelData> SearchFriendAPI::playerIn(const stage::Value& answer) {
    if (answer["data"]["user_id"].toInt32() <= 0) return std::nullopt;
    return TUserFriendListModel::toModelData(TUserFriendListModel::parseData(answer["data"]));
}

// These four refusals are ordinary outcomes of a search: the caller gets the server's text, and
// the result is true with or without a callback.
bool SearchFriendAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::FRIEND_ALREADEY_FRIEND:
    case ErrorCode::FRIEND_CUSTOMER_ID_NOT_FOUND:
    case ErrorCode::FRIEND_OWN_CUSTOMER_ID:
    case ErrorCode::FRIEND_ALREADY_REGISTERED:
        if (_errorCallback) _errorCallback(message());
        return true;
    default:
        return false;
    }
}

// The friend's data is copied, since okStatusProcess stores it only after the answer, when the
// caller's record may be gone.
CreateFriendApplyAPI::CreateFriendApplyAPI(const Friend& friendApplyData, Callback completeCallback,
                                           std::function<void()> errorCallback)
    : UpdateRequestAPIBase({.file = "create_friend_apply",
                            .urlVariables = {{"friend_user_id", friendApplyData.user_id}},
                            .completeCallback = std::move(completeCallback)}),
      _friendApplyData{friendApplyData}, _errorCallback(std::move(errorCallback)) {}

void CreateFriendApplyAPI::okStatusProcess() {
    // The server's clock dates the application; a time of 0 or less falls back to
    // DateUtil::currentTime(). The double loses nothing, as it holds whole numbers up to 2^53
    // exactly.
    const auto time = static_cast<double>(answer()["current_time"].toInt64());
    _friendApplyData.created = DateUtil::format(DateUtil::getDate(time > 0 ? time : DateUtil::currentTime()),
                                                DateUtil::DATETIME_FORMAT_STRING);
    LocalDB::transaction([this] {
        // Deleting first keeps one row for each player: a second application to player 7 replaces
        // the old row and carries the new time.
        TUserFriendApplyModel::del({{"user_id", _friendApplyData.user_id}});
        TUserFriendApplyModel::insert(_friendApplyData);
    });
}

bool CreateFriendApplyAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::FRIEND_ALREADEY_APPLY:
    case ErrorCode::FRIEND_ALREADEY_REQUEST:
    case ErrorCode::FRIEND_ALREADEY_FRIEND:
    case ErrorCode::FRIEND_LIMIT:
    case ErrorCode::FRIEND_APPLY_LIMIT:
    case ErrorCode::FRIEND_OTHER_LIMIT:
    case ErrorCode::FRIEND_OTHER_REQUEST_LIMIT:
    case ErrorCode::FRIEND_OTHER_APPLY_LIMIT:
        if (_errorCallback) _errorCallback();
        return showMessage(RequestScreen::closePage);
    default:
        return false;
    }
}

CancelFriendApplyAPI::CancelFriendApplyAPI(int friendUserId, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "cancel_friend_apply",
                            .urlVariables = {{"friend_user_id", friendUserId}},
                            .completeCallback = std::move(completeCallback)}) {}

void CancelFriendApplyAPI::okStatusProcess() {
    TUserFriendApplyModel::del({{"user_id", sent("friend_user_id")}});
}

bool CancelFriendApplyAPI::ngStatusProcess() {
    // The alert is opened for this one refusal only; with any other number the && stops before
    // showMessage and returns false.
    return errorNo() == ErrorCode::FRIEND_APPLY_NOT_FOUND && showMessage(RequestScreen::closePage);
}

// The reply goes out as 1 to accept and 2 to decline, and okStatusProcess reads the same number
// back to tell the two apart.
PutFriendRequestAPI::PutFriendRequestAPI(int friendUserId, bool isOKReply, Callback completeCallback)
    : UpdateRequestAPIBase(
          {.file = "put_friend_request",
           .urlVariables = {{"friend_user_id", friendUserId}, {"reply", isOKReply ? OK_REPLAY : NG_REPLAY}},
           .completeCallback = std::move(completeCallback)}) {}

void PutFriendRequestAPI::okStatusProcess() {
    // One condition serves both the lookup and the deletion, so that the row that is copied is
    // also the one that goes.
    const ARCondition ofThatPlayer({{"user_id", sent("friend_user_id")}});
    LocalDB::transaction([&] {
        if (sent("reply").toInt32() == OK_REPLAY) {
            // An accepted player moves from the request table to the friend table by way of the
            // Friend part of the row. The lookup has to come before the deletion, or there would
            // be nothing left to copy.
            if (const auto request = TUserFriendRequestModel::findone(ofThatPlayer)) {
                TUserFriendListModel::insert({static_cast<const Friend&>(*request)});
            } else {
                GetMyPageDataAPI::lastGetDataTime() = 0; // only the server knows the new friend
            }
        }
        // Stands outside the test of the reply, so that a declined request leaves the table too.
        TUserFriendRequestModel::del(ofThatPlayer);
    });
}

bool PutFriendRequestAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::FRIEND_LIMIT:
    case ErrorCode::FRIEND_OTHER_LIMIT:
    case ErrorCode::FRIEND_REQUEST_NOT_FOUND:
        return showMessage();
    default:
        return false;
    }
}

DeleteFriendAPI::DeleteFriendAPI(int friendUserId, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "delete_friend",
                            .urlVariables = {{"friend_user_id", friendUserId}},
                            .completeCallback = std::move(completeCallback)}) {}

void DeleteFriendAPI::okStatusProcess() {
    TUserFriendListModel::del({{"user_id", sent("friend_user_id")}});
}
