// Finding, joining, founding, running and leaving a union.
#pragma once

#include "client/server/api/union/UnionAPIBase.h"
#include "client/server/data/UnionData.h"

// What the lists below bring: of unions, and of players.
[[nodiscard]] std::vector<UnionData> unionsIn(const stage::Value& answer);
[[nodiscard]] std::vector<TUnionMemberModelData> playersIn(const stage::Value& answer);

// --- Without a union -------------------------------------------------------------------------------------------------

// An empty name and a 0 match every union.
struct SearchUnionAPI final : UnionReadAPIBase {
    SearchUnionAPI(const std::string& name, int policy, int joiningLimit, UnionCallbacks callbacks)
        : UnionAPIBase("search_union", {{"name", name}, {"policy", policy}, {"joining_limit", joiningLimit}},
                       std::move(callbacks)) {}
};

// Makes the player the master, and dispatches the first two units of the first deck.
class CreateUnionAPI final : public UnionUpdateAPIBase {
public:
    CreateUnionAPI(const std::string& name, int policy, int joiningLimit, const std::string& comment,
                   UnionCallbacks callbacks)
        : UnionAPIBase("create_union",
                       {{"name", name}, {"policy", policy}, {"joining_limit", joiningLimit}, {"comment", comment}},
                       std::move(callbacks)) {}

private:
    void okStatusProcess() override;
};

// Joins a union that approves by itself, and applies to any other.
struct CreateUnionMemberApplyAPI final : UnionUpdateAPIBase {
    CreateUnionMemberApplyAPI(int unionId, UnionCallbacks callbacks)
        : UnionAPIBase("create_union_member_apply", {{"union_id", unionId}}, std::move(callbacks)) {}
};

// Shows the player to the masters who look for members.
struct SetUnionInvitationAPI final : UnionUpdateAPIBase {
    SetUnionInvitationAPI(int policy, UnionCallbacks callbacks)
        : UnionAPIBase("set_union_invitation", {{"policy", policy}}, std::move(callbacks)) {}
};

// The unions that have invited the player.
struct GetUnionMemberInvitationList final : UnionReadAPIBase {
    explicit GetUnionMemberInvitationList(UnionCallbacks callbacks)
        : UnionAPIBase("get_union_member_invitation_list", {}, std::move(callbacks)) {}
};

// --- Every member ----------------------------------------------------------------------------------------------------

class GetUnionStatusAPI final : public UnionReadAPIBase {
public:
    explicit GetUnionStatusAPI(UnionCallbacks callbacks) : UnionAPIBase("get_union_status", {}, std::move(callbacks)) {}
    [[nodiscard]] static UnionData unionIn(const stage::Value& answer);

private:
    void okStatusProcess() override; // notes who the master is
};

struct GetUnionMemberListAPI final : UnionReadAPIBase {
    explicit GetUnionMemberListAPI(UnionCallbacks callbacks)
        : UnionAPIBase("get_union_member_list", {}, std::move(callbacks)) {}
};

class SecessionUnionAPI final : public UnionUpdateAPIBase {
public:
    explicit SecessionUnionAPI(UnionCallbacks callbacks) : UnionAPIBase("secession_union", {}, std::move(callbacks)) {}

private:
    void okStatusProcess() override;
};

// Reports that the union's tutorial has been seen to its end.
class ChgGvgTutorialStatusAPI final : public UnionUpdateAPIBase {
public:
    // `refused` runs before the alert shows, which would else lie under the tutorial's dim.
    ChgGvgTutorialStatusAPI(Callback completeCallback, std::function<void()> refused)
        : UnionAPIBase("chg_gvg_tutorial_status", {}, {std::move(completeCallback)}), _refused(std::move(refused)) {}

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    std::function<void()> _refused;
};

// --- The master ------------------------------------------------------------------------------------------------------

struct ChgUnionAPI final : UnionUpdateAPIBase {
    ChgUnionAPI(const std::string& name, int policy, int joiningLimit, const std::string& comment,
                const std::string& memo, UnionCallbacks callbacks)
        : UnionAPIBase("chg_union",
                       {{"name", name},
                        {"policy", policy},
                        {"joining_limit", joiningLimit},
                        {"comment", comment},
                        {"memo", memo}},
                       std::move(callbacks)) {}
};

// The server carries an expulsion out on the next day; until then it can be cancelled.
struct DeleteUnionMemberAPI final : UnionUpdateAPIBase {
    DeleteUnionMemberAPI(int userId, UnionCallbacks callbacks)
        : UnionAPIBase("delete_union_member", {{"user_id", userId}}, std::move(callbacks)) {}
};

struct CancelDeleteUnionMemberAPI final : UnionUpdateAPIBase {
    CancelDeleteUnionMemberAPI(int userId, UnionCallbacks callbacks)
        : UnionAPIBase("cancel_delete_union_member", {{"user_id", userId}}, std::move(callbacks)) {}
};

class ChgUnionLeaderAPI final : public UnionUpdateAPIBase {
public:
    ChgUnionLeaderAPI(int userId, UnionCallbacks callbacks)
        : UnionAPIBase("chg_union_leader", {{"user_id", userId}}, std::move(callbacks)) {}

private:
    void okStatusProcess() override;
};

// Those who have applied, and the answer to one of them.
struct GetUnionMemberRequestListAPI final : UnionReadAPIBase {
    explicit GetUnionMemberRequestListAPI(UnionCallbacks callbacks)
        : UnionAPIBase("get_union_member_request_list", {}, std::move(callbacks)) {}
};

struct PutUnionMemberRequestAPI final : UnionUpdateAPIBase {
    PutUnionMemberRequestAPI(int userId, int reply, UnionCallbacks callbacks)
        : UnionAPIBase("put_union_member_request", {{"user_id", userId}, {"reply", reply}}, std::move(callbacks)) {}
};

// Those who wish to be invited, and the invitation of one of them.
struct SearchUnionMemberAPI final : UnionReadAPIBase {
    explicit SearchUnionMemberAPI(UnionCallbacks callbacks)
        : UnionAPIBase("search_union_member", {}, std::move(callbacks)) {}
};

struct ExecUnionMemberInvitationAPI final : UnionUpdateAPIBase {
    ExecUnionMemberInvitationAPI(int userId, UnionCallbacks callbacks)
        : UnionAPIBase("exec_union_member_invitation", {{"user_id", userId}}, std::move(callbacks)) {}
};
