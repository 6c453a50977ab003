// Keeps the board's store current while the player is on the union's pages, and tells the chat bar and the board.
#pragma once

#include "client/base/Run.h"
#include "client/ui/page/union/bbs/BBSTabDataManager.h"
#include "stage/base/Disposable.h"

class IBBSDataUpdateObserver {
public:
    virtual void onBBSDataUpdate(BBSTabDataManager& tabDataManager) = 0; // after every merged answer

protected:
    ~IBBSDataUpdateObserver() = default;
};

namespace stage {
class Timer;
}

class BBSTabDataPeriodicGetter final : public stage::Disposable, public Singleton<BBSTabDataPeriodicGetter> {
public:
    [[nodiscard]] BBSTabDataManager& tabDataManager() { return _store; }

    void activate(); // fetches at once, and from now on at the configured interval
    void deactivate();
    // A fetch of its own, for after a change. Calls back when its answer has been merged and the observers told.
    void execSyncAPI(std::function<void()> callBack);

    // An observer may leave while it is told.
    void add(IBBSDataUpdateObserver& observer) { _observers.push_back(&observer); }
    void remove(IBBSDataUpdateObserver& observer);
    void resetObserver() { _observers.clear(); }
    [[nodiscard]] std::size_t observerCount() const { return _observers.size(); }

private:
    friend Singleton;
    BBSTabDataPeriodicGetter() = default;

    using Reader = std::pair<int, int>; // the player and the union
    [[nodiscard]] static Reader currentReader();
    void fetch(bool isSync);
    void received(const stage::Value& answer, bool isSync);
    void tellObservers();

    BBSTabDataManager _store;
    Reader _reader; // for whom the store was filled
    std::vector<IBBSDataUpdateObserver*> _observers;
    std::shared_ptr<stage::Timer> _timer;
    std::function<void()> _syncCallback;
    int _syncFetches = 0; // that have not ended
};
