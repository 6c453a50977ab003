// One-shot and repeating timers. A running timer lives by itself; letting go of the handle stops nothing.
#pragma once

#include "stage/base/Disposable.h"

#include <functional>

namespace stage {

class Timers;

class Timer final : public std::enable_shared_from_this<Timer> {
public:
    static constexpr int ENDLESS = 0;

    // Calls once after the delay, in milliseconds; below 1 counts as 1. With an owner, only while that lives.
    static std::shared_ptr<Timer> after(double delay, std::function<void()> call, Life owner = {});
    // The first tick comes after one interval; a late one ticks once and counts on from there.
    static std::shared_ptr<Timer> every(double interval, std::function<void()> call, Life owner = {},
                                        int count = ENDLESS);

    void stop();  // the count stays
    void start(); // over the full interval, from now; does nothing while it runs or after the last tick
    void reset(); // stops, and the count begins again
    [[nodiscard]] bool isRunning() const { return _running; }
    [[nodiscard]] int count() const { return _ticks; }

private:
    friend class Timers;
    Timer(double interval, std::function<void()> call, Life owner, int count);

    double _interval;
    std::function<void()> _call;
    Life _owner;
    int _repeat;
    int _ticks = 0;
    double _due = 0;
    std::uint64_t _age = 0;
    bool _running = false;
};

} // namespace stage
