/*
 * Builds outlines as lists of steps for a canvas to fill or stroke later; nothing is drawn here.
 * The plain shapes chain the step methods directly, while blob and thread go through throughKnots,
 * which works out curve handles from neighbouring knots. Bell, leaf, drop and heart are written in
 * a square of side 1 and stretched into their rectangle by placed. Lines and curves begin where
 * the step before them ended, so an outline has to open with start.
 */
#include "sample/content/draw/Shape.h"

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;
constexpr double round4 = 0.5523; // control points of a quarter circle

// Each knot's tangent runs along its neighbours; its handles are a third of the way to them, so uneven spacing makes
// no loops.
Shape throughKnots(const std::vector<Knot>& knots, bool closed) {
    const int count = static_cast<int>(knots.size());
    const auto at = [&](int i) {
        // Needs at least one knot. Closed, index -1 is the last knot and count is the first again;
        // open, the ends repeat themselves, so an end's tangent points straight along its only
        // neighbour.
        i = closed ? (i + count) % count : std::clamp(i, 0, count - 1);
        return knots[static_cast<std::size_t>(i)];
    };
    const auto handle = [&](int i, int towards) {
        const Knot here = at(i), before = at(i - 1), after = at(i + 1), other = at(i + towards);
        const double dx = after.x - before.x, dy = after.y - before.y, length = std::hypot(dx, dy);
        // The two handles of a knot share a tangent but not a length. With knots at x 0, 3 and 9
        // on one level, those of the middle one end at x 2 and 5.
        const double reach = std::hypot(other.x - here.x, other.y - here.y) / 3;
        // Here the handle points straight at its own neighbour. This also covers knots whose two
        // neighbours coincide, as in a closed curve of two, where there is no direction to divide
        // by length.
        if (here.corner || length == 0) return Point{here.x + (other.x - here.x) / 3, here.y + (other.y - here.y) / 3};
        return Point{here.x + dx / length * reach * towards, here.y + dy / length * reach * towards};
    };
    Shape shape;
    shape.start({at(0).x, at(0).y});
    for (int i = 0; i < (closed ? count : count - 1); ++i)
        shape.curve(handle(i, 1), handle(i + 1, -1), {at(i + 1).x, at(i + 1).y});
    if (closed) shape.close();
    return shape;
}

} // namespace

Shape& Shape::start(Point p) {
    _steps.push_back({Step::Kind::Start, p, {}, {}});
    return *this;
}

Shape& Shape::line(Point p) {
    _steps.push_back({Step::Kind::Line, p, {}, {}});
    return *this;
}

Shape& Shape::curve(Point control1, Point control2, Point end) {
    _steps.push_back({Step::Kind::Curve, control1, control2, end});
    return *this;
}

Shape& Shape::close() {
    _steps.push_back({Step::Kind::Close, {}, {}, {}});
    return *this;
}

Shape Shape::placed(const Matrix& matrix) const {
    Shape result = *this;
    for (Step& step : result._steps) step = {step.kind, matrix * step.a, matrix * step.b, matrix * step.c};
    return result;
}

Shape Shape::turned(double radians, Point about) const {
    const double c = std::cos(radians), s = std::sin(radians);
    // The last two numbers shift the result so that `about` stays where it is. A quarter turn
    // about (10, 0) shifts by (10, -10) and takes (12, 0) to (10, 2).
    return placed({c, s, -s, c, about.x - c * about.x + s * about.y, about.y - s * about.x - c * about.y});
}

Rect Shape::box() const {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
    const auto add = [&](Point p) {
        left = std::min(left, p.x), right = std::max(right, p.x);
        top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    };
    for (const Step& step : _steps) {
        // Close holds only zero points, which would stretch the box to the origin.
        if (step.kind != Step::Kind::Close) add(step.a);
        if (step.kind == Step::Kind::Curve) add(step.b), add(step.c);
    }
    return {left, top, right - left, bottom - top};
}

Shape blob(const std::vector<Knot>& knots) {
    return throughKnots(knots, true);
}
Shape thread(const std::vector<Knot>& knots) {
    return throughKnots(knots, false);
}

Shape polygon(const std::vector<Point>& points) {
    Shape shape;
    for (const Point& p : points) &p == &points.front() ? shape.start(p) : shape.line(p);
    return shape.close();
}

Shape box(Rect r, double radius) {
    // A radius below zero counts as none, so button can take 8 off a small radius and still get a
    // valid plate.
    if (radius <= 0) return polygon({{r.x, r.y}, {r.right(), r.y}, {r.right(), r.bottom()}, {r.x, r.bottom()}});
    // Held to half the shorter side: 12 on a 100 by 10 box becomes 5. k is measured from the
    // corner, hence 1 - round4.
    const double q = std::min({radius, r.width / 2, r.height / 2}), k = q * (1 - round4);
    const double left = r.x, top = r.y, right = r.right(), bottom = r.bottom();
    Shape shape;
    shape.start({left + q, top}).line({right - q, top}).curve({right - k, top}, {right, top + k}, {right, top + q});
    shape.line({right, bottom - q}).curve({right, bottom - k}, {right - k, bottom}, {right - q, bottom});
    shape.line({left + q, bottom}).curve({left + k, bottom}, {left, bottom - k}, {left, bottom - q});
    shape.line({left, top + q}).curve({left, top + k}, {left + k, top}, {left + q, top});
    return shape.close();
}

Shape notched(Rect r, double q) {
    // The cuts are centred on the corners themselves, so k counts from the ends of each curve.
    const double k = q * round4, left = r.x, top = r.y, right = r.right(), bottom = r.bottom();
    Shape shape;
    shape.start({left + q, top}).line({right - q, top});
    shape.curve({right - q, top + k}, {right - k, top + q}, {right, top + q}).line({right, bottom - q});
    shape.curve({right - k, bottom - q}, {right - q, bottom - k}, {right - q, bottom}).line({left + q, bottom});
    shape.curve({left + q, bottom - k}, {left + k, bottom - q}, {left, bottom - q}).line({left, top + q});
    return shape.curve({left + k, top + q}, {left + q, top + k}, {left + q, top}).close();
}

Shape oval(Rect r) {
    const double cx = r.x + r.width / 2, cy = r.y + r.height / 2, a = r.width / 2, b = r.height / 2;
    const double ka = a * round4, kb = b * round4;
    Shape shape;
    shape.start({cx + a, cy}).curve({cx + a, cy + kb}, {cx + ka, cy + b}, {cx, cy + b});
    shape.curve({cx - ka, cy + b}, {cx - a, cy + kb}, {cx - a, cy});
    shape.curve({cx - a, cy - kb}, {cx - ka, cy - b}, {cx, cy - b});
    return shape.curve({cx + ka, cy - b}, {cx + a, cy - kb}, {cx + a, cy}).close();
}

Shape circle(Point c, double radius) {
    return oval({c.x - radius, c.y - radius, radius * 2, radius * 2});
}

// The inner outline runs the other way round, so that it stays open when filled.
Shape ring(Point c, double radius, double width) {
    // Mirroring a circle about its own centre leaves it in place and only turns its direction.
    return circle(c, radius + width / 2) + circle(c, radius - width / 2).mirrored(c.x);
}

Shape arc(Point c, double radius, double from, double to) {
    // One curve follows a circle closely only up to about a quarter turn, so 0 to 3 is split into
    // two parts of 1.5. At least one part keeps equal angles from dividing by zero. If `to` is
    // below `from`, step and k are both negative and the arc runs backwards.
    const int parts = std::max(1, static_cast<int>(std::ceil(std::abs(to - from) / (pi / 2))));
    const double step = (to - from) / parts, k = 4.0 / 3 * std::tan(step / 4) * radius;
    const auto at = [&](double angle, double along) {
        return Point{c.x + std::cos(angle) * radius - std::sin(angle) * along,
                     c.y + std::sin(angle) * radius + std::cos(angle) * along};
    };
    Shape shape;
    shape.start(at(from, 0));
    for (int i = 0; i < parts; ++i) {
        const double a = from + step * i;
        shape.curve(at(a, k), at(a + step, -k), at(a + step, 0));
    }
    return shape;
}

Shape arch(Rect r) {
    // At 40 by 60 the round top takes 20 and straight sides follow; at 40 by 10 it takes the full
    // height and leaves half an oval.
    const double h = std::min(r.width / 2, r.height), k = 1 - round4, middle = r.x + r.width / 2;
    Shape shape;
    shape.start({r.x, r.bottom()}).line({r.x, r.y + h});
    shape.curve({r.x, r.y + h * k}, {r.x + r.width / 2 * k, r.y}, {middle, r.y});
    shape.curve({r.right() - r.width / 2 * k, r.y}, {r.right(), r.y + h * k}, {r.right(), r.y + h});
    return shape.line({r.right(), r.bottom()}).close();
}

Shape bell(Rect r) {
    Shape half;
    // Controls at 1.02 and -0.02 round the lip, so box() of a bell 100 wide measures 104.
    half.start({0.5, 0}).curve({0.68, 0}, {0.78, 0.1}, {0.8, 0.3}).curve({0.82, 0.62}, {0.86, 0.76}, {0.98, 0.86});
    half.curve({1.02, 0.92}, {1, 1}, {0.93, 1}).line({0.07, 1});
    half.curve({0, 1}, {-0.02, 0.92}, {0.02, 0.86}).curve({0.14, 0.76}, {0.18, 0.62}, {0.2, 0.3});
    half.curve({0.22, 0.1}, {0.32, 0}, {0.5, 0}).close();
    return half.placed({r.width, 0, 0, r.height, r.x, r.y});
}

Shape leaf(Rect r) {
    Shape shape;
    shape.start({0.5, 0}).curve({0.62, 0.2}, {0.98, 0.36}, {0.94, 0.64}).curve({0.9, 0.88}, {0.66, 0.94}, {0.5, 1});
    shape.curve({0.34, 0.94}, {0.1, 0.88}, {0.06, 0.64}).curve({0.02, 0.36}, {0.38, 0.2}, {0.5, 0}).close();
    return shape.placed({r.width, 0, 0, r.height, r.x, r.y});
}

Shape drop(Rect r) {
    Shape shape;
    shape.start({0.5, 0}).curve({0.56, 0.18}, {1, 0.4}, {1, 0.68}).curve({1, 0.88}, {0.78, 1}, {0.5, 1});
    shape.curve({0.22, 1}, {0, 0.88}, {0, 0.68}).curve({0, 0.4}, {0.44, 0.18}, {0.5, 0}).close();
    return shape.placed({r.width, 0, 0, r.height, r.x, r.y});
}

Shape heart(Rect r) {
    Shape shape;
    shape.start({0.5, 1}).curve({0.38, 0.86}, {0, 0.62}, {0, 0.3}).curve({0, 0.1}, {0.14, 0}, {0.27, 0});
    shape.curve({0.38, 0}, {0.47, 0.07}, {0.5, 0.18}).curve({0.53, 0.07}, {0.62, 0}, {0.73, 0});
    shape.curve({0.86, 0}, {1, 0.1}, {1, 0.3}).curve({1, 0.62}, {0.62, 0.86}, {0.5, 1}).close();
    return shape.placed({r.width, 0, 0, r.height, r.x, r.y});
}

Shape crescent(Point c, double radius) {
    const auto at = [&](double x, double y) { return Point{c.x + x * radius, c.y + y * radius}; };
    Shape shape;
    shape.start(at(0.3, -0.95)).curve(at(-0.45, -1.15), at(-1, -0.6), at(-1, 0));
    shape.curve(at(-1, 0.6), at(-0.45, 1.15), at(0.3, 0.95));
    // The inner curve crosses the middle at -0.3, leaving the body 0.7 of the radius thick there.
    return shape.curve(at(-0.5, 0.6), at(-0.5, -0.6), at(0.3, -0.95)).close();
}

Shape star(Point c, double radius, int points, double inner) {
    std::vector<Point> corners;
    for (int i = 0; i < points * 2; ++i) {
        // Even corners are tips, odd ones the hollows between. Taking off a quarter turn puts the
        // first tip at the top.
        const double angle = pi * i / points - pi / 2, r = i % 2 == 0 ? radius : radius * inner;
        corners.push_back({c.x + std::cos(angle) * r, c.y + std::sin(angle) * r});
    }
    return polygon(corners);
}

Shape gem(Rect r) {
    return polygon({{r.x + r.width * 0.28, r.y},
                    {r.x + r.width * 0.72, r.y},
                    {r.right(), r.y + r.height * 0.35},
                    {r.x + r.width / 2, r.bottom()},
                    {r.x, r.y + r.height * 0.35}});
}

Shape cog(Point c, double radius, int teeth) {
    constexpr Point tooth[] = {{-0.3, 0.78}, {-0.2, 1}, {0.2, 1}, {0.3, 0.78}}; // part of the turn, and of the radius
    std::vector<Point> corners;
    for (int i = 0; i < teeth; ++i)
        for (const Point& p : tooth) {
            // With 8 teeth each has 45 degrees: the foot spans 27 of them, the top 18, and a
            // straight line bridges the 18 left before the next foot.
            const double angle = (i + p.x) * 2 * pi / teeth - pi / 2, r = p.y * radius;
            corners.push_back({c.x + std::cos(angle) * r, c.y + std::sin(angle) * r});
        }
    return polygon(corners);
}

} // namespace sample
