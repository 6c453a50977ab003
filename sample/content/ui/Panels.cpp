/*
 * Fills a table of names and painters for the larger surfaces: boards, text fields, dividers,
 * arrows, veils, frames and bars. Each entry takes its canvas at painting time, and most measure
 * themselves from it; the balloon alone has an outline of wholly fixed points. Layers usually go
 * from shadow to body to inner shade to lines, and a change of that order would bury the finer
 * ones. Helpers hold what several entries share, so a change in one of them shows in all its
 * users.
 */
#include "sample/content/ui/Drawings.h"

#include <numbers>

namespace sample {

namespace {

constexpr Color slate = 0x3A3650; // fields that carry white text

// A dark field with a thin brass line, for values and names in white.
void field(Canvas& c, const Rect& r, double radius, const Color& ground = slate) {
    // The ground is darker at the top, which together with the inner shade makes the field look
    // hollow.
    c.fill(box(r, radius), Paint::down(r, ground.dim(0.25), ground.lit(0.06)));
    c.shade(box(r, radius), Color(0x08060E, 0.6), {0, 3}, 5);
    // The brass line lies 2 inside the edge and the ink on it, so the brass stays visible as a
    // separate line.
    c.line(box(inset(r, 2), radius - 1), colors::brass.faded(0.75), 1.2);
    c.line(box(r, radius), colors::ink, 2);
}

void veil(Canvas& c, const Color& color) {
    c.fill(box(whole(c)), color);
}

// A light frame with a knob on each corner, for boards that lie over one another.
void lightBoard(Canvas& c, const Rect& r) {
    c.cast(box(r, 8), Color(0x08060E, 0.5), {0, 2}, 3);
    wood(c, r, 8);
    sunk(c, inset(r, 6.5), 4, colors::parchment, 0.3);
    // Knobs are 16 wide and stand 2 out of the frame on both outer sides: one starts at the left
    // edge less 2, its partner ends at the right edge plus 2.
    for (const double x : {r.x - 2, r.right() - 14})
        for (const double y : {r.y - 2, r.bottom() - 14}) metal(c, box({x, y, 16, 16}, 6), {x, y, 16, 16});
}

// Titles are written over it, so the line runs below them and only its ends carry ornaments.
void divider(Canvas& c, bool upright) {
    // Shapes are made as if the line were horizontal: length runs along it and at is its distance
    // across. Lying, it keeps 3 above the bottom edge; upright, it takes the middle of the width.
    const double length = upright ? c.height() : c.width(), at = upright ? c.width() / 2 : c.height() - 3;
    // The matrix swaps x and y, so the point 10, at becomes at, 10. It turns shapes only; the
    // gradient below has to choose its own direction.
    const auto turn = [&](const Shape& shape) { return upright ? shape.placed({0, 1, 1, 0, 0, 0}) : shape; };
    const Color line = 0x9A6B3C;
    c.line(turn(thread({{10, at}, {length - 10, at}})),
           Paint::linear({0, 0}, upright ? Point{0, length} : Point{length, 0},
                         {{0, line.faded(0)}, {0.15, line}, {0.85, line}, {1, line.faded(0)}}),
           2);
    // The ornaments sit at 12 and 88 percent of the length. They reach just 2.2 across the line,
    // so with their outline they still fit above the bottom edge.
    for (const double x : {length * 0.12, length * 0.88}) {
        const Shape diamond = turn(polygon({{x - 8, at}, {x, at - 2.2}, {x + 8, at}, {x, at + 2.2}}));
        c.solid(diamond, colors::brass.lit(0.2), {.outline = 1.2, .ink = line, .soft = 3, .shadow = 0.3, .light = 0.5});
    }
}

void thinFrame(Canvas& c, const Color& tone) { // gold and silver wires round places
    const Rect r = inset(whole(c), 3);
    rod(c, box(inset(r, 2), 12), tone, 4.5);
    for (const bool right : {false, true})
        for (const bool below : {false, true}) {
            // A knob's centre lies 7 inside the rectangle and its corners reach 10 from there.
            // They stand out by 3, exactly the inset, and so end at the canvas edge.
            const Point p{right ? r.right() - 7 : r.x + 7, below ? r.bottom() - 7 : r.y + 7};
            const Shape knob = polygon({{p.x, p.y - 10}, {p.x + 10, p.y}, {p.x, p.y + 10}, {p.x - 10, p.y}});
            metal(c, knob, knob.box(), tone.lit(0.15), 2);
        }
}

} // namespace

Drawings panels() {
    return {
        {"commonBaseA_9pts",
         [](Canvas& c) {
             // With the knobs, which stand out by 2, the board leaves 20 free at the sides, 24
             // above and 25 below.
             lightBoard(c, {22, 26, c.width() - 44, c.height() - 53});
         }},
        {"commonBaseB_9pts",
         [](Canvas& c) {
             // Titles begin 20 below its edge, so the frame is slim and lies far out. The paper is light, for the
             // sake of the pale brown of body texts.
             const Rect r{4, 1.5, c.width() - 8, c.height() - 7};
             board(c, r, 9.5, colors::parchment.lit(0.4));
             // The fittings follow the board because they lie on its frame, and both must get the
             // same rectangle.
             fittings(c, r, 32);
         }},
        {"textSpaceL_9pts", [](Canvas& c) { field(c, inset(whole(c), 1.5), 10); }},
        {"textSpace_3pts", [](Canvas& c) { field(c, inset(whole(c), 1.5), 9); }},
        {"textSpaceL_3pts", [](Canvas& c) { field(c, inset(whole(c), 1.5), 12); }},
        {"inputField_3pts",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 3);
             metal(c, box(r, 12), r, colors::brass, 2);
             // The paper is 4 inside the metal and its corner radius 4 less, so the rim keeps an
             // even width round the corners.
             sunk(c, inset(r, 4), 8, 0xFFFBF0, 0.35);
         }},
        {"infoBar_3pts",
         [](Canvas& c) {
             // It rises from behind the footer, and is opaque: the frames of lists and the chat bar lie beneath it.
             const Rect r{1.5, 1, c.width() - 3, c.height() + 12};
             // The box ends 13 below the canvas, so its lower corners and lower lines are cut off
             // and the bar seems to go on. The gradient is measured on the canvas instead, so its
             // full range stays visible.
             c.fill(box(r, 12), Paint::down(whole(c), 0x2E2A48, 0x1A1630));
             c.line(box(inset(r, 1.5), 11), colors::brass, 1.5);
             c.line(box(r, 12), colors::ink, 1.5);
         }},
        {"captionBase_3pts", [](Canvas& c) { c.fill(box(whole(c), 7), Color(0x2A1E34, 0.5)); }},
        {"plateCaptionBoard",
         [](Canvas& c) {
             const Rect r{4, 12.5, c.width() - 8, c.height() - 25}; // other texts stand close above and below
             const double tip = r.right(), low = r.bottom(), level = middle(r).y;
             // The right end narrows to a point at half height, beginning 18 before it. Tip, low
             // and level keep that end in shape when the canvas grows.
             const Shape tag = blob({{r.x, r.y, true},
                                     {tip - 18, r.y, true},
                                     {tip - 8, r.y + 9},
                                     {tip, level, true},
                                     {tip - 8, low - 9},
                                     {tip - 18, low, true},
                                     {r.x, low, true}});
             c.cast(tag, Color(0x08060E, 0.35), {0, 1.5}, 3);
             c.solid(tag, Paint::down(r, 0xFBE7B4, 0xDDB76A), {.outline = 2.5, .soft = 6, .shadow = 0.3, .light = 0.6});
             // Both trim lines stop 22 before the tip, just ahead of where the edge begins to
             // bend.
             c.line(thread({{r.x + 2, r.y + 4.5, true}, {tip - 22, r.y + 4.5, true}}) +
                        thread({{r.x + 2, low - 4.5, true}, {tip - 22, low - 4.5, true}}),
                    Color(0x8A5A24, 0.6), 1.5);
             rivet(c, {tip - 16, level}, 4.5, colors::copper);
         }},
        {"dividerHorizontal", [](Canvas& c) { divider(c, false); }},
        {"dividerVertical", [](Canvas& c) { divider(c, true); }},
        {"connectArrow_3pts",
         [](Canvas& c) {
             // It runs to the right, and turns down to the board or tab that it leads to.
             const double x = c.width() - 18, neck = c.height() - 24;
             // Both parts of the shaft are 14 thick and the head is 30 wide. At a height of 60 the
             // neck lies at 36 and the tip at 57.
             const Shape arrow = polygon({{3, 4},
                                          {x + 7, 4},
                                          {x + 7, neck},
                                          {x + 15, neck},
                                          {x, c.height() - 3},
                                          {x - 15, neck},
                                          {x - 7, neck},
                                          {x - 7, 18},
                                          {3, 18}});
             c.solid(arrow, Paint::linear({0, 2}, {0, c.height()}, {{0, 0xFFE9A0}, {1, 0xE08A2E}}),
                     {.outline = 2.5, .soft = 4, .shadow = 0.3, .light = 0.5});
         }},
        {"arrowCommonA",
         [](Canvas& c) {
             const double x = c.width() / 2, middle = c.height() / 2;
             // The lower arrow comes first, so the upper one overlaps it. Each is 32 high and they
             // are 20 apart, so the pair reaches 26 above and 26 below the middle.
             for (const double y : {middle - 6, middle - 26}) {
                 const Shape arrow = blob({{x, y, true},
                                           {x + 34, y + 20, true},
                                           {x + 34, y + 32, true},
                                           {x, y + 17, true},
                                           {x - 34, y + 32, true},
                                           {x - 34, y + 20, true}});
                 c.solid(arrow, Paint::linear({0, y}, {0, y + 30}, {{0, 0xFFF0B0}, {1, 0xF09A2E}}),
                         {.outline = 2.5, .soft = 4, .shadow = 0.3, .light = 0.5});
             }
         }},
        // Slim, since a list that fits its window shows the slider at full length.
        {"partsCommon_scrollBar_rail", [](Canvas& c) { c.fill(box(inset(whole(c), 2, 0), 2), Color(0x1A1426, 0.25)); }},
        {"partsCommon_scrollBar_slider",
         [](Canvas& c) {
             c.fill(box(inset(whole(c), 1, 0), 3), colors::ink.faded(0.55));
             // The gold bar is 1 smaller on every side than the dark one beneath it, which remains
             // as a thin border.
             c.fill(box(inset(whole(c), 2, 1), 2), 0xD29A40);
         }},
        {"bgShop_dimming", [](Canvas& c) { veil(c, Color(0x10142A, 0.72)); }},
        {"tutorial_chara_select_dim",
         [](Canvas& c) {
             // Light, for the brown name on it, and dense below, where the figures stand on no ground of the yard.
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, c.height()},
                                                 {{0, Color(0xFBF3DC, 0.96)},
                                                  {0.16, Color(0xFBF3DC, 0.94)},
                                                  {0.34, Color(0xEFE2C2, 0.8)},
                                                  {0.54, Color(0xEFE2C2, 0.9)},
                                                  {0.58, Color(0xD2B88A, 0.98)},
                                                  {1, Color(0x9A7A50, 1)}}));
         }},
        {"tutorial_massage_dim",
         [](Canvas& c) {
             const double h = c.height();
             c.fill(box(whole(c)),
                    Paint::linear({0, 0}, {0, h}, {{0, Color(0x14122A, 0.8)}, {1, Color(0x14122A, 0.9)}}));
             c.fill(box({0, 0, c.width(), 2}), colors::brass); // the first line begins 12 below the top
         }},
        {"popBalloon",
         [](Canvas& c) {
             // Its words begin 12 from its left edge; its tail points at the guide's chin.
             const Shape balloon = blob({{3, 66},
                                         {9, 42},
                                         {27, 36, true},
                                         {172, 36, true},
                                         {165, 8, true},
                                         {196, 36, true},
                                         {253, 36},
                                         {271, 42},
                                         {277, 66},
                                         {277, 146},
                                         {271, 170},
                                         {253, 177},
                                         {27, 177},
                                         {9, 170},
                                         {3, 146}});
             // The outline does not follow the canvas: its points run from 3 to 277 across and
             // from 8, the end of the tail, to 177 down. A smaller canvas would cut it.
             c.cast(balloon, Color(0x08060E, 0.45), {0, 4}, 5);
             c.solid(balloon, 0xFFFAEA, {.outline = 3, .soft = 10, .shadow = 0.16, .light = 0});
         }},
        {"paramSpace_9pts",
         [](Canvas& c) {
             // Only a shade of the paper: most units have no bonus, and it must not look like a field to fill in.
             const Shape hollow = box(inset(whole(c), 2), 9);
             c.fill(hollow, Color(0xB98440, 0.13));
             // The shade must use the same hollow as the fill, or its edge would show beside the
             // tint.
             c.shade(hollow, Color(0x6A4420, 0.16), {0, 2}, 4);
         }},
        {"valueBase_9pts",
         [](Canvas& c) {
             // Fill, shade and line share one box, so an inset or radius has to be changed in all
             // three.
             c.fill(box(inset(whole(c), 1), 9), 0xD9C08E);
             c.shade(box(inset(whole(c), 1), 9), Color(0x4A2A14, 0.5), {0, 2}, 4);
             c.line(box(inset(whole(c), 1), 9), Color(0x7A5430), 1.5);
         }},
        {"frameHilight",
         [](Canvas& c) {
             // Three lines on one path, each narrower and paler than the last, build up a glow.
             // The widest reaches 5 outward from an inset of 6, so it is not cut at the canvas
             // edge.
             c.line(box(inset(whole(c), 6), 10), Color(0xFFB028, 0.45), 10);
             c.line(box(inset(whole(c), 6), 10), Color(0xFFD45A, 0.9), 5);
             c.line(box(inset(whole(c), 6), 10), 0xFFFBE0, 2);
         }},
        {"rare_wire_9pts", [](Canvas& c) { thinFrame(c, 0xF0BC48); }},
        {"nomal_wire_9pts", [](Canvas& c) { thinFrame(c, 0xAFC0D0); }},
        {"materialSlot_9pts",
         [](Canvas& c) {
             // The slot is sunk first, and the pale line then runs 2.5 inside its edge.
             sunk(c, inset(whole(c), 1.5), 7, 0xB89A6C, 0.55);
             c.line(box(inset(whole(c), 4), 5), Color(0xFFF0C8, 0.5), 1.2);
         }},
        {"mapTitleBar_3pts",
         [](Canvas& c) {
             const Rect r{3, 3, c.width() - 6, c.height() - 8};
             // Here w is the right edge and y the middle height, where both pointed ends lie;
             // neither is a size.
             const double w = r.right(), y = r.y + r.height / 2;
             const Shape plate = blob({{r.x, y, true},
                                       {r.x + 12, r.y, true},
                                       {w - 12, r.y, true},
                                       {w, y, true},
                                       {w - 12, r.bottom(), true},
                                       {r.x + 12, r.bottom(), true}});
             c.cast(plate, Color(0x08060E, 0.5), {0, 3}, 4);
             metal(c, plate, r);
             // The blue plate is the metal one shrunk to 0.92 by 0.78. The shifts are half of what
             // the width loses and 0.22 of y, so the centre stays put: y * 0.78 + y * 0.22 is y
             // again. What is left uncovered forms the metal rim.
             c.solid(plate.placed({0.92, 0, 0, 0.78, c.width() * 0.04, y * 0.22}), Paint::down(r, 0x4C6A9C, 0x2C3F6C),
                     {.outline = 1.5, .soft = 4, .shadow = 0.4, .light = 0.3});
             // The rivets come last, at the height of the pointed ends and 20 from either side of
             // the canvas.
             for (const double x : {20.0, c.width() - 20}) rivet(c, {x, y}, 3);
         }},
    };
}

} // namespace sample
