// What there is once for one run of the game. A test ends the run and starts anew; nothing of it is left.
#pragma once

#include "stage/base/Retired.h"

#include <functional>

class Run final {
public:
    // Called when the run ends, the latest first.
    static void atEnd(std::function<void()> function);
    static void end();

    Run() = delete;
};

// The state of a class that has no objects: made when first asked for, gone with the run.
template <class State> [[nodiscard]] State& runState() {
    static State* state = nullptr;
    if (!state) {
        state = new State;
        Run::atEnd([] { delete std::exchange(state, nullptr); });
    }
    return *state;
}

// A service of the phone, behind an interface. There is no phone here, so the interface's empty defaults are used;
// a test puts its own in before the first use.
template <class Service> [[nodiscard]] std::shared_ptr<Service>& platform() {
    struct State {
        std::shared_ptr<Service> service = std::make_shared<Service>();
    };
    return runState<State>().service;
}

// A class of which there is one. Give it a private constructor and make Singleton its friend. The object is known
// before `initialize` runs, so what it builds there can reach it.
template <class T> class Singleton {
public:
    [[nodiscard]] static T& instance() { return *shared(); }
    [[nodiscard]] static const std::shared_ptr<T>& shared() {
        std::shared_ptr<T>& object = slot();
        if (!object) {
            object = stage::own(new T);
            Run::atEnd([] { slot().reset(); });
            object->initialize();
        }
        return object;
    }
    [[nodiscard]] static bool exists() { return slot() != nullptr; }

protected:
    Singleton() = default;
    ~Singleton() = default;
    void initialize() {}
    // For one that ends before the run does, in its dispose: the next `instance` makes a new one. Keep the answer until
    // the dispose is through, since it may be the last owner.
    [[nodiscard]] std::shared_ptr<T> releaseInstance() {
        return slot().get() == this ? std::exchange(slot(), nullptr) : nullptr;
    }

private:
    static std::shared_ptr<T>& slot() {
        static auto* const object = new std::shared_ptr<T>; // outlives every destructor that may ask for it
        return *object;
    }
};
