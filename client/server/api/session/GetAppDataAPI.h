// The two requests that bring master data. Both show the loading overlay until everything is stored.
#pragma once

#include "client/server/core/APIBase.h"
#include "client/server/core/TableImport.h"

// The paths of the packs that are still to be fetched.
[[nodiscard]] std::vector<std::string> packsIn(const stage::Value& answer);

// For a new player, who has nothing else yet.
class GetMasterDataAPI : public AuthenticateAPIBase {
public:
    static constexpr const char* FILE = "get_master_data";

    explicit GetMasterDataAPI(Callback completeCallback = nullptr)
        : GetMasterDataAPI(FILE, std::move(completeCallback)) {}

    // The data here is dated by the server's clock. When that was ahead and has been set right, the dates go back as
    // far, or all that has changed since would count as known. For the start of each session.
    static void followClock(std::int64_t time);

protected:
    GetMasterDataAPI(const char* file, Callback completeCallback)
        : AuthenticateAPIBase({.file = file, .completeCallback = std::move(completeCallback), .renews = Renews::Data}) {
    }

    virtual void processDataUpdate(std::function<void()> done);
    virtual void completeDataUpdate();
    void importTables(const TableImport::Tables& tables, std::function<void()> done) const;

private:
    [[nodiscard]] bool isUsable() const final;
    void okStatusProcess() final;
};

// Everything that the server knows of the player, too.
class GetAppDataAPI final : public GetMasterDataAPI {
public:
    static constexpr const char* FILE = "get_app_data";

    explicit GetAppDataAPI(Callback completeCallback = nullptr) : GetMasterDataAPI(FILE, std::move(completeCallback)) {}

private:
    void processDataUpdate(std::function<void()> done) override;
    void completeDataUpdate() override;
};

// For what has just changed on the server. A request that is under way may have asked before, so this one follows it.
void refreshAppData(std::function<void()> fetched = nullptr);
