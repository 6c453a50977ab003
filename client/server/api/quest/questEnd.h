// The requests that end or extend a quest or an event quest.
#pragma once

#include "client/server/api/battle/battleEnd.h"

struct QuestData;

// Stores all that was won. After a rise in rank, the answer's `data` gains "rankup_data": what was before.
class ClearQuestAPI final : public UpdateRequestAPIBase {
public:
    explicit ClearQuestAPI(const QuestData& questData, Callback completeCallback = nullptr);

private:
    [[nodiscard]] bool isUsable() const override { return bringsAnything(); }
    void okStatusProcess() override;

    const int _questId, _eventQuestId; // one of them is 0
};

class GiveUpQuestAPI final : public GiveUpAPIBase {
public:
    // The wave that was being fought, from 1.
    GiveUpQuestAPI(const std::string& questToken, int battleNumber, Callback completeCallback = nullptr);
};

class RetryQuestAPI final : public RetryAPIBase {
public:
    // The continues of this quest, this one included.
    RetryQuestAPI(const std::string& questToken, int retryCount, Callback completeCallback = nullptr);
};
