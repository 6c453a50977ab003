#include "stage/loop/Touch.h"

#include "stage/base/delivery.h"
#include "stage/loop/Touches.h"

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
        DisplayObject* found = nullptr;
        for (const Place& place : places) {
            const std::shared_ptr<Container>& root = place.tree.root();
            if (!root) continue;
            _origin = {place.area.x, place.area.y};
            const Point inTree{pixel.x - _origin.x, pixel.y - _origin.y};
            if (place.area.contains(pixel)) found = root->hit(root->fromGlobal(inTree));
            if (!found && &place == &places.back() && root->touchable() && root->visible()) found = root.get();
            if (found) break;
        }
        if (!found) return;
        _target = found->weak_from_this();
        _touch.global = {pixel.x - _origin.x, pixel.y - _origin.y};
        _touch.previousGlobal = _touch.global;
    } else {
        const Point now{pixel.x - _origin.x, pixel.y - _origin.y};
        if (phase == Phase::Moved && now == _touch.global) return;
        _touch.previousGlobal = _touch.global;
        _touch.global = now;
    }
    _touch.phase = phase;
    _touch.time = time;

    const State before = _state;
    if (phase == Phase::Began) _state = State::Beginning;
    if (phase == Phase::Ended) _state = State::Up;
    if (before == State::Spent) {
        tell(SpentTouch{});
    } else if (before != State::Cancelled) {
        tell(TouchEvent{});
    }
    if (_state == State::Beginning) _state = State::Live;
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
