// Calls once in a later frame.
#pragma once

#include "stage/base/Disposable.h"

#include <functional>

class DelayFrameUtil final {
public:
    // So many frames later; 0 and 1 both mean the next one. With an owner, both only while that lives.
    static void call(int delayFrame, std::function<void()> callback, const stage::Life& owner = {});
    // In the first frame, from the next one on, in which it is time.
    static void callWhen(std::function<bool()> isTime, std::function<void()> callback, const stage::Life& owner = {});
    DelayFrameUtil() = delete;
};
