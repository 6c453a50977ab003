/*
 * Keeps the push registration id, which may come at once as the answer to the request or later as
 * a status event. The listener is set before the request, so an event sent during it isn't lost.
 */
#include "client/androidextension/AndroidExtensionManager.h"

#include "client/core/Settings.h"

AndroidExtensionManager::AndroidExtensionManager() {
    extension_->on<PushStatus>([this](const PushStatus& event) {
        if (event.level == "RECIEVE_REGISTRATION_ID") _registrasionId = event.code;
    });
    RequestRegistrationId(Settings::instance().pushSender);
}

void AndroidExtensionManager::RequestRegistrationId(const std::string& senderId) {
    const std::string id = extension_->GetRegistrationId(senderId);
    // An empty text, "0" and "null" all mean that there is no id yet; the one known so far then
    // stays.
    if (!id.empty() && id != "0" && id != "null") _registrasionId = id;
}
