#include "client/native/androidextension/AndroidExtensionManager.h"

#include "client/base/Settings.h"

AndroidExtensionManager::AndroidExtensionManager() {
    _extension->on<PushStatus>([this](const PushStatus& event) {
        if (event.level == "RECIEVE_REGISTRATION_ID") _registrasionId = event.code;
    });
    RequestRegistrationId(Settings::instance().pushSender);
}

void AndroidExtensionManager::RequestRegistrationId(const std::string& senderId) {
    const std::string id = _extension->GetRegistrationId(senderId);
    if (!id.empty() && id != "0" && id != "null") _registrasionId = id;
}
