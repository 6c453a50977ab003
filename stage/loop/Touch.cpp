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
    if ((phase == Phase::Began) == down_) return; // a second finger, or a move without a press
    if (phase == Phase::Began) {
        DisplayObject* found = nullptr;
        for (const Place& place : places) {
            const std::shared_ptr<Container>& root = place.tree.root();
            if (!root) continue;
            origin_ = {place.area.x, place.area.y};
            const Point inTree{pixel.x - origin_.x, pixel.y - origin_.y};
            if (place.area.contains(pixel)) found = root->hit(root->fromGlobal(inTree));
            if (!found && &place == &places.back() && root->touchable() && root->visible()) found = root.get();
            if (found) break;
        }
        if (!found) return;
        target_ = found->weak_from_this();
        touch_.global = {pixel.x - origin_.x, pixel.y - origin_.y};
        touch_.previousGlobal = touch_.global;
    } else {
        const Point now{pixel.x - origin_.x, pixel.y - origin_.y};
        if (phase == Phase::Moved && now == touch_.global) return;
        touch_.previousGlobal = touch_.global;
        touch_.global = now;
    }
    down_ = phase != Phase::Ended;
    touch_.phase = phase;
    touch_.time = time;

    const std::shared_ptr<DisplayObject> target = target_.lock();
    if (!target || target->isDisposed() || !target->isOnStage()) return;
    touch_.target = target.get();
    deliver(Delivery::Touch, [&] {
        TouchEvent event;
        event.touch = touch_;
        target->dispatch(event);
    });
}

} // namespace stage
