/*
 * Keeps the push token that the notifier reports; subscribing asks the notifier only while none is
 * known, and otherwise calls back at once.
 */
#include "client/pushnotification/NotificationManager.h"

NotificationManager::NotificationManager() {
    notifier_->on<NotificationToken>([this](const NotificationToken& event) {
        // An empty token, "0" or "null" leaves an earlier token in place.
        if (!event.token.empty() && event.token != "0" && event.token != "null") _tokenId = event.token;
    });
    notifier_->on<NotificationStatus>([this] {
        if (_onCompleteCallback) _onCompleteCallback();
    });
}

void NotificationManager::subscribe(std::function<void()> callback) {
    if (_tokenId.empty()) {
        _onCompleteCallback = std::move(callback);
        notifier_->subscribe();
    } else if (callback) {
        callback();
    }
}
