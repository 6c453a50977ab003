// Answers the system: the game is hidden and shown, a link opens it, the back key is pressed. Uncaught errors end here,
// too, and lead back to the title.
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

    static void setApplication(); // once the stage stands
    ApplicationController() = delete;
};
