// The union's message board. It lies above the ordinary dialogs, so its refusals are shown above all.
#pragma once

#include "client/database/data/player.h"
#include "client/server/api/union/UnionAPIBase.h"

class GetUnionChatAPI final : public AuthenticateAPIBase {
public:
    struct Query {
        bool isAsync = true;
        std::string fromId = {}; // empty: from the beginning
        int category = 99;       // all tabs
        int limit = -1;
        std::string toId = {};
        bool mayOverlap = false;
        std::function<void()> endCallback = nullptr;
    };
    GetUnionChatAPI(Callback completeCallback, const Query& query);
};

struct ExecUnionChatAPI final : UnionUpdateAPIBase {
    ExecUnionChatAPI(const std::string& comment, UnionCallbacks callbacks)
        : UnionAPIBase("exec_union_chat", {{"comment", comment}}, std::move(callbacks), ABOVE_ALL) {}
};

struct DeleteUnionChatAPI final : UnionUpdateAPIBase {
    DeleteUnionChatAPI(const std::string& chatId, UnionCallbacks callbacks)
        : UnionAPIBase("delete_union_chat", {{"chat_id", chatId}}, std::move(callbacks), ABOVE_ALL) {}
};

// The answer brings only units and evolution items; the rest is credited as the message has announced it.
class ReceiveUnionAttackCharismaItemsAPI final : public UnionUpdateAPIBase {
public:
    ReceiveUnionAttackCharismaItemsAPI(const std::string& chatId, const std::string& unionBattleCharismaUserItemId,
                                       std::vector<TUserPresentBoxModelData> itemData, UnionCallbacks callbacks);

private:
    [[nodiscard]] bool isUsable() const override { return bringsAnything(); }
    void okStatusProcess() override;

    std::vector<TUserPresentBoxModelData> _itemData;
};
