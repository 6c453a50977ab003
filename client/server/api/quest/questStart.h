// The two requests before a quest or an event quest.
#pragma once

#include "client/database/data/friends.h"
#include "client/server/api/quest/ChosenQuest.h"
#include "client/server/core/APIBase.h"

struct QuestData;

// Players who are no friends, and whose leaders may come along. Nothing of it is stored.
class GetAccompanyListAPI final : public AuthenticateAPIBase {
public:
    explicit GetAccompanyListAPI(int requestCount, Callback completeCallback = nullptr);
    [[nodiscard]] static std::vector<TUserFriendListModelData> playersIn(const stage::Value& answer);
};

// Spends the stamina, marks the quest as challenged and remembers who came along.
class StartQuestAPI final : public UpdateRequestAPIBase {
public:
    static constexpr int TYPE_NORMAL_QUEST = 1, TYPE_EVENT_QUEST = 2;

    StartQuestAPI(ChosenQuest masterQuestData, int accompanyUserId, int userDeckId,
                  Callback completeCallback = nullptr);
    // The quest with its enemies; whoever comes along is still missing.
    [[nodiscard]] static std::shared_ptr<QuestData> questIn(const stage::Value& answer, const ChosenQuest& chosen);

private:
    [[nodiscard]] bool isPriceKept() const override {
        return _masterQuestData.staminaCostNow() == _masterQuestData.row().stamina_cost;
    }
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    const ChosenQuest _masterQuestData;
};
