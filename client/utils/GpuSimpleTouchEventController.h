// Calls the function for the phase of a touch on an object, at most one, and tells which it was: a touch that a button
// has answered is not passed on to what lies behind it. The game's own buttons listen by themselves; only tests call
// this.
#pragma once

#include "stage/loop/Touch.h"

#include <functional>

class GpuSimpleTouchEventController final {
public:
    static constexpr std::string_view BEGAN_METHOD_EXECUTED_FLAG = "beganMethodExecuted";
    static constexpr std::string_view MOVED_METHOD_EXECUTED_FLAG = "movedMethodExecuted";
    static constexpr std::string_view ENDED_METHOD_EXECUTED_FLAG = "endedMethodExecuted";

    struct Place { // in the space of the object's parent
        int x = 0, y = 0, previousX = 0, previousY = 0;
    };
    using Method = std::function<void(const Place&)>;

    // "" when the touch lies elsewhere or has no function.
    static std::string_view setTouchEvent(const stage::TouchEvent& touchEvent, const stage::DisplayObject& targetObject,
                                          const Method& began, const Method& moved = nullptr,
                                          const Method& ended = nullptr);
    GpuSimpleTouchEventController() = delete;
};
