#include "client/androidextension/AndroidExtensionManager.h"

#include "client/core/Settings.h"

namespace {

std::shared_ptr<AndroidExtension>& extension() {
    struct State {
        std::shared_ptr<AndroidExtension> extension = std::make_shared<AndroidExtension>();
    };
    return runState<State>().extension;
}

} // namespace

void AndroidExtensionManager::setExtension(std::shared_ptr<AndroidExtension> other) {
    extension() = std::move(other);
}

AndroidExtensionManager::AndroidExtensionManager() : extension_(extension()) {
    extension_->on<PushStatus>([this](const PushStatus& event) {
        if (event.level == "RECIEVE_REGISTRATION_ID") _registrasionId = event.code;
    });
    RequestRegistrationId(Settings::instance().pushSender);
}

void AndroidExtensionManager::RequestRegistrationId(const std::string& senderId) {
    const std::string id = extension_->GetRegistrationId(senderId);
    if (!id.empty() && id != "0" && id != "null") _registrasionId = id;
}
