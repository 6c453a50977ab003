// Sends the client's error log. The player never hears of it, whatever comes of it.
#pragma once

#include "client/server/core/APIBase.h"

class ErrorLogAPI final : public APIBase {
public:
    ErrorLogAPI(const std::string& errorLogStrings, std::function<void()> onSendSuccess,
                std::function<void()> onSendFailed);

private:
    void checkStatusCode() override;
    bool ioErrorHandler() override;

    std::function<void()> _onSendSuccess, _onSendFailed;
};
