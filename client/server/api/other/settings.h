// What players change of their own account: name and message, push messages, and the way onto another device.
#pragma once

#include "client/server/core/APIBase.h"

#include <optional>

// What is none stays as it is. The status takes the texts as the server has stored them.
class ChangeProfileAPI final : public UpdateRequestAPIBase {
public:
    ChangeProfileAPI(const std::optional<std::string>& comment, const std::optional<std::string>& name,
                     Callback completeCallback = nullptr);

private:
    bool isUsable() const override;
    void okStatusProcess() override;
    bool ngStatusProcess() override;
};

// `value` is 1 to receive that kind of message, and 0 not to.
class ChangePushNotificationAPI final : public UpdateRequestAPIBase {
public:
    ChangePushNotificationAPI(int type, int value, Callback completeCallback = nullptr);

    [[nodiscard]] static std::vector<int> ignoredTypes(); // in the order in which they were switched off

private:
    void okStatusProcess() override;
};

// Only the address is stored here. After a refusal `errorCallback` runs; then an alert tells why.
class PutUserMailPassAPI final : public UpdateRequestAPIBase {
public:
    PutUserMailPassAPI(const std::string& mailAddress, const std::string& password, Callback completeCallback = nullptr,
                       std::function<void()> errorCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    std::function<void()> _errorCallback;
};
