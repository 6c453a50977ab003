/*
 * Timers keep their own state, while Timers holds the running ones, sorted by due time and then by
 * order of start. Each tick takes out those that are due, starts them again if they have ticks
 * left, and calls them.
 */
#include "stage/loop/Timer.h"

#include "stage/Stage.h"
#include "stage/base/delivery.h"
#include "stage/loop/Timers.h"

namespace stage {

// NaN fails the comparison too and becomes 1.
Timer::Timer(double interval, std::function<void()> call, Life owner, int count)
    : _interval(interval >= 1 ? interval : 1), _call(std::move(call)), _owner(std::move(owner)), _repeat(count) {}

std::shared_ptr<Timer> Timer::after(double delay, std::function<void()> call, Life owner) {
    return every(delay, std::move(call), std::move(owner), 1);
}

std::shared_ptr<Timer> Timer::every(double interval, std::function<void()> call, Life owner, int count) {
    std::shared_ptr<Timer> timer(new Timer(interval, std::move(call), std::move(owner), count));
    timer->start();
    return timer;
}

void Timer::start() {
    // One that has used up its count needs a reset first.
    if (_running || (_repeat != ENDLESS && _ticks >= _repeat)) return;
    Stage::instance().timers().start(shared_from_this());
}

void Timer::stop() {
    if (_running) Stage::instance().timers().stop(*this);
}

void Timer::reset() {
    stop();
    _ticks = 0;
}

Timers::~Timers() {
    // A timer held elsewhere may live on; its stop must then not reach for this list.
    for (const auto& [key, timer] : _running) timer->_running = false;
}

void Timers::start(const std::shared_ptr<Timer>& timer) {
    timer->_age = ++_lastAge;
    // With an interval of 100, due at 100 but served at 350, it is next due at 450; missed ticks
    // are not made up.
    timer->_due = _clock.run() + timer->_interval;
    timer->_running = true;
    _running.emplace(Key{timer->_due, timer->_age}, timer);
}

void Timers::stop(Timer& timer) {
    timer._running = false;
    // Found by these two values, so they must not change while it runs.
    _running.erase({timer._due, timer._age});
}

void Timers::tick() {
    const double now = _clock.run();
    while (nextDue() <= now) { // what starts meanwhile is due later: there are no shorter timers than 1 ms
        // A share of its own, because stop erases the one in the list.
        const std::shared_ptr<Timer> timer = _running.begin()->second;
        stop(*timer);
        if (timer->_owner.over()) continue;
        ++timer->_ticks;
        // Restarted before its callback, which may stop it. A late timer counts on from now.
        if (timer->_repeat == Timer::ENDLESS || timer->_ticks < timer->_repeat) start(timer);
        deliver(Delivery::Timer, [&] { timer->_call(); });
    }
}

} // namespace stage
