/*
 * Paints landscapes piece by piece: skies, hills, plants, rocks and buildings, sized from a few
 * numbers. Standing things grow upwards from their foot, a point on the ground, so their heights
 * are subtracted from y. A depth from 0, far, to 1, near, goes through scenic and gives near
 * things stronger lines and shadows. Chance comes from Dice alone, so a seed repeats its picture
 * as long as the order of rolls stays the same. Larger pieces are put together from smaller ones:
 * castle calls tower, which calls window.
 */
#include "sample/content/draw/Scenery.h"

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

} // namespace

// Three shifts with exclusive or stir the state, which is then multiplied. The shift by 11 leaves
// 53 bits, as many as a double holds exactly, and the division by 2 to the power of 53 brings them
// to 0 or more and below 1. A state of zero would stay zero forever, so it must start with another
// value.
double Dice::roll(double from, double to) {
    _state ^= _state >> 12, _state ^= _state << 25, _state ^= _state >> 27;
    return from + (to - from) * static_cast<double>((_state * 0x2545F4914F6CDD1D) >> 11) / 9007199254740992.0;
}

// Adds up waves that get shorter and weaker. With calm 2, turns goes 2, 4.6, 9.28 and is rounded
// to 2, 5, 9, while the strength falls by calm / turns: up to 1, then up to 0.43. Whole turns make
// the ridge as high at x = 0 as at _width, so copies side by side join without a step. calm must
// not be zero, as the strength is divided by it.
Ridge::Ridge(double y, double height, std::uint64_t seed, double width, int calm)
    : _y(y), _height(height), _width(width), _waves() {
    Dice dice(seed);
    double turns = calm;
    for (Wave& wave : _waves) {
        wave = {std::round(turns), dice.roll(0.5, 1) / turns * calm, dice.roll(0, 2 * pi)};
        turns = turns * 1.8 + 1;
    }
}

// A wave of strength 1 swings by half of _height to either side of _y. Several waves together can
// go beyond that. The minus makes a positive sum a hill, since y grows downwards.
double Ridge::at(double x) const {
    double sum = 0;
    for (const Wave& wave : _waves) sum += wave.strength * std::sin(wave.turns * x / _width * 2 * pi + wave.phase);
    return _y - sum * _height * 0.5;
}

// Samples the line every 16 units and closes it along the bottom. It starts one step before 0 and
// its last sample lies beyond _width, so the sides of the shape, and any outline on them, fall
// outside the picture.
Shape Ridge::above(double bottom) const {
    constexpr double step = 16;
    Shape shape;
    shape.start({-step, at(-step)});
    for (double x = 0; x <= _width + step; x += step) shape.line({x, at(x)});
    return shape.line({_width + step, bottom}).line({-step, bottom}).close();
}

// Below a depth of 0.25 there is no outline; from there it grows from 1.6 to 2.8 at depth 1. The
// ink is a darker shade of the thing's own tone, so distant lines don't turn black.
Finish scenic(const Color& tone, double depth) {
    return {.outline = depth < 0.25 ? 0 : 1.2 + depth * 1.6,
            .ink = tone.dim(0.45 + depth * 0.3),
            .soft = 8 + depth * 6,
            .shadow = 0.12 + depth * 0.28,
            .light = 0.15 + depth * 0.25};
}

void sky(Canvas& c, const Rect& r, const Color& top, const Color& low, const Color& horizon) {
    c.fill(box(r), Paint::linear({r.x, r.y}, {r.x, r.bottom()}, {{0, top}, {0.55, low}, {1, horizon}}));
}

// Glow, halo and disc are laid from the widest to the smallest; in any other order the wide ones
// would veil the disc.
void sun(Canvas& c, Point p, double radius, const Color& tone) {
    c.glow(p, radius * 5, tone.faded(0.55));
    c.fill(circle(p, radius * 1.35), tone.faded(0.35));
    c.fill(circle(p, radius), tone.lit(0.5));
}

void moon(Canvas& c, Point p, double radius) {
    c.glow(p, radius * 4, Color(0xFFF3C8, 0.45));
    c.fill(circle(p, radius), 0xFFF6D6);
    c.shade(circle(p, radius), Color(0xB8A88C, 0.5), {-radius * 0.2, -radius * 0.2}, radius * 0.5);
    // The craters are given in parts of the radius, measured from the moon's middle: with radius
    // 50 the first starts 20 left of it and 10 above, and is 17 by 15.
    for (const Rect crater : {Rect{-0.4, -0.2, 0.34, 0.3}, {0.12, 0.2, 0.26, 0.22}, {0.1, -0.5, 0.18, 0.16}})
        c.fill(oval({p.x + crater.x * radius, p.y + crater.y * radius, crater.width * radius, crater.height * radius}),
               Color(0xD9C8A0, 0.6));
}

void stars(Canvas& c, const Rect& r, int count, std::uint64_t seed) {
    Dice dice(seed);
    for (int i = 0; i < count; ++i) {
        // The product of two rolls is 0.25 on average, so the stars gather in the upper part of r
        // and thin out towards the horizon.
        const Point p{dice.roll(r.x, r.right()), r.y + r.height * dice.roll() * dice.roll()};
        const double size = dice.roll();
        // About 7 in 100 stars become sparkles, from 8 up to about 14 in size. The others are dots
        // whose radius and brightness grow with the same roll.
        if (size > 0.93)
            sparkle(c, p, 8 + (size - 0.93) * 90, Color(0xFFF6D8, 0.95));
        else
            c.fill(circle(p, 0.7 + size * 1.5), Color(0xFFF6E0, 0.4 + size * 0.6));
    }
}

void cloud(Canvas& c, const Rect& r, const Color& tone, std::uint64_t seed, double outline) {
    Dice dice(seed);
    // This flat bar joins the puffs, so the cloud has no gaps between them.
    Shape puffs =
        box({r.x + r.width * 0.1, r.bottom() - r.height * 0.34, r.width * 0.8, r.height * 0.24}, r.height * 0.12);
    // A wider cloud gets more puffs: 200 by 100 gives 5.2, cut to 5, and the clamp keeps it within
    // 4 to 9. The height must be above zero because of the division.
    const int count = std::clamp(static_cast<int>(r.width / r.height * 2.6), 4, 9);
    for (int i = 0; i < count; ++i) {
        // arch is near 0 at the ends and 1 in the middle, so the middle puffs are both larger and
        // higher: a radius of 0.44 of the height against little more than 0.2 at the sides, before
        // the roll.
        const double share = (i + 0.5) / count, arch = std::sin(share * pi);
        const double radius = r.height * (0.2 + 0.24 * arch) * dice.roll(0.85, 1.15);
        puffs = puffs + circle({r.x + r.width * (0.08 + 0.84 * share),
                                r.bottom() - r.height * (0.2 + 0.34 * arch) * dice.roll(0.85, 1.1)},
                               radius);
    }
    // The underside: flatter than the top, but no straight line.
    for (int i = 0; i < count; ++i) {
        const double wide = r.width * 0.84 / count * dice.roll(1.25, 1.7), low = r.height * dice.roll(0, 0.09);
        const double middle = r.x + r.width * (0.12 + 0.76 * (i + 0.5) / count);
        puffs = puffs + oval({middle - wide / 2, r.bottom() - low - r.height * 0.3, wide, r.height * 0.3});
    }
    // Circles run one way round, so together they fill as one; what the pen drew inside them is painted over.
    if (outline > 0) c.line(puffs, tone.dim(0.7), outline * 2);
    c.fill(puffs, Paint::down(r, tone.lit(0.35), tone.dim(0.08)));
    c.within(puffs, [&] {
        c.shade(puffs, tone.dim(0.35).faded(0.45), {0, -r.height * 0.12}, r.height * 0.2);
        c.shade(puffs, Color(0xFFFFFF, 0.55), {r.height * 0.03, r.height * 0.06}, r.height * 0.07);
    });
}

void haze(Canvas& c, const Rect& r, const Color& tone) {
    // The ends are the same tone with no opacity, not another color, so the band fades out without
    // a change of hue.
    c.fill(box(r), Paint::linear({0, r.y}, {0, r.bottom()}, {{0, tone.faded(0)}, {0.5, tone}, {1, tone.faded(0)}}));
}

void lightShaft(Canvas& c, Point from, double length, double width, const Color& tone) {
    // The beam leans to the right and widens to 1.9 times its width. With length 100 and width 20
    // its foot reaches from 45 to 83 right of where it starts.
    const double slant = length * 0.45;
    c.fill(polygon({from,
                    {from.x + width, from.y},
                    {from.x + width * 1.9 + slant, from.y + length},
                    {from.x + slant, from.y + length}}),
           Paint::linear(from, {from.x, from.y + length}, {{0, tone}, {0.7, tone.faded(0.45)}, {1, tone.faded(0)}}));
}

void roundTree(Canvas& c, Point foot, double h, const Color& tone, double depth) {
    // Far trunks take on the color of the leaves: 80 percent of tone at depth 0, 10 percent at
    // depth 1.
    const Color bark = Color(0x7A5234).mixed(tone, 0.8 - depth * 0.7);
    const double w = h * 0.62;
    c.solid(blob({{foot.x - w * 0.1, foot.y - h * 0.5, true},
                  {foot.x - w * 0.08, foot.y - h * 0.1},
                  {foot.x - w * 0.17, foot.y, true},
                  {foot.x + w * 0.17, foot.y, true},
                  {foot.x + w * 0.08, foot.y - h * 0.1},
                  {foot.x + w * 0.1, foot.y - h * 0.5, true}}),
            bark, scenic(bark, depth));
    const double x = foot.x, y = foot.y - h * 0.66;
    // The crown reaches down to about 0.45 of the height and covers the trunk's upper end at 0.5,
    // so it is painted second. Its top comes to 0.99.
    const Shape crown = blob({{x - w * 0.5, y + h * 0.1},
                              {x - w * 0.46, y - h * 0.12},
                              {x - w * 0.2, y - h * 0.28},
                              {x + w * 0.12, y - h * 0.33},
                              {x + w * 0.44, y - h * 0.16},
                              {x + w * 0.5, y + h * 0.08},
                              {x + w * 0.24, y + h * 0.2},
                              {x - w * 0.2, y + h * 0.21}});
    c.solid(crown,
            Paint::linear({x - w / 2, y - h * 0.3}, {x + w / 2, y + h * 0.2},
                          {{0, tone.lit(0.3)}, {0.5, tone}, {1, tone.dim(0.25)}}),
            scenic(tone, depth));
    // Distant trees go without the light strokes that suggest leaves.
    if (depth < 0.5) return;
    for (const Point p : {Point{-0.22, -0.08}, {0.08, -0.18}, {0.2, 0.04}})
        c.line(arc({x + p.x * w, y + p.y * h}, w * 0.11, pi * 1.1, pi * 1.9), tone.lit(0.4).faded(0.8), 2);
}

void fir(Canvas& c, Point foot, double h, const Color& tone, double depth) {
    const Color bark = Color(0x6E4A30).mixed(tone, 0.8 - depth * 0.7);
    c.solid(box({foot.x - h * 0.035, foot.y - h * 0.2, h * 0.07, h * 0.2}), bark, scenic(bark, depth));
    for (int i = 0; i < 3; ++i) {
        // The tiers get narrower and overlap upwards. For h = 100 they start 12, 37 and 62 above
        // the foot and end at 52, 77 and 102, so each one covers the tip of the one below.
        const double w = h * (0.24 - i * 0.05), low = foot.y - h * (0.12 + i * 0.25), top = low - h * 0.4;
        const Shape tier = blob({{foot.x, top, true},
                                 {foot.x + w * 0.45, low - h * 0.16},
                                 {foot.x + w, low, true},
                                 {foot.x, low + h * 0.04},
                                 {foot.x - w, low, true},
                                 {foot.x - w * 0.45, low - h * 0.16}});
        c.solid(
            tier,
            Paint::linear({foot.x - w, 0}, {foot.x + w, 0}, {{0, tone.lit(0.28)}, {0.5, tone}, {1, tone.dim(0.28)}}),
            scenic(tone, depth));
    }
}

void bush(Canvas& c, Point foot, double w, const Color& tone, double depth) {
    const double h = w * 0.5;
    // The lower edge bows a little below the foot, by 0.14 of the height, so the bush sinks into
    // the ground instead of standing on a straight line.
    c.solid(blob({{foot.x - w / 2, foot.y, true},
                  {foot.x - w * 0.46, foot.y - h * 0.6},
                  {foot.x - w * 0.2, foot.y - h * 0.72},
                  {foot.x, foot.y - h},
                  {foot.x + w * 0.24, foot.y - h * 0.74},
                  {foot.x + w * 0.46, foot.y - h * 0.56},
                  {foot.x + w / 2, foot.y, true},
                  {foot.x, foot.y + h * 0.14}}),
            Paint::linear({foot.x - w / 2, foot.y - h}, {foot.x + w / 2, foot.y},
                          {{0, tone.lit(0.3)}, {0.5, tone}, {1, tone.dim(0.25)}}),
            scenic(tone, depth));
}

void grass(Canvas& c, Point foot, double h, const Color& tone, std::uint64_t seed) {
    Dice dice(seed);
    for (int i = 0; i < 6; ++i) {
        // The six blades stand evenly about the foot, from -0.4 to 0.4 of h, while lean and length
        // are rolled. All x values at the root ignore the lean, so a blade bends but doesn't
        // slide.
        const double x = foot.x + (i - 2.5) * h * 0.16, lean = dice.roll(-0.35, 0.35) * h, tall = h * dice.roll(0.6, 1);
        const Shape blade = blob({{x - h * 0.06, foot.y, true},
                                  {x + lean * 0.3 - h * 0.02, foot.y - tall * 0.5},
                                  {x + lean, foot.y - tall, true},
                                  {x + lean * 0.3 + h * 0.07, foot.y - tall * 0.5},
                                  {x + h * 0.08, foot.y, true}});
        c.line(blade, tone.dim(0.6), 2);
        c.fill(blade, i % 2 == 0 ? tone.lit(0.12) : tone);
    }
}

void rock(Canvas& c, Point foot, double w, const Color& tone, double depth) {
    const double h = w * 0.62, x = foot.x, y = foot.y;
    const Shape shape = polygon({{x - w * 0.5, y},
                                 {x - w * 0.44, y - h * 0.5},
                                 {x - w * 0.14, y - h},
                                 {x + w * 0.18, y - h * 0.88},
                                 {x + w * 0.44, y - h * 0.44},
                                 {x + w * 0.5, y}});
    c.solid(shape, Paint::linear({x - w / 2, y - h}, {x + w / 2, y}, {{0, tone.lit(0.3)}, {1, tone.dim(0.25)}}),
            scenic(tone, depth));
    // The bright upper face shares three corners with the outline, so a change to one list needs
    // the same in the other.
    c.fill(polygon({{x - w * 0.14, y - h},
                    {x + w * 0.18, y - h * 0.88},
                    {x + w * 0.02, y - h * 0.5},
                    {x - w * 0.44, y - h * 0.5}}),
           tone.lit(0.5).faded(0.45));
}

void peak(Canvas& c, Point foot, double w, double h, const Color& tone, double depth) {
    const double x = foot.x, y = foot.y;
    const Shape shape = polygon({{x - w / 2, y},
                                 {x - w * 0.24, y - h * 0.5},
                                 {x - w * 0.14, y - h * 0.56},
                                 {x, y - h},
                                 {x + w * 0.12, y - h * 0.74},
                                 {x + w * 0.2, y - h * 0.66},
                                 {x + w / 2, y}});
    // The lower end is mixed with white, which makes the mountain fade into haze towards its foot.
    c.solid(shape, Paint::down({x, y - h, 0, h}, tone.lit(0.12), tone.mixed(0xFFFFFF, 0.12)), scenic(tone, depth));
    // The shadow and the snow overshoot the mountain on purpose, the snow up to 1.1 of its height;
    // the clip gives them its exact edge.
    c.within(shape, [&] {
        c.fill(polygon({{x, y - h},
                        {x + w * 0.03, y - h * 0.7},
                        {x - w * 0.04, y - h * 0.4},
                        {x + w * 0.08, y},
                        {x + w, y},
                        {x + w, y - h}}),
               tone.dim(0.4).faded(0.35));
        c.fill(polygon({{x, y - h * 1.1},
                        {x - w * 0.2, y - h * 0.6},
                        {x - w * 0.1, y - h * 0.66},
                        {x - w * 0.05, y - h * 0.56},
                        {x + w * 0.01, y - h * 0.68},
                        {x + w * 0.07, y - h * 0.6},
                        {x + w * 0.2, y - h * 0.7}}),
               Color(0xFFFFFF, 0.85));
    });
}

void window(Canvas& c, const Rect& r, bool lit) {
    // The glow is larger than the window and belongs behind it, so it falls on the wall that was
    // painted before.
    if (lit) c.glow(middle(r), r.height * 1.3, Color(0xFFC85A, 0.55));
    c.fill(arch(r), lit ? Paint::down(r, 0xFFDC6E, 0xFFB83A) : Paint(0x3A3450));
    c.line(arch(r), Color(0x4A2E24), 1.6);
    c.line(polygon({{r.x + r.width / 2, r.y + 1}, {r.x + r.width / 2, r.bottom()}}), Color(0x4A2E24), 1.2);
}

void house(Canvas& c, Point foot, double w, const Color& wall, const Color& roof, double depth) {
    const double h = w * 0.62, x = foot.x - w / 2, y = foot.y - h;
    // The wall is 0.62 of the width high and the roof adds 0.66 of that: a house 100 wide has its
    // ridge about 103 above the foot.
    c.solid(box({x + w * 0.08, y, w * 0.84, h}),
            Paint::linear({x, 0}, {x + w, 0}, {{0, wall.lit(0.2)}, {1, wall.dim(0.18)}}), scenic(wall, depth));
    // The chimney comes before the roof, which hides its foot; its top stands slightly higher than
    // the ridge.
    c.solid(box({x + w * 0.66, y - h * 0.72, w * 0.12, h * 0.5}), wall.dim(0.2), scenic(wall, depth));
    const Shape top = blob({{x - w * 0.04, y + h * 0.06, true},
                            {x + w * 0.18, y - h * 0.2},
                            {x + w * 0.34, y - h * 0.66, true},
                            {x + w * 0.66, y - h * 0.66, true},
                            {x + w * 0.82, y - h * 0.2},
                            {x + w * 1.04, y + h * 0.06, true}});
    c.solid(top, Paint::down({x, y - h * 0.66, w, h * 0.72}, roof.lit(0.25), roof.dim(0.1)), scenic(roof, depth));
    window(c, {x + w * 0.2, y + h * 0.3, w * 0.16, h * 0.36});
    window(c, {x + w * 0.44, y + h * 0.3, w * 0.16, h * 0.36});
    c.solid(arch({x + w * 0.68, y + h * 0.36, w * 0.18, h * 0.64}), 0x7A4A2C, scenic(0x7A4A2C, depth));
}

// h includes the hat. The wall starts at 0.7 of cap, under the hat's rim at 0.9, so no gap shows
// between them. Windows follow every 1.5 widths: for w = 20 and h = 95 they start about 71 and 41
// above the foot, and the next, at 11, would be too low. w must be above zero, or the loop would
// never end.
void tower(Canvas& c, Point foot, double w, double h, const Color& wall, const Color& roof, double depth) {
    const double x = foot.x, y = foot.y, cap = w * 1.05;
    c.solid(
        polygon(
            {{x - w * 0.4, y - h + cap * 0.7}, {x + w * 0.4, y - h + cap * 0.7}, {x + w * 0.48, y}, {x - w * 0.48, y}}),
        Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, wall.lit(0.28)}, {0.5, wall}, {1, wall.dim(0.28)}}),
        scenic(wall, depth));
    const Shape hat = blob({{x - w * 0.66, y - h + cap * 0.9, true},
                            {x - w * 0.4, y - h + cap * 0.62},
                            {x - w * 0.24, y - h + cap * 0.2},
                            {x, y - h, true},
                            {x + w * 0.24, y - h + cap * 0.2},
                            {x + w * 0.4, y - h + cap * 0.62},
                            {x + w * 0.66, y - h + cap * 0.9, true},
                            {x, y - h + cap * 0.8}});
    c.solid(hat, Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, roof.lit(0.32)}, {0.5, roof}, {1, roof.dim(0.25)}}),
            scenic(roof, depth));
    for (double at = y - h + cap * 1.15; at < y - w * 0.7; at += w * 1.5)
        window(c, {x - w * 0.13, at, w * 0.26, w * 0.44});
}

void castle(Canvas& c, Point foot, double w, const Color& wall, const Color& roof, double depth) {
    const double x = foot.x, y = foot.y;
    // Painted from back to front: the tall middle tower, two inner ones, the wall with its gate,
    // and the outer towers, which cover the wall's ends. For w = 100 the towers are 95, 68 and 56
    // high.
    tower(c, {x, y}, w * 0.2, w * 0.95, wall, roof, depth);
    for (const double side : {-1.0, 1.0}) tower(c, {x + side * w * 0.22, y}, w * 0.15, w * 0.68, wall, roof, depth);
    const Rect keep{x - w * 0.36, y - w * 0.3, w * 0.72, w * 0.3};
    c.solid(box(keep), Paint::linear({keep.x, 0}, {keep.right(), 0}, {{0, wall.lit(0.24)}, {1, wall.dim(0.2)}}),
            scenic(wall, depth));
    // Eight battlements share seven gaps. With w = 100 the step is (72 - 5) / 7, about 9.6, so the
    // last one ends flush with the wall at 72. They reach 0.01 of w into the wall, which closes
    // the seam.
    for (int i = 0; i < 8; ++i)
        c.solid(box({keep.x + i * (keep.width - w * 0.05) / 7, keep.y - w * 0.035, w * 0.05, w * 0.045}), wall,
                scenic(wall, depth));
    c.solid(arch({x - w * 0.07, y - w * 0.17, w * 0.14, w * 0.17}), 0x5A3828, scenic(0x5A3828, depth));
    for (const double at : {-0.24, 0.18}) window(c, {x + w * at, y - w * 0.2, w * 0.045, w * 0.08});
    for (const double side : {-1.0, 1.0}) tower(c, {x + side * w * 0.4, y}, w * 0.17, w * 0.56, wall, roof, depth);
}

void lamp(Canvas& c, Point foot, double h, double depth) {
    // The lamp is laid out in hundredths of h. The little roof rises to 96 + 13 = 109 of them, so
    // the whole is slightly taller than h.
    const double s = h / 100;
    c.line(polygon({{foot.x, foot.y}, {foot.x, foot.y - 78 * s}}), colors::ink, 8 * s);
    c.line(polygon({{foot.x, foot.y}, {foot.x, foot.y - 78 * s}}), 0x6A4A3A, 4 * s);
    // The glass spans 76 to 96 above the foot and hides the top of the post at 78. The glow is
    // painted between the two and so lights the post.
    const Rect glass{foot.x - 9 * s, foot.y - 96 * s, 18 * s, 20 * s};
    c.glow(middle(glass), 46 * s, Color(0xFFC85A, 0.75));
    c.solid(box(glass, 4 * s), Paint::down(glass, 0xFFDC6E, 0xFFB02E), scenic(0x6A4A3A, depth));
    c.solid(blob({{glass.x - 4 * s, glass.y, true},
                  {foot.x, glass.y - 13 * s, true},
                  {glass.right() + 4 * s, glass.y, true}}),
            0x6A4A3A, scenic(0x6A4A3A, depth));
}

} // namespace sample
