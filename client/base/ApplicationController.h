// Whether the game is shown, who wants to hear when that changes, and what the back key does.
#pragma once

#include <functional>
#include <memory>

class ApplicationController final {
public:
    // Called each time the game is hidden or shown again, in order of registration. Keep the handle to remove it.
    using Function = std::shared_ptr<const std::function<void()>>;
    static Function addDeactivateFunc(std::function<void()> function);
    static Function addActivateFunc(std::function<void()> function);
    static void removeDeactivateFunc(const Function& function);
    static void removeActivateFunc(const Function& function);

    [[nodiscard]] static bool isActive(); // shown
    [[nodiscard]] static bool deviceBackKeyEnabled();
    static void setDeviceBackKeyEnabled(bool value);
    // What the back key does while something is open that is neither page nor dialog; none lets it through to them.
    [[nodiscard]] static const std::function<void()>& onTriggeredDeviceBackKey();
    static void setOnTriggeredDeviceBackKey(std::function<void()> function);

    // For the application, which hears from the system.
    static void setActive(bool value);
    static void callActivateFuncs();
    static void callDeactivateFuncs();

    ApplicationController() = delete;
};
