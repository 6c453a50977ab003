// Takes the machine's speed out of a test. While there is one, whatever would run beside the client's thread waits here
// until the test lets it begin, one thing at a time. So a seed gives the same run everywhere, and the test decides how
// slow line and disk are.
#pragma once

#include <chrono>
#include <deque>
#include <functional>

namespace stage {

class Lockstep final {
public:
    enum class Kind { Work, Transfer };

    Lockstep();
    ~Lockstep(); // what still waits never begins
    Lockstep(const Lockstep&) = delete;
    Lockstep& operator=(const Lockstep&) = delete;

    // The oldest of its kind begins. False when none waits, and without a lockstep.
    static bool letBegin(Kind kind);

    // For those who start such things: at once without a lockstep.
    static void begin(Kind kind, std::function<void()> start);
    static void dropWaiting(); // with the stage
    // For those who measure their own work: the machine's time, or in lockstep a little more at each look.
    [[nodiscard]] static std::chrono::steady_clock::time_point now();

private:
    [[nodiscard]] std::deque<std::function<void()>>& waiting(Kind kind) {
        return kind == Kind::Work ? _works : _transfers;
    }

    std::deque<std::function<void()>> _works, _transfers;
    std::chrono::steady_clock::time_point _now;
};

} // namespace stage
