/*
 * Tells taps from drags over registered areas. A press remembers the areas under it, and the
 * release runs their functions if it came soon and near enough.
 */
#include "client/ui/common/TapAreas.h"

#include <algorithm>

void TapAreas::add(std::shared_ptr<stage::DisplayObject> content, std::function<void()> function, double width,
                   double height) {
    // Adding a content again replaces its earlier entry, so one tap cannot run both.
    std::erase_if(areas_, [&](const Area& it) { return it.content == content; });
    areas_.push_back({std::move(content), std::move(function), width, height});
}

bool TapAreas::Area::contains(const stage::Touch& touch) const {
    if (!content->parent()) return false; // taken away meanwhile
    const stage::Point point = touch.in(*content->parent());
    const double x = point.x - content->x(), y = point.y - content->y();
    // A negative width or height stands for the content's own size at that moment.
    return x >= 0 && x <= (width < 0 ? content->width() : width) && y >= 0 &&
           y <= (height < 0 ? content->height() : height);
}

void TapAreas::begin(const stage::Touch& touch) {
    touched_.clear();
    std::ranges::copy_if(areas_, std::back_inserter(touched_), [&](const Area& it) { return it.contains(touch); });
    start_ = touch.in(touch.target->root());
    startTime_ = touch.time;
}

bool TapAreas::end(const stage::Touch& touch) {
    // Taking the list out first lets a function start or clear touches without disturbing this
    // loop.
    const std::vector<Area> touched = std::exchange(touched_, {});
    const stage::Point point = touch.in(touch.target->root());
    if (std::abs(point.x - start_.x) + std::abs(point.y - start_.y) > limits_.distance) return false;
    if (touch.time - startTime_ > limits_.time) return false;
    for (const Area& area : touched)
        if (!area.content->isDisposed() && (!limits_.endsInside || area.contains(touch))) area.function();
    // True if the press began on an area, even if no function ran.
    return !touched.empty();
}
