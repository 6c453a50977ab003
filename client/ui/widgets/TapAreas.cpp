/*
 * Remembers which areas the finger came down on, and calls their functions if it lifts soon and
 * near enough.
 */
#include "client/ui/widgets/TapAreas.h"

#include <algorithm>

void TapAreas::add(std::shared_ptr<stage::DisplayObject> content, std::function<void()> function, double width,
                   double height) {
    // Adding the same content again replaces its function and size, so one tap does not call
    // twice.
    std::erase_if(_areas, [&](const Area& it) { return it.content == content; });
    _areas.push_back({std::move(content), std::move(function), width, height});
}

bool TapAreas::Area::contains(const stage::Touch& touch) const {
    if (!content->parent()) return false; // taken away meanwhile
    // Measured in the parent's coordinates, where the content's own x and y apply.
    const stage::Point point = touch.in(*content->parent());
    const double x = point.x - content->x(), y = point.y - content->y();
    return x >= 0 && x <= (width < 0 ? content->width() : width) && y >= 0 &&
           y <= (height < 0 ? content->height() : height);
}

void TapAreas::begin(const stage::Touch& touch) {
    _touched.clear();
    std::ranges::copy_if(_areas, std::back_inserter(_touched), [&](const Area& it) { return it.contains(touch); });
    _start = touch.in(touch.target->root());
    _startTime = touch.time;
}

bool TapAreas::end(const stage::Touch& touch) {
    // Taken out of the member first, since a function may add or clear areas; this copy keeps the
    // contents and functions alive through the loop.
    const std::vector<Area> touched = std::exchange(_touched, {});
    const stage::Point point = touch.in(touch.target->root());
    // Compares start and end alone, so a detour in between does not count.
    if (std::abs(point.x - _start.x) + std::abs(point.y - _start.y) > _limits.distance) return false;
    if (touch.time - _startTime > _limits.time) return false;
    for (const Area& area : touched)
        if (!area.content->isDisposed() && (!_limits.endsInside || area.contains(touch))) area.function();
    return !touched.empty();
}
