/*
 * Works out strokes and limbs as outlines from a few points, and draws hair and bells with them.
 * Limbs and hair share one order: fill without ink, keep what lies inside clipped to the shape,
 * and draw the outline last so that nothing covers it.
 */
#include "sample/content/figures/Brush.h"

#include <numbers>

namespace sample::figures {

// Goes down one side of the spine and back up the other, between two sharp ends. With three points
// and width 5, the middle is 5 wide at `at` 0.5; at 0.4 its swell is 0.5 / 0.6, which makes it
// 4.8. The neighbors of an inner point must lie apart, as their distance divides.
Shape swelling(const std::vector<Point>& spine, double width, double at) {
    std::vector<Knot> there, back;
    const int count = static_cast<int>(spine.size());
    for (int i = 0; i < count; ++i) {
        const Point here = spine[static_cast<std::size_t>(i)];
        if (i == 0 || i == count - 1) {
            there.push_back({here.x, here.y, true});
            continue;
        }
        const Point before = spine[static_cast<std::size_t>(i - 1)], after = spine[static_cast<std::size_t>(i + 1)];
        const double dx = after.x - before.x, dy = after.y - before.y, length = std::hypot(dx, dy);
        const double share = static_cast<double>(i) / (count - 1);
        const double swell = share < at ? share / at : (1 - share) / (1 - at);
        const double half = width / 2 * std::sin(swell * std::numbers::pi / 2);
        there.push_back({here.x - dy / length * half, here.y + dx / length * half});
        back.insert(back.begin(), {here.x + dy / length * half, here.y - dx / length * half});
    }
    there.insert(there.end(), back.begin(), back.end());
    return blob(there);
}

// Drawn as if the upper joint were (0, 0) and the lower (0, length), then turned into place. The
// joints must not coincide.
void limb(Canvas& canvas, Point from, Point to, double upper, double lower, const Paint& paint, const Finish& finish) {
    const double dx = to.x - from.x, dy = to.y - from.y, length = std::hypot(dx, dy);
    const Matrix along{dy / length, -dx / length, dx / length,
                       dy / length, from.x,       from.y}; // (0, 1) runs down the limb
    // With k as their reach, the curves pass for quarter circles.
    const double a = upper / 2, b = lower / 2, k = 0.5523;
    Shape sides;
    sides.start({-a, 0}).line({-b, length});
    sides.curve({-b, length + b * k}, {-b * k, length + b}, {0, length + b});
    sides.curve({b * k, length + b}, {b, length + b * k}, {b, length}).line({a, 0});
    // The cap stays inside the piece above and hides that one's lower outline.
    const double cap = a - finish.outline / 2;
    // `sides` stays open at the top, `whole` adds the cap and clips, and `longer` runs so far
    // above the cap that its own top edge does not show.
    Shape whole = sides, longer = sides;
    whole.line({cap, 0}).curve({cap, -cap * k}, {cap * k, -cap}, {0, -cap});
    whole.curve({-cap * k, -cap}, {-cap, -cap * k}, {-cap, 0}).close();
    longer.line({a, -3 * a}).line({-a, -3 * a}).close();
    Finish inner = finish;
    inner.outline = 0;
    canvas.placed(along, [&] {
        canvas.within(whole, [&] { canvas.solid(longer, paint, inner); });
        canvas.line(sides, finish.ink, finish.outline);
    });
}

void hair(Canvas& canvas, const Shape& shape, const Color& color, const std::vector<std::vector<Point>>& strands,
          const std::vector<std::vector<Point>>& shine, const Finish& finish) {
    Finish inner = finish;
    inner.outline = 0;
    canvas.solid(shape, color, inner);
    canvas.within(shape, [&] {
        for (const auto& strand : strands) canvas.fill(swelling(strand, 2.4, 0.3), color.dim(0.45));
        for (const auto& gleam : shine) canvas.fill(swelling(gleam, 5, 0.5), color.lit(0.55).faded(0.85));
    });
    canvas.line(shape, finish.ink, finish.outline);
}

void littleBell(Canvas& c, Point top, double size, const Color& color) {
    // The clapper comes first, so that the bell covers its upper part: at size 10 it spans 8.2 to
    // 12.2, and the bell ends at 10.
    c.solid(circle({top.x, top.y + size * 1.02}, size * 0.2), color.dim(0.2), {.outline = 1.2, .soft = 1});
    c.solid(bell({top.x - size / 2, top.y, size, size}), color, {.outline = 1.5, .soft = 3});
}

} // namespace sample::figures
