// Finds out which of many things was tapped, so that none of them has to listen for touches and all can be dragged.
#pragma once

#include "client/ui/widgets/wrappers.h"

class TapAreas final {
public:
    struct Limits {
        double time;             // milliseconds
        double distance;         // points, across and down together
        bool endsInside = false; // the finger has to lift where it came down
    };
    explicit TapAreas(Limits limits) : _limits(limits) {}

    // The content's place is read at the moment of the touch, and so is its size unless one is given.
    void add(std::shared_ptr<stage::DisplayObject> content, std::function<void()> function, double width = -1,
             double height = -1);
    void clear() { _areas.clear(), _touched.clear(); }

    void begin(const stage::Touch& touch);
    // Calls for everything that lies under the finger, and answers whether there was anything. One call may end the
    // life of the others.
    bool end(const stage::Touch& touch);

private:
    struct Area {
        std::shared_ptr<stage::DisplayObject> content;
        std::function<void()> function;
        double width, height;
        [[nodiscard]] bool contains(const stage::Touch& touch) const;
    };

    Limits _limits;
    std::vector<Area> _areas, _touched; // all, and those on which the finger came down
    stage::Point _start;
    double _startTime = 0;
};
