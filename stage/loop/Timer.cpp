#include "stage/loop/Timer.h"

#include "stage/Stage.h"
#include "stage/base/delivery.h"
#include "stage/loop/Timers.h"

namespace stage {

Timer::Timer(double interval, std::function<void()> call, Life owner, int count)
    : interval_(interval >= 1 ? interval : 1), call_(std::move(call)), owner_(std::move(owner)), repeat_(count) {}

std::shared_ptr<Timer> Timer::after(double delay, std::function<void()> call, Life owner) {
    return every(delay, std::move(call), std::move(owner), 1);
}

std::shared_ptr<Timer> Timer::every(double interval, std::function<void()> call, Life owner, int count) {
    std::shared_ptr<Timer> timer(new Timer(interval, std::move(call), std::move(owner), count));
    timer->start();
    return timer;
}

void Timer::start() {
    if (running_ || (repeat_ != ENDLESS && ticks_ >= repeat_)) return;
    Stage::instance().timers().start(shared_from_this());
}

void Timer::stop() {
    if (running_) Stage::instance().timers().stop(*this);
}

void Timer::reset() {
    stop();
    ticks_ = 0;
}

Timers::~Timers() {
    for (const auto& [key, timer] : running_) timer->running_ = false;
}

void Timers::start(const std::shared_ptr<Timer>& timer) {
    timer->age_ = ++lastAge_;
    timer->due_ = clock_.run() + timer->interval_;
    timer->running_ = true;
    running_.emplace(Key{timer->due_, timer->age_}, timer);
}

void Timers::stop(Timer& timer) {
    timer.running_ = false;
    running_.erase({timer.due_, timer.age_});
}

void Timers::tick() {
    const double now = clock_.run();
    while (nextDue() <= now) { // what starts meanwhile is due later: there are no shorter timers than 1 ms
        const std::shared_ptr<Timer> timer = running_.begin()->second;
        stop(*timer);
        if (timer->owner_.over()) continue;
        ++timer->ticks_;
        // Running again before its call, which may stop it. A late one counts on from now.
        if (timer->repeat_ == Timer::ENDLESS || timer->ticks_ < timer->repeat_) start(timer);
        deliver(Delivery::Timer, [&] { timer->call_(); });
    }
}

} // namespace stage
