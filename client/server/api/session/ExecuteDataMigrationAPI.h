// Takes over an account from another device. The session start that follows completes it.
#pragma once

#include "client/server/core/APIBase.h"

class ExecuteDataMigrationAPI final : public APIBase {
public:
    // `errorCallback` takes the server's message when there is no such account.
    ExecuteDataMigrationAPI(const std::string& mailAddress, const std::string& password,
                            Callback completeCallback = nullptr,
                            std::function<void(const std::string& message)> errorCallback = nullptr);

private:
    [[nodiscard]] bool isUsable() const override { return brings({"migration_token"}); }
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    std::function<void(const std::string& message)> _errorCallback;
};
