/*
 * Asks the notifier for a token and holds on to it; while there is none, the latest subscriber's
 * callback waits for the status event, whether or not a token came.
 */
#include "client/native/pushnotification/NotificationManager.h"

NotificationManager::NotificationManager() {
    _notifier->on<NotificationToken>([this](const NotificationToken& event) {
        // These texts count as no token, so one that is already held stays.
        if (!event.token.empty() && event.token != "0" && event.token != "null") _tokenId = event.token;
    });
    _notifier->on<NotificationStatus>([this] {
        if (_onCompleteCallback) _onCompleteCallback();
    });
}

void NotificationManager::subscribe(std::function<void()> callback) {
    if (_tokenId.empty()) {
        _onCompleteCallback = std::move(callback);
        _notifier->subscribe();
    } else if (callback) {
        callback();
    }
}
