/*
 * Polls the board on a timer and passes each accepted answer to the store, then to the observers.
 * Timer and sync fetches share one path; while a sync callback waits, answers to timer fetches are
 * dropped. Before each fetch the player and union are compared with those the store was filled
 * for, and a change empties it.
 */
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"

#include "client/base/ApplicationConfig.h"
#include "client/server/api/union/board.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "stage/loop/Timer.h"

#include <algorithm>

// Below member status the union counts as 0, so leaving a union changes the reader and clears the
// store.
BBSTabDataPeriodicGetter::Reader BBSTabDataPeriodicGetter::currentReader() {
    const UnionStatusData& own = UnionStatusData::instance();
    return {UserStatusData::instance().userId(), own.status() >= UnionStatusData::STATUS_MEMBER ? own.unionId : 0};
}

void BBSTabDataPeriodicGetter::activate() {
    fetch(false);
    if (_timer) _timer->stop();
    const int seconds = std::max(ApplicationConfig::instance().unionChatRetriveInterval, 1);
    _timer = stage::Timer::every(
        seconds * 1000.0, [this] { fetch(false); }, life());
}

void BBSTabDataPeriodicGetter::deactivate() {
    if (_timer) _timer->stop();
}

void BBSTabDataPeriodicGetter::execSyncAPI(std::function<void()> callBack) {
    _syncCallback = std::move(callBack);
    fetch(true);
}

void BBSTabDataPeriodicGetter::remove(IBBSDataUpdateObserver& observer) {
    if (const auto found = std::ranges::find(_observers, &observer); found != _observers.end()) _observers.erase(found);
}

void BBSTabDataPeriodicGetter::fetch(bool isSync) {
    if (const Reader reader = currentReader(); std::exchange(_reader, reader) != reader) {
        const bool wasShown = _store.lastChatId() != "0";
        _store.clear();
        if (wasShown) tellObservers();
    }
    // Without an answer the callback is forgotten, or every later poll would be ignored.
    const std::function<void()> syncEnded = whileAlive([this] {
        if (--_syncFetches == 0) _syncCallback = nullptr;
    });
    // The reader is captured at sending, so an answer that arrives after a change of player or
    // union is not merged.
    const auto answered = whileAlive([this, isSync, reader = _reader](const stage::Value& answer) {
        if (reader == _reader) received(answer, isSync);
    });
    // Counted before sending, because a failed send takes it back at once. With two syncs under
    // way, the first to end leaves 1 and keeps the callback; the second reaches 0 and drops it.
    if (isSync) ++_syncFetches;
    const GetUnionChatAPI::Query query{
        .fromId = _store.lastChatId(), .mayOverlap = isSync, .endCallback = isSync ? syncEnded : nullptr};
    if (!send<GetUnionChatAPI>(answered, query) && isSync) syncEnded();
}

void BBSTabDataPeriodicGetter::received(const stage::Value& answer, bool isSync) {
    if (!isSync && _syncCallback) return; // it may be older than the change that is waited for
    _store.generateTabData(answer);
    // Taken out before the observers are told, so a sync that one of them starts keeps its own
    // callback.
    const std::function<void()> callback = std::exchange(_syncCallback, nullptr);
    tellObservers();
    if (callback) callback();
}

void BBSTabDataPeriodicGetter::tellObservers() {
    for (IBBSDataUpdateObserver* const observer : std::vector(_observers))
        if (std::ranges::count(_observers, observer) > 0) observer->onBBSDataUpdate(_store);
}
