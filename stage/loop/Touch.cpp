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
    if ((phase == Phase::Began) == _down) return; // a second finger, or a move without a press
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
    _down = phase != Phase::Ended;
    _touch.phase = phase;
    _touch.time = time;

    const std::shared_ptr<DisplayObject> target = _target.lock();
    if (!target || target->isDisposed() || !target->isOnStage()) return;
    _touch.target = target.get();
    deliver(Delivery::Touch, [&] {
        TouchEvent event;
        event.touch = _touch;
        target->dispatch(event);
    });
}

} // namespace stage
