// Ends or extends a union attack whose battle is running.
#pragma once

#include "client/server/api/battle/battleEnd.h"

class ClearUnionAttackAPI final : public UpdateRequestAPIBase {
public:
    explicit ClearUnionAttackAPI(const std::string& unionBattleToken, Callback completeCallback = nullptr);

private:
    [[nodiscard]] bool isUsable() const override { return bringsAnything(); }
    void okStatusProcess() override;
};

class RetryUnionAttackAPI final : public RetryAPIBase {
public:
    // The count includes this continue.
    RetryUnionAttackAPI(const std::string& unionBattleToken, int retryCount, Callback completeCallback = nullptr);
};

class GiveUpUnionAttackAPI final : public GiveUpAPIBase {
public:
    explicit GiveUpUnionAttackAPI(const std::string& unionBattleToken, Callback completeCallback = nullptr);
};
