// Calls once, a number of frames later; 0 and 1 both mean the next one.
#pragma once

#include "stage/base/Disposable.h"

#include <functional>

class DelayFrameUtil final {
public:
    // With an owner, only while that lives.
    static void call(int delayFrame, std::function<void()> callback, const stage::Life& owner = {});
    DelayFrameUtil() = delete;
};
