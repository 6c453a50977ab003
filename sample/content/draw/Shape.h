// Outlines of closed and open shapes, in points; y runs downwards.
#pragma once

#include "stage/base/geometry.h"

#include <initializer_list>
#include <vector>

namespace sample {

using stage::Matrix;
using stage::Point;
using stage::Rect;

class Shape final {
public:
    Shape& start(Point p);
    Shape& line(Point p);
    Shape& curve(Point control1, Point control2, Point end);
    Shape& close();

    [[nodiscard]] Shape placed(const Matrix& matrix) const;
    [[nodiscard]] Shape moved(double x, double y) const { return placed({1, 0, 0, 1, x, y}); }
    [[nodiscard]] Shape scaled(double x, double y) const { return placed({x, 0, 0, y, 0, 0}); }
    [[nodiscard]] Shape turned(double radians, Point about = {}) const; // clockwise on screen
    [[nodiscard]] Shape mirrored(double axis = 0) const { return placed({-1, 0, 0, 1, 2 * axis, 0}); }
    [[nodiscard]] Rect box() const;                   // round all points and controls
    friend Shape operator+(Shape a, const Shape& b) { // one shape of both outlines
        a._steps.insert(a._steps.end(), b._steps.begin(), b._steps.end());
        return a;
    }

    struct Step {
        enum class Kind { Start, Line, Curve, Close } kind;
        Point a, b, c; // the last used one is where the step ends
    };
    [[nodiscard]] const std::vector<Step>& steps() const { return _steps; }

private:
    std::vector<Step> _steps;
};

struct Knot {
    double x = 0, y = 0;
    bool corner = false; // the curve breaks here
};

// Curves through all knots, closed and open.
[[nodiscard]] Shape blob(const std::vector<Knot>& knots);
[[nodiscard]] Shape thread(const std::vector<Knot>& knots);
[[nodiscard]] Shape polygon(const std::vector<Point>& points);

[[nodiscard]] Shape box(Rect r, double radius = 0);
[[nodiscard]] Shape notched(Rect r, double radius); // its corners are cut out by quarter circles, like a ticket's
[[nodiscard]] Shape oval(Rect r);
[[nodiscard]] Shape circle(Point centre, double radius);
[[nodiscard]] Shape ring(Point centre, double radius, double width);
[[nodiscard]] Shape arc(Point centre, double radius, double from, double to); // open
[[nodiscard]] Shape arch(Rect r);                                             // a round-topped window
[[nodiscard]] Shape bell(Rect r); // the curve of all things here; no clapper
[[nodiscard]] Shape leaf(Rect r); // tip up
[[nodiscard]] Shape drop(Rect r); // tip up
[[nodiscard]] Shape heart(Rect r);
[[nodiscard]] Shape crescent(Point centre, double radius);
[[nodiscard]] Shape star(Point centre, double radius, int points = 5, double inner = 0.5);
[[nodiscard]] Shape gem(Rect r);
[[nodiscard]] Shape cog(Point centre, double radius, int teeth);

} // namespace sample
