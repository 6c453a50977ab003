// Refreshes what changes while the player stays at home: friends, missions, presents and the union.
#pragma once

#include "client/server/core/APIBase.h"

class GetMyPageDataAPI final : public AuthenticateAPIBase {
public:
    static constexpr const char* FILE = "get_mypage_data";

    explicit GetMyPageDataAPI(Callback completeCallback = nullptr)
        : AuthenticateAPIBase({.file = FILE, .completeCallback = std::move(completeCallback)}) {}

    // Server time, in seconds, of the last answer that brought this data; 0 makes the next home page ask again.
    [[nodiscard]] static std::int64_t& lastGetDataTime();
    static void noteTime(const stage::Value& answer);

private:
    void okStatusProcess() override;
};

// For what has just changed on the server. A request that is under way may have asked before, so this one follows it.
void refreshMyPageData(std::function<void()> fetched = nullptr);
