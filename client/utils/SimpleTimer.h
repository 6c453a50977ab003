// Calls once after some milliseconds; for 0 and less at once, before the constructor returns. It goes on without being
// held: keep it only to stop it.
//
//     SimpleTimer([this] { load(); }, 1, life());
#pragma once

#include "stage/loop/Timer.h"

class SimpleTimer final {
public:
    SimpleTimer() = default;
    explicit SimpleTimer(std::function<void()> callback, double delay, const stage::Life& owner = {}) {
        if (delay > 0) {
            _timer = stage::Timer::after(delay, std::move(callback), owner);
        } else {
            callback();
        }
    }

    void stop() {
        if (_timer) _timer->stop();
    }
    void start() { // again over the full delay; not after it has called
        if (_timer) _timer->start();
    }
    void dispose() {
        stop();
        _timer.reset();
    }

private:
    std::shared_ptr<stage::Timer> _timer;
};
