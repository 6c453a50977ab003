// All running timers of a stage, by due time and then by age.
#pragma once

#include "stage/loop/Clock.h"
#include "stage/loop/Timer.h"

#include <limits>
#include <map>

namespace stage {

class Timers final {
public:
    explicit Timers(const Clock& clock) : _clock(clock) {}
    ~Timers(); // timers outlive their stage, at rest
    Timers(const Timers&) = delete;
    Timers& operator=(const Timers&) = delete;

    void start(const std::shared_ptr<Timer>& timer);
    void stop(Timer& timer);
    // Ticks what is due, each timer once.
    void tick();
    [[nodiscard]] std::size_t size() const { return _running.size(); }
    [[nodiscard]] double nextDue() const {
        return _running.empty() ? std::numeric_limits<double>::infinity() : _running.begin()->first.first;
    }

private:
    using Key = std::pair<double, std::uint64_t>;
    const Clock& _clock;
    std::map<Key, std::shared_ptr<Timer>> _running;
    std::uint64_t _lastAge = 0;
};

} // namespace stage
