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
    [[nodiscard]] bool isRunning() const { return running_; }
    [[nodiscard]] int count() const { return ticks_; }

private:
    friend class Timers;
    Timer(double interval, std::function<void()> call, Life owner, int count);

    double interval_;
    std::function<void()> call_;
    Life owner_;
    int repeat_;
    int ticks_ = 0;
    double due_ = 0;
    std::uint64_t age_ = 0;
    bool running_ = false;
};

} // namespace stage
