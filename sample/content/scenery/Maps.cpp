/*
 * Draws the maps as code: three pages of lands, 1136 x 640, and a battlefield in an open and a
 * closed state. maps() pairs picture names with functions that paint a canvas when called. A page
 * picks a run of entries from the shared table of spots, and drawPage paints it from back to
 * front: sky, far land or sea, ground, patches of colour, woods, road, and last what stands round
 * the signs. The table, the page ranges and the road knots are tied together by position only, so
 * a change to one of them usually needs a change to the others. Chance comes from dice with seeds
 * taken from fixed numbers or positions, not from the clock.
 */
#include "sample/content/scenery/Props.h"
#include "sample/content/scenery/Screens.h"

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

// One of the lands, seen from a hill: its ground, and what stands round its sign. The sign covers 240 x 128 and hides
// what lies before it, so things stand beside and behind.
struct Spot {
    Point at; // the middle of the sign's foot
    Color ground;
    // A plain function pointer, so the lambdas in the table can capture nothing and must work out
    // every position from the point they are given.
    void (*things)(Canvas&, Point);
};

// A soft, uneven spot of colour round p. Eleven knots go round an ellipse of w x h, each pushed in
// or out to between 0.86 and 1.1 of its radius, and the seed decides the outline.
void patch(Canvas& c, Point p, double w, double h, const Color& tone, std::uint64_t seed) {
    Dice dice(seed);
    std::vector<Knot> knots;
    for (int i = 0; i < 11; ++i) {
        const double a = i * 2 * pi / 11, r = dice.roll(0.86, 1.1);
        knots.push_back({p.x + std::cos(a) * w / 2 * r, p.y + std::sin(a) * h / 2 * r});
    }
    const Shape shape = blob(knots);
    c.cast(shape, tone.faded(0.85), {0, 0}, 34);
    // Scaling pulls the shape towards the origin, so the move puts its middle back on p: for p.x =
    // 676, 0.9 gives 608.4 and the added 67.6 makes 676 again. The factors 0.1 and 0.14 must stay
    // what 0.9 and 0.86 leave of 1.
    c.cast(shape.scaled(0.9, 0.86).moved(p.x * 0.1, p.y * 0.14), tone.lit(0.16).faded(0.8), {0, 0}, 26);
}

// The order matters: the fill covers the inner part of the wide white line, so that only its outer
// part is left as surf, and the thin dark line then sharpens the edge.
void shore(Canvas& c, const Shape& land, const Color& tone) { // with a clear edge, where there is water round it
    c.line(land, Color(0xFFFFFF, 0.8), 9);
    c.fill(land, Paint::down(land.box(), tone.lit(0.25), tone.dim(0.08)));
    c.line(land, tone.dim(0.35).faded(0.8), 2);
}

// Three strokes along the same path, each narrower than the one before. 25 under 19 leaves a dark
// rim of 3 on both sides, and the pale stroke, raised by 3, makes the road look rounded.
void road(Canvas& c, const std::vector<Knot>& way) {
    const Shape path = thread(way);
    c.line(path, Color(0x6A5034, 0.75), 25);
    c.line(path, 0xF2DDAA, 19);
    c.line(path.moved(0, -3), Color(0xFFF6D8, 0.8), 8);
}

// The order is the numbering: pages take their lands by index, 0 to 3, 4 to 6 and 7 to 12, so an
// entry put in between shifts all ranges after it. The roads in maps() pass a little above these
// points and have to be moved along with them.
const Spot spots[] = {
    {{676, 534},
     0xA8DCA0,
     [](Canvas& c, Point p) { // lilies
         for (const double x : {-176.0, -150.0, 150.0, 178.0}) lily(c, {p.x + x, p.y + std::abs(x) * 0.1 - 14}, 62);
         house(c, {p.x - 120, p.y - 70}, 62, 0xFFF6E6, 0xE88A7A);
         for (const double x : {96.0, 140.0, -176.0}) roundTree(c, {p.x + x, p.y - 66}, 66, 0x8CCB86);
     }},
    {{244, 446},
     0x6EAE5A,
     [](Canvas& c, Point p) { // the echoing forest
         // Nine trees from 190 left of the sign to 186 right of it. Heights alternate between 108
         // and 90 while the feet step through three levels, so the two patterns do not fall into
         // the same beat.
         for (int i = 0; i < 9; ++i)
             roundTree(c, {p.x - 190 + i * 47.0, p.y - 84 + (i % 3) * 12.0}, 108 - (i % 2) * 18,
                       i % 2 == 0 ? Color(0x4E9A4E) : Color(0x3E8650));
         for (const double x : {-178.0, 174.0})
             fir(c, {p.x + x, p.y + 10}, 110, 0x3A7E56), toadstool(c, {p.x + x * 0.82, p.y + 24}, 34, 0xE0604A);
     }},
    {{828, 406},
     0xD8A884,
     [](Canvas& c, Point p) { // the foundry town
         for (const double x : {-96.0, 10.0, 104.0}) {
             cloud(c, {p.x + x - 20, p.y - 226, 92, 34}, 0xE0C4B0, 3);
             c.solid(polygon({{p.x + x - 11, p.y - 186},
                              {p.x + x + 11, p.y - 186},
                              {p.x + x + 16, p.y - 60},
                              {p.x + x - 16, p.y - 60}}),
                     Paint::linear({p.x + x - 16, 0}, {p.x + x + 16, 0}, {{0, 0xD8907A}, {1, 0x8A4A3E}}),
                     scenic(0x7A4034, 0.9));
         }
         // Houses farther from the middle stand a little lower, by a tenth of their distance: 5.4
         // at -54, but 15.8 at -158. This bends the row round the sign.
         for (const double x : {-158.0, -54.0, 58.0, 152.0})
             house(c, {p.x + x, p.y - 66 + std::abs(x) * 0.1}, 82, 0xF0D0AC, x < 0 ? Color(0xB85A40) : Color(0x7A6A78));
         wheel(c, {p.x - 164, p.y - 4}, 24, 0xB87A4A, 1);
         barrel(c, {p.x + 164, p.y + 12}, 36);
     }},
    {{524, 302},
     0xFFE6B4,
     [](Canvas& c, Point p) { // the cove
         // Only the first pair names its type, and the lists after it take theirs from it. It must
         // therefore be written with doubles, or the others would no longer fit.
         for (const auto& [x, h] : {std::pair{-160.0, 70.0}, {-122.0, 50.0}, {146.0, 82.0}}) {
             const double top = p.y - 40 - h;
             c.solid(blob({{p.x + x - 26, p.y - 40, true},
                           {p.x + x - 20, top + 12},
                           {p.x + x, top},
                           {p.x + x + 22, top + 12},
                           {p.x + x + 28, p.y - 40, true}}),
                     Paint::linear({p.x + x - 26, 0}, {p.x + x + 28, 0}, {{0, 0xE8C8A8}, {1, 0x9A7A78}}),
                     scenic(0x8E6E74, 0.8));
             bush(c, {p.x + x, top + 12}, 46, 0x7CBE7A, 0.8);
         }
         for (const double x : {-150.0, 140.0, 166.0}) shell(c, {p.x + x, p.y + 8}, 32, 0xF0907A);
     }},
    {{848, 526},
     0x5E8A68,
     [](Canvas& c, Point p) { // the pass
         // The highest peak comes last, so that it lies over the two at its sides.
         for (const auto& [x, h] : {std::pair{-128.0, 140.0}, {118.0, 170.0}, {-10.0, 206.0}})
             peak(c, {p.x + x, p.y - 56}, h * 1.2, h, 0x7E9CC4, 0.8);
         flags(c, {p.x - 190, p.y - 34}, {p.x - 60, p.y - 150}, 16, {0xE0604A, 0xF6D060, 0x5AA8D8});
         flags(c, {p.x + 60, p.y - 150}, {p.x + 190, p.y - 30}, 16, {0xE0604A, 0xF6D060, 0x5AA8D8});
         rock(c, {p.x + 168, p.y + 6}, 46, 0xB8C0CC);
     }},
    {{348, 478},
     0x3E7488,
     [](Canvas& c, Point p) { // the lake
         // The water is 364 wide and the sign 240, so 62 of it shows on either side.
         c.solid(oval({p.x - 182, p.y - 66, 364, 110}), Paint::down({0, p.y - 66, 0, 110}, 0xC8E8F0, 0x4E94B8),
                 scenic(0x3A7494, 0.9));
         tower(c, {p.x - 142, p.y - 46}, 42, 130, 0xF6EEE0, 0xC05A48);
         // The lighthouse beam, widening to the left as it fades to nothing. With the land at x =
         // 348 it ends at 4, just inside the page.
         c.fill(polygon({{p.x - 142, p.y - 130}, {p.x - 344, p.y - 168}, {p.x - 344, p.y - 112}}),
                Paint::linear({p.x - 142, 0}, {p.x - 344, 0}, {{0, Color(0xFFF0A0, 0.9)}, {1, Color(0xFFF0A0, 0)}}));
         for (const double x : {156.0}) {
             c.solid(polygon({{p.x + x, p.y - 66}, {p.x + x + 26, p.y - 20}, {p.x + x, p.y - 20}}), 0xFFF6E6,
                     scenic(0x9A8A84, 0.9));
             c.solid(blob({{p.x + x - 30, p.y - 16, true},
                           {p.x + x + 34, p.y - 16, true},
                           {p.x + x + 22, p.y},
                           {p.x + x - 20, p.y}}),
                     0x9A6A4E, scenic(0x5E4438, 0.9));
         }
         for (const double x : {-178.0, 186.0}) reed(c, {p.x + x, p.y + 20}, 56, 3);
     }},
    {{656, 342},
     0x4A4450,
     [](Canvas& c, Point p) { // the mine
         for (const auto& [x, w] : {std::pair{-140.0, 130.0}, {140.0, 150.0}, {0.0, 190.0}})
             rock(c, {p.x + x, p.y - 54}, w, 0x8A7E84);
         // The two legs of the winding frame, mirrored by the sign of side: 8 from the middle at
         // the top, 36 at the bottom. The wheel is drawn afterwards at the height of their upper
         // ends, so the two heights of 196 belong together.
         for (const double side : {-1.0, 1.0})
             c.line(polygon({{p.x + side * 8, p.y - 196}, {p.x + side * 36, p.y - 70}}), 0x4A3E42, 9);
         wheel(c, {p.x, p.y - 196}, 24, 0x9A8078, 1);
         cart(c, {p.x - 166, p.y + 8}, 54);
         cart(c, {p.x + 168, p.y + 8}, 54);
     }},
    {{848, 534},
     0x8E86B4,
     [](Canvas& c, Point p) { // the archive
         castle(c, {p.x, p.y - 62}, 230, 0x8A82B0, 0x4E4A80, 0.9);
         books(c, {p.x - 160, p.y + 8}, 52, 6, 4);
         books(c, {p.x + 162, p.y + 8}, 52, 5, 9);
     }},
    {{572, 510},
     0x7E94A4,
     [](Canvas& c, Point p) { // the marsh
         for (const double x : {-142.0, 142.0, -20.0})
             c.solid(oval({p.x + x - 44, p.y - 74, 88, 24}), Paint::down({0, p.y - 74, 0, 24}, 0xE0E4FC, 0x7A84C0),
                     scenic(0x3E4E6A, 0.9));
         // Outer reeds stand lower and so nearer: at 78 from the middle the foot is about 32 above
         // the sign's foot, at 166 almost level with it. Adding 300 keeps the seed positive, since
         // a negative double has no defined value as an unsigned number.
         for (const double x : {-162.0, -120.0, -78.0, 84.0, 124.0, 166.0})
             reed(c, {p.x + x, p.y - 60 + std::abs(x) * 0.36}, 62, static_cast<std::uint64_t>(x + 300), 0x6A7E92);
         moon(c, {p.x + 10, p.y - 130}, 20);
     }},
    {{284, 478},
     0xD0ECF6,
     [](Canvas& c, Point p) { // the hall of ice
         // Eleven columns like organ pipes, 150 high in the middle and 75 at the ends. Their feet
         // are 56 above the sign's foot, so even the outermost reach 131 and just look over the
         // sign, which is 128 high.
         for (int k = -5; k <= 5; ++k) {
             const double h = 150 - std::abs(k) * 15;
             c.solid(box({p.x + k * 19 - 8, p.y - 56 - h, 16, h}, 7),
                     Paint::linear({p.x + k * 19 - 8, 0}, {p.x + k * 19 + 8, 0}, {{0, 0xFFFFFF}, {1, 0x5A9CC0}}),
                     scenic(0x3E7296, 0.9));
         }
         for (const double x : {-160.0, 160.0}) crystal(c, {p.x + x, p.y + 6}, 84, 0x8AD0EC);
     }},
    {{276, 330},
     0xFFDC94,
     [](Canvas& c, Point p) { // the sinking tower
         // Three storeys, 104, 82 and 60 wide, each shifted 7 to the right of the one below so
         // that the tower leans. Each is 50 high but they rise by 48, and the overlap of 2 leaves
         // no gap.
         for (int i = 0; i < 3; ++i) {
             const double w = 104 - i * 22.0, y = p.y - 50 - i * 48.0, x = p.x + i * 7.0;
             c.solid(box({x - w / 2, y - 48, w, 50}),
                     Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, 0xFFF0C8}, {1, 0xC0905E}}),
                     scenic(0x8E6444, 0.9));
             window(c, {x - 8, y - 36, 16, 26});
         }
         // Placed by hand on the top storey, whose upper edge is at 194 above the foot while the
         // roof reaches down to 192. Other storey sizes or counts need a new place for it.
         c.solid(bell({p.x - 12, p.y - 228, 58, 36}), 0x5AA8A0, scenic(0x3E7A78, 0.9));
         for (const double x : {-150.0, 152.0}) rock(c, {p.x + x, p.y + 4}, 54, 0xE0B474);
     }},
    {{564, 354},
     0xB4B0C8,
     [](Canvas& c, Point p) { // the silent capital
         castle(c, {p.x, p.y - 56}, 250, 0xC0C2D4, 0x6A5A94, 0.9);
         for (const double x : {-160.0, 160.0}) lamp(c, {p.x + x, p.y + 8}, 92);
     }},
    {{844, 302},
     0xF0D8A4,
     [](Canvas& c, Point p) { // the seat of the great bell
         c.glow({p.x, p.y - 130}, 130, Color(0xFFE9A0, 0.9));
         // The rings of sound fade outwards: the opacity falls from about 0.59 at 60 to 0.37 at 84
         // and 0.15 at 108.
         for (const double r : {60.0, 84.0, 108.0})
             c.line(circle({p.x, p.y - 130}, r), Color(0xFFF6D0, 1.15 - r / 108), 3.5);
         handBell(c, {p.x - 44, p.y - 192, 88, 112}, 0xE8B048);
         for (const Point s : {Point{-130, -120}, {-96, -176}, {104, -172}, {134, -110}, {-160, -40}, {162, -34}})
             splinter(c, {p.x + s.x, p.y + s.y}, 24, s.x);
     }},
};

// What sets one page apart from another. It is filled by position, so the order of the fields
// counts.
struct Page {
    // Both ends are included. A first of 0 also makes drawPage paint the sea and the deep forest,
    // and first seeds the woods.
    int first, last; // of the spots
    Color sky, air, field, fieldLow;
    std::vector<Knot> road;
};

void compass(Canvas& c, Point p, double r) {
    c.solid(circle(p, r), Color(0xF6E6C0, 0.92), scenic(0x6A4A2C, 0.9));
    c.solid(star(p, r * 0.9, 4, 0.3), 0xD0604A, scenic(0x7A3428, 0.8));
    c.solid(star(p, r * 0.55, 4, 0.3).turned(pi / 4, p), 0xF0C060, scenic(0x7A5428, 0.8));
    handBell(c, {p.x - r * 0.2, p.y - r * 0.24, r * 0.4, r * 0.5}, 0xF6D070, 1.6);
}

// Tries 60 places from y = 204 down to 617, far to near, so nearer groups cover farther ones and
// trees grow from about 28 to 53. The road is not looked at here; drawPage paints it over the
// woods afterwards.
void woods(Canvas& c, const Page& page) { // small ones between the lands
    Dice dice(static_cast<std::uint64_t>(page.first + 2));
    const Color tone = page.field.dim(0.24).mixed(0x3E8A5A, 0.35);
    for (int i = 0; i < 60; ++i) {
        const Point p{dice.roll(0, 1136), 204 + i * 7.0};
        const double h = 28 + (p.y - 200) * 0.06;
        bool open = true;
        // Keeps an ellipse clear round each land of the page, centred 40 above the sign's foot and
        // reaching 96 up and down and 2.1 times as far, about 202, to the sides.
        for (int k = page.first; k <= page.last; ++k)
            open = open && std::hypot((p.x - spots[k].at.x) / 2.1, p.y - spots[k].at.y + 40) > 96;
        for (int k = 0; k < 3; ++k) {
            // Rolled before the test, so a group that is left out uses up as many rolls as one
            // that is drawn. Moving a land thus leaves the woods elsewhere as they were.
            const bool needles = dice.roll() > 0.4;
            if (!open) continue;
            if (needles)
                fir(c, {p.x + k * h * 0.5, p.y + (k % 2) * 5.0}, h * 1.2, tone, 0.6);
            else
                roundTree(c, {p.x + k * h * 0.6, p.y}, h, tone.lit(0.15), 0.6);
        }
    }
}

// The depths of the echoing forest, which reach round the cove. The tutorial zooms in on them.
void deepForest(Canvas& c) {
    constexpr Point HEART{565, 204};
    constexpr double HALF_WIDTH = 420, HEIGHT = 124;
    constexpr int ROWS = 6;
    // Height of the hill above its foot at x: a squared cosine, 124 in the middle, 62 at 210 to
    // the side and 0 at 420, where it runs out flat. It serves both the outline and the feet of
    // the trees, which keeps them on the hill.
    const auto crest = [&](double x) { return HEIGHT * std::pow(std::cos((x - HEART.x) / HALF_WIDTH * pi / 2), 2); };
    std::vector<Knot> hill{{HEART.x - HALF_WIDTH, HEART.y, true}};
    // Stops short of the right end, because x would land exactly on it and the knot added below
    // would be there twice.
    for (double x = HEART.x - HALF_WIDTH + 60; x < HEART.x + HALF_WIDTH; x += 60)
        hill.push_back({x, HEART.y - crest(x)});
    hill.push_back({HEART.x + HALF_WIDTH, HEART.y, true});
    c.cast(blob(hill), Color(0x2A2448, 0.55), {0, -34}, 40);
    c.line(thread({hill.front(), hill.back()}), Color(0xFFFFFF, 0.85), 7);
    c.fill(blob(hill), 0x1E4440);
    Dice dice(5);
    // From the far row to the near one, so that nearer firs cover farther ones. The first row
    // follows the crest, the last stands along the foot, and those between are spread evenly by
    // near, which also makes the green lighter.
    for (int row = 0; row < ROWS; ++row) {
        const double near = row / (ROWS - 1.0);
        const Color tone = Color(0x1A5450).mixed(0x2E8A50, near);
        for (double x = HEART.x - HALF_WIDTH + 50; x < HEART.x + HALF_WIDTH - 50; x += dice.roll(17, 28)) {
            const Point foot{x, HEART.y - 3 - crest(x) * (1 - near) + dice.roll(-3, 2)};
            // Only the two nearest rows leave the gap, 30 to either side of the middle, so the
            // trees behind still close it off. The glow drawn last shines from there.
            if (row >= ROWS - 2 && std::abs(x - HEART.x) < 30) continue; // the way in
            fir(c, foot, dice.roll(36, 50), tone.dim(dice.roll(0, 0.2)), 0.9);
        }
    }
    c.glow({HEART.x, HEART.y - 30}, 54, Color(0xB488F0, 0.6));
}

// The painter's order of a whole page; most steps rely on covering what the earlier ones left.
// Shapes of land run on to y = 660, below the page, so that no lower edge shows.
void drawPage(Canvas& c, const Page& page) {
    sky(c, {0, 0, 1136, 300}, page.sky, page.air, 0xFFF6DC);
    for (int i = 0; i < 5; ++i)
        cloud(c, {i * 250.0 - 60, 56.0 + (i * 37 % 50), 170, 50}, 0xFFFFFF, static_cast<std::uint64_t>(i + 3));
    const Ridge far(160, 50, 5, 1136, 2);
    Shape land = Ridge(196, 34, 9, 1136, 2).above(660);
    if (page.first == 0) { // the sea lies behind the cove
        c.fill(box({0, 150, 1136, 130}), Paint::linear({0, 150}, {0, 262}, {{0, 0x9ADCE4}, {1, 0x3E9CC0}}));
        for (int i = 0; i < 24; ++i) {
            // Remainders scatter the waves without dice: i = 11 gives 583 % 560 = 23, so x = 273,
            // and 341 % 76 = 37, so y = 195.
            const double x = 250 + i * 53 % 560, y = 158 + i * 31 % 76;
            c.line(thread({{x, y}, {x + 10, y - 3}, {x + 20, y}}), Color(0xFFFFFF, 0.7), 2);
        }
        // Before the land, whose higher shores on the left and right then cover the ends of the
        // hill, while in the middle water stays visible between the two.
        deepForest(c);
        // The outline goes 20 or more beyond the page at the left, right and bottom, so the white
        // line round it shows only along the coast.
        land = blob({{-20, 186, true},
                     {130, 170},
                     {250, 184},
                     {330, 232},
                     {440, 262},
                     {620, 258},
                     {716, 228},
                     {790, 182},
                     {930, 164},
                     {1160, 178, true},
                     {1160, 660, true},
                     {-20, 660, true}});
        c.line(land, Color(0xFFFFFF, 0.85), 9);
    } else {
        c.fill(far.above(660), page.field.mixed(page.air, 0.6));
    }
    c.fill(land, Paint::linear({0, 180}, {0, 640},
                               {{0, page.field.mixed(page.air, 0.25)}, {0.3, page.field}, {1, page.fieldLow}}));
    c.shade(land, Color(0xFFFFFF, 0.5), {0, 5}, 6);
    std::vector<const Spot*> order;
    for (int i = page.first; i <= page.last; ++i) order.push_back(&spots[i]);
    // Lower on the page means nearer, so the things of nearer lands are painted later and over the
    // others. The first page goes cove, foundry town, forest, lilies. Pointers are sorted because
    // the table is constant and its order is the numbering.
    std::sort(order.begin(), order.end(), [](const Spot* a, const Spot* b) { return a->at.y < b->at.y; });
    // Patches may be wider than the ground they lie on. The one of the cove, 150 high round y =
    // 276, would otherwise spill over the shore into the sea.
    c.within(land, [&] {
        for (const Spot* spot : order)
            patch(c, {spot->at.x, spot->at.y - 26}, 430, 150, spot->ground, static_cast<std::uint64_t>(spot->at.x));
    });
    woods(c, page);
    road(c, page.road);
    for (const Spot* spot : order) spot->things(c, spot->at);
    compass(c, {1092, 504}, 36); // where the narrowest screen cuts it off whole
    const Shape frame = box({0, 0, 1136, 640});
    c.shade(frame, Color(0x2A1830, 0.4), {0, 0}, 90);
}

// Turns the data of a page into a drawing. The lambda owns its copy, road included, so it can be
// called long after maps() has returned. As the return type is deduced, the definition has to come
// before its use in maps().
auto page(Page page) {
    return [page = std::move(page)](Canvas& c) { drawPage(c, page); };
}

// The four unions' forts, and the bell they all want to ring.
void battlefield(Canvas& c, bool open) {
    const Rect r = whole(c);
    c.fill(box(r), Paint::down(r, 0x8ED0E8, 0x4E9EC4));
    // Seven waves to a row: i = 6 starts at 366, and i = 7 at 427 - 412 = 15, so every row begins
    // 15 farther right than the last. Each wave also lies 13 lower than the one before, which
    // makes the rows slant.
    for (int i = 0; i < 22; ++i)
        c.line(thread({{i * 61.0 - std::floor(i / 7.0) * 412, 14.0 + i * 13},
                       {i * 61.0 - std::floor(i / 7.0) * 412 + 16, 10.0 + i * 13},
                       {i * 61.0 - std::floor(i / 7.0) * 412 + 32, 14.0 + i * 13}}),
               Color(0xFFFFFF, 0.5), 2);
    shore(c, blob({{8, 170}, {40, 60}, {170, 22}, {300, 26}, {392, 90}, {404, 180}, {360, 270}, {220, 296}, {70, 280}}),
          0xFFE6B4);
    // The meadow lies within the sand drawn before it and leaves a rim of beach all round.
    shore(c,
          blob({{28, 168}, {58, 74}, {174, 40}, {292, 42}, {374, 98}, {384, 178}, {342, 254}, {218, 276}, {84, 262}}),
          0x8CC870);
    const Point forts[] = {{112, 236}, {84, 128}, {304, 112}, {338, 216}}, centre{206, 172};
    // The middle knot is 12 to the right of halfway, which gives each road a slight bend.
    for (const Point& fort : forts)
        road(c, {{fort.x, fort.y}, {(fort.x + centre.x) / 2 + 12, (fort.y + centre.y) / 2}, {centre.x, centre.y}});
    Dice dice(9);
    for (int i = 0; i < 16; ++i) {
        const double a = i * 2 * pi / 16;
        roundTree(c, {206 + std::cos(a) * 160 + dice.roll(-8, 8), 168 + std::sin(a) * 104}, dice.roll(26, 40), 0x5EA858,
                  0.8);
    }
    constexpr Color roofs[] = {0xF0E0D0, 0x5AB4E8, 0xF08080, 0x7CD0A0};
    // From far to near by the y of the forts, 112, 128, 216 and 236, so that nearer castles cover
    // farther ones. The list is kept by hand and must follow if a fort moves; the index also picks
    // the roof, so a union keeps its colour.
    for (const int i : {2, 1, 3, 0}) castle(c, forts[i], 84, 0xF2E6D0, roofs[i], 0.8);
    c.glow(centre, 60, Color(0xFFF0A8, open ? 0.9 : 0.3));
    stoneBell(c, {centre.x, centre.y + 26}, 84, 0xE0D8C8);
    if (!open) {
        // Turns the finished day picture into night. Squaring the grey pushes middle tones down:
        // 0.5 goes only a quarter of the way from dark blue to pale blue. The last step brings
        // back 12 percent of the day's colour, so the roofs can still be told apart.
        c.recolor([](const Color& day) {
            const double grey = day.red * 0.35 + day.green * 0.45 + day.blue * 0.2;
            return Color(0x10163A).mixed(0x8C9CDC, grey * grey).mixed(day, 0.12);
        });
        // After the recolouring, which would otherwise dim the moon and stars too. The shading and
        // the frame further down come later for the same reason and look alike in both states.
        moon(c, {60, 48}, 20);
        stars(c, {0, 0, 412, 90}, 30, 4);
    }
    c.shade(box(r), Color(0x1A1030, 0.5), {0, 0}, 40);
    c.line(box(inset(r, 1.5)), colors::ink, 3);
}

} // namespace

// The three pages share out the table of spots without gap or overlap. Each road passes its lands
// in the order of the table, with knots between them for the bends; the roads of the second and
// third page start at x = 1140, just past the right edge, so that they seem to come in from
// outside.
Drawings maps() {
    return {
        {"bgQuest_001", page({0,
                              3,
                              0x5AAEE0,
                              0xB8E4EC,
                              0x9AD07A,
                              0x5EA264,
                              {{676, 510},
                               {460, 500},
                               {250, 440},
                               {420, 360},
                               {640, 420},
                               {828, 390},
                               {720, 316},
                               {524, 290},
                               {380, 230}}})},
        // The tutorial's closing words stand on it in white, so it is evening here.
        {"bgQuest_002", page({4,
                              6,
                              0x5A68B0,
                              0xF4B088,
                              0x2E6258,
                              0x2A5250,
                              {{1140, 560}, {848, 510}, {600, 540}, {348, 470}, {540, 424}, {666, 340}, {800, 240}}})},
        {"bgQuest_003",
         page({7,
               12,
               0x3E4A8A,
               0xB494C0,
               0x9CA6B0,
               0x56688A,
               {{1140, 600}, {848, 516}, {572, 500}, {284, 470}, {120, 420}, {276, 322}, {564, 340}, {844, 290}}})},
        {"uniontop_bg", [](Canvas& c) { battlefield(c, true); }},
        {"uniontop_bg_no_open", [](Canvas& c) { battlefield(c, false); }},
    };
}

} // namespace sample
