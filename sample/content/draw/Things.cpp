/*
 * Paints props and ornaments by laying fills, shades and ink lines over one another on a canvas,
 * using outlines from Shape. Order matters throughout, since later layers cover earlier ones and
 * hide their edges. Larger things are put together from smaller ones: board stacks wood, metal and
 * sunk, while button and fittings take their shine from metal. Nothing is kept between calls,
 * except that rope changes the line settings of the canvas's cairo context and must set them back.
 */
#include "sample/content/draw/Things.h"

#include <cairo.h>

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

} // namespace

void wood(Canvas& canvas, const Rect& r, double radius, const Color& tone) {
    const Shape plank = box(r, radius);
    canvas.fill(plank, Paint::down(r, tone.lit(0.22), tone.dim(0.12)));
    canvas.within(plank, [&] {
        // The grain is a set of rings at uneven depths. Their radius stops at 1 because box gives
        // sharp corners at 0: a plank with radius 12 gets 9, 6.5, 3, 1 and 1.
        for (const double depth : {3.0, 5.5, 9.0, 11.0, 15.0})
            canvas.line(box(inset(r, depth), std::max(radius - depth, 1.0)), tone.dim(0.4).faded(0.35), 0.9);
    });
    canvas.shade(plank, Color(0x1C0E14, 0.5), {-2, -3}, 5);
    canvas.shade(plank, Color(0xFFE2A8, 0.55), {1.5, 2}, 2);
    canvas.line(plank, colors::ink, 3);
}

void sunk(Canvas& canvas, const Rect& r, double radius, const Paint& ground, double depth) {
    const Shape hole = box(r, radius);
    canvas.fill(hole, ground);
    // The dark shade is offset the opposite way to those in wood and metal, which makes the ground
    // look lowered, not raised. `depth` is the strength of this shade, not a distance.
    canvas.shade(hole, Color(0x2A160C, depth), {2, 4}, 8);
    canvas.line(hole, colors::ink, 2);
}

void board(Canvas& canvas, const Rect& r, double frame, const Color& ground) {
    canvas.cast(box(r, 12), Color(0x0A0612, 0.5), {0, 4}, 6);
    wood(canvas, r, 12);
    // The liner is a full plate that sunk then covers except for its rim: with a frame of 20 it
    // starts at 17 and the ground at 20, leaving 3 of brass.
    const Rect liner = inset(r, frame - 3);
    metal(canvas, box(liner, 6), liner, colors::brass, 1.5);
    sunk(canvas, inset(r, frame), 4, ground, 0.35);
}

void metal(Canvas& canvas, const Shape& shape, const Rect& r, const Color& tone, double outline) {
    // The gradient runs over r, not over the shape, so r should be the shape's own box for the
    // light to fit.
    canvas.fill(shape,
                Paint::linear({r.x, r.y}, {r.x, r.bottom()},
                              {{0, tone.lit(0.6)}, {0.35, tone.lit(0.12)}, {0.7, tone.dim(0.12)}, {1, tone.lit(0.1)}}));
    canvas.shade(shape, Color(0xFFF6D8, 0.7), {1, 1.5}, 1.5);
    canvas.shade(shape, Color(0x3A1C10, 0.5), {-1, -1.5}, 2.5);
    if (outline > 0) canvas.line(shape, colors::ink, outline);
}

void button(Canvas& canvas, const Rect& r, const Color& tone, State state, double radius) {
    const bool pressed = state == State::Over;
    const Color face = state == State::Disabled ? tone.mixed(0x77706C, 0.85) : pressed ? tone.dim(0.3) : tone;
    // Pressed, the button moves down by 2 and loses its cast shadow, so it reaches 2 below r.
    const Rect body{r.x, r.y + (pressed ? 2 : 0), r.width, r.height};
    const Shape rim = box(body, radius);
    if (!pressed) canvas.cast(rim, Color(0x0A0612, 0.55), {0, 3}, 4);
    metal(canvas, rim, body, pressed ? colors::brass.dim(0.25) : colors::brass, 3);
    const Rect inner = inset(body, 5);
    // Each inner layer takes a smaller radius to stay in line with the rim: 12 outside gives 7
    // here and 4 for the gloss.
    const Shape plate = box(inner, radius - 5);
    canvas.fill(plate, Paint::linear({0, inner.y}, {0, inner.bottom()},
                                     {{0, face.lit(0.3)}, {0.5, face}, {1, face.dim(0.22)}}));
    // Flipping the offset moves the dark edge to the other side, so a pressed plate looks hollow.
    canvas.shade(plate, Color(0x180A14, 0.45), pressed ? Point{0, 4} : Point{0, -3}, 5);
    if (!pressed) {
        const Rect gloss{inner.x + 4, inner.y + 3, inner.width - 8, inner.height * 0.4};
        canvas.fill(box(gloss, radius - 8), Paint::down(gloss, Color(0xFFFFFF, 0.42), Color(0xFFFFFF, 0.06)));
    }
    canvas.line(plate, colors::ink, 1.8);
}

void rivet(Canvas& canvas, Point p, double radius, const Color& tone) {
    // The highlight's centre lies half a radius from p, up and to the left, so the far rim is 1.5
    // radii away, just where the gradient ends.
    canvas.fill(circle(p, radius), Paint::radial({p.x - radius * 0.3, p.y - radius * 0.4}, radius * 1.5,
                                                 {{0, tone.lit(0.85)}, {0.5, tone}, {1, tone.dim(0.5)}}));
    canvas.line(circle(p, radius), colors::ink, 1.5);
}

void fittings(Canvas& canvas, const Rect& r, double size) {
    Shape corner;
    corner.start({0, 0.22})
        .curve({0, 0.08}, {0.08, 0}, {0.22, 0})
        .line({1, 0})
        .curve({0.9, 0.2}, {0.66, 0.22}, {0.5, 0.3});
    corner.curve({0.36, 0.36}, {0.36, 0.36}, {0.3, 0.5}).curve({0.22, 0.66}, {0.2, 0.9}, {0, 1}).close();
    for (const bool right : {false, true})
        for (const bool below : {false, true}) {
            // The corner is drawn for the top left; a negative size mirrors it inwards. With the
            // right edge at 200 and a size of 30, it runs from 200 back to 170.
            const double x = right ? r.right() : r.x, y = below ? r.bottom() : r.y, sx = right ? -size : size,
                         sy = below ? -size : size;
            const Shape shape = corner.placed({sx, 0, 0, sy, x, y});
            // Taking the box after placing keeps the light at the top on the lower corners too.
            metal(canvas, shape, shape.box());
            rivet(canvas, {x + sx * 0.2, y + sy * 0.2}, size * 0.09);
        }
}

void rod(Canvas& canvas, const Shape& way, const Color& tone, double width) {
    // The extra 3.8 leaves 1.9 of ink showing on either side of the rod.
    canvas.line(way, colors::ink, width + 3.8);
    canvas.line(way, tone, width);
    canvas.line(way.moved(-width * 0.12, -width * 0.2), tone.lit(0.7), std::max(1.0, width * 0.2));
}

void band(Canvas& canvas, const Rect& r, const Color& ground, const Color& edge) {
    const auto fading = [&](const Color& tone) {
        return Paint::linear({r.x, 0}, {r.right(), 0},
                             {{0, tone.faded(0)}, {0.24, tone}, {0.76, tone}, {1, tone.faded(0)}});
    };
    canvas.fill(box(r), fading(ground));
    canvas.fill(box({r.x, r.y, r.width, 2}) + box({r.x, r.bottom() - 2, r.width, 2}), fading(edge));
}

void rope(Canvas& canvas, Point from, Point to, double width, double sag) {
    const Shape path = thread({{from.x, from.y}, {(from.x + to.x) / 2, (from.y + to.y) / 2 + sag}, {to.x, to.y}});
    canvas.line(path, colors::ink, width + 3);
    canvas.line(path, 0xC79A5E, width);
    // Strands are the light dashes, the gaps between them plain rope. The width must be above 0,
    // as cairo rejects dashes that are all zero.
    const double dashes[] = {width * 0.45, width * 0.6};
    cairo_set_dash(canvas.cairo(), dashes, 2, 0);
    // Round caps would add half the line's width to both ends of a dash: at width 10 that is 5.5
    // out of a gap of 6, and the strands would nearly merge.
    cairo_set_line_cap(canvas.cairo(), CAIRO_LINE_CAP_BUTT);
    canvas.line(path.moved(-width * 0.12, -width * 0.12), Color(0xFFE9B8, 0.8), width * 0.55);
    // Both settings outlive this call, so they are reset for whatever is drawn next. The cap goes
    // back to round whatever it was before.
    cairo_set_line_cap(canvas.cairo(), CAIRO_LINE_CAP_ROUND);
    cairo_set_dash(canvas.cairo(), nullptr, 0, 0);
}

void handBell(Canvas& canvas, const Rect& r, const Color& tone, double outline) {
    const double w = r.width, h = r.height, x = r.x + w / 2;
    const Finish finish{.outline = outline, .soft = w * 0.14, .shadow = 0.5, .light = 0.6};
    // The clapper and the loop come before the body, which hides their inner parts.
    canvas.solid(circle({x, r.bottom() - h * 0.09}, w * 0.11), tone.dim(0.35), finish);
    canvas.line(ring({x, r.y + h * 0.09}, w * 0.09, 0.1), colors::ink, outline * 2 + w * 0.07);
    canvas.line(ring({x, r.y + h * 0.09}, w * 0.09, 0.1), tone.lit(0.2), w * 0.07);
    const Rect body{r.x, r.y + h * 0.13, w, h * 0.76};
    const Shape shape = bell(body);
    canvas.solid(shape,
                 Paint::linear({body.x, 0}, {body.right(), 0},
                               {{0, tone.lit(0.1)}, {0.3, tone.lit(0.55)}, {0.55, tone}, {1, tone.dim(0.3)}}),
                 finish);
    canvas.within(shape, [&] {
        for (const double at : {0.3, 0.78}) {
            const Shape band = thread({{body.x, body.y + body.height * at},
                                       {x, body.y + body.height * (at + 0.05)},
                                       {body.right(), body.y + body.height * at}});
            canvas.line(band, colors::ink.faded(0.45), w * 0.045);
            canvas.line(band.moved(0, w * 0.035), Color(0xFFF2C8, 0.5), w * 0.025);
        }
    });
    // Drawn again because the bands run right up to the edge.
    canvas.line(shape, colors::ink, outline);
}

void ribbon(Canvas& canvas, const Rect& r, const Color& tone, double tail) {
    const double drop = r.height * 0.2;
    const auto end = [&](double x, double out) {
        // A negative `out` mirrors the tail for the right end.
        return polygon({{x, r.y + drop},
                        {x - out, r.y + drop},
                        {x - out * 0.65, r.y + drop + r.height / 2},
                        {x - out, r.bottom() + drop},
                        {x, r.bottom() + drop}});
    };
    const Finish finish{.outline = 2.5, .soft = 5, .shadow = 0.35, .light = 0.35};
    canvas.solid(end(r.x + tail * 1.35, tail * 1.35), tone.dim(0.25), finish);
    canvas.solid(end(r.right() - tail * 1.35, -tail * 1.35), tone.dim(0.25), finish);
    // Covers the inner ends of the tails: with a tail of 20 they reach in to 27 and the front
    // starts at 15.
    canvas.solid(box(inset(r, tail * 0.75, 0), 2), Paint::down(r, tone.lit(0.2), tone.dim(0.08)), finish);
}

void burst(Canvas& canvas, Point c, double radius, int rays, const Color& color) {
    Shape all;
    for (int i = 0; i < rays; ++i) {
        // A ray fills half of its share of the turn: 12 rays are 30 degrees apart and 15 wide.
        const double a = 2 * pi * i / rays, half = pi / rays * 0.5;
        all.start(c).line({c.x + std::cos(a - half) * radius, c.y + std::sin(a - half) * radius});
        all.line({c.x + std::cos(a + half) * radius, c.y + std::sin(a + half) * radius}).close();
    }
    canvas.fill(all, Paint::radial(c, radius, {{0, color}, {0.4, color.faded(0.7)}, {1, color.faded(0)}}));
}

void sparkle(Canvas& canvas, Point c, double radius, const Color& color) {
    canvas.glow(c, radius * 0.8, color.faded(0.6));
    Shape shape;
    const double k = radius * 0.12;
    shape.start({c.x, c.y - radius}).curve({c.x + k, c.y - k}, {c.x + k, c.y - k}, {c.x + radius, c.y});
    shape.curve({c.x + k, c.y + k}, {c.x + k, c.y + k}, {c.x, c.y + radius});
    shape.curve({c.x - k, c.y + k}, {c.x - k, c.y + k}, {c.x - radius, c.y});
    canvas.fill(shape.curve({c.x - k, c.y - k}, {c.x - k, c.y - k}, {c.x, c.y - radius}).close(), color);
}

void headline(Canvas& canvas, const std::string& words, const Rect& place, double size, const Color& top,
              const Color& bottom) {
    // The ink copy sits lower and has the wider edge, so it shows beneath the coloured words: at
    // size 40 it is 2 lower, with an edge of 12 against 8.
    canvas.text(words, {place.x, place.y + size * 0.05, place.width, place.height},
                {.size = size, .color = colors::ink, .edge = size * 0.3, .face = Face::Display});
    canvas.text(words, place, {.size = size, .color = top, .lower = bottom, .edge = size * 0.2, .face = Face::Display});
}

} // namespace sample
