// Finding other players, and making and ending friendships. What the server has done is done to the three friend tables
// at once; a refusal leaves them alone.
#pragma once

#include "client/database/data/friends.h"
#include "client/server/core/APIBase.h"

// Stores nothing.
class SearchFriendAPI final : public AuthenticateAPIBase {
public:
    explicit SearchFriendAPI(const std::string& friendUserCustomerId, Callback completeCallback = nullptr,
                             std::function<void(const std::string& message)> errorCallback = nullptr);
    [[nodiscard]] static std::optional<TUserFriendListModelData> playerIn(const stage::Value& answer); // none: nobody

private:
    bool ngStatusProcess() override;

    std::function<void(const std::string&)> _errorCallback;
};

// Takes any record of the other player. After a refusal `errorCallback` runs; then an alert tells why, and its button
// goes back one page.
class CreateFriendApplyAPI final : public UpdateRequestAPIBase {
public:
    explicit CreateFriendApplyAPI(const Friend& friendApplyData, Callback completeCallback = nullptr,
                                  std::function<void()> errorCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    TUserFriendApplyModelData _friendApplyData;
    std::function<void()> _errorCallback;
};

class CancelFriendApplyAPI final : public UpdateRequestAPIBase {
public:
    explicit CancelFriendApplyAPI(int friendUserId, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;
};

// Answers the request of another player.
class PutFriendRequestAPI final : public UpdateRequestAPIBase {
public:
    static constexpr int OK_REPLAY = 1, NG_REPLAY = 2;

    PutFriendRequestAPI(int friendUserId, bool isOKReply, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;
};

class DeleteFriendAPI final : public UpdateRequestAPIBase {
public:
    explicit DeleteFriendAPI(int friendUserId, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
};
