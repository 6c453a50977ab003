/*
 * Keeps each dispatcher's listeners in one list and calls them for events, on the object itself
 * and then up its parents. Registration and dispatch draw on the same counter, and a listener
 * whose number is above the event's moment is passed over. While a list is being walked, removal
 * only empties entries; the end of the outermost walk erases them. That lets handlers add, remove,
 * dispose or dispatch again in the middle of a dispatch.
 */
#include "stage/base/events.h"

#include <algorithm>
#include <optional>

namespace stage {
namespace {

// Registrations and events share one running number, so that "younger than the event" is a comparison.
Dispatcher::Moment lastNumber = 0;

} // namespace

struct Dispatcher::Entry {
    std::uint64_t id;
    EventType type;
    // None for plain functions, so removeMethod passes them over.
    std::optional<MethodKey> method;
    std::shared_ptr<std::function<void(Event&)>> call; // none once removed while a dispatch walks the list
};

struct Dispatcher::Listeners {
    std::vector<Entry> entries;
    int walking = 0;
    bool removed = false;

    template <class Test> void remove(const Test& test) {
        // Erasing here would shift later entries under the index of callListeners, and one would
        // be skipped.
        if (walking > 0) {
            for (Entry& entry : entries) {
                if (entry.call && test(entry)) {
                    entry.call = nullptr;
                    removed = true;
                }
            }
        } else {
            // Functions may own objects whose end removes further listeners: let them go last.
            std::vector<Entry> gone;
            // Stable, because the order of entries is the order of calls.
            const auto kept =
                std::stable_partition(entries.begin(), entries.end(), [&](const Entry& it) { return !test(it); });
            std::move(kept, entries.end(), std::back_inserter(gone));
            entries.erase(kept, entries.end());
        }
    }

    // Emptied entries do not count, so the answer is right even in the middle of a walk.
    [[nodiscard]] bool hears(EventType type) const {
        return std::any_of(entries.begin(), entries.end(), [&](const Entry& it) { return it.type == type && it.call; });
    }
};

Dispatcher::~Dispatcher() = default;

// Takes a number of its own: above that of every listener registered so far, below that of every
// later one.
Dispatcher::Moment Dispatcher::now() {
    return ++lastNumber;
}

Listener Dispatcher::add(EventType type, std::function<void(Event&)> call, const MethodKey* key) {
    // The empty Listener has id 0, which `off` ignores. Real ids start at 1, as the counter is
    // raised before use.
    if (isDisposed()) return {};
    if (!_listeners) _listeners = std::make_shared<Listeners>();
    if (key) {
        // A method already registered for this type keeps its place in the order, and its first id
        // is returned again.
        for (const Entry& entry : _listeners->entries) {
            if (entry.call && entry.type == type && entry.method == *key) return {entry.id};
        }
    }
    const std::uint64_t id = ++lastNumber;
    _listeners->entries.push_back({id, type, key ? std::optional(*key) : std::nullopt,
                                   std::make_shared<std::function<void(Event&)>>(std::move(call))});
    listenersChanged(type, true);
    return {id};
}

void Dispatcher::off(Listener listener) {
    if (!_listeners || listener.id == 0) return;
    const std::shared_ptr<Listeners> list = _listeners;
    const auto found =
        std::find_if(list->entries.begin(), list->entries.end(), [&](const Entry& it) { return it.id == listener.id; });
    if (found == list->entries.end()) return;
    // Copied first, since remove may erase the entry that `found` points to.
    const EventType type = found->type;
    list->remove([&](const Entry& it) { return it.id == listener.id; });
    listenersChanged(type, list->hears(type));
}

void Dispatcher::removeMethod(EventType type, const MethodKey& key) {
    if (!_listeners) return;
    const std::shared_ptr<Listeners> list = _listeners;
    list->remove([&](const Entry& it) { return it.type == type && it.method == key; });
    // Called even if nothing matched, so an override must bear being told the same state again.
    listenersChanged(type, list->hears(type));
}

void Dispatcher::removeType(EventType type) {
    if (!_listeners) return;
    const std::shared_ptr<Listeners> list = _listeners;
    list->remove([&](const Entry& it) { return it.type == type; });
    listenersChanged(type, false);
}

void Dispatcher::offAll() {
    if (!_listeners) return;
    const std::shared_ptr<Listeners> list = _listeners;
    std::vector<EventType> types;
    // Noted before the entries go. A type with three listeners appears three times and is reported
    // three times.
    for (const Entry& entry : list->entries) types.push_back(entry.type);
    list->remove([](const Entry&) { return true; });
    for (const EventType type : types) listenersChanged(type, false);
}

bool Dispatcher::hears(EventType type) const {
    return _listeners && _listeners->hears(type);
}

void Dispatcher::dispose() {
    // Marks the object as disposed first, so that add refuses whatever a dying listener tries to
    // register during offAll.
    Disposable::dispose();
    offAll();
}

void Dispatcher::callListeners(EventType type, Event& event, Moment moment) {
    const std::shared_ptr<Listeners> list = _listeners; // survives this object
    if (!list || isDisposed()) return;
    struct Walk {
        Listeners& list;
        explicit Walk(Listeners& it) : list(it) { ++list.walking; }
        ~Walk() {
            // Only the outermost of nested walks tidies up; with the count back at 0, remove
            // really erases. As a local declared after `list`, the walk ends while the list still
            // exists, also when a listener throws.
            if (--list.walking == 0 && list.removed) {
                list.removed = false;
                list.remove([](const Entry& it) { return !it.call; });
            }
        }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;
    } const walk(*list);
    event.current = this;
    // By index, since a push_back from a handler may move the entries. From the first call on,
    // only the local list is used, not this object's members.
    for (std::size_t i = 0; i < list->entries.size(); ++i) { // it may grow meanwhile
        // If a dispatch has moment 8 and its handler registers a listener with id 9, that one
        // waits for the next event.
        if (list->entries[i].type != type || list->entries[i].id > moment) continue;
        const auto call = list->entries[i].call; // the entry may move or go while its function runs
        if (!call) continue;
        (*call)(event);
        if (event._stoppedNow) return;
    }
}

void Dispatcher::dispatch(EventType type, Event& event, bool bubbles, Moment moment) {
    event.target = this;
    if (!bubbles) {
        const std::shared_ptr<Dispatcher> kept = keepAlive();
        callListeners(type, event, moment);
        return;
    }
    // Handlers remove their own control, and the page above must still hear of it.
    struct Stop {
        Dispatcher* object;
        std::shared_ptr<Dispatcher> kept;
    };
    // The whole way is fixed before the first call, so a handler that detaches its object does not
    // cut it short. Parents without a list are left out: whatever they register from now on is too
    // young for this event anyway, unless the moment given lies ahead.
    std::vector<Stop> way;
    for (Dispatcher* at = this; at; at = at->bubbleParent()) {
        if (at == this || at->_listeners) way.push_back({at, at->keepAlive()});
    }
    for (const Stop& stop : way) {
        stop.object->callListeners(type, event, moment);
        // Tested between objects only: after stop() the remaining listeners of the same object
        // still run, while stopNow() has already ended callListeners.
        if (event._stopped) return;
    }
}

} // namespace stage
