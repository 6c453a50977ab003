/*
 * Turns presses, moves and lifts into events on one display object, which is chosen at the press
 * and kept until the lift. A press looks for its target, asks it with an offer whether it takes
 * the touch, and then sets the state that decides how later moves and the lift are told. The last
 * press, tap and quiet moment outlive the touch, for the next offer is judged by them.
 */
#include "stage/loop/Touch.h"

#include "stage/base/delivery.h"
#include "stage/loop/TouchOffer.h"
#include "stage/loop/Touches.h"

#include <cmath>

namespace stage {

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
        // find() also sets the origin and the point size, which isNearTap() and the positions
        // below need. wouldTell() and lastQuiet() must still see the press before this one, so the
        // new time is stored after them.
        DisplayObject* const found = find(pixel, places);
        const bool isTold = found && wouldTell(*found, time, pixel);
        const bool goesOn = time - _lastPress <= TouchOffer::FOUR_A_SECOND && isNearTap(pixel);
        _lastQuiet = lastQuiet(time);
        _lastPress = time;
        // A press on nothing leaves the state at Up, so its moves and lift are dropped, yet it has
        // counted as a press.
        if (!found) return;
        _target = found->weak_from_this();
        _touch.global = {pixel.x - _origin.x, pixel.y - _origin.y};
        _touch.previousGlobal = _touch.global;
        _state = isTold ? State::Beginning : State::Refused;
        // A refused one is no tap, so that the wait for the end of a double tap has an end for whoever taps on.
        if (isTold && !goesOn) _tap = {pixel, time};
    } else {
        if (!isNearTap(pixel)) _tap.time = NEVER;
        const Point now{pixel.x - _origin.x, pixel.y - _origin.y};
        if (phase == Phase::Moved && now == _touch.global) return;
        _touch.previousGlobal = _touch.global;
        _touch.global = now;
    }
    _touch.phase = phase;
    _touch.time = time;

    const State now = _state;
    // Up before the lift is told, so that a listener's cancel() finds nothing to cancel.
    if (phase == Phase::Ended) _state = State::Up;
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
    offer.time = time;
    offer.lastPress = _lastPress;
    offer.lastTap = pixel && isNearTap(*pixel) ? _tap.time : NEVER;
    offer.lastQuiet = lastQuiet(time);
    deliver(Delivery::Touch, [&] { object.dispatch(offer); });
    return !offer.isRefused;
}

bool Touches::isNearTap(Point pixel) const {
    constexpr double NEARBY = 40; // points
    // At a scale of 2 this is 80 pixels.
    return std::hypot(pixel.x - _tap.pixel.x, pixel.y - _tap.pixel.y) < NEARBY * _pointSize;
}

double Touches::lastQuiet(double time) const {
    // Presses at 1000, 1300 and 1900 give 1000, 1000 and 1900: the gap of 300 is too short, that
    // of 600 is enough.
    return time - _lastPress >= TouchOffer::QUIET ? time : _lastQuiet;
}

void Touches::cancel() {
    // Cancelled while its press is still being told: the moves and the lift go out as SpentTouch,
    // and no TouchCancelled is sent.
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
