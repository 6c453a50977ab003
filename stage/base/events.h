// Events and those who send them.
//
//     struct Triggered : stage::Event { static constexpr bool bubbles = true; };
//     button->on<Triggered>([this](Triggered& event) { … });
//     button->dispatch(Triggered{});
//
// Listeners run in order of registration. One added during a dispatch hears the next event; one removed hears nothing
// more. A bubbling event goes up the chain of parents as it stood when the dispatch began.
#pragma once

#include "stage/base/Disposable.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace stage {

class Dispatcher;

struct Event {
    static constexpr bool bubbles = false;

    Dispatcher* target = nullptr;  // where it was dispatched
    Dispatcher* current = nullptr; // whose listener is running

    void stop() { _stopped = true; }                  // for all objects further up
    void stopNow() { _stopped = _stoppedNow = true; } // for every later listener as well

private:
    friend class Dispatcher;
    bool _stopped = false;
    bool _stoppedNow = false;
};

using EventType = const void*;
template <class E> inline constexpr char eventTypeMark = 0;
template <class E> [[nodiscard]] constexpr EventType eventType() {
    return &eventTypeMark<E>;
}

// Names one registration, for `off`. Functions cannot be compared. Letting go of it stops nothing.
struct Listener {
    std::uint64_t id = 0;
};

class Dispatcher : public Disposable {
public:
    ~Dispatcher() override;

    template <class E, class Function> Listener on(Function function) {
        return add(eventType<E>(), [call = std::move(function)](Event& event) mutable {
            if constexpr (std::is_invocable_v<Function&, E&>) {
                call(static_cast<E&>(event));
            } else {
                call();
            }
        });
    }
    // A method counts once for each object, however often it is registered.
    template <class E, class Object> Listener on(Object* object, void (Object::*method)(E&)) {
        MethodKey key{object, {}};
        static_assert(sizeof method <= sizeof key.method);
        *reinterpret_cast<void (Object::**)(E&)>(key.method) = method;
        return add(
            eventType<E>(), [object, method](Event& event) { (object->*method)(static_cast<E&>(event)); }, &key);
    }

    void off(Listener listener);
    template <class E, class Object> void off(Object* object, void (Object::*method)(E&)) {
        MethodKey key{object, {}};
        *reinterpret_cast<void (Object::**)(E&)>(key.method) = method;
        removeMethod(eventType<E>(), key);
    }
    template <class E> void off() { removeType(eventType<E>()); }
    void offAll();
    template <class E> [[nodiscard]] bool hears() const { return hears(eventType<E>()); }

    // Synchronous: the listeners have run when it returns, and their errors pass up through it. Several objects that
    // shall hear of one and the same thing get the moment at which it happened: later listeners do not hear it.
    using Moment = std::uint64_t;
    [[nodiscard]] static Moment now();
    template <class E> void dispatch(E&& event, Moment moment = now()) {
        dispatch(eventType<std::remove_cvref_t<E>>(), event, std::remove_cvref_t<E>::bubbles, moment);
    }

    // Drops all listeners, which breaks the cycles that closures make, and takes no others.
    void dispose() override;

protected:
    // The next object that a bubbling event reaches, kept alive while it travels.
    [[nodiscard]] virtual Dispatcher* bubbleParent() const { return nullptr; }
    [[nodiscard]] virtual std::shared_ptr<Dispatcher> keepAlive() { return nullptr; }
    virtual void listenersChanged(EventType, bool /*any*/) {}

private:
    struct MethodKey {
        const void* object;
        alignas(void*) unsigned char method[2 * sizeof(void*)] = {};
        bool operator==(const MethodKey&) const = default;
    };
    struct Entry;
    struct Listeners;

    Listener add(EventType type, std::function<void(Event&)> call, const MethodKey* key = nullptr);
    void removeMethod(EventType type, const MethodKey& key);
    void removeType(EventType type);
    [[nodiscard]] bool hears(EventType type) const;
    void dispatch(EventType type, Event& event, bool bubbles, Moment moment);
    void callListeners(EventType type, Event& event, Moment moment);

    std::shared_ptr<Listeners> _listeners; // none until the first registration
};

} // namespace stage
