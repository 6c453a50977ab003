// Moves the numbers of one object to their targets over some seconds.
//
//     Tween::start(*panel, 0.5, "easeOut").x(320).alpha(1).then([this] { … });
#pragma once

#include "stage/display/DisplayObject.h"

#include <functional>
#include <string_view>

namespace stage {

class Tweens;

// "linear", "easeIn", "easeOut", "easeInOut"; an unknown name counts as "linear".
using Transition = double (*)(double);
[[nodiscard]] Transition transition(std::string_view name);

class Tween final {
public:
    // Lives by itself until it has ended, is cancelled, or its target is disposed. Start values are taken at the first
    // step, which is that of the next frame.
    static Tween start(DisplayObject& target, double seconds, std::string_view transition = "linear");
    Tween() = default; // none: cancelling it does nothing

    Tween& x(double to);
    Tween& y(double to);
    Tween& scaleX(double to);
    Tween& scaleY(double to);
    Tween& scale(double to) { return scaleX(to).scaleY(to); }
    Tween& alpha(double to);
    // Called once, on completion only. With an owner, only while that lives.
    Tween& then(std::function<void()> call, Life owner = {});

    void cancel(); // values stay where they are; nothing is reported
    [[nodiscard]] bool isRunning() const;

private:
    friend class Tweens;
    struct Run;
    std::shared_ptr<Run> _run;
};

} // namespace stage
