/*
 * Paints small icons back to front in a square that runs from 0 to 100, with y growing downwards.
 * draw fits that square into a rectangle of the canvas and tells the icon how many of its units
 * make a pixel. Line widths multiplied by this px hold their size in pixels, while plain numbers
 * grow and shrink with the picture. Later shapes cover the ends and seams of earlier ones, so the
 * order of calls within an icon is part of its look. The functions share no state beyond the
 * canvas and some constants.
 */
#include "sample/content/draw/Icons.h"

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

Finish look(double px, double soft = 14) {
    return {.outline = 2.4 * px, .soft = soft, .shadow = 0.42, .light = 0.5};
}
// For details inside a shape, where full outlines would clog.
Finish fine(double px, double soft = 8) {
    return {.outline = 1.6 * px, .soft = soft, .shadow = 0.35, .light = 0.4};
}

constexpr Color skin = 0xF6D3AE, steel = 0xB9C6D2, timber = 0x9A6236, red = 0xD4523C, paper = 0xF7EBCD;

void blade(Canvas& c, double px) { // upright, its grip below the middle
    // The two stops at 0.5 give a hard edge instead of a blend, so a ridge runs down the blade at
    // x = 50, halfway from 42 to 58.
    c.solid(polygon({{50, 2}, {58, 12}, {57, 64}, {43, 64}, {42, 12}}),
            Paint::linear({42, 0}, {58, 0}, {{0, 0xF4F8FB}, {0.5, 0xDCE6EE}, {0.5, 0x9FB2C4}, {1, 0xB9C9D8}}),
            look(px, 4));
    c.solid(box({45, 68, 10, 20}, 3), timber, look(px, 4));
    // The guard spans y 61 to 71 and hides both the blade's end at 64 and the top of the grip at
    // 68, so it has to follow them.
    c.solid(box({28, 61, 44, 10}, 5), colors::brass, look(px, 5));
    c.solid(circle({50, 91}, 7), colors::brass, look(px, 5));
}

// With the origin in the face, the last two numbers of a caller's matrix say where the head goes.
// Clothes, head and hair overlap in that order.
void bust(Canvas& c, double px, const Color& clothes, const Color& hair) { // its face is about the point (0, 0)
    c.solid(blob({{-30, 62}, {-26, 34}, {0, 24}, {26, 34}, {30, 62, true}, {-30, 62, true}}), clothes, look(px));
    c.solid(circle({0, 0}, 24), skin, look(px));
    c.solid(blob({{-25, 4, true}, {-28, -14}, {0, -32}, {28, -14}, {25, 4, true}, {16, -10}, {-4, -12}}), hair,
            look(px));
    // Half the width is taken off to centre the ovals: eyes at -8 and 8, cheeks at 1.9 times that,
    // -15.2 and 15.2.
    for (const double x : {-8.0, 8.0}) {
        c.fill(oval({x - 2.8, 0, 5.6, 9}), colors::ink);
        c.fill(oval({x * 1.9 - 4, 9, 8, 5}), Color(0xFF8A70, 0.55));
    }
    c.line(thread({{-5, 14}, {0, 17}, {5, 14}}), colors::ink, 1.8 * px);
}

// The outline is built in a square of 1 and stretched to r: (0.94, 0.68) in {14, 2, 72, 96} lands
// at about (81.7, 67.3). Stretching the shape and not the canvas keeps the line around it evenly
// wide, however tall the flame.
void flame(Canvas& c, const Rect& r, const Paint& paint, const Finish& finish) {
    Shape shape;
    shape.start({0.5, 0}).curve({0.56, 0.2}, {0.94, 0.4}, {0.94, 0.68}).curve({0.94, 0.88}, {0.74, 1}, {0.5, 1});
    shape.curve({0.26, 1}, {0.06, 0.88}, {0.06, 0.66}).curve({0.06, 0.5}, {0.14, 0.4}, {0.2, 0.3});
    shape.curve({0.24, 0.4}, {0.28, 0.44}, {0.34, 0.46}).curve({0.32, 0.28}, {0.38, 0.1}, {0.5, 0}).close();
    c.solid(shape.placed({r.width, 0, 0, r.height, r.x, r.y}), paint, finish);
}

} // namespace

// The shorter side sets the scale and the rest becomes equal margins: 200 by 100 gives scale 1 and
// 50 free units left and right. Both sides must be above zero, since px is 1 / scale. The place is
// in the canvas's current units, so an icon can draw another inside itself, as bubble does.
void draw(Canvas& canvas, Icon icon, const Rect& place) {
    const double side = std::min(place.width, place.height), scale = side / 100;
    canvas.placed({scale, 0, 0, scale, place.x + (place.width - side) / 2, place.y + (place.height - side) / 2},
                  [&] { icon(canvas, 1 / scale); });
}

namespace icons {

void tower(Canvas& c, double px) {
    c.solid(polygon({{24, 44}, {76, 44}, {80, 94}, {20, 94}}),
            Paint::linear({20, 0}, {80, 0}, {{0, 0xF6E6C4}, {1, 0xC9A878}}), look(px));
    c.solid(arch({38, 66, 24, 28}), 0x7A4A2C, look(px, 6));
    // The bell needs this dark opening behind it, and the roof follows to close over the top of
    // the walls at y 44.
    c.solid(arch({34, 40, 32, 22}), 0x3A4668, look(px, 6));
    handBell(c, {40, 42, 20, 20}, colors::brass, 1.6 * px);
    c.solid(blob({{8, 44, true}, {24, 34}, {38, 18}, {50, 4, true}, {62, 18}, {76, 34}, {92, 44, true}, {50, 40}}), red,
            look(px));
    c.solid(circle({50, 6}, 5), colors::brass, look(px, 3));
}

void helmet(Canvas& c, double px) {
    // The plume goes first so that the bowl covers its root.
    c.solid(blob({{52, 22}, {40, 4}, {66, -2}, {92, 16}, {96, 46}, {84, 40}, {74, 26}}), red, look(px));
    c.solid(blob({{16, 52},
                  {24, 24},
                  {50, 14},
                  {76, 24},
                  {84, 52},
                  {86, 88, true},
                  {62, 96},
                  {50, 92},
                  {38, 96},
                  {14, 88, true}}),
            Paint::linear({14, 0}, {86, 0}, {{0, 0xE6EDF3}, {0.35, 0xF8FBFD}, {1, 0x8C9DB2}}), look(px));
    c.solid(blob({{22, 50, true},
                  {50, 44},
                  {78, 50, true},
                  {74, 62},
                  {56, 60},
                  {56, 88, true},
                  {44, 88, true},
                  {44, 60},
                  {26, 62}}),
            0x33304A, look(px, 4));
    // Without px in its width, this ridge is 7 units wide and scales with the helmet; the brow
    // line after it keeps its width in pixels.
    c.line(thread({{50, 14}, {50, 42}}), colors::brass.dim(0.1), 7);
    c.line(thread({{20, 50}, {50, 42}, {80, 50}}), colors::brass, 2.6 * px);
}

void purse(Canvas& c, double px) {
    c.solid(blob({{36, 32, true}, {30, 8}, {44, 14}, {50, 8}, {58, 14}, {70, 8}, {64, 32, true}}), timber.lit(0.2),
            look(px));
    c.solid(blob({{36, 32}, {64, 32}, {88, 62}, {82, 90}, {50, 96}, {18, 90}, {12, 62}}), timber, look(px));
    // The rope lies at y 32, where neck and body meet, and hides that seam.
    rope(c, {33, 32}, {67, 32}, 6, 4);
    c.solid(circle({50, 64}, 19), colors::lamp, look(px, 8));
    c.fill(bell({41, 54, 18, 19}), colors::copper);
}

void callBell(Canvas& c, double px) {
    // Angles are in radians with 0 to the right: -0.15 pi to 0.15 pi bows to the right, 0.85 pi to
    // 1.15 pi to the left. The outer arc of each pair is the fainter one.
    for (const double side : {-1.0, 1.0})
        for (const double r : {40.0, 50.0})
            c.line(arc({50, 50}, r, side < 0 ? pi * 0.85 : -pi * 0.15, side < 0 ? pi * 1.15 : pi * 0.15),
                   Color(0xFFF6D2, r > 45 ? 0.6 : 0.95), 2.2 * px);
    // A turn of about 0.2 radians. Its scale is √(0.97² + 0.2²), about 0.99, so the line width
    // needs no correction.
    c.placed(Matrix{0.97, 0.2, -0.2, 0.97, 10, -8}, [&] { handBell(c, {24, 6, 54, 88}, 0xE0A93C, 2.4 * px); });
}

void friends(Canvas& c, double px) {
    // The farther figure is smaller and comes first. px is passed on unchanged, so outlines shrink
    // with the figures: 2.4 * 0.82 is about 2 pixels here.
    c.placed({0.82, 0, 0, 0.82, 70, 34}, [&] { bust(c, px, 0x5B8E5A, 0x9C5A32); });
    c.placed({0.95, 0, 0, 0.95, 34, 40}, [&] { bust(c, px, 0x3D5C98, 0xF0C75E); });
}

void banner(Canvas& c, double px) {
    // Ink beneath brass gives the rod its rim: (11 + 2 * px - 9) / 2 leaves 1 + px units on either
    // side.
    c.line(thread({{12, 12}, {88, 12}}), colors::ink, 11 + px * 2);
    c.line(thread({{12, 12}, {88, 12}}), colors::brass, 9);
    c.solid(polygon({{20, 12}, {80, 12}, {80, 84}, {50, 98}, {20, 84}}),
            Paint::down({0, 12, 0, 86}, 0x4F74B8, 0x2E4682), look(px));
    c.line(polygon({{27, 18}, {73, 18}, {73, 79}, {50, 90}, {27, 79}}), colors::lamp, 1.6 * px);
    handBell(c, {33, 28, 34, 42}, 0xE8B84C, 1.8 * px);
}

void cog(Canvas& c, double px) {
    // The function of the same name in icons hides the shape, hence sample::. Mirroring the circle
    // about its own middle leaves it in place but reverses its direction, and that makes it a hole
    // in the wheel instead of more filling.
    c.solid(sample::cog({50, 50}, 46, 8) + circle({50, 50}, 16).mirrored(50),
            Paint::linear({10, 10}, {90, 90}, {{0, 0xF2D58C}, {0.5, 0xC59A45}, {1, 0x8A6428}}), look(px));
}

void paperLantern(Canvas& c, double px) {
    c.glow({50, 50}, 60, Color(0xFFC65A, 0.7));
    c.solid(box({36, 8, 28, 10}, 3), 0x4A2C22, look(px, 4));
    c.solid(blob({{34, 18}, {66, 18}, {86, 50}, {66, 82}, {34, 82}, {14, 50}}),
            Paint::radial({46, 48}, 44, {{0, 0xFFF0B0}, {0.5, 0xFF9A4A}, {1, 0xD8452E}}), look(px));
    for (const double y : {34.0, 50.0, 66.0})
        c.line(thread({{18, y}, {50, y + 5}, {82, y}}), Color(0x7A2018, 0.45), 1.4 * px);
    // This rim waits for the body and its ribs, as it covers the paper's lower edge at y 82.
    c.solid(box({36, 82, 28, 9}, 3), 0x4A2C22, look(px, 4));
    c.fill(bell({40, 38, 20, 26}), Color(0x7A2018, 0.85));
}

void crackedBell(Canvas& c, double px) {
    c.solid(bell({8, 8, 84, 82}), Paint::linear({8, 0}, {92, 0}, {{0, 0x6B5A78}, {0.35, 0x8A7896}, {1, 0x2E2440}}),
            look(px));
    // The crack is painted on the bell, not cut out of it. It starts at y 6, just above the
    // metal's top at 8, and ends at the lower edge, 8 + 82 = 90, so the bell looks split from end
    // to end.
    const Shape crack = polygon({{54, 6},
                                 {47, 26},
                                 {58, 38},
                                 {48, 56},
                                 {60, 66},
                                 {53, 90},
                                 {47, 90},
                                 {52, 68},
                                 {40, 56},
                                 {50, 40},
                                 {40, 26},
                                 {46, 6}});
    c.solid(crack, Paint::down({0, 8, 0, 82}, 0xFFB058, 0xFF4A3A), fine(px, 4));
    for (const double x : {34.0, 67.0}) {
        c.glow({x, 48}, 16, Color(0xFF5A3A, 0.9));
        // The conditions slant the outer side of each eye and keep the inner side upright. For x =
        // 34 the upper edge runs from 26 to 42 and the lower from 32 to 42; for x = 67 they run
        // from 59 to 75 and from 59 to 69.
        c.solid(polygon({{x - 8, 43}, {x + 8, 43}, {x + (x < 50 ? 8 : 2), 53}, {x - (x < 50 ? 2 : 8), 53}}), 0xFFE08A,
                fine(px, 3));
    }
}

void letter(Canvas& c, double px) {
    c.solid(box({6, 20, 88, 62}, 6), paper, look(px));
    // The folds are two strokes joined into one shape. The flap covers their upper ends, and the
    // seal then covers the tip of the flap.
    c.line(polygon({{8, 80}, {42, 50}}) + polygon({{92, 80}, {58, 50}}), colors::ink.faded(0.5), 1.6 * px);
    c.solid(blob({{8, 22, true}, {92, 22, true}, {56, 58}, {44, 58}}), paper.lit(0.4), look(px, 8));
    c.solid(circle({50, 54}, 13), red, look(px, 6));
    c.fill(bell({44, 47, 12, 13}), Color(0xFFD9B0));
}

void gift(Canvas& c, double px) {
    c.solid(box({12, 44, 76, 50}, 5), 0xD85A48, look(px));
    c.solid(box({42, 44, 16, 50}), 0xFFD980, fine(px));
    c.solid(box({6, 30, 88, 20}, 5), 0xE8705A, look(px));
    c.solid(box({41, 30, 18, 20}), 0xFFE39A, fine(px));
    for (const bool right : {false, true}) {
        // One loop serves both sides: mirroring at x = 50 keeps the shared point (50, 30), which
        // the knot covers afterwards.
        const Shape loop = blob({{50, 30, true}, {34, 26}, {18, 16}, {26, 2}, {42, 10}});
        c.solid(right ? loop.mirrored(50) : loop, 0xFFD980, look(px, 8));
    }
    c.solid(circle({50, 26}, 8), 0xFFE39A, look(px, 5));
}

void checklist(Canvas& c, double px) {
    c.solid(box({14, 10, 68, 86}, 6), 0x8A5630, look(px));
    c.solid(box({21, 18, 54, 72}, 2), paper, fine(px));
    for (const double y : {36.0, 54.0, 72.0}) {
        c.line(thread({{44, y}, {68, y}}), Color(0x8A6A4A), 3);
        // y takes 36, 54 and 72, so the first two rows get a tick and the last one an empty box,
        // centred on its line from 67 to 77.
        if (y < 70)
            c.line(thread({{27, y, true}, {32, y + 5, true}, {40, y - 6, true}}), red, 2.4 * px);
        else
            c.line(box({27, y - 5, 10, 10}, 2), Color(0x8A6A4A), 1.5 * px);
    }
    c.solid(box({34, 4, 28, 14}, 5), colors::brass, look(px, 5));
    c.solid(blob({{66, 92, true}, {70, 70}, {96, 34}, {100, 50}, {86, 76}}), 0xF3F0E8, look(px, 6));
    c.line(thread({{64, 95}, {74, 76}, {94, 44}}), colors::ink.faded(0.7), 1.4 * px);
}

void fire(Canvas& c, double px) {
    flame(c, {14, 2, 72, 96}, Paint::down({0, 0, 0, 100}, 0xFFB03A, 0xE2452E), look(px));
    // The same outline again, smaller: it ends at y 92 where the outer flame ends at 98, so a
    // border of the darker one remains.
    flame(c, {33, 42, 34, 50}, Paint::down({0, 42, 0, 50}, 0xFFF6C0, 0xFFC23E), flat);
}

void tree(Canvas& c, double px) {
    c.solid(leaf({14, 2, 72, 84}), Paint::linear({14, 0}, {86, 0}, {{0, 0xA9DB6A}, {1, 0x4C8E3C}}), look(px));
    // Ink first, then a narrower light stroke: at px 1 that leaves (5.6 - 3.4) / 2 = 1.1 units of
    // ink on each side. The line runs on to y 96, ten below the leaf, and so becomes its stalk.
    c.line(thread({{50, 18}, {49, 96}}), colors::ink, 3.6 * px + 2);
    c.line(thread({{50, 18}, {49, 96}}), 0xE8F4B0, 3.4);
    for (const double y : {40.0, 56.0, 70.0})
        c.line(thread({{30, y - 12}, {50, y}, {70, y - 12}}), Color(0xE8F4B0, 0.8), 1.5 * px);
}

void water(Canvas& c, double px) {
    c.solid(drop({18, 2, 64, 94}), Paint::down({0, 0, 0, 96}, 0xA4E4F6, 0x2A74C2), look(px));
    for (const double y : {58.0, 74.0})
        c.line(thread({{30, y}, {40, y - 5}, {50, y}, {60, y + 5}, {70, y}}), Color(0xEAFBFF), 2.2 * px);
    // The pivot is close to the oval's own middle, (38.5, 42), so the highlight tilts where it is.
    // Move both together, here and in orb and heart.
    c.fill(oval({34, 34, 9, 16}).turned(0.3, {38, 42}), Color(0xFFFFFF, 0.85));
}

void light(Canvas& c, double px) {
    c.line(ring({50, 12}, 9, 0.1), colors::ink, 3.6 * px + 3);
    c.line(ring({50, 12}, 9, 0.1), colors::brass, 4);
    c.solid(blob({{26, 30, true}, {38, 18}, {62, 18}, {74, 30, true}}), colors::brass, look(px, 6));
    c.solid(box({26, 30, 48, 54}, 8), Paint::radial({50, 58}, 34, {{0, 0xFFFFF0}, {0.5, 0xFFE06A}, {1, 0xF0A93A}}),
            look(px, 6));
    flame(c, {38, 40, 24, 36}, 0xFFFFFF, flat);
    // The bars stand in front of the flame and so follow it; x 38 and 62 are also the flame's left
    // and right sides.
    c.line(thread({{38, 32}, {38, 82}}) + thread({{62, 32}, {62, 82}}), Color(0x8A5A24, 0.7), 1.5 * px);
    c.solid(box({20, 82, 60, 13}, 5), colors::brass, look(px, 6));
}

void dark(Canvas& c, double px) {
    c.solid(bell({8, 6, 84, 88}), Paint::linear({8, 0}, {92, 0}, {{0, 0xA585D2}, {1, 0x4A3078}}), look(px));
    c.solid(crescent({56, 50}, 23), 0xFFE9A8, fine(px));
    c.fill(sample::star({64, 46}, 6, 4, 0.35), 0xFFFFFF);
}

void coin(Canvas& c, double px) {
    const Shape hole = bell({35, 30, 30, 36});
    c.solid(box({8, 8, 84, 84}, 16), Paint::linear({8, 8}, {92, 92}, {{0, 0xFFF0A8}, {0.45, 0xF2BE48}, {1, 0xB87A22}}),
            look(px));
    // The dark frame and the light one after it differ by 2 units down and to the right, which
    // reads as a groove in the metal.
    c.line(box({18, 18, 64, 64}, 10), Color(0x9A5E1A, 0.7), 1.6 * px);
    c.line(box({20, 20, 64, 64}, 10), Color(0xFFF8D0, 0.6), 1.2 * px);
    // The hole is filled with dark brown, so the coin stays opaque there and hides what lies
    // behind it.
    c.solid(hole, 0x6E3E1C, fine(px, 4));
}

void orb(Canvas& c, double px) {
    c.solid(circle({50, 50}, 44),
            Paint::radial({42, 36}, 62, {{0, 0xE9FBFF}, {0.35, 0x8FDDF2}, {0.75, 0x3A8FD0}, {1, 0x2A4FA0}}), look(px));
    // The water runs past the ball, to x 104 and y 110, and the clip trims it. Its upper edge and
    // the pale crest go through the same five points, so change them together.
    c.within(circle({50, 50}, 43), [&] {
        c.fill(blob({{0, 62}, {24, 50}, {50, 62}, {76, 74}, {104, 60}, {104, 110, true}, {0, 110, true}}),
               Color(0x244C9C, 0.55));
        c.line(thread({{0, 62}, {24, 50}, {50, 62}, {76, 74}, {104, 60}}), Color(0xF2FDFF, 0.9), 1.8 * px);
    });
    c.fill(oval({24, 18, 26, 17}).turned(-0.5, {37, 26}), Color(0xFFFFFF, 0.92));
    c.fill(circle({68, 76}, 5), Color(0xFFFFFF, 0.7));
    // The outline is stroked once more because the water inside the clip can cover the inner part
    // of the first one.
    c.line(circle({50, 50}, 44), colors::ink, 2.4 * px);
}

void chest(Canvas& c, double px) {
    c.solid(box({8, 44, 84, 48}, 6), Paint::down({0, 44, 0, 48}, 0xA9683A, 0x6E3F22), look(px));
    c.solid(blob({{8, 48, true}, {10, 26}, {28, 14}, {72, 14}, {90, 26}, {92, 48, true}}),
            Paint::down({0, 12, 0, 36}, 0xC9834A, 0x8E5530), look(px));
    // The bands cross lid and box, from y 15 to 92, so they come after both. They sit evenly: 14
    // units are free on the left, and 100 - (74 + 12) = 14 on the right.
    for (const double x : {14.0, 74.0}) c.solid(box({x, 15, 12, 77}, 2), 0xE0B254, fine(px, 5));
    // This strip covers the joint of lid and box, and the lock goes on top of it.
    c.solid(box({6, 42, 88, 11}, 3), 0xE0B254, fine(px, 5));
    c.solid(bell({37, 38, 26, 28}), 0xFFD66E, look(px, 7));
    c.fill(circle({50, 53}, 4), colors::ink);
}

void medal(Canvas& c, double px) {
    c.solid(polygon({{26, 2}, {48, 2}, {62, 46}, {44, 52}}), 0x4F9C5E, look(px, 6));
    c.solid(polygon({{74, 2}, {52, 2}, {38, 46}, {56, 52}}), 0x6FBE72, look(px, 6));
    // The ribbons are mirror images about x = 50 and cross each other. The disc begins at y 64 -
    // 32 = 32 and hides their ends at 46 to 52.
    c.solid(circle({50, 64}, 32), Paint::linear({20, 34}, {80, 96}, {{0, 0xFFE9A0}, {0.5, 0xD9A13C}, {1, 0x98661E}}),
            look(px));
    c.line(circle({50, 64}, 23), Color(0x8A5A1A, 0.7), 1.5 * px);
    c.solid(bell({38, 50, 24, 26}), 0xFFF0B8, fine(px, 5));
}

void linkedRings(Canvas& c, double px) {
    // Three strokes make a round tube: ink that shows 2.2 * px on each side, the tone, and a pale
    // line shifted up and to the left.
    const auto half = [&](Point p, const Color& tone, double from, double to) {
        c.line(arc(p, 25, from, to), colors::ink, 11 + 4.4 * px);
        c.line(arc(p, 25, from, to), tone, 11);
        c.line(arc({p.x - 1.5, p.y - 1.5}, 26, from, to), tone.lit(0.65), 3);
    };
    half({34, 42}, 0xE88A9A, 0, 2 * pi);
    half({66, 58}, 0x6FB4D8, 0, 2 * pi);
    // A piece of the first ring is repeated to link the two; otherwise the second would lie on top
    // at both crossings. The piece starts at about (58, 37), inside the second ring's band, so
    // there the first one passes over.
    half({34, 42}, 0xE88A9A, -0.2, 0.9);
}

void soul(Canvas& c, double px) {
    c.solid(drop({18, 4, 64, 90}), Paint::down({0, 0, 0, 96}, 0xFFF3B0, 0xF2B23C), look(px));
    for (const double x : {40.0, 60.0}) c.fill(oval({x - 3.5, 56, 7, 11}), colors::ink);
    // As y grows downwards, the lower middle point makes this a smile.
    c.line(thread({{44, 74}, {50, 79}, {56, 74}}), colors::ink, 1.8 * px);
}

void rareSoul(Canvas& c, double px) {
    c.solid(drop({18, 12, 64, 84}), Paint::down({0, 8, 0, 90}, 0xF6D0FF, 0x9A5AD0), look(px));
    for (const double x : {40.0, 60.0}) c.fill(oval({x - 3.5, 60, 7, 11}), colors::ink);
    c.line(thread({{44, 77}, {50, 82}, {56, 77}}), colors::ink, 1.8 * px);
    // The base at y 30 lies over the drop, whose top is at 12, so the crown has to come last. Eyes
    // and mouth sit 3 to 4 units lower than in soul and leave it room.
    c.solid(polygon({{28, 30}, {24, 4}, {40, 16}, {50, 0}, {60, 16}, {76, 4}, {72, 30}}), 0xFFD45A, look(px, 5));
}

void grain(Canvas& c, double px) {
    c.solid(polygon({{50, 4}, {82, 30}, {74, 80}, {42, 96}, {16, 66}, {22, 26}}),
            Paint::linear({16, 4}, {82, 96}, {{0, 0xFFF3B8}, {0.5, 0xF0BC48}, {1, 0xB4761E}}), look(px, 6));
    // Four edges run from (46, 46) to corners of the outline and divide it into facets. If a
    // corner moves, its edge has to move too.
    c.line(polygon({{50, 4}, {46, 46}}) + polygon({{46, 46}, {82, 30}}) + polygon({{46, 46}, {42, 96}}) +
               polygon({{46, 46}, {16, 66}}),
           Color(0x9A5E1A, 0.65), 1.5 * px);
    c.fill(polygon({{46, 12}, {42, 42}, {24, 52}, {27, 30}}), Color(0xFFFFFF, 0.6));
}

void star(Canvas& c, double px) {
    // A radius of 50 about y 54 puts the upper tip at 4, where the gradient starts as well.
    c.solid(sample::star({50, 54}, 50), Paint::down({0, 4, 0, 92}, 0xFFF6B0, 0xF2A82E), look(px, 8));
}

void crown(Canvas& c, double px) {
    c.solid(polygon({{12, 88}, {4, 26}, {30, 50}, {50, 10}, {70, 50}, {96, 26}, {88, 88}}),
            Paint::down({0, 10, 0, 80}, 0xB8FBFF, 0x2FB4D6), look(px, 8));
    // The first element names its type because a list of bare braces gives the loop nothing to
    // deduce it from. The loops over points in soup and mushroom need this too.
    for (const Point p : {Point{6, 24}, {50, 10}, {94, 24}}) c.solid(circle(p, 8), 0xE2FDFF, look(px, 4));
    c.solid(circle({50, 68}, 8), 0xFFF6C8, fine(px, 4));
}

void padlock(Canvas& c, double px) {
    const Shape shackle = thread({{28, 50, true}, {28, 34}, {50, 10}, {72, 34}, {72, 50, true}});
    // The ink shows 2.3 * px on each side of the steel. The body starts at y 44 and covers the
    // shackle's ends at 50.
    c.line(shackle, colors::ink, 12 + 4.6 * px);
    c.line(shackle, steel, 12);
    c.solid(box({12, 44, 76, 52}, 12),
            Paint::linear({12, 44}, {88, 96}, {{0, 0xFFE9A0}, {0.5, 0xDDA540}, {1, 0x9A6820}}), look(px));
    // The round part and the slot are filled as one shape and overlap from y 66 to 72. They must
    // run the same way round, or that overlap would become a gap.
    c.fill(circle({50, 64}, 8) + polygon({{46, 66}, {54, 66}, {57, 84}, {43, 84}}), colors::ink);
}

void sword(Canvas& c, double px) {
    // A turn by 45 degrees that also enlarges: 0.76 * √2 is about 1.07, so px is divided by that
    // to keep the outline even. The offsets hold the middle (50, 50) in place, and the point at
    // (50, 2) goes to about (86, 14), the upper right.
    c.placed({0.76, 0.76, -0.76, 0.76, 50, -26}, [&] { blade(c, px / 1.07); });
}

void swords(Canvas& c, double px) {
    // The scale is 0.72 * √2, about 1.02, which is near enough to 1 to pass px as it is. This
    // blade points to the upper left, and the second one lies across it.
    c.placed({0.72, -0.72, 0.72, 0.72, -22, 50}, [&] { blade(c, px); });
    c.placed({0.72, 0.72, -0.72, 0.72, 50, -22}, [&] { blade(c, px); });
}

void shield(Canvas& c, double px) {
    const Shape outer = blob({{10, 14, true}, {50, 6}, {90, 14, true}, {86, 58}, {50, 97, true}, {14, 58}});
    c.solid(outer, colors::brass.lit(0.2), look(px, 8));
    // The clip gives the two plain boxes the curved border of the field; they meet at x = 50 as a
    // light and a dark half.
    c.within(blob({{20, 22, true}, {50, 15}, {80, 22, true}, {77, 55}, {50, 85, true}, {23, 55}}), [&] {
        c.fill(box({0, 0, 50, 100}), 0x5B9CDA);
        c.fill(box({50, 0, 50, 100}), 0x2F62A8);
    });
    // These are the clip's points again, stroked outside it, since the clip would cut away the
    // outer half of the line. Keep both lists the same.
    c.line(blob({{20, 22, true}, {50, 15}, {80, 22, true}, {77, 55}, {50, 85, true}, {23, 55}}), colors::ink, 1.6 * px);
}

void boot(Canvas& c, double px) {
    c.solid(blob({{10, 26, true}, {0, 8}, {22, 10}, {34, 20}, {44, 34, true}, {26, 40}}), 0xF4FAFF, look(px, 6));
    // The boot hides the root of the wing. Sole and cuff then cover its lower edge at y 86 and its
    // upper edge at 8.
    c.solid(blob({{34, 8, true}, {68, 8, true}, {66, 50}, {92, 68}, {96, 86, true}, {28, 86, true}, {32, 50}}),
            0x5FAE6A, look(px));
    c.solid(box({24, 84, 74, 11}, 4), 0x6E4426, look(px, 4));
    c.solid(box({30, 6, 42, 15}, 5), 0xF2D58C, look(px, 5));
}

void soup(Canvas& c, double px) {
    for (const double x : {32.0, 50.0, 68.0}) {
        const Shape steam = thread({{x, 40}, {x - 6, 28}, {x + 6, 16}, {x, 4}});
        c.line(steam, colors::ink.faded(0.7), 4.4 * px + 2);
        c.line(steam, 0xFFFFFF, 1.6 * px + 2);
    }
    c.solid(blob({{4, 50, true}, {96, 50, true}, {86, 82}, {66, 96}, {34, 96}, {14, 82}}),
            Paint::down({0, 50, 0, 46}, 0xE8804A, 0xA8442E), look(px));
    // The oval's middle is at y 51, so it covers the bowl's upper edge at 50 and turns it into an
    // opening seen from above.
    c.solid(oval({4, 40, 92, 22}), Paint::down({0, 40, 0, 22}, 0xFFE9A0, 0xF0B04A), fine(px));
    for (const Point p : {Point{34, 50}, {54, 53}, {70, 48}}) c.fill(circle(p, 4.5), 0x6FAE4F);
}

void eye(Canvas& c, double px) {
    burst(c, {50, 50}, 52, 10, Color(0xFFD24A));
    c.solid(polygon({{50, 4}, {60, 36}, {96, 50}, {60, 64}, {50, 96}, {40, 64}, {4, 50}, {40, 36}}),
            Paint::radial({50, 50}, 50, {{0, 0xFFFFF0}, {0.5, 0xFFD24A}, {1, 0xF0702A}}), look(px, 6));
    c.fill(circle({50, 50}, 8), red);
}

void heart(Canvas& c, double px) {
    c.solid(sample::heart({6, 10, 88, 84}), Paint::down({0, 10, 0, 84}, 0xFF9A9A, 0xD83A52), look(px));
    c.fill(oval({20, 22, 20, 13}).turned(-0.6, {30, 28}), Color(0xFFFFFF, 0.8));
}

void mushroom(Canvas& c, double px) {
    c.solid(blob({{36, 50, true}, {64, 50, true}, {70, 90}, {50, 96}, {30, 90}}), 0xF3E6D0, look(px, 8));
    // The cap's lower edge lies between y 56 and 62 and so hides the top of the stem at 50.
    c.solid(blob({{4, 56}, {18, 20}, {50, 6}, {82, 20}, {96, 56}, {50, 62}}),
            Paint::down({0, 6, 0, 56}, 0xC27AE8, 0x7A36B0), look(px));
    for (const Point p : {Point{32, 34}, {58, 24}, {74, 44}, {48, 48}}) c.fill(circle(p, 7), 0xE8F8A0);
}

void hush(Canvas& c, double px) {
    c.solid(blob({{8, 44}, {50, 8}, {92, 44}, {60, 76}, {34, 78}, {22, 94, true}, {24, 70}}), 0xE9EEF6, look(px));
    c.line(polygon({{34, 30}, {66, 58}}) + polygon({{66, 30}, {34, 58}}), 0x7A4AB0, 4.2 * px);
}

void stone(Canvas& c, double px) {
    c.solid(polygon({{20, 92}, {6, 58}, {24, 20}, {58, 8}, {90, 34}, {94, 76}, {76, 94}}),
            Paint::linear({10, 10}, {90, 90}, {{0, 0xD2D0CC}, {1, 0x77757C}}), look(px, 8));
    c.line(thread({{56, 10, true}, {48, 34, true}, {62, 48, true}, {50, 70, true}}), colors::ink.faded(0.8), 2 * px);
    // The branch starts at (62, 48), a point of the first crack, so the two must move together.
    c.line(thread({{62, 48, true}, {78, 54, true}}), colors::ink.faded(0.8), 2 * px);
}

void bubble(Canvas& c, double px) {
    // The fill is half clear in the middle and opaque at the rim, so what was painted before shows
    // through.
    c.solid(circle({50, 50}, 44),
            Paint::radial({50, 50}, 46, {{0, Color(0xFFF8C8, 0.5)}, {0.7, Color(0xFFE27A, 0.8)}, {1, 0xFFF6C0}}),
            look(px, 4));
    // The place is in the bubble's own units: 26 + 48 / 2 = 50 puts the shield in the middle.
    draw(c, shield, {26, 26, 48, 48});
}

void horn(Canvas& c, double px) { // a bugle with its pennant, raised
    const Paint brass = Paint::linear({0, 28}, {0, 68}, {{0, 0xFFE49A}, {0.5, 0xE8B048}, {1, 0x94601E}});
    // A turn by 0.45 radians that raises the right end. The offsets carry the middle (50, 50) to
    // (48, 52); without them the turn would go about the corner (0, 0) and shift the whole horn.
    const double cosine = std::cos(0.45), sine = std::sin(0.45);
    c.placed({cosine, -sine, sine, cosine, 48 - 50 * (cosine + sine), 52 - 50 * (cosine - sine)}, [&] {
        // The farther arc is fainter: the opacity is about 0.84 at radius 20 and 0.65 at 27.
        for (const double r : {20.0, 27.0})
            c.line(arc({74, 46}, r, -0.7, 0.7), Color(0xFFF4C0, 1.4 - r / 36), 2.2 * px);
        c.solid(polygon({{27, 64}, {53, 64}, {53, 90}, {40, 82}, {27, 90}}), 0xC8483A, look(px, 5));
        // The radius 9.5 is half the height of 19, so both ends are half circles. The main tube
        // follows and lies over the upper side.
        const Shape loop = box({20, 47, 40, 19}, 9.5);
        c.line(loop, colors::ink, 5 + 4 * px);
        c.line(loop, 0xDDA23E, 5);
        c.solid(
            blob(
                {{8, 43, true}, {44, 42}, {66, 37}, {80, 22, true}, {80, 70, true}, {66, 55}, {44, 50}, {8, 49, true}}),
            brass, look(px, 5));
        c.solid(polygon({{3, 39}, {11, 43}, {11, 49}, {3, 53}}), 0xFFE49A, look(px, 3));
        c.solid(oval({74, 21, 14, 50}), brass, look(px, 3));
        c.fill(oval({78, 27, 7, 38}), 0x6A3A1E);
    });
}

void prayer(Canvas& c, double px) {
    c.glow({50, 34}, 50, Color(0xFFF4C0, 0.9));
    // Seven rays fan out from 1.08 pi to 1.92 pi in steps of 0.14 pi. The fourth, at 1.5 pi,
    // points straight up because y grows downwards.
    for (int i = 0; i < 7; ++i) {
        const double a = pi * (1.08 + i * 0.14);
        c.line(
            polygon({{50 + std::cos(a) * 40, 44 + std::sin(a) * 40}, {50 + std::cos(a) * 50, 44 + std::sin(a) * 50}}),
            0xFFF6D0, 2.6 * px);
    }
    for (const bool right : {true, false}) { // the far hand first; fingers up, thumb across
        // The mirrored matrix turns x into 104 - x, so the palm's edge at 50 comes to 54 and the
        // two hands stand side by side. It is also a little darker.
        c.placed(right ? Matrix{-1, 0, 0, 1, 104, 0} : Matrix{}, [&] {
            c.solid(polygon({{8, 74}, {38, 64}, {50, 86}, {44, 100}, {2, 100}}), 0x4F74B8, look(px, 6));
            c.solid(blob({{50, 12, true}, {43, 16}, {38, 40}, {24, 56}, {22, 72}, {36, 84}, {50, 78, true}}),
                    right ? skin.dim(0.12) : skin, look(px, 8));
        });
    }
    c.line(thread({{44, 22}, {42, 44}, {34, 58}}), colors::ink.faded(0.55), 1.6 * px);
    // The thumb reaches x 53, past the near palm's edge at 50, so it can't be painted before both
    // hands are there.
    c.solid(blob({{30, 60}, {40, 50}, {50, 46}, {53, 53}, {44, 62}, {36, 70}}), skin.lit(0.15), fine(px));
}

void speaker(Canvas& c, double px) {
    c.solid(polygon({{8, 36}, {28, 36}, {54, 12}, {54, 88}, {28, 64}, {8, 64}}), paper, look(px, 8));
    for (const double r : {16.0, 30.0}) c.line(arc({56, 50}, r, -0.8, 0.8), paper, 3.4 * px);
}

} // namespace icons

} // namespace sample
