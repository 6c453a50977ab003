#include "stage/loop/Touch.h"

#include "stage/base/delivery.h"
#include "stage/loop/TouchOffer.h"
#include "stage/loop/Touches.h"

#include <cmath>

namespace stage {
namespace {

constexpr double NEARBY = 40;      // points
constexpr double LONGEST_WAY = 30; // points from press to lift; a finger that goes further drags

// The finger means what hears it, or, where nothing does, what holds the thing that it met.
DisplayObject& meantBy(DisplayObject& target) {
    for (DisplayObject* at = &target; at; at = at->parent())
        if (at->hears<TouchEvent>()) return *at;
    return target.parent() ? *target.parent() : target;
}

bool isWithin(const DisplayObject& object, const DisplayObject* other) {
    return &object == other || (object.parent() && isWithin(*object.parent(), other));
}

} // namespace

const Touch* TouchEvent::on(const DisplayObject& object) const {
    if (&object == current) return &touch; // on the way up from the target, however the branch looks by now
    for (const DisplayObject* at = touch.target; at; at = at->parent()) {
        if (at == &object) return &touch;
    }
    return nullptr;
}

void Touches::take(Phase phase, Point pixel, double time, const std::vector<Place>& places) {
    if ((phase == Phase::Began) == (_state != State::Up)) return; // a second finger, or a move without a press
    if (phase == Phase::Began) {
        DisplayObject* const found = find(pixel, places);
        const bool isTold = found && wouldTell(*found, time, pixel);
        if (isQuiet(time)) _quietSince = _lastTouch, _quietUntil = time;
        _lastTouch = time;
        if (!found) return;
        _target = found->weak_from_this();
        _press = {meantBy(*found).weak_from_this(), pixel};
        _touch.global = {pixel.x - _origin.x, pixel.y - _origin.y};
        _touch.previousGlobal = _touch.global;
        _state = isTold ? State::Beginning : State::Refused;
    } else {
        _lastTouch = time;
        const Point now{pixel.x - _origin.x, pixel.y - _origin.y};
        if (phase == Phase::Moved && now == _touch.global) return;
        _touch.previousGlobal = _touch.global;
        _touch.global = now;
    }
    _touch.phase = phase;
    _touch.time = time;

    const State now = _state;
    if (phase == Phase::Ended) {
        _state = State::Up;
        if (now != State::Refused) noteTap(pixel, time);
    }
    if (now == State::Spent) {
        tell(SpentTouch{});
    } else if (now != State::Cancelled && now != State::Refused) {
        tell(TouchEvent{});
    }
    if (_state == State::Beginning) _state = State::Live;
}

DisplayObject* Touches::find(Point pixel, const std::vector<Place>& places) {
    for (const Place& place : places) {
        const std::shared_ptr<Container>& root = place.tree.root();
        if (!root) continue;
        _origin = {place.area.x, place.area.y};
        _pointSize = places.back().tree.root() ? std::abs(places.back().tree.root()->scaleX()) : 1;
        DisplayObject* found = nullptr;
        if (place.area.contains(pixel)) found = root->hit(root->fromGlobal({pixel.x - _origin.x, pixel.y - _origin.y}));
        if (!found && &place == &places.back() && root->touchable() && root->visible()) found = root.get();
        if (found) return found;
    }
    return nullptr;
}

bool Touches::wouldTell(DisplayObject& object, double time, std::optional<Point> pixel) const {
    TouchOffer offer;
    offer.quietSince = isQuiet(time) ? _lastTouch : _quietSince;
    offer.quietUntil = isQuiet(time) ? time : _quietUntil;
    deliver(Delivery::Touch, [&] { object.dispatch(offer); });
    if (offer.isRefused) return false;
    // Refused taps are not noted as the last one, so the wait ends however fast they come.
    return !pixel || !_lastTap || time - _lastTap->time >= offer.doubleTap || !isAtLastTap(*pixel) ||
           isWithin(object, _lastTap->meant.lock().get());
}

bool Touches::isQuiet(double time) const {
    return _state == State::Up && time - _lastTouch >= TouchOffer::QUIET;
}

void Touches::noteTap(Point pixel, double time) {
    const double way = std::hypot(pixel.x - _press.pixel.x, pixel.y - _press.pixel.y);
    _lastTap.reset();
    if (way < LONGEST_WAY * _pointSize) _lastTap = {_press.meant, pixel, time};
}

bool Touches::isAtLastTap(Point pixel) const {
    return std::hypot(pixel.x - _lastTap->pixel.x, pixel.y - _lastTap->pixel.y) < NEARBY * _pointSize;
}

void Touches::cancel() {
    if (_state == State::Beginning) _state = State::Spent;
    if (_state != State::Live) return;
    _state = State::Cancelled;
    tell(TouchCancelled{});
}

template <class E> void Touches::tell(E event) {
    const std::shared_ptr<DisplayObject> target = _target.lock();
    if (!target || target->isDisposed() || !target->isOnStage()) return;
    _touch.target = target.get();
    if constexpr (requires { event.touch; }) event.touch = _touch;
    deliver(Delivery::Touch, [&] { target->dispatch(event); });
}

} // namespace stage
