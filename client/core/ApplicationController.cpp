/*
 * Keeps the callbacks and flags for the application's state in one State per run. setApplication
 * hooks two events of the stage, and each sets the active flag and then calls its list from first
 * to last. The back key's function and flag are just stored here for others to read.
 */
#include "client/core/ApplicationController.h"

#include "client/core/Run.h"
#include "stage/Stage.h"

namespace {

struct State {
    std::vector<ApplicationController::Function> deactivateFunctions, activateFunctions;
    std::function<void()> onTriggeredDeviceBackKey;
    bool isActive = true, deviceBackKeyEnabled = false;
};
State& state() {
    return runState<State>();
}

} // namespace

using Function = ApplicationController::Function;

namespace {

Function add(std::vector<Function>& functions, std::function<void()> function) {
    // Functions can't be compared, so the shared pointer serves as identity: the same function
    // added twice gets two handles, and each removes its own entry.
    functions.push_back(std::make_shared<const std::function<void()>>(std::move(function)));
    return functions.back();
}

void remove(std::vector<Function>& functions, const Function& function) {
    std::erase(functions, function);
}

// They may add and remove others.
void call(const std::vector<Function>& functions) {
    // By index and with the size read anew, since an addition may move the vector's storage; one
    // added meanwhile is still called in this round.
    for (std::size_t i = 0; i < functions.size(); ++i) {
        // The copy keeps a function alive that removes itself while it runs.
        const Function function = functions[i];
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
void ApplicationController::removeDeactivateFunc(const Function& function) {
    remove(state().deactivateFunctions, function);
}
void ApplicationController::removeActivateFunc(const Function& function) {
    remove(state().activateFunctions, function);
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
const std::function<void()>& ApplicationController::onTriggeredDeviceBackKey() {
    return state().onTriggeredDeviceBackKey;
}
void ApplicationController::setOnTriggeredDeviceBackKey(std::function<void()> function) {
    state().onTriggeredDeviceBackKey = std::move(function);
}

void ApplicationController::setApplication() {
    state().isActive = true;
    stage::Stage& stage = stage::Stage::instance();
    stage.on<stage::Activated>([] {
        // Set before the calls, so that callbacks which ask isActive get the new state.
        state().isActive = true;
        call(state().activateFunctions);
    });
    stage.on<stage::Deactivated>([] {
        state().isActive = false;
        call(state().deactivateFunctions);
    });
}
