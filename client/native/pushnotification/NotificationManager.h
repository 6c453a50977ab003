// Keeps the token by which a device other than Android is reached with push messages.
#pragma once

#include "client/base/Run.h"
#include "stage/base/events.h"

#include <functional>
#include <string>

struct NotificationToken : stage::Event {
    std::string token;
};
struct NotificationStatus : stage::Event {};

// The notices of the platform. There are none here.
class RemoteNotifier : public stage::Dispatcher {
public:
    virtual void subscribe() {}
    virtual void unsubscribe() {}
};

class NotificationManager final : public Singleton<NotificationManager> {
public:
    [[nodiscard]] static NotificationManager& manager() { return instance(); }

    void subscribe(std::function<void()> callback = nullptr); // calls back at once when there is a token already
    void unsubscribe() { _notifier->unsubscribe(); }
    [[nodiscard]] const std::string& getTokenId() const { return _tokenId; } // empty: none yet

private:
    friend Singleton;
    NotificationManager();

    std::shared_ptr<RemoteNotifier> _notifier = platform<RemoteNotifier>();
    std::string _tokenId;
    std::function<void()> _onCompleteCallback;
};
