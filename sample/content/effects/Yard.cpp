/*
 * A courtyard on a height is painted here, with a bell tower, a lime tree and a valley in the
 * morning sun. whole() lays the layers from back to front, each covering the lower edge of the one
 * before: sky, valley, court, tower. All share one set of fixed coordinates, so shifting an edge
 * in one layer can open a gap in another. The crown of the tree, the lanterns and the flowers are
 * not part of whole() and are painted by calls of their own. Scattered things come from dice with
 * fixed seeds.
 */
#include "sample/content/effects/Yard.h"

#include "sample/content/draw/Scenery.h"
#include "sample/content/scenery/Props.h"

#include <numbers>

namespace sample::effects::yard {

namespace {

// Backgrounds start at -12 and so reach 1148, 12 beyond either side of the span from 0 to 1136 in
// which things are scattered.
constexpr double pi = std::numbers::pi, wide = 1160;
constexpr Color stone = 0xE9DCC2, mortar = 0x9A8470;

// Blocks of stone that hint at masonry without filling the wall.
void masonry(Canvas& c, const Shape& wall, const Color& tone, std::uint64_t seed, int count, double size) {
    const Rect r = wall.box();
    Dice dice(seed);
    // Blocks are placed in the box around the wall, so the clip cuts off what would stick out
    // where its sides slope.
    c.within(wall, [&] {
        for (int i = 0; i < count; ++i) {
            // Rounding down sets each block on a course, so that chance only picks which one. A
            // size of 30 gives courses of 16.5 and blocks 14.5 high, with 2 left for the joint.
            const double w = size * dice.roll(0.8, 1.6), row = size * 0.55,
                         y = r.y + std::floor(dice.roll(0, r.height / row)) * row, x = dice.roll(r.x, r.right() - w);
            c.fill(box({x, y, w, row - 2}, 3), (dice.roll() > 0.5 ? tone.lit(0.3) : tone.dim(0.16)).faded(0.6));
            c.line(box({x, y, w, row - 2}, 3), tone.dim(0.35).faded(0.45), 1.4);
        }
    });
}

// Flagstones run to a point far behind the valley; the rings in them are the tower's own sign.
void flagstones(Canvas& c) {
    const Rect floor{-12, 424, wide, 232};
    c.fill(box(floor), Paint::linear({0, floor.y}, {0, 640}, {{0, 0xFBEBC6}, {0.35, 0xE8D2A6}, {1, 0xB9967A}}));
    // The courses grow from 9 to 48 high towards the viewer, which makes the floor recede. Each
    // pair of neighbours bounds one course.
    constexpr double rows[] = {424, 433, 444, 458, 476, 499, 528, 565, 612, 660};
    const Point far{568, 300};
    Dice dice(8);
    for (std::size_t i = 0; i + 1 < std::size(rows); ++i) {
        const double top = rows[i], low = rows[i + 1];
        const int count = 16;
        for (int k = -count; k <= count; ++k) {
            // Every other course is shifted by half a slab, so that the joints do not run through.
            const double at = k + (i % 2 == 0 ? 0.0 : 0.5), next = at + 1;
            // All joints aim at the far point: a slab is 150 wide at y 560 but only about 72 at
            // 424, the back edge. Sixteen slabs to either side still fill the picture there.
            const auto edge = [&](double n, double y) { return far.x + n * 150 * (y - far.y) / 260; };
            const Shape slab =
                polygon({{edge(at, top), top}, {edge(next, top), top}, {edge(next, low), low}, {edge(at, low), low}});
            // Slabs out of sight are left out before the dice are rolled, so changing these bounds
            // also changes the tints of the slabs that follow.
            if (slab.box().right() < 0 || slab.box().x > 1136) continue;
            const double tint = dice.roll();
            // The further a roll lies from the middle, the stronger the tint, light above and dark
            // below. A roll of 0.9 gives a light veil of 0.136, one near 0.5 hardly any.
            c.fill(slab, (tint > 0.5 ? Color(0xFFF8E0) : Color(0x9A7468)).faded(std::abs(tint - 0.5) * 0.34));
            c.line(slab, mortar.faded(0.2 + 0.04 * static_cast<double>(i)), 0.8 + 0.22 * static_cast<double>(i));
        }
    }
    for (int i = 0; i < 3; ++i) {
        const double w = 560 - i * 170, h = w * 0.2;
        c.line(oval({568 - w / 2, 496 - h / 2, w, h}), Color(0x8E6E5A, 0.4), 9 - i * 2);
        c.line(oval({568 - w / 2, 497.5 - h / 2, w, h}), Color(0xFFF4D0, 0.6), 2.5);
    }
    for (int i = 0; i < 40; ++i) {
        // Two rolls multiplied gather the spots near the back edge. They grow towards the viewer,
        // from about 11 wide at y 430 to 35 at 630.
        const double y = 430 + 200 * dice.roll() * dice.roll(), x = dice.roll(0, 1136);
        c.fill(oval({x, y, 10 + (y - 424) * 0.12, 3 + (y - 424) * 0.025}), Color(0x7FA05A, 0.55));
    }
}

void parapet(Canvas& c) {
    const Finish look = scenic(0xB09878, 0.7);
    const auto run = [&](double from, double to) {
        // The balusters come first, because the rails painted afterwards cover their heads at 398
        // and their feet at 424.
        for (double x = from + 16; x < to - 8; x += 23)
            c.solid(blob({{x - 5, 398, true},
                          {x - 8, 410},
                          {x - 3.5, 424, true},
                          {x + 3.5, 424, true},
                          {x + 8, 410},
                          {x + 5, 398, true}}),
                    Paint::linear({x - 8, 0}, {x + 8, 0}, {{0, 0xFFF6DE}, {1, 0xB8A08A}}),
                    {.outline = 1.5, .ink = 0x8A7060, .soft = 3, .shadow = 0.1, .light = 0});
        c.solid(box({from, 386, to - from, 13}, 4), Paint::down({0, 386, 0, 13}, 0xFFF8E2, 0xD8C4A2), look);
        c.solid(box({from, 422, to - from, 10}, 3), 0xD8C6A8, look);
    };
    // The opening from 470 to 666 leaves room for the steps, whose widest reaches from 474 to 662,
    // and lets the river show behind them.
    run(-20, 470), run(666, 1160);
    for (const double x : {452.0, 684.0, 872.0, 1110.0, 318.0}) {
        c.solid(box({x - 15, 372, 30, 62}, 4),
                Paint::linear({x - 15, 0}, {x + 15, 0}, {{0, 0xFFF8E4}, {0.5, stone}, {1, 0xB09A88}}), look);
        c.solid(box({x - 20, 364, 40, 11}, 4), 0xFFF4DA, look);
        // The posts at 452 and 684 flank the opening and carry lamps, the others bells. Comparing
        // exactly works since x comes straight from the list above; a moved post must be changed
        // in both places.
        if (x == 452 || x == 684)
            lamp(c, {x, 366}, 62, 0.8);
        else
            handBell(c, {x - 13, 336, 26, 31}, 0x86B49A, 1.8);
    }
    // Steps lead down into the valley.
    for (int i = 0; i < 3; ++i)
        c.solid(box({474 + i * 5.0, 424 - i * 7.0, 188 - i * 10.0, 8}, 2), Color(0xF6E6C6).dim(i * 0.06),
                {.outline = 1.3, .ink = 0xA08870, .soft = 2, .shadow = 0.1, .light = 0});
}

void trunkOfLime(Canvas& c) {
    const double x = crownFoot.x + 10;
    const Color bark = 0x9A7350;
    // The top at 120 ends bluntly, at a height where crown() has its leaves. The roots spread to
    // 468, below the back edge of the floor at 424.
    const Shape shape = blob({{x - 34, 120, true},
                              {x - 28, 260},
                              {x - 40, 390},
                              {x - 92, 462, true},
                              {x - 30, 452},
                              {x + 6, 468, true},
                              {x + 40, 452},
                              {x + 104, 464, true},
                              {x + 52, 390},
                              {x + 34, 260},
                              {x + 44, 120, true}});
    c.solid(shape, Paint::linear({x - 50, 0}, {x + 60, 0}, {{0, bark.lit(0.4)}, {0.45, bark}, {1, bark.dim(0.4)}}),
            scenic(bark, 0.95));
    // The furrows spread with the trunk: the one that begins 20 right of the middle ends 38 right
    // of it.
    for (const double at : {-16.0, 2.0, 20.0})
        c.line(thread({{x + at, 250}, {x + at * 1.2 - 3, 340}, {x + at * 1.9, 430}}), bark.dim(0.45).faded(0.6), 2.4);
}

void heaven(Canvas& c) {
    // The sky reaches down to 448, behind the floor that begins at 424, so no gap shows between
    // them.
    c.fill(box({-12, -12, wide, 460}),
           Paint::linear({0, -12}, {0, 400}, {{0, 0x4A96D6}, {0.42, 0x9AD4EE}, {0.78, 0xFDEFCB}, {1, 0xFFDFA6}}));
    c.glow({380, 322}, 430, Color(0xFFE9A0, 0.9));
    sun(c, {380, 300}, 30, 0xFFF6C0);
}

void valley(Canvas& c) {
    constexpr double peaks[][3] = {{250, 200, 92},  {470, 260, 126}, {610, 210, 96},
                                   {760, 300, 150}, {930, 260, 118}, {1080, 240, 136}};
    // The peaks share a foot at 366, which the haze from 292 to 392 veils before the hills are
    // painted over it.
    for (const auto& [x, w, h] : peaks) peak(c, {x, 366}, w, h, 0x9CBFE0, 0.2);
    haze(c, {-12, 292, wide, 100}, Color(0xFFF2D6, 0.9));
    const auto hills = [&](const Ridge& ridge, const Color& top, const Color& low) {
        // The hills are filled down to 470, well below the back edge of the court, which hides
        // where they end.
        c.fill(ridge.above(470), Paint::linear({0, 330}, {0, 430}, {{0, top}, {1, low}}));
        c.shade(ridge.above(470), top.lit(0.8).faded(0.8), {0, 4}, 5);
    };
    const Ridge far(352, 40, 14, wide, 2), near(376, 30, 5, wide, 2);
    hills(far, 0xB8DCBA, 0x8EC4A0);
    Dice dice(6);
    for (int i = 0; i < 34; ++i) {
        const double x = dice.roll(0, 1136);
        // The foot follows the ridge at this very x, a little below its line, so the trees stand
        // on the slope. The near hills come later and cover what reaches down behind them.
        roundTree(c, {x, far.at(x) + dice.roll(4, 12)}, dice.roll(14, 26), Color(0x8CC496).mixed(0x6AAC8C, dice.roll()),
                  0.24);
    }
    castle(c, {800, far.at(800) + 8}, 66, 0xFBF0DC, 0xE08A78, 0.25);
    hills(near, 0xA6D488, 0x74B078);
    // A river that catches the light, and a village that has its bell again.
    const Shape river = blob({{590, 366, true},
                              {566, 372},
                              {600, 380},
                              {560, 392},
                              {520, 412},
                              {470, 440, true},
                              {650, 440, true},
                              {590, 412},
                              {604, 394},
                              {626, 380},
                              {592, 372},
                              {600, 366, true}});
    c.fill(river, Paint::down({0, 366, 0, 70}, 0xFFF4D0, 0x6AB8DC));
    c.line(river, Color(0xFFFFFF, 0.6), 1.6);
    // Larger houses stand a little lower and so seem nearer: a size of 20 is set 16 below the
    // ridge line, one of 30 is set 18 below it.
    for (const auto& [x, size, roof] : {std::tuple{650.0, 24.0, 0xE8785E},
                                        {676.0, 30.0, 0x6AA4C0},
                                        {706.0, 24.0, 0xE8785E},
                                        {630.0, 20.0, 0xE0A050},
                                        {730.0, 22.0, 0x6AA4C0}})
        house(c, {x, near.at(x) + 12 + size * 0.2}, size, 0xFFF6E4, static_cast<std::uint32_t>(roof), 0.4);
    // The full name tells this small village tower from the one in this namespace, which takes
    // nothing but the canvas.
    sample::tower(c, {692, near.at(692) + 9}, 13, 46, 0xFFF6E4, 0xD8604E, 0.4);
    for (int i = 0; i < 46; ++i) {
        const double x = dice.roll(0, 1136);
        // Keeps the stretch with the river and the village free of large trees, so fewer than 46
        // may be painted.
        if (x > 440 && x < 760) continue;
        roundTree(c, {x, near.at(x) + dice.roll(6, 30)}, dice.roll(28, 52),
                  Color(0x7CBC62).mixed(0x4E9C72, dice.roll()), 0.45);
    }
}

// The order matters: the parapet stands on the back edge of the floor, and the roots of the lime
// lie over both. The grass comes last, and each tuft takes its x as seed, so moving one also
// changes its blades.
void court(Canvas& c) {
    flagstones(c);
    parapet(c);
    trunkOfLime(c);
    for (const auto& [x, y, s] : {std::tuple{300.0, 476.0, 22.0},
                                  {64.0, 492.0, 34.0},
                                  {900.0, 474.0, 24.0},
                                  {1100.0, 484.0, 32.0},
                                  {432.0, 440.0, 16.0},
                                  {704.0, 440.0, 16.0}})
        grass(c, {x, y}, s, 0x7AB45C, static_cast<std::uint64_t>(x));
}

} // namespace

void tower(Canvas& c) {
    const double x = towerBell.x;
    const Finish look = scenic(0x8A7468, 0.9);
    // Light falls from the left across the given span. Body, pillars and ledge each pass their own
    // edges, so each looks round by itself.
    const auto round = [](double from, double to) {
        return Paint::linear({from, 0}, {to, 0}, {{0, 0xD8CCC4}, {0.3, 0xFFF6E4}, {0.6, 0xE4D2BA}, {1, 0x9C8690}});
    };
    // The open chamber: its back, then the pillars; the bell itself swings before the back.
    c.fill(box({x - 70, 86, 140, 132}), Paint::down({0, 86, 0, 132}, 0x6A4E62, 0xC89A7A));
    c.glow({x, 170}, 90, Color(0xFFD890, 0.7));
    for (const double side : {-1.0, 1.0})
        c.solid(box({x + side * 70 - 12, 84, 24, 132}), round(x + side * 70 - 12, x + side * 70 + 12), look);
    const Shape body = blob({{x - 82, 224, true},
                             {x - 88, 340},
                             {x - 100, 474, true},
                             {x + 100, 474, true},
                             {x + 88, 340},
                             {x + 82, 224, true}});
    c.solid(body, round(x - 100, x + 100), look);
    masonry(c, body, stone, 5, 34, 30);
    // The ledge from 206 to 230 hides the seam between the chamber, which ends at 218, and the
    // body, which begins at 224.
    c.solid(box({x - 100, 206, 200, 24}, 6), round(x - 100, x + 100), look);
    for (int i = 0; i < 6; ++i)
        c.solid(arch({x - 92 + i * 32.0, 228, 24, 14}), 0xC8B49C,
                {.outline = 1.4, .ink = 0x8A7468, .soft = 2, .shadow = 0.2, .light = 0});
    // The roof comes after the pillars and covers their tops. Its eaves reach 122 to either side,
    // well past the pillars, and its tip at -60 lies higher than the upper edge of the sky at -12.
    const Shape hat = blob({{x - 122, 92, true},
                            {x - 84, 66},
                            {x - 50, 6},
                            {x - 16, -34},
                            {x, -60, true},
                            {x + 16, -34},
                            {x + 50, 6},
                            {x + 84, 66},
                            {x + 122, 92, true},
                            {x, 104}});
    c.solid(hat, Paint::linear({x - 110, 0}, {x + 110, 0}, {{0, 0xF08A6A}, {0.35, 0xE0684E}, {1, 0x8A3A48}}),
            scenic(0x7A3038, 0.9));
    // Tiles of radius 11 sit 22 apart and so touch, with every other row shifted by half a tile.
    // The rows run wider than the eaves, and the clip trims them to the roof.
    c.within(hat, [&] {
        for (int row = 0; row < 7; ++row)
            for (int i = -8; i < 8; ++i)
                c.line(arc({x + i * 22.0 + (row % 2) * 11, row * 16.0 - 8}, 11, 0.1 * pi, 0.9 * pi),
                       Color(0x7A2E38, 0.4), 1.8);
    });
    c.solid(arch({x - 30, 386, 60, 90}), Paint::linear({x - 30, 0}, {x + 30, 0}, {{0, 0x9A6238}, {1, 0x6A3E2C}}),
            scenic(0x5A3424, 0.9));
    for (const double at : {-10.0, 10.0}) c.line(polygon({{x + at, 392}, {x + at, 474}}), Color(0x4A2A1C, 0.5), 1.6);
    c.fill(circle({x + 19, 434}, 3.5), 0xFFD070);
    window(c, {x - 14, 278, 28, 48});
    lamp(c, {x + 54, 470}, 84, 0.9);
    // Ivy climbs the corner that the morning reaches first.
    Dice dice(31);
    for (int i = 0; i < 74; ++i) {
        // The product of two rolls keeps most leaves low. They spread from 109 to 68 left of the
        // middle at the foot and draw together to 80 at the top, close along the sloping edge of
        // the body.
        const double up = dice.roll() * dice.roll(0.5, 1), ivy = x - 92 + up * 12 + dice.roll(-17, 24) * (1 - up),
                     y = 474 - up * 250, s = dice.roll(9, 16);
        c.solid(leaf({ivy - s / 2, y - s, s, s * 1.2}).turned(dice.roll(-2, 2), {ivy, y}),
                Color(0x6CA850).mixed(0xA8CC5A, dice.roll()),
                {.outline = 1.2, .ink = 0x3A6A3A, .soft = 2, .shadow = 0.2, .light = 0});
    }
}

// Strictly from back to front, since each layer paints over the one before.
void whole(Canvas& c) {
    heaven(c);
    valley(c);
    court(c);
    tower(c);
}

void crown(Canvas& c) {
    Dice dice(17);
    const Color tone = 0x84C455;
    const auto tuft = [&](double x, double y, double r, const Color& green) {
        std::vector<Knot> knots;
        for (int i = 0; i < 14; ++i) {
            // Knots lie by turns further out and further in, which gives the tuft its lobes. For a
            // radius of 100 they reach about 125 and 108 sideways before the dice, and two thirds
            // of that up and down.
            const double a = 2 * pi * i / 14, far = r * (i % 2 == 0 ? 1.04 : 0.9) * dice.roll(0.96, 1.04);
            knots.push_back({x + std::cos(a) * far * 1.2, y + std::sin(a) * far * 0.8});
        }
        c.solid(blob(knots),
                Paint::linear({x - r, y - r}, {x + r * 0.8, y + r},
                              {{0, green.lit(0.42)}, {0.5, green}, {1, green.dim(0.3)}}),
                scenic(green, 0.85));
    };
    // Dark tufts go first, then the middle tone, then the light ones near the top, so the crown
    // gains depth. All tufts draw on the same dice, so adding one reshapes those after it.
    for (const auto& [x, y, r] : {std::tuple{880.0, 130.0, 96.0}, {1120.0, 140.0, 100.0}, {1000.0, 176.0, 92.0}})
        tuft(x, y, r, tone.dim(0.2));
    for (const auto& [x, y, r] :
         {std::tuple{850.0, 76.0, 92.0}, {1110.0, 60.0, 110.0}, {940.0, 118.0, 84.0}, {1056.0, 132.0, 84.0}})
        tuft(x, y, r, tone);
    for (const auto& [x, y, r] : {std::tuple{900.0, 36.0, 84.0}, {1010.0, 60.0, 92.0}}) tuft(x, y, r, tone.lit(0.1));
    // The loose leaves come last and lie over all tufts; every third is pale yellow, as if the sun
    // caught it.
    for (int i = 0; i < 60; ++i) {
        const double x = dice.roll(780, 1136), y = dice.roll(-10, 170), s = dice.roll(8, 13);
        c.fill(leaf({x - s / 3, y, s * 0.66, s}).turned(dice.roll(-1, 1), {x, y}),
               (i % 3 == 0 ? Color(0xFFF0A8) : tone.lit(0.4)).faded(0.75));
    }
}

// The given point is where the cord hangs. For a height of 100 the cord takes 34 and the body the
// next 56, so the lantern ends at 90 and is 50 wide.
void lantern(Canvas& c, Point top, double h) {
    const double w = h * 0.5, y = top.y + h * 0.34;
    c.line(polygon({top, {top.x, y}}), 0x6A4A3A, 2.2);
    c.glow({top.x, y + h * 0.3}, h * 0.8, Color(0xFFC860, 0.6));
    const Rect body{top.x - w / 2, y, w, h * 0.56};
    c.solid(box(body, w * 0.34), Paint::down(body, 0xFFF0B0, 0xF6963A),
            {.outline = 2, .ink = 0x7A3E24, .soft = 5, .shadow = 0.3, .light = 0.4});
    // The ribs bulge outwards: they start at 0.3 and 0.7 of the width and pass the middle at 0.2
    // and 0.8, which makes the body look round.
    for (const double at : {0.3, 0.7})
        c.line(thread({{body.x + w * at, body.y},
                       {body.x + w * (at + (at - 0.5) * 0.5), body.y + body.height / 2},
                       {body.x + w * at, body.bottom()}}),
               Color(0x9A4A24, 0.5), 1.4);
    // The two caps come last, because they cover the ends of the cord and of the ribs.
    for (const double at : {body.y - 3, body.bottom() - 2})
        c.solid(box({top.x - w * 0.3, at, w * 0.6, 5}, 2), 0x7A4A34, {.outline = 1.4, .soft = 1});
}

void flowers(Canvas& c, Point foot, double size, int seed) {
    Dice dice(static_cast<std::uint64_t>(seed));
    // Five tufts of grass reach 0.6 of the size to either side, each with the next seed so that
    // they differ. The lilies are painted afterwards and stand in front, slightly off the middle.
    for (int i = 0; i < 5; ++i)
        grass(c, {foot.x + (i - 2) * size * 0.3, foot.y}, size * dice.roll(0.5, 0.8), 0x5EA452,
              static_cast<std::uint64_t>(seed + i));
    for (int i = 0; i < 3; ++i) lily(c, {foot.x + (i - 1.1) * size * 0.42, foot.y}, size * dice.roll(0.75, 1.05));
}

} // namespace sample::effects::yard
