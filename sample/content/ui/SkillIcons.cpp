/*
 * Paints the square tiles of the force skills, each a motif on a ground coloured by its element.
 * The motifs are small functions in a table ordered by skill id, built from the shared helpers for
 * notes, bells, waves, arrows and the like. skillPicture() finds the entry and hands its element
 * and motif to skillTile(), which lays the ground, clips, shrinks and shades the motif and draws
 * the rims last. commonSkills() sends plain icons down the same path. Shapes are painted back to
 * front, so the order of calls inside a motif decides what hides what.
 */
#include "sample/content/ui/SkillIcons.h"

#include "sample/content/draw/Scenery.h"
#include "sample/content/figures/Portrait.h"
#include "sample/content/ui/Drawings.h"

#include <array>
#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;
constexpr Finish edge{.outline = 2.8, .soft = 10, .shadow = 0.42, .light = 0.5};
constexpr Finish thin{.outline = 2.2, .soft = 5, .shadow = 0.35, .light = 0.4};
constexpr Color gold = 0xF0BE54, bronze = 0x6E5A78, bark = 0x8A5C38;

// The point p lies inside the head of the note, and the stem rises a full size above it. With size
// 26 the stem is 0.14 * 26, about 3.6, wide and ends 26 above p.
void note(Canvas& c, Point p, double size, const Color& tone = colors::white) {
    const Shape shape = oval({p.x - size * 0.34, p.y - size * 0.24, size * 0.62, size * 0.46}).turned(-0.35, p) +
                        polygon({{p.x + size * 0.16, p.y - size},
                                 {p.x + size * 0.3, p.y - size},
                                 {p.x + size * 0.3, p.y},
                                 {p.x + size * 0.16, p.y}}) +
                        polygon({{p.x + size * 0.16, p.y - size},
                                 {p.x + size * 0.66, p.y - size * 0.6},
                                 {p.x + size * 0.58, p.y - size * 0.36},
                                 {p.x + size * 0.22, p.y - size * 0.64}});
    // Ink goes first so that the fill hides whatever part of the line falls inside head, stem and
    // flag, leaving a rim around the whole note.
    c.line(shape, colors::ink, 4.5);
    c.fill(shape, tone);
}

void impact(Canvas& c, Point p, double radius) {
    // Star and gradient share one radius, so the orange is reached just at the tips.
    c.solid(star(p, radius, 9, 0.55), Paint::radial(p, radius, {{0, 0xFFFFF0}, {0.5, 0xFFE26A}, {1, 0xF28A2E}}), thin);
}

// The arrow is laid out along the local x axis with its tip at the origin, then turned and moved
// to tip. As y grows downwards, -pi / 4 points to the upper right: tip {104, 18} and length 98 put
// the end of the shaft near {34.7, 87.3}. Below a length of 38 the feathers would run into the
// head.
void arrowAt(Canvas& c, Point tip, double angle, double length, const Color& fletching) {
    const double co = std::cos(angle), si = std::sin(angle);
    c.placed({co, si, -si, co, tip.x, tip.y}, [&] {
        rod(c, thread({{-length, 0}, {-10, 0}}), 0xD9A86A, 4);
        // The sign mirrors one feather across the shaft.
        for (const double side : {-1.0, 1.0})
            c.solid(
                polygon({{-length + 2, 0}, {-length - 12, side * 11}, {-length + 10, side * 11}, {-length + 24, 0}}),
                fletching, thin);
        // Painted last, since the shaft runs on to -10 and its end has to vanish under the head.
        c.solid(polygon({{0, 0}, {-20, -10}, {-14, 0}, {-20, 10}}), 0xE6EEF4, thin);
    });
}

// The turning point is the head, not the grip. At angle 0 the handle hangs straight down, and a
// positive angle swings it to the left. The size is part of the matrix, so the whole tool grows
// with it.
void hammer(Canvas& c, Point head, double angle, double size, const Color& tone) {
    const double co = std::cos(angle) * size, si = std::sin(angle) * size;
    c.placed({co, si, -si, co, head.x, head.y}, [&] {
        // The handle starts at 6 while the head reaches down to 12, so the head must follow to
        // hide the joint.
        c.solid(box({-4, 6, 8, 52}, 3), bark, thin);
        c.solid(box({-24, -14, 48, 26}, 7), Paint::down({0, -14, 0, 26}, tone.lit(0.4), tone.dim(0.2)), edge);
    });
}

// Crests lie at y and troughs a little over half of height below. The shape runs from -10 to 130
// and down to 140, so that on a 120 tile its sides and foot are cut off by the clip: -10 becomes
// 0.9 * -10 + 6 = -3, outside the edge at 4.
void wave(Canvas& c, double y, double height, const Color& tone) {
    const Shape shape = blob({{-10, y + height * 0.5},
                              {16, y},
                              {40, y + height * 0.55},
                              {66, y + height * 0.05},
                              {92, y + height * 0.55},
                              {130, y},
                              {130, 140, true},
                              {-10, 140, true}});
    c.solid(shape, Paint::down({0, y, 0, 50}, tone.lit(0.35), tone.dim(0.15)), edge);
}

// Pipes share a width of 84 from x 18 on and are tallest in the middle. A count of 0 leaves only
// the wooden base.
void pipes(Canvas& c, double y, int count) {
    for (int i = 0; i < count; ++i) {
        // The share is 1 for the middle pipe and falls by 1 / count with each step outwards. With
        // count 5 and y 14 it is 0.6, 0.8, 1, 0.8, 0.6, so the tops lie at 34.8, 24.4, 14, 24.4,
        // 34.8. Dividing by 2.0 keeps the halves, so an even count is symmetrical too.
        const double share = 1 - std::abs(i - (count - 1) / 2.0) / count, width = 84.0 / count, x = 18 + i * width,
                     top = y + (1 - share) * 52;
        c.solid(box({x, top, width - 1, 100 - top}, 4),
                Paint::linear({x, 0}, {x + width, 0}, {{0, 0xFFF0B8}, {0.5, 0xE0B050}, {1, 0x8E6228}}), thin);
        // The mouths sit at a fixed height of 76, so the tops have to stay above that; the outer
        // ones lie less than 26 below y.
        c.fill(oval({x + width * 0.22, 76, width * 0.5, 8}), colors::ink);
    }
    // The pipes end at 100 and the base covers 92 to 108, hiding their feet.
    c.solid(box({12, 92, 96, 16}, 5), bark, edge);
}

// Puffs that grow on their way from the mouth at the upper left.
void breath(Canvas& c, const Color& light, const Color& deep) { // a gust that widens and curls
    // The narrow end lies at the left edge, between y 58 and 66, and the right side bulges three
    // times, once for each curl below.
    const Shape gust = blob({{4, 58, true},
                             {38, 40},
                             {74, 14},
                             {104, 20},
                             {112, 40},
                             {104, 52},
                             {117, 66},
                             {108, 82},
                             {112, 98},
                             {92, 108},
                             {62, 94},
                             {34, 72},
                             {4, 66, true}});
    c.solid(gust, Paint::linear({4, 62}, {112, 62}, {{0, colors::white}, {0.3, light}, {1, deep}}), edge);
    for (const auto& [x, y, r] : {std::array{88.0, 38.0, 12.0}, {94.0, 70.0, 10.0}, {78.0, 90.0, 8.0}}) {
        // Each curl starts 4 r to the left, with its height drawn in towards the axis at y 62. For
        // {88, 38, 12} that is {40, 51.2}, so the lines seem to fan out from the mouth.
        const Shape curl = thread({{x - r * 4, 62 + (y - 62) * 0.45},
                                   {x - r, y - r * 0.9},
                                   {x + r * 0.8, y - r * 0.5},
                                   {x + r * 0.5, y + r * 0.7},
                                   {x - r * 0.4, y + r * 0.4},
                                   {x - r * 0.1, y - r * 0.1}});
        // The wider dark line under the white one leaves a rim of 1.3 on either side.
        c.line(curl, deep.dim(0.35).faded(0.55), 6);
        c.line(curl, Color(0xFFFFFF, 0.9), 3.4);
    }
}

void cloudlet(Canvas& c, Point p, double size, const Color& tone) {
    // The point is roughly the middle and size is half the width: 46 around {60, 30} spans x 14 to
    // 106 and y 2.4 to 55.3.
    cloud(c, {p.x - size, p.y - size * 0.6, size * 2, size * 1.15}, tone, 4, 2.6);
}

// One of those who fight, with its face in that place.
void beast(Canvas& c, int unit, const Rect& face) {
    // The figure is built only for a matching id. When no unit has the id, nothing is painted and
    // the rest of the motif still stands.
    for (const figures::Unit& it : figures::units())
        if (it.id == unit) figures::portrait(c, it.build(), face);
}

// Drawn in its own units around the knuckles, then scaled by size and moved to p.
void fist(Canvas& c, Point p, double size, const Color& tone) {
    c.placed({size, 0, 0, size, p.x, p.y}, [&] {
        c.solid(box({-26, -6, 50, 36}, 12), Paint::down({0, -6, 0, 36}, tone.lit(0.3), tone.dim(0.3)), edge);
        // A step of 14.5 under a width of 15 lets neighbouring fingers overlap by 0.5, so no gap
        // shows the palm between them.
        for (int i = 0; i < 4; ++i)
            c.solid(box({-30 + i * 14.5, -24, 15, 32}, 7), Paint::down({0, -24, 0, 32}, tone.lit(0.4), tone.dim(0.1)),
                    thin);
        // The thumb comes last, as it lies across the lower ends of the first fingers.
        c.solid(box({-30, 4, 32, 15}, 7), tone.lit(0.15), thin);
    });
}

void flakes(Canvas& c, Point p, double radius) {
    // All the ink goes down before any of the light. In a single loop the ink of a later arm would
    // cross the light of the earlier ones at the centre.
    for (int i = 0; i < 6; ++i) {
        const double a = i * pi / 3;
        // Polar coordinates around p. A turn of 0.35 either way sets the side twigs, which for
        // radius 50 run from 27.5 to 42.5 out.
        const auto at = [&](double r, double turn) {
            return Point{p.x + std::cos(a + turn) * r, p.y + std::sin(a + turn) * r};
        };
        const Shape arm = polygon({p, at(radius, 0)}) + polygon({at(radius * 0.55, 0), at(radius * 0.85, 0.35)}) +
                          polygon({at(radius * 0.55, 0), at(radius * 0.85, -0.35)});
        c.line(arm, colors::ink, 8);
    }
    // The same arms again at half the line width, which leaves 2 of ink on each side. The outline
    // fits only while both loops use the same points.
    for (int i = 0; i < 6; ++i) {
        const double a = i * pi / 3;
        const auto at = [&](double r, double turn) {
            return Point{p.x + std::cos(a + turn) * r, p.y + std::sin(a + turn) * r};
        };
        c.line(polygon({p, at(radius, 0)}) + polygon({at(radius * 0.55, 0), at(radius * 0.85, 0.35)}) +
                   polygon({at(radius * 0.55, 0), at(radius * 0.85, -0.35)}),
               0xF2FCFF, 4);
    }
}

void bellAt(Canvas& c, const Rect& r, const Color& tone = gold) {
    handBell(c, r, tone, 2.8);
}

void antler(Canvas& c, bool right) {
    const Shape horn = thread({{54, 112}, {40, 92}, {26, 70}, {20, 44}, {26, 14}}) +
                       thread({{22, 56}, {6, 40}, {6, 20}}) + thread({{30, 76}, {46, 58}, {44, 34}});
    // Mirroring about x 60, the middle of the 120 field, takes the tip from 26 to 94.
    const Shape shape = right ? horn.mirrored(60) : horn;
    rod(c, shape, 0xFFF0D0, 9);
    // Shifted after the mirroring, so the light falls from the upper left on both antlers.
    c.line(shape.moved(-1, -1.5), 0xFFFFFF, 2.5);
}

// The motif is a plain function pointer, so the lambdas in the table can't capture anything; they
// use the constants and helpers above instead.
struct Skill {
    int element;
    void (*motif)(Canvas&);
};

// The place in the table is the skill's id less one, so entries may not be reordered or dropped
// from the middle. An entry too many fails to compile, but one too few compiles and leaves the
// last motif null.
const Skill skills[skillCount] = {
    {1,
     [](Canvas& c) { // one stroke of the red bell
         bellAt(c, {30, 14, 62, 84}, 0xE0603A);
         impact(c, {36, 82}, 26);
     }},
    {3,
     [](Canvas& c) { // the bell on the water
         bellAt(c, {36, 10, 48, 60});
         // The ripples widen and fade together: radii 24, 38 and 52 give an opacity of about 0.83,
         // 0.68 and 0.52.
         for (const double r : {24.0, 38.0, 52.0})
             c.line(oval({60 - r, 86 - r * 0.32, r * 2, r * 0.64}), Color(0xF2FCFF, 1.1 - r / 90), 4);
     }},
    {2,
     [](Canvas& c) { // the arrow with the small bell
         arrowAt(c, {104, 18}, -pi / 4, 98, 0x8ED05A);
         bellAt(c, {52, 56, 32, 40});
     }},
    {1,
     [](Canvas& c) { // molten rain
         cloudlet(c, {60, 30}, 46, 0x6A4A4E);
         // Each gradient starts from its own drop's height, so all five are shaded alike wherever
         // they fall. The upper ones begin at y 48, over the lower edge of the cloud.
         for (const Point p : {Point{22, 54}, {52, 66}, {82, 54}, {38, 84}, {70, 88}})
             c.solid(drop({p.x - 9, p.y - 6, 18, 28}), Paint::down({0, p.y, 0, 24}, 0xFFF0A0, 0xFF7A2E), thin);
     }},
    {3,
     [](Canvas& c) { // the choir of the rising tide
         note(c, {34, 40}, 26);
         note(c, {76, 34}, 30);
         // The farther wave comes first: wave() fills down to 140, so in the other order it would
         // bury the nearer one.
         wave(c, 48, 20, 0x5CB4E0);
         wave(c, 74, 20, 0x2E78C0);
     }},
    {2,
     [](Canvas& c) { // thorns that echo
         for (const double r : {22.0, 42.0}) {
             rod(c, circle({60, 60}, r), 0x6FAE4F, 7);
             for (int i = 0; i < 8; ++i) {
                 // The radius is added as an angle in radians, which sets the two rings against
                 // each other. Modulo the step of pi / 4, 22 leaves about 0.01 and 42 about 0.37,
                 // nearly half a step, so the outer thorns stand between the inner ones.
                 const double a = i * pi / 4 + r;
                 c.solid(polygon({{60 + std::cos(a - 0.16) * r, 60 + std::sin(a - 0.16) * r},
                                  {60 + std::cos(a) * (r + 14), 60 + std::sin(a) * (r + 14)},
                                  {60 + std::cos(a + 0.16) * r, 60 + std::sin(a + 0.16) * r}}),
                         0xD8F0A0, thin);
             }
         }
     }},
    {4,
     [](Canvas& c) { // the charge of the belled antlers
         antler(c, false);
         antler(c, true);
         // The bells are 24 wide and placed by their left edge, in pairs around x 60: -4 has its
         // middle at 8, and 100 at 112.
         for (const Point p : {Point{-4, 22}, {34, 36}, {62, 36}, {100, 22}}) bellAt(c, {p.x, p.y, 24, 30});
         impact(c, {60, 98}, 18);
     }},
    {4,
     [](Canvas& c) { // the morning bell
         burst(c, {60, 84}, 80, 16, Color(0xFFFFE0, 0.95));
         c.solid(circle({60, 84}, 34), Paint::radial({60, 84}, 34, {{0, 0xFFFFE8}, {1, 0xFFB43A}}), edge);
         bellAt(c, {38, 16, 44, 56});
         // The ground has to follow the sun, which reaches down to 118; from 92 on it is hidden
         // and seems to be still rising.
         c.solid(box({0, 92, 120, 30}), 0x7AB85A, edge);
     }},
    {5,
     [](Canvas& c) { // the evening bell
         c.solid(crescent({84, 36}, 22), 0xFFEFB0, thin);
         bellAt(c, {22, 30, 56, 72}, 0x8E6CC0);
         // Both arcs are centred on the middle of the bell, {50, 66}, and open 0.4 either way
         // around its right side.
         for (const double r : {40.0, 50.0}) c.line(arc({50, 66}, r, -0.4, 0.4), Color(0xFFFFFF, 0.8), 3.5);
     }},
    {2,
     [](Canvas& c) { // the lullaby of the wood
         c.solid(leaf({28, 22, 62, 84}).turned(0.5, {60, 64}),
                 Paint::linear({30, 0}, {90, 0}, {{0, 0xB8E87A}, {1, 0x5A9A48}}), edge);
         c.line(thread({{78, 34}, {42, 100}}), 0xEFFBC0, 3.5);
         note(c, {34, 52}, 28);
         note(c, {84, 92}, 24);
     }},
    {3,
     [](Canvas& c) { // rings of steam
         // Steam is painted before the bowl, because its lines start at y 70, behind the rim that
         // begins at 64.
         for (const double x : {38.0, 60.0, 82.0}) {
             const Shape steam = thread({{x, 70}, {x - 9, 54}, {x + 8, 38}, {x, 18}});
             rod(c, steam, 0xFFFFFF, 7);
         }
         c.solid(blob({{14, 72, true}, {106, 72, true}, {94, 104}, {26, 104}}),
                 Paint::down({0, 72, 0, 32}, 0x9A7A5A, 0x5E4638), edge);
         c.solid(oval({18, 64, 84, 18}), 0x8CE0F0, thin);
     }},
    {4,
     [](Canvas& c) { // the bell that rings once more
         // The wings are laid down first so that the bell covers their roots, which reach x 50
         // while the bell begins at 38.
         for (const bool right : {false, true}) {
             const Shape wing = blob({{50, 60, true}, {20, 30}, {4, 34}, {10, 50}, {12, 62}, {24, 72}, {44, 76}});
             c.solid(right ? wing.mirrored(60) : wing, 0xFFFFFF, edge);
         }
         bellAt(c, {38, 24, 44, 60});
         c.solid(heart({46, 84, 28, 25}), 0xF06A7A, thin);
     }},
    {1,
     [](Canvas& c) { // the kindling drum
         // The flames reach down to 88 and the drum starts at 54, so drum and skin come later and
         // the fire seems to rise behind them.
         draw(c, icons::fire, {18, 4, 84, 84});
         c.solid(box({20, 66, 80, 38}, 6), Paint::linear({20, 0}, {100, 0}, {{0, 0xE8684A}, {1, 0x9A3A2E}}), edge);
         c.solid(oval({18, 54, 84, 26}), 0xFFF0D0, edge);
         c.line(thread({{24, 74, true}, {42, 100, true}, {60, 76, true}, {78, 100, true}, {96, 74, true}}), 0xFFE08A,
                3.5);
     }},
    {2,
     [](Canvas& c) { // the old tree folds its arms
         c.solid(blob({{12, 50}, {24, 18}, {60, 8}, {96, 18}, {108, 50}, {60, 60}}),
                 Paint::down({0, 8, 0, 50}, 0x9AD060, 0x4E8E42), edge);
         c.solid(blob({{40, 50, true}, {80, 50, true}, {84, 108, true}, {36, 108, true}}), bark, edge);
         const Shape arms = thread({{26, 62}, {48, 82}, {86, 72}}) + thread({{94, 62}, {72, 82}, {34, 72}});
         rod(c, arms, bark.lit(0.25), 11);
         // The eyes come after crown, trunk and arms; at y 60 they lie on the trunk, above the
         // point where the arms cross.
         for (const double x : {52.0, 68.0}) c.fill(circle({x, 60}, 3.5), colors::ink);
     }},
    {4,
     [](Canvas& c) { // the little bell with the wind behind it
         for (const double y : {34.0, 60.0, 86.0}) {
             const Shape wind = thread({{6, y}, {40, y - 5}, {66, y + 4}, {74, y - 8}, {62, y - 12}});
             c.line(wind, colors::ink.faded(0.8), 9);
             c.line(wind, 0xE6F8FF, 5);
         }
         bellAt(c, {60, 34, 44, 56});
     }},
    {5,
     [](Canvas& c) { // the clear ear
         c.solid(blob({{36, 40}, {58, 12}, {88, 28}, {90, 58}, {72, 78}, {66, 102}, {48, 106}, {42, 84}}), 0xF6D3AE,
                 edge);
         c.line(thread({{50, 44}, {62, 28}, {76, 40}, {72, 58}, {58, 64}, {58, 80}}), Color(0xA86A4A), 4);
         sparkle(c, {30, 34}, 17);
         for (const double r : {14.0, 24.0}) c.line(arc({34, 66}, r, pi * 0.7, pi * 1.3), 0xFFFFFF, 3.5);
     }},
    {4,
     [](Canvas& c) { // the wall without an echo
         // Odd rows shift left by 15, half the step of 30, so the joints don't line up; bricks of
         // 28 by 19 leave gaps of 2. The remainder of i + row by 3 picks the darkening, 0, 0.07 or
         // 0.14, so neighbours in a row differ.
         for (int row = 0; row < 4; ++row)
             for (int i = 0; i < 4; ++i)
                 c.solid(box({8 + i * 30.0 - (row % 2) * 15, 20 + row * 21.0, 28, 19}, 4),
                         Color(0xF2E2B8).dim((i + row) % 3 * 0.07), thin);
         draw(c, icons::shield, {32, 30, 56, 60});
     }},
    {5,
     [](Canvas& c) { // quiet on one leg
         c.solid(circle({60, 50}, 40), 0xFFF0B8, {.outline = 0, .soft = 12, .shadow = 0.2, .light = 0});
         // The legs go under the body, which hides their upper ends; neck and beak are added on
         // top of it afterwards.
         c.line(thread({{58, 66}, {58, 108}}), colors::ink, 5);
         c.line(thread({{62, 70}, {74, 84}, {62, 92}}), colors::ink, 4);
         c.solid(blob({{26, 62}, {48, 46}, {72, 48}, {78, 62}, {60, 72}, {40, 72}}), 0xDCE4F6, edge);
         const Shape neck = thread({{70, 56}, {82, 40}, {70, 28}, {76, 16}});
         rod(c, neck, 0xDCE4F6, 8);
         c.solid(polygon({{78, 12}, {108, 20}, {78, 24}}), 0xF0A83A, thin);
         c.fill(circle({78, 16}, 2.5), colors::ink);
     }},
    {2,
     [](Canvas& c) { // dust of a poisonous mushroom
         draw(c, icons::mushroom, {18, 22, 84, 84});
         for (const Point p : {Point{16, 24}, {34, 14}, {94, 16}, {108, 38}, {12, 62}, {106, 68}})
             c.solid(circle(p, 5), 0xD8F070, thin);
     }},
    {5,
     [](Canvas& c) { // hush!
         c.solid(circle({60, 58}, 44), 0xF6D3AE, edge);
         for (const double x : {40.0, 80.0}) c.line(thread({{x - 8, 46}, {x, 40}, {x + 8, 46}}), colors::ink, 4.5);
         c.line(oval({52, 66, 16, 12}), colors::ink, 4);
         // The finger spans x 53 to 67 and crosses the mouth, which spans 52 to 68, so it must be
         // painted after it. The cuff then hides the finger's lower end.
         c.solid(box({53, 52, 14, 50}, 7), 0xFFE4C4, edge);
         c.solid(box({44, 94, 32, 22}, 9), 0x8E6CC0, edge);
     }},
    {4,
     [](Canvas& c) { // the quick bell
         // Two veiled copies swing out to the sides, and the full bell is painted over them.
         for (const double turn : {-0.55, 0.55})
             c.veiled(0.5, [&] {
                 // A turn about {60, 16}, the middle of the bell's top, instead of the origin: the
                 // last two numbers bring that point back to where it was. At 0.55 the middle of
                 // the foot, {60, 80}, lands near {26.5, 70.6}.
                 c.placed({std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn),
                           60 - 60 * std::cos(turn) + 16 * std::sin(turn),
                           16 - 60 * std::sin(turn) - 16 * std::cos(turn)},
                          [&] {
                              bellAt(c, {36, 16, 48, 64});
                          });
             });
         bellAt(c, {34, 16, 52, 70});
         impact(c, {24, 92}, 17);
         impact(c, {96, 92}, 17);
     }},
    {5,
     [](Canvas& c) { // a tale that turns to stone
         draw(c, icons::stone, {34, 6, 54, 54});
         for (const bool right : {false, true}) {
             const Shape page =
                 blob({{60, 66, true}, {36, 56}, {10, 62, true}, {12, 100, true}, {38, 96}, {60, 106, true}});
             c.solid(right ? page.mirrored(60) : page, 0xFFF4D8, edge);
         }
         // Each line of writing is two strokes that dip towards the fold and leave x 50 to 70 free
         // for it.
         for (const double y : {74.0, 84.0})
             c.line(thread({{20, y - 1}, {50, y + 3}}) + thread({{70, y + 3}, {100, y - 1}}), Color(0xA88A6A), 2.5);
     }},
    {1,
     [](Canvas& c) { // rusty breath
         breath(c, 0xFFC07A, 0xB0502E);
         for (const Point p : {Point{22, 28}, {46, 16}, {20, 92}, {44, 104}})
             c.solid(polygon({{p.x - 8, p.y - 3}, {p.x + 2, p.y - 8}, {p.x + 9, p.y + 2}, {p.x - 1, p.y + 8}}),
                     0x8E5038, thin);
     }},
    {3,
     [](Canvas& c) { // the fog horn
         cloudlet(c, {84, 36}, 28, 0xDCE6EE);
         cloudlet(c, {90, 78}, 24, 0xC2D2DE);
         draw(c, icons::horn, {8, 22, 84, 84});
     }},
    {4,
     [](Canvas& c) { // the organ breathes out
         breath(c, 0xFFFFF0, 0x6FD0C8);
         // Shrinking to 0.62 and shifting by {-4, 44} puts the organ in the lower left corner: its
         // base, 12 to 108 wide, ends up at about 3 to 63. It goes over the gust.
         c.placed({0.62, 0, 0, 0.62, -4, 44}, [&] { pipes(c, 14, 5); });
     }},
    {4,
     [](Canvas& c) { // the hymn of the great organ
         burst(c, {60, 50}, 72, 18, Color(0xFFFFE8, 0.95));
         pipes(c, 8, 7);
         note(c, {24, 40}, 24);
         note(c, {92, 36}, 24);
     }},
    {5,
     [](Canvas& c) { // the fist of the broken bell
         // The star reaches 52 from its centre, farther than the fist painted over it, so its
         // points show all around.
         impact(c, {62, 52}, 52);
         fist(c, {62, 56}, 1.25, bronze);
         c.line(thread({{40, 34, true}, {52, 50, true}, {44, 62, true}, {56, 80, true}}), 0xFF9A4A, 3.5);
     }},
    {5,
     [](Canvas& c) { // the great bell falls
         for (const double x : {24.0, 60.0, 96.0}) c.line(thread({{x + 8, 0}, {x, 34}}), Color(0xFFFFFF, 0.55), 4);
         bellAt(c, {24, 12, 72, 82}, 0xC8903C);
         // The outline goes down one side of the crack and back up the other, which gives it a
         // width that can be filled.
         const Shape crack = polygon(
             {{62, 24}, {54, 42}, {66, 54}, {56, 70}, {64, 88}, {56, 88}, {46, 70}, {56, 56}, {44, 42}, {54, 22}});
         c.solid(crack, 0x3A2450, thin);
         for (const Point p : {Point{12, 96}, {34, 108}, {84, 108}, {108, 96}})
             c.solid(polygon({{p.x - 10, p.y + 5}, {p.x, p.y - 10}, {p.x + 11, p.y + 1}, {p.x + 2, p.y + 10}}), gold,
                     thin);
     }},
    {1,
     [](Canvas& c) { // a shove full of sparks
         for (const double y : {30.0, 56.0, 84.0}) c.line(thread({{62, y}, {116, y - 10}}), Color(0xFFE08A), 6);
         beast(c, 121, {14, 44, 52, 34});
         impact(c, {18, 86}, 20);
     }},
    {1,
     [](Canvas& c) { // breaking the mould
         c.solid(polygon({{12, 70}, {56, 62}, {50, 78}, {58, 106}, {12, 108}}), 0xB8A08A, edge);
         c.solid(polygon({{64, 62}, {108, 72}, {108, 108}, {68, 106}, {58, 80}}), 0xA08A78, edge);
         impact(c, {60, 66}, 20);
         hammer(c, {52, 34}, 0.7, 0.95, 0x8A94A4);
     }},
    {3,
     [](Canvas& c) { // a rest, frozen
         // The crystal reaches 50 out and the block only about 32 sideways, so its arms stand out
         // at the sides. The block isn't quite opaque and lets the rest show faintly.
         flakes(c, {60, 60}, 50);
         c.solid(polygon({{60, 18}, {92, 40}, {88, 84}, {60, 104}, {32, 84}, {28, 40}}),
                 Paint::linear({28, 18}, {92, 104}, {{0, Color(0xFFFFFF, 0.95)}, {1, Color(0x8ACBF0, 0.92)}}), edge);
         c.line(thread({{54, 34, true}, {68, 50, true}, {56, 62, true}, {68, 78, true}, {58, 76}, {56, 84}, {62, 92}}),
                0x2E4A7A, 7);
     }},
    {4,
     [](Canvas& c) { // turning the hourglass
         c.solid(polygon({{36, 28}, {84, 28}, {64, 60}, {84, 92}, {36, 92}, {56, 60}}), 0xE6F6FA, edge);
         c.fill(polygon({{46, 40}, {74, 40}, {60, 60}}) + polygon({{60, 66}, {80, 90}, {40, 90}}), 0xF0B848);
         for (const double y : {16.0, 92.0}) c.solid(box({28, y, 64, 13}, 5), gold, edge);
         for (const bool right : {false, true}) {
             // Each arc is 1.6 long and lies evenly around its side: -0.8 to 0.8 on the right, pi
             // - 0.8 to pi + 0.8 on the left.
             const double from = right ? -0.8 : pi - 0.8;
             rod(c, arc({60, 60}, 50, from, from + 1.6), 0xFFFFFF, 5);
         }
     }},
    {5,
     [](Canvas& c) { // thread of the moon
         c.solid(crescent({58, 54}, 42), 0xFFEFB0, edge);
         const Shape yarn = thread({{72, 14}, {90, 36}, {66, 54}, {92, 74}, {70, 106}});
         rod(c, yarn, 0xF2F0FF, 3.5);
         sparkle(c, {92, 74}, 13);
     }},
    {2,
     [](Canvas& c) { // tripped by a root
         draw(c, icons::boot, {28, 8, 70, 70});
         // Painted over the boot it trips, and run from -8 to 128 so that the clip of the tile
         // cuts off both ends.
         const Shape root = thread({{-8, 104}, {20, 92}, {40, 100}, {54, 74}, {84, 70}, {88, 96}, {128, 104}});
         rod(c, root, bark, 12);
     }},
    {1,
     [](Canvas& c) { // strike, strike, strike
         // The three hammers are one blow in steps: less veiled, larger and turned further each
         // time, with the last one solid on top.
         c.veiled(0.35, [&] { hammer(c, {26, 44}, -0.7, 0.9, 0xFFE0B0); });
         c.veiled(0.6, [&] { hammer(c, {52, 28}, -0.25, 1, 0xFFE0B0); });
         hammer(c, {82, 34}, 0.35, 1.1, 0xF0A04A);
         // The sparks grow from left to right as well, with radii of about 14.6, 17.7 and 20.9.
         for (const double x : {18.0, 52.0, 88.0}) impact(c, {x, 96}, 13 + x * 0.09);
     }},
    {3,
     [](Canvas& c) { // skipping over the water
         wave(c, 78, 14, 0x3F8FCF);
         c.line(thread({{8, 66}, {22, 38}, {38, 76}}) + thread({{38, 76}, {56, 30}, {76, 74}}), 0xF2FCFF, 4);
         // The rings lie at x 38 and 76, where the two hops come down.
         for (const double x : {38.0, 76.0}) c.line(oval({x - 14, 78, 28, 9}), 0xF2FCFF, 3);
         c.solid(oval({72, 30, 38, 24}).turned(-0.4, {90, 42}), 0xC8D4DE, edge);
     }},
    {2,
     [](Canvas& c) { // the second arrow in the leaves
         arrowAt(c, {84, 12}, -pi / 4, 84, 0x8ED05A);
         arrowAt(c, {110, 42}, -pi / 4, 84, 0xF0C04A);
         c.solid(leaf({12, 12, 30, 40}).turned(-0.6, {27, 32}), 0x8ED05A, edge);
     }},
    {4,
     [](Canvas& c) { // the keeper's command
         burst(c, {60, 50}, 74, 16, Color(0xFFFFE8, 0.95));
         draw(c, icons::banner, {22, 14, 78, 90});
     }},
    {5,
     [](Canvas& c) { // the coat of ashes
         c.solid(blob({{60, 10},
                       {78, 26},
                       {98, 74},
                       {104, 108, true},
                       {82, 100},
                       {60, 110},
                       {38, 100},
                       {16, 108, true},
                       {22, 74},
                       {42, 26}}),
                 Paint::linear({16, 0}, {104, 0}, {{0, 0xC8C4D0}, {1, 0x6E687C}}), edge);
         c.solid(blob({{60, 20}, {74, 36}, {60, 54}, {46, 36}}), 0x2A2438, thin);
         c.line(thread({{60, 56}, {60, 104}}), colors::ink.faded(0.6), 3);
         // The clasp follows the seam, whose upper end at y 56 it covers.
         c.solid(circle({60, 58}, 6), gold, thin);
     }},
    {4,
     [](Canvas& c) { // the first sound
         c.fill(circle({60, 60}, 54), Color(0x3A2A58, 0.8));
         for (int i = 5; i >= 1; --i) c.line(circle({60, 60}, 16 + i * 7.5), colors::element(i).lit(0.25), 6);
         c.glow({60, 60}, 44, Color(0xFFFFF0, 0.9));
         bellAt(c, {38, 30, 44, 58});
     }},
};

} // namespace

// Expects a canvas of 120 by 120, since rings, motif and foot use fixed numbers. The motif is a
// std::function because commonSkills() passes a closure with a capture, which the function pointer
// in Skill couldn't hold.
void skillTile(Canvas& canvas, int element, const std::function<void(Canvas&)>& motif) {
    const Rect r = inset(whole(canvas), 3);
    const Color tone = colors::element(element);
    const Shape tile = box(r, 16);
    canvas.fill(tile, Paint::radial({52, 46}, 92, {{0, tone.lit(0.55)}, {0.5, tone.dim(0.08)}, {1, tone.dim(0.6)}}));
    // Motifs may paint past their field; the clip, 1 inside the tile, keeps them off the corners,
    // and the ink line drawn afterwards covers the cut.
    canvas.within(box(inset(r, 1), 15), [&] {
        for (const double radius : {30.0, 48.0, 66.0, 84.0})
            canvas.line(circle({60, 60}, radius), Color(0xFFFFFF, 0.13), 3);
        // Shrunk to 0.9 and moved by 6, the motif keeps its middle, as 0.9 * 60 + 6 = 60, and its
        // field runs from 6 to 114.
        canvas.placed({0.9, 0, 0, 0.9, 6, 6}, [&] { motif(canvas); });
        // A skill's level is written over the foot, in thin white letters.
        canvas.fill(box({0, 74, 120, 46}), Paint::down({0, 74, 0, 30}, Color(0x14122A, 0), Color(0x14122A, 0.55)));
    });
    canvas.line(box(inset(r, 4), 12), Color(0xFFF0C0, 0.55), 1.8);
    canvas.line(tile, colors::ink, 4);
}

// Ids count from 1 to skillCount, so 1 reads the first entry and 40 the last. The caller has to
// keep within that range.
void skillPicture(Canvas& canvas, int skill) {
    const auto& [element, motif] = skills[skill - 1];
    skillTile(canvas, element, motif);
}

Drawings commonSkills() {
    // Element and icon are copied into the painter, which is called long after this function's
    // locals are gone.
    const auto tile = [](int element, Icon icon) {
        return [=](Canvas& c) {
            skillTile(c, element, [icon](Canvas& canvas) { draw(canvas, icon, {14, 14, 92, 92}); });
        };
    };
    return {{"iconSkill_leader", tile(1, icons::banner)},
            {"iconSkill_specialAbility", tile(5, icons::eye)},
            {"iconSkill_force_0000", tile(3, icons::swords)}};
}

} // namespace sample
