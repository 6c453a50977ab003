// The clocks of the stage, real or moved by hand.
#pragma once

#include <cstdint>

namespace stage {

class Clock {
public:
    virtual ~Clock() = default;
    // Milliseconds, never set back, counting while the machine sleeps.
    [[nodiscard]] virtual double run() const = 0;
    // Milliseconds since the epoch.
    [[nodiscard]] virtual std::int64_t wall() const = 0;
};

struct LocalTime {
    int year, month, day, hour, minute, second; // in the machine's own zone
};
[[nodiscard]] LocalTime localTime(std::int64_t wallMilliseconds);

class RealClock final : public Clock {
public:
    [[nodiscard]] double run() const override;
    [[nodiscard]] std::int64_t wall() const override;
};

// Stands still until it is told to move.
class HandClock final : public Clock {
public:
    [[nodiscard]] double run() const override { return _now; }
    [[nodiscard]] std::int64_t wall() const override { return START + static_cast<std::int64_t>(_now); }
    void advance(double milliseconds) { _now += milliseconds; }

private:
    static constexpr std::int64_t START = 1'700'000'000'000;
    double _now = 1000; // not 0: a first press must not fall into the time right after another
};

} // namespace stage
