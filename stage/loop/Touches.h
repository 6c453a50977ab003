// Follows the one touch from press to lift.
#pragma once

#include "stage/display/DisplayTree.h"
#include "stage/loop/Touch.h"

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
    [[nodiscard]] bool isLive() const { return _state == State::Beginning || _state == State::Live; }

private:
    enum class State { Up, Beginning, Live, Spent, Cancelled };

    template <class E> void tell(E event);

    Touch _touch;
    std::weak_ptr<DisplayObject> _target;
    Point _origin; // of the target's tree
    State _state = State::Up;
};

} // namespace stage
