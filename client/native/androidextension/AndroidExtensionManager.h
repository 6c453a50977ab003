// Registers the device for push messages and keeps the id that it is given. The session start reports it.
#pragma once

#include "client/base/Run.h"
#include "stage/base/events.h"

#include <string>

// Sent by the push service, also long after it was asked.
struct PushStatus : stage::Event {
    std::string level, code;
};

// The push service. None is known here, so nobody is registered.
class AndroidExtension : public stage::Dispatcher {
public:
    [[nodiscard]] virtual std::string GetRegistrationId(const std::string& /*senderId*/) { return ""; }
};

class AndroidExtensionManager final : public Singleton<AndroidExtensionManager> {
public:
    void RequestRegistrationId(const std::string& senderId);
    [[nodiscard]] const std::string& GetRegistrasionId() const { return _registrasionId; } // empty: none yet

private:
    friend Singleton;
    AndroidExtensionManager();

    std::shared_ptr<AndroidExtension> _extension = platform<AndroidExtension>();
    std::string _registrasionId;
};
