// What the requests that end or extend a battle have in common, for quests and union attacks alike.
#pragma once

#include "client/server/core/APIBase.h"
#include "client/server/data/ClearResult.h"

// What a clear has brought, of a quest or a union attack.
[[nodiscard]] ClearResult clearResultIn(const stage::Value& answer);

// The interrupted quest ends with it.
class GiveUpAPIBase : public UpdateRequestAPIBase {
protected:
    using UpdateRequestAPIBase::UpdateRequestAPIBase;

private:
    void okStatusProcess() final;
};

// Buys the continue whose number it sends as "retry_num". Each number is paid once.
class RetryAPIBase : public UpdateRequestAPIBase {
public:
    static constexpr int REQUIRED_ORB_COUNT = 1;

protected:
    using UpdateRequestAPIBase::UpdateRequestAPIBase;

private:
    void okStatusProcess() final;
};
