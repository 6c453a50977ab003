/*
 * Moves numbers of a display object from their values at the first step to given ones, along an
 * easing curve. A Tween is a handle on a Run that it shares with the stage's Tweens: the chained
 * calls fill in the Run, and Tweens::step() advances it, makes the follow-up call at the end and
 * then drops it. Only runs counted by beginFrame() are stepped, so that call has to come before
 * each step().
 */
#include "stage/loop/Tween.h"

#include "stage/Stage.h"
#include "stage/base/delivery.h"
#include "stage/base/numbers.h"
#include "stage/loop/Tweens.h"

#include <algorithm>

namespace stage {
namespace {

struct Track {
    double (DisplayObject::*get)() const;
    void (DisplayObject::*set)(double);
    double to;
    double from = 0;
};

double cube(double r) {
    return r * r * r;
}

} // namespace

struct Tween::Run {
    DisplayObject* target;
    Life life;                           // of the target, which may still be under construction
    std::shared_ptr<DisplayObject> held; // from the first step on
    double seconds;
    Transition transition;
    double passed = 0;
    bool begun = false, ended = false;
    std::vector<Track> tracks;
    std::function<void()> then;
    Life owner;

    void step(double time) {
        if (!begun) {
            begun = true;
            held = target->weak_from_this().lock();
            for (Track& track : tracks) track.from = (target->*track.get)();
        }
        passed += time;
        // After 0.25 of 0.5 seconds the ratio is 0.5; easeOut makes that 0.875, so a track from 0
        // to 320 stands at 280. A length of 0 gives 1 at once. The last step sets the target value
        // itself, free of rounding.
        const double ratio = seconds > 0 ? std::min(passed / seconds, 1.0) : 1;
        const double eased = transition(ratio);
        for (const Track& track : tracks) {
            (target->*track.set)(ratio >= 1 ? track.to : track.from + (track.to - track.from) * eased);
        }
        ended = ratio >= 1;
    }
    // Whoever keeps the handle, perhaps the target itself, must not keep these alive.
    void letGo() {
        ended = true;
        held = nullptr;
        then = nullptr;
    }
};

Transition transition(std::string_view name) {
    if (name == "easeIn") return cube;
    if (name == "easeOut") return [](double r) { return cube(r - 1) + 1; };
    // The halves meet in the middle, where both give 0.5.
    if (name == "easeInOut") return [](double r) { return r < 0.5 ? 4 * cube(r) : 4 * cube(r - 1) + 1; };
    return [](double r) { return r; };
}

Tween Tween::start(DisplayObject& target, double seconds, std::string_view transitionName) {
    Tween tween;
    tween._run = std::make_shared<Run>();
    tween._run->target = &target;
    tween._run->life = target.life();
    tween._run->seconds = orZero(seconds);
    tween._run->transition = transition(transitionName);
    Stage::instance().tweens().add(tween._run);
    return tween;
}

// The run exists only after start(), so a default Tween must not be given tracks. Tracks are set
// in the order added; of two for the same number the later wins.
Tween& Tween::x(double to) {
    _run->tracks.push_back({&DisplayObject::x, &DisplayObject::setX, to});
    return *this;
}
Tween& Tween::y(double to) {
    _run->tracks.push_back({&DisplayObject::y, &DisplayObject::setY, to});
    return *this;
}
Tween& Tween::scaleX(double to) {
    _run->tracks.push_back({&DisplayObject::scaleX, &DisplayObject::setScaleX, to});
    return *this;
}
Tween& Tween::scaleY(double to) {
    _run->tracks.push_back({&DisplayObject::scaleY, &DisplayObject::setScaleY, to});
    return *this;
}
Tween& Tween::alpha(double to) {
    _run->tracks.push_back({&DisplayObject::alpha, &DisplayObject::setAlpha, to});
    return *this;
}
Tween& Tween::then(std::function<void()> call, Life owner) {
    _run->then = std::move(call);
    _run->owner = std::move(owner);
    return *this;
}

void Tween::cancel() {
    // Only a mark; the next step() that covers the run lets go of the target and the call.
    if (_run) _run->ended = true;
}

bool Tween::isRunning() const {
    return _run && !_run->ended && !_run->life.over();
}

Tweens::~Tweens() {
    for (const auto& run : _running) run->letGo();
}

void Tweens::step(double seconds) {
    // By index, and with a pointer of its own to the run, because a follow-up may start tweens and
    // so grow the list under the loop.
    for (std::size_t i = 0; i < _old; ++i) {
        const std::shared_ptr<Tween::Run> run = _running[i];
        // Setters are virtual: a client's own may throw.
        if (!run->ended && !run->life.over()) {
            deliver(Delivery::Tween, [&] {
                run->step(seconds);
                if (run->ended && run->then && !run->owner.over()) std::exchange(run->then, nullptr)();
            });
        }
        if (run->ended || run->life.over()) run->letGo();
    }
    // What was added since beginFrame() lies behind _old and stays.
    const auto first = _running.begin();
    _running.erase(
        std::remove_if(first, first + static_cast<std::ptrdiff_t>(_old), [](const auto& it) { return it->ended; }),
        first + static_cast<std::ptrdiff_t>(_old));
    _old = 0;
}

} // namespace stage
