/*
 * Holds whether the application is active, what the device's back key does, and the functions to
 * call when activity changes. All of it lies in one Switches object from runState. Setting the
 * flag and calling the functions are separate steps, so whoever reports a change must do both and
 * chooses their order.
 */
#include "client/base/ApplicationController.h"

#include "client/base/Run.h"

#include <vector>

namespace {

using Function = ApplicationController::Function;

struct Switches {
    std::vector<Function> deactivateFunctions, activateFunctions;
    std::function<void()> onTriggeredDeviceBackKey;
    bool isActive = true, deviceBackKeyEnabled = false;
};
Switches& state() {
    return runState<Switches>();
}

// The shared pointer is the handle for removal, because a std::function can't be compared with
// another. The same function added twice gets two handles, and removing one leaves the other.
Function add(std::vector<Function>& functions, std::function<void()> function) {
    functions.push_back(std::make_shared<const std::function<void()>>(std::move(function)));
    return functions.back();
}

// By index, and each as a copy: a function may add and remove others.
void call(const std::vector<Function>& functions) {
    // The size is read again in each round, so a function added during the call still gets its
    // turn.
    for (std::size_t i = 0; i < functions.size(); ++i) {
        // Adding may move the vector's storage, and removing may drop the last other owner; the
        // copy keeps the running function alive through both.
        const Function function = functions[i]; // NOLINT(performance-unnecessary-copy-initialization)
        (*function)();
    }
}

} // namespace

Function ApplicationController::addDeactivateFunc(std::function<void()> function) {
    return add(state().deactivateFunctions, std::move(function));
}
Function ApplicationController::addActivateFunc(std::function<void()> function) {
    return add(state().activateFunctions, std::move(function));
}
// Compares pointers, not what the functions do. A handle that has already been removed changes
// nothing.
void ApplicationController::removeDeactivateFunc(const Function& function) {
    std::erase(state().deactivateFunctions, function);
}
void ApplicationController::removeActivateFunc(const Function& function) {
    std::erase(state().activateFunctions, function);
}

bool ApplicationController::isActive() {
    return state().isActive;
}
bool ApplicationController::deviceBackKeyEnabled() {
    return state().deviceBackKeyEnabled;
}
void ApplicationController::setDeviceBackKeyEnabled(bool value) {
    state().deviceBackKeyEnabled = value;
}
// Empty until one has been set, and calling an empty std::function throws, so test it first. The
// reference is to the stored function itself: a later set changes what it refers to.
const std::function<void()>& ApplicationController::onTriggeredDeviceBackKey() {
    return state().onTriggeredDeviceBackKey;
}
void ApplicationController::setOnTriggeredDeviceBackKey(std::function<void()> function) {
    state().onTriggeredDeviceBackKey = std::move(function);
}

// Only stores the flag; the functions are called by the two methods below.
void ApplicationController::setActive(bool value) {
    state().isActive = value;
}
void ApplicationController::callActivateFuncs() {
    call(state().activateFunctions);
}
void ApplicationController::callDeactivateFuncs() {
    call(state().deactivateFunctions);
}
