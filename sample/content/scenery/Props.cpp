/*
 * Paints single pieces of scenery, each as a stack of shapes laid from back to front, so a later
 * call covers the joints and loose ends of an earlier one. Sizes and offsets are mostly fractions
 * of one given height, width or radius, measured from a foot or centre point, with y growing
 * downwards. No state is kept between calls. The pieces with random parts take a seed from the
 * caller, and those with a depth pass it on to the finish and sometimes to the colours or the
 * amount of detail.
 */
#include "sample/content/scenery/Props.h"

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

} // namespace

// ------------------------------------------------------------------------------------------------------

void lily(Canvas& c, Point foot, double h) {
    const double x = foot.x, y = foot.y;
    // One leaf is described once and mirrored by the sign of side, so both grow from the same foot
    // point.
    for (const double side : {-1.0, 1.0})
        c.solid(blob({{x, y, true},
                      {x + side * h * 0.22, y - h * 0.3},
                      {x + side * h * 0.3, y - h * 0.75, true},
                      {x + side * h * 0.06, y - h * 0.4}}),
                0x7CB870, scenic(0x5C9A5C, 0.8));
    const Shape stalk =
        thread({{x, y}, {x - h * 0.04, y - h * 0.6}, {x + h * 0.1, y - h * 0.95}, {x + h * 0.36, y - h * 0.92}});
    // The dark line is 2 wider than the green one laid over it, which leaves a rim of 1 on either
    // side of the stalk.
    c.line(stalk, 0x3E6E48, h * 0.035 + 2);
    c.line(stalk, 0x8CC878, h * 0.035);
    // These are fractions of h, and each gives the top edge of a bell, so the flowers hang down
    // from the curve of the stalk. With h = 100 the first is 13 by 14 and its top lies 72 above
    // the foot.
    for (const Point p : {Point{0.0, -0.72}, {0.1, -0.88}, {0.22, -0.92}, {0.33, -0.88}}) {
        const Rect flower{x + p.x * h - h * 0.055, y + p.y * h, h * 0.13, h * 0.14};
        c.solid(bell(flower), 0xFFFFFF,
                {.outline = 1.6, .ink = 0x8AA894, .soft = h * 0.05, .shadow = 0.25, .light = 0});
    }
}

// The whole height is h, cap included. The stem reaches up to 0.6 h while the underside of the cap
// lies between 0.44 h and 0.5 h, so the cap must come second to hide the top of the stem.
void toadstool(Canvas& c, Point foot, double h, const Color& cap) {
    const double x = foot.x, y = foot.y;
    c.solid(blob({{x - h * 0.13, y - h * 0.6, true},
                  {x - h * 0.12, y - h * 0.2},
                  {x - h * 0.2, y, true},
                  {x + h * 0.2, y, true},
                  {x + h * 0.12, y - h * 0.2},
                  {x + h * 0.13, y - h * 0.6, true}}),
            0xF2E6CC, scenic(0xA88A68, 0.9));
    c.solid(blob({{x - h * 0.48, y - h * 0.5},
                  {x - h * 0.3, y - h * 0.86},
                  {x, y - h},
                  {x + h * 0.3, y - h * 0.86},
                  {x + h * 0.48, y - h * 0.5},
                  {x, y - h * 0.44}}),
            Paint::down({x, y - h, 0, h * 0.5}, cap.lit(0.3), cap), scenic(cap, 0.9));
    for (const Point p : {Point{-0.24, -0.66}, {0.02, -0.84}, {0.26, -0.64}})
        c.fill(circle({x + p.x * h, y + p.y * h}, h * 0.06), 0xFFF6E0);
}

void fern(Canvas& c, Point foot, double h, const Color& tone) {
    // Five fronds fan out from one foot. The sign of lean picks the side, and its size sets how
    // far a frond reaches and how much lower it stays: at 0.9 it rises to only 0.82 of the middle
    // one's height.
    for (const double lean : {-0.9, -0.45, 0.0, 0.45, 0.9}) {
        // Gives the point on a frond at t, from 0 at the foot to 1 at the tip. The sine peaks at t
        // = 0.83 and has dropped to 0.95 at the tip, which makes the end droop.
        const auto at = [&](double t) {
            return Point{foot.x + lean * h * t * (0.4 + t * 0.5),
                         foot.y - h * std::sin(t * pi * 0.6) * (1 - std::abs(lean) * 0.2)};
        };
        // Starting at 2 leaves the lowest part of the stem bare. Leaflets shrink from 0.209 h at i
        // = 2 to 0.033 h at i = 10; taking 1.15 rather than 1 as the start keeps those at the tip
        // from vanishing.
        for (int i = 2; i <= 10; ++i) {
            const Point p = at(i / 10.0);
            const double size = h * 0.22 * (1.15 - i / 10.0);
            for (const double side : {-1.0, 1.0})
                c.line(polygon({p, {p.x + side * size, p.y - size * 0.35}}), i % 2 == 0 ? tone : tone.lit(0.15),
                       h * 0.05);
        }
        // The stem runs through points of the same curve and comes after the leaflets, so that it
        // covers their inner ends.
        c.line(thread({{foot.x, foot.y}, {at(0.5).x, at(0.5).y}, {at(1).x, at(1).y}}), tone.dim(0.3), 2.5);
    }
}

void reed(Canvas& c, Point foot, double h, std::uint64_t seed, const Color& tone) {
    grass(c, foot, h * 0.8, tone, seed);
    const Shape stalk =
        thread({{foot.x, foot.y}, {foot.x + h * 0.03, foot.y - h * 0.5}, {foot.x + h * 0.08, foot.y - h}});
    c.line(stalk, tone.dim(0.3), 3);
    // The head spans 0.75 h to 1.05 h above the foot and so swallows the tip of the stalk, which
    // ends at h. A corner radius of half the width rounds both ends fully.
    c.solid(box({foot.x + h * 0.04, foot.y - h * 1.05, h * 0.09, h * 0.3}, h * 0.045), 0x7A5034, scenic(0x7A5034, 0.9));
}

// Here foot is a height in the picture, not a point, and x is the middle of the trunk. The upper
// edge at -30 keeps its outline out of sight, and the roots spread to about twice the half width
// at the foot.
void trunk(Canvas& c, double x, double w, double foot, const Color& tone, double depth) {
    const Shape shape = blob({{x - w * 0.42, -30, true},
                              {x - w * 0.46, foot * 0.5},
                              {x - w * 0.5, foot - 50},
                              {x - w * 1.05, foot, true},
                              {x + w * 1.0, foot, true},
                              {x + w * 0.52, foot - 46},
                              {x + w * 0.44, foot * 0.5},
                              {x + w * 0.5, -30, true}});
    c.solid(shape,
            Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, tone.lit(0.35)}, {0.45, tone}, {1, tone.dim(0.35)}}),
            scenic(tone, depth));
    // Trunks with a depth below 0.5 go without bark seams. The seams of the others stop 60 above
    // the foot, before the roots begin to spread.
    if (depth < 0.5) return;
    for (const double at : {-0.2, 0.12, 0.3})
        c.line(thread({{x + w * at, 10}, {x + w * (at - 0.05), foot * 0.4}, {x + w * (at + 0.03), foot - 60}}),
               tone.dim(0.45).faded(0.5), 2);
}

void chimney(Canvas& c, double x, double w, double top, const Color& tone, double depth) {
    cloud(c, {x - w * 0.6, top - w * 2.1, w * 4.2, w * 1.7}, Color(0xD8B49A).mixed(tone, 0.3), 5);
    // The foot is fixed at 460 whatever the top is, so top has to be less than that. Scenes must
    // cover or meet that line themselves.
    c.solid(polygon({{x - w * 0.34, top}, {x + w * 0.34, top}, {x + w * 0.5, 460}, {x - w * 0.5, 460}}),
            Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, tone.lit(0.3)}, {0.5, tone}, {1, tone.dim(0.3)}}),
            scenic(tone, depth));
    // The rim is wider than the stack and straddles its upper edge, hiding it.
    c.solid(box({x - w * 0.44, top - w * 0.1, w * 0.88, w * 0.24}, 3), tone.dim(0.2), scenic(tone, depth));
}

void wheel(Canvas& c, Point p, double radius, const Color& tone, double depth) {
    // Mirroring a circle on its own centre line leaves its outline in place and only reverses the
    // way it runs. Where a fill counts windings, that opens the middle of the cog.
    c.solid(cog(p, radius, 12) + circle(p, radius * 0.55).mirrored(p.x), tone, scenic(tone, depth));
    // Three bars through the centre, 60 degrees apart, make six spokes. Their half length of 0.6
    // radius passes the inner circle of 0.55, so the ends rest on the rim.
    for (int i = 0; i < 3; ++i) {
        const Shape spoke =
            box({p.x - radius * 0.6, p.y - radius * 0.06, radius * 1.2, radius * 0.12}).turned(i * pi / 3, p);
        c.fill(spoke, tone.dim(0.12));
    }
    // The hub goes on last to cover the crossing of the bars.
    c.solid(circle(p, radius * 0.16), tone.dim(0.2), scenic(tone, depth));
}

void barrel(Canvas& c, Point foot, double h) {
    const Rect r{foot.x - h * 0.36, foot.y - h, h * 0.72, h};
    // The sides bulge from 0.06 h inside the rectangle at both ends to 0.03 h outside it at half
    // height.
    c.solid(blob({{r.x + h * 0.06, r.y, true},
                  {r.right() - h * 0.06, r.y, true},
                  {r.right() + h * 0.03, foot.y - h / 2},
                  {r.right() - h * 0.06, foot.y, true},
                  {r.x + h * 0.06, foot.y, true},
                  {r.x - h * 0.03, foot.y - h / 2}}),
            Paint::linear({r.x, 0}, {r.right(), 0}, {{0, 0xB87E4C}, {1, 0x6E4428}}), scenic(0x6E4428, 1));
    for (const double at : {0.2, 0.74})
        c.solid(box({r.x + 1, r.y + h * at, r.width - 2, h * 0.09}), 0x8A8A94, scenic(0x5E5E6A, 0.7));
}

void cart(Canvas& c, Point foot, double w) {
    // y is the underside of the tub, lifted by 0.16 w to make room for the wheels, and h is the
    // height of the tub alone.
    const double h = w * 0.5, y = foot.y - w * 0.16;
    c.glow({foot.x, y - h}, w * 0.6, Color(0xFF8A3A, 0.7));
    // The embers are set 0.14 h below the rim before the tub is painted, so its front hides their
    // lower parts and they seem to lie inside. Colours alternate between hot and burnt out.
    for (int i = 0; i < 5; ++i)
        rock(c, {foot.x - w * 0.34 + i * w * 0.17, y - h * 0.86}, w * 0.26,
             i % 2 == 0 ? Color(0xFF9A4A) : Color(0x4A3C40));
    c.solid(
        polygon({{foot.x - w * 0.5, y - h}, {foot.x + w * 0.5, y - h}, {foot.x + w * 0.38, y}, {foot.x - w * 0.38, y}}),
        Paint::down({0, y - h, 0, h}, 0x9A8A88, 0x5A4E54), scenic(0x4A4048, 1));
    for (const double side : {-0.24, 0.24})
        c.solid(circle({foot.x + side * w, foot.y - w * 0.1}, w * 0.11), 0x4A4048, scenic(0x2E2830, 1));
}

void shell(Canvas& c, Point foot, double w, const Color& tone) {
    const Shape shape = blob({{foot.x - w * 0.12, foot.y, true},
                              {foot.x - w * 0.5, foot.y - w * 0.36},
                              {foot.x - w * 0.28, foot.y - w * 0.74},
                              {foot.x, foot.y - w * 0.84},
                              {foot.x + w * 0.28, foot.y - w * 0.74},
                              {foot.x + w * 0.5, foot.y - w * 0.36},
                              {foot.x + w * 0.12, foot.y, true}});
    c.solid(shape, Paint::down({0, foot.y - w, 0, w}, tone.lit(0.4), tone), scenic(tone, 0.9));
    // The outer ribs end beyond the outline, so they are clipped to the shell; this lets them all
    // be plain lines fanning out from the foot.
    c.within(shape, [&] {
        for (const double at : {-0.36, -0.18, 0.0, 0.18, 0.36})
            c.line(polygon({{foot.x, foot.y}, {foot.x + at * w, foot.y - w * 0.8}}), tone.dim(0.3).faded(0.7), 1.8);
    });
}

void books(Canvas& c, Point foot, double w, int count, std::uint64_t seed) {
    constexpr Color covers[] = {0xA84A42, 0x3E6288, 0x5C8A5E, 0xC09040, 0x7A5A98, 0x8A5A3C};
    // The same seed builds the same pile again. The order of the rolls below is part of that:
    // adding or moving one changes the later books.
    Dice dice(seed);
    for (int i = 0; i < count; ++i) {
        const double h = w * dice.roll(0.16, 0.24), own = w * dice.roll(0.8, 1),
                     x = foot.x - own / 2 + w * dice.roll(-0.07, 0.07);
        // The cast cuts the roll down to an index from 0 to 5, so the upper bound must stay equal
        // to the number of covers.
        const Color tone = covers[static_cast<int>(dice.roll(0, 6))];
        // foot is a copy of the caller's point and serves as the top of the pile so far; each book
        // raises it by its own height before it is drawn.
        foot.y -= h;
        c.solid(box({x, foot.y, own, h}, 3), tone, scenic(tone, 1));
        c.fill(box({x + own - 7, foot.y + h * 0.2, 6, h * 0.6}), 0xF6E8C8);
        c.fill(box({x + own * 0.12, foot.y + 1, 4, h - 2}), colors::brass.lit(0.3));
    }
}

void shelves(Canvas& c, double x, double w, double top, double low, std::uint64_t seed, double depth) {
    // The less the depth, the more night blue goes into the wood: 0.6 of it at depth 0, 0.3 at 0.5
    // and none at 1. The books below are tinted likewise but keep 0.12 of it at depth 1.
    const Color wood = Color(0x6E4A38).mixed(0x3A4468, 0.6 - depth * 0.6);
    c.solid(box({x, top, w, low - top}, 4), wood.dim(0.35), scenic(wood, depth));
    constexpr Color covers[] = {0xA85A50, 0x4E7298, 0x6C9A6E, 0xC8A050, 0x8A6AA8, 0xD8C8A8};
    Dice dice(seed);
    // A row starts only if 58 of height is left. From top 0 to low 200 that gives rows at 10 and
    // 76; the next, at 142, would need low to be above 200.
    for (double y = top + 10; y + 58 < low; y += 66) {
        // The loop has no step of its own, since each book moves at by its thickness. Books are at
        // most 17 thick, so stopping 18 before the side keeps the last one inside.
        for (double at = x + 10; at < x + w - 18;) {
            const double thick = dice.roll(9, 17), tall = dice.roll(38, 52);
            const Color tone = covers[static_cast<int>(dice.roll(0, 6))].mixed(0x2E3860, 0.62 - depth * 0.5);
            // Subtracting the height from y + 54 stands books of different heights on the same
            // board.
            c.fill(box({at, y + 54 - tall, thick, tall}, 2),
                   Paint::linear({at, 0}, {at + thick, 0}, {{0, tone.lit(0.2)}, {1, tone.dim(0.25)}}));
            at += thick + 1.5;
        }
        c.fill(box({x, y + 54, w, 8}), Paint::down({0, y + 54, 0, 8}, wood.lit(0.25), wood.dim(0.2)));
    }
    // The frame is drawn again as a line at the end, because the boards run over its full width
    // and cover its sides.
    c.line(box({x, top, w, low - top}, 4), wood.dim(0.5), 2 + depth * 2);
}

void crystal(Canvas& c, Point foot, double h, const Color& tone) {
    // The two leaning shards come first and the upright, tallest one last, in front of them.
    for (const auto& [lean, size] : {std::pair{-0.42, 0.62}, {0.38, 0.7}, {0.0, 1.0}}) {
        // Lean moves both the foot and the tip. For h = 100 the left shard is 62 tall, stands 12.6
        // left of the foot point, and its tip lies about 16 further left.
        const double t = h * size, w = t * 0.17, x = foot.x + lean * h * 0.3;
        const Shape shape = polygon({{x - w, foot.y},
                                     {x - w + lean * t * 0.5, foot.y - t * 0.78},
                                     {x + lean * t * 0.62, foot.y - t},
                                     {x + w + lean * t * 0.5, foot.y - t * 0.74},
                                     {x + w, foot.y}});
        c.solid(shape, Paint::linear({x - w, 0}, {x + w, 0}, {{0, tone.lit(0.7)}, {0.5, tone}, {1, tone.dim(0.25)}}),
                scenic(tone, 0.8));
        // This pale facet shares the tip of the shard and leans by the same terms, so it stays
        // within it at every size.
        c.fill(polygon({{x - w * 0.3, foot.y},
                        {x - w * 0.4 + lean * t * 0.5, foot.y - t * 0.74},
                        {x + lean * t * 0.62, foot.y - t},
                        {x + w * 0.2 + lean * t * 0.5, foot.y - t * 0.7},
                        {x + w * 0.2, foot.y}}),
               Color(0xFFFFFF, 0.35));
    }
}

void splinter(Canvas& c, Point p, double size, double turn) {
    c.glow(p, size * 1.1, Color(0xFFC85A, 0.4));
    // The piece is turned about p, in radians. The gradient below is not turned with it, so the
    // bright side stays at the upper left whatever the angle.
    const Shape shape = polygon({{p.x - size * 0.3, p.y - size * 0.6},
                                 {p.x + size * 0.2, p.y - size * 0.7},
                                 {p.x + size * 0.42, p.y + size * 0.1},
                                 {p.x + size * 0.05, p.y + size * 0.75},
                                 {p.x - size * 0.4, p.y + size * 0.2}})
                            .turned(turn, p);
    c.solid(shape,
            Paint::linear({p.x - size / 2, p.y - size / 2}, {p.x + size / 2, p.y + size / 2},
                          {{0, 0xFFE9A0}, {0.5, 0xC8923C}, {1, 0x6E4A34}}),
            scenic(0x6E4A34, 0.7));
}

void arcade(Canvas& c, double x, double w, double top, double low, const Color& wall, double depth) {
    c.solid(box({x, top, w, low - top}), Paint::down({0, top, 0, low - top}, wall.lit(0.15), wall.dim(0.1)),
            scenic(wall, depth));
    // One arch for each full 86 of width, but at least one, which also keeps the division below
    // from meeting zero. A width of 300 gives 3 arches with a step of 100.
    const int count = std::max(1, static_cast<int>(w / 86));
    for (int i = 0; i < count; ++i) {
        const double step = w / count;
        // Margins of 0.17 on both sides of 0.66 fill the step exactly, so the pillars between
        // arches are all 0.34 of a step wide. The opening needs low to be more than 34 below top.
        const Rect opening{x + i * step + step * 0.17, top + 34, step * 0.66, low - top - 34};
        c.solid(arch(opening), Paint::down(opening, wall.dim(0.75), wall.dim(0.55)), scenic(wall, depth * 0.8));
    }
    c.solid(box({x - 5, top - 8, w + 10, 18}, 3), wall.lit(0.25), scenic(wall, depth));
}

void flags(Canvas& c, Point from, Point to, double sag, const std::vector<Color>& tones) {
    rope(c, from, to, 3, sag);
    // Seven flags hang at the eighths of the rope, leaving both ends free.
    for (int i = 1; i < 8; ++i) {
        // The term 4t(1 - t) is 0 at the ends and 1 in the middle, which makes the flags follow a
        // hanging curve. With a sag of 40 the first drops by about 17 and the fourth by 39.
        const double t = i / 8.0, x = from.x + (to.x - from.x) * t,
                     y = from.y + (to.y - from.y) * t + sag * 4 * t * (1 - t) * 0.98;
        // tones must not be empty, as its size is the divisor. Counting starts at 1, so three
        // colours come in the order 1, 2, 0, 1, 2, 0, 1.
        const Color tone = tones[static_cast<std::size_t>(i) % tones.size()];
        c.solid(polygon({{x - 9, y}, {x + 9, y}, {x, y + 24}}), tone, scenic(tone, 0.7));
    }
}

void stoneBell(Canvas& c, Point foot, double h, const Color& stone) {
    const double w = h * 0.7;
    for (const double side : {-1.0, 1.0})
        c.solid(box({foot.x + side * w * 0.46 - w * 0.09, foot.y - h * 0.84, w * 0.18, h * 0.84}, 3),
                Paint::linear({foot.x + side * w * 0.46 - w * 0.09, 0}, {foot.x + side * w * 0.46 + w * 0.09, 0},
                              {{0, stone.lit(0.3)}, {1, stone.dim(0.25)}}),
                scenic(stone, 0.9));
    // The bell is painted over the posts and under the roof. It leaves 0.1 w free on either side
    // and ends 0.2 h above the ground.
    handBell(c, {foot.x - w * 0.27, foot.y - h * 0.82, w * 0.54, h * 0.62}, 0xF0B848, 2.4);
    // The roof hides the tops of the posts and the bell. Its ridge is at 1.06 h, so the whole
    // stands a little taller than h.
    c.solid(blob({{foot.x - w * 0.74, foot.y - h * 0.8, true},
                  {foot.x - w * 0.3, foot.y - h * 0.94},
                  {foot.x, foot.y - h * 1.06, true},
                  {foot.x + w * 0.3, foot.y - h * 0.94},
                  {foot.x + w * 0.74, foot.y - h * 0.8, true},
                  {foot.x, foot.y - h * 0.84}}),
            0x9A5A44, scenic(0x7A4234, 0.9));
}

} // namespace sample
