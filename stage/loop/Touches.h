// Follows the one touch from press to lift.
#pragma once

#include "stage/display/DisplayTree.h"
#include "stage/loop/Touch.h"

#include <limits>
#include <optional>

namespace stage {

class Touches final {
public:
    // Where a tree's global space begins, in pixels of the drawable.
    struct Place {
        DisplayTree& tree;
        Rect area;
    };
    // Trees are searched in order. The last one's root hears what hits nothing.
    void take(Phase phase, Point pixel, double time, const std::vector<Place>& places);
    void cancel();
    // Whether a press on the object would be told now. With its place, in pixels, the last tap counts too.
    [[nodiscard]] bool wouldTell(DisplayObject& object, double time, std::optional<Point> pixel) const;
    [[nodiscard]] bool isLive() const { return _state == State::Beginning || _state == State::Live; }

private:
    enum class State { Up, Beginning, Live, Spent, Cancelled, Refused };
    static constexpr double NEVER = -std::numeric_limits<double>::infinity();

    [[nodiscard]] DisplayObject* find(Point pixel, const std::vector<Place>& places);
    [[nodiscard]] bool isNearTap(Point pixel) const;
    [[nodiscard]] double lastQuiet(double time) const;
    template <class E> void tell(E event);

    Touch _touch;
    std::weak_ptr<DisplayObject> _target;
    Point _origin;         // of the target's tree
    double _pointSize = 1; // in pixels
    State _state = State::Up;

    struct { // the last press that was told, or the first of a quick series, until a finger moves away from there
        Point pixel;
        double time = NEVER;
    } _tap;
    double _lastPress = NEVER, _lastQuiet = NEVER; // refused ones included
};

} // namespace stage
