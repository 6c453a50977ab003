/*
 * Paints the buttons, tabs, rows and arrows that can be touched, with a separate picture for each
 * state they are shown in. buttons() returns the table from image names to drawings; knob() and
 * store() make an entry from their settings, while the other helpers take the canvas and a state
 * and are wrapped in lambdas. State::Over stands for the pressed look: most helpers then change
 * the face's color, and some also lower the body or leave out its shadow. Sizes follow the canvas,
 * apart from margins, pageArrow() and the contents of store().
 */
#include "sample/content/ui/Drawings.h"

namespace sample {

namespace {

constexpr Color decisive = 0xD06A3C, calm = colors::verdigris, blue = 0x4A78B4;

auto knob(const Color& face, State state, double radius, double marginX = 3, double marginY = 4) {
    return [=](Canvas& c) {
        // The further 4 is taken from the bottom alone. On a canvas 60 high with the usual margin
        // of 4, the button runs from 4 to 52 and leaves 8 below it.
        button(c, {marginX, marginY, c.width() - marginX * 2, c.height() - marginY * 2 - 4}, face, state, radius);
    };
}

// A wide plaque of parchment in oak, for entries with dark text. All its ornament keeps to the ends and is faint where
// pictures and numbers may stand on it.
void plaque(Canvas& c, State state) {
    const bool down = state == State::Over;
    // Pressed, the plaque goes down by 2 with its size unchanged: its lower edge is at height - 9
    // or height - 7. The shadow is left out then, as if it lay on the ground.
    const Rect r{4, down ? 5.0 : 3.0, c.width() - 8, c.height() - 12};
    if (!down) c.cast(box(r, 14), Color(0x08060E, 0.5), {0, 4}, 5);
    wood(c, r, 14, Color(0x8A5530));
    // Before the paper, which covers whatever of the fittings reaches into the middle.
    fittings(c, r, 26);
    const Rect inner = inset(r, 8);
    const Shape paper = notched(inner, 11);
    const Color sheet = down ? Color(0xFFD98A) : Color(0xF6E8C6);
    c.solid(paper, Paint::down(inner, sheet.lit(0.35), sheet.dim(0.1)),
            {.outline = 2, .soft = 9, .shadow = 0.22, .light = 0.3});
    c.within(paper, [&] { // a bell's sound from either side
        // The centers are on the left and right edge of the paper, so within() keeps just the half
        // of the rings that opens inward and none of them run over the oak.
        for (const double x : {inner.x, inner.right()}) c.rings({x, middle(inner).y}, 96, 6, Color(0xB98440, 0.34), 3);
    });
    c.line(notched(inset(inner, 4.5), 9), Color(0xB98440, 0.8), 1.5);
}

// The same for players, whose picture and texts reach almost to its edge: it fills its place, and its frame is slim.
void playerStrip(Canvas& c, State state) {
    const bool down = state == State::Over;
    // This rect does not depend on the state: a pressed strip is told by its color and its missing
    // shadow, and the texts on it need not move.
    const Rect r{2, 1.5, c.width() - 4, c.height() - 4};
    if (!down) c.cast(box(r, 12), Color(0x08060E, 0.5), {0, 1.5}, 1.5);
    wood(c, r, 12, Color(0x8A5530));
    const Rect inner = inset(r, 4);
    const Color sheet = down ? Color(0xFFD98A) : Color(0xF6E8C6);
    c.solid(box(inner, 9), Paint::down(inner, sheet.lit(0.35), sheet.dim(0.1)),
            {.outline = 1.2, .soft = 9, .shadow = 0.22, .light = 0.3});
    c.line(box(inset(inner, 3.5), 6), colors::brass.faded(0.7), 1.2);
    // After the sheet, unlike in plaque(). Only 4 of the frame is left bare here, so the sheet
    // would hide most of the fittings.
    fittings(c, r, 20);
}

// Rows of quests: a banner of pale cloth with gold trim, for dark text.
void questRow(Canvas& c, State state) {
    const bool down = state == State::Over;
    // Disabled is asked first, then Over; any other state gets the pale blue.
    const Color cloth = state == State::Disabled ? Color(0x8A8892) : down ? Color(0xFFC66A) : Color(0xCFE0EE);
    const Rect r{4, down ? 4.0 : 3.0, c.width() - 8, c.height() - 10};
    c.cast(box(r, 12), Color(0x08060E, 0.5), {0, 3}, 4);
    metal(c, box(r, 12), r, state == State::Disabled ? Color(0x9A948E) : colors::brass);
    const Rect inner = inset(r, 5);
    c.fill(box(inner, 8), Paint::linear({0, inner.y}, {0, inner.bottom()},
                                        {{0, cloth.lit(0.25)}, {0.5, cloth}, {1, cloth.dim(0.12)}}));
    // The clip cuts the rings, with radii 34, 56, 78 and 100 round a point near the lower right
    // corner, and gives the square light band at the top the cloth's round corners.
    c.within(box(inner, 8), [&] {
        for (int i = 0; i < 4; ++i)
            c.line(circle({inner.right() - 40, inner.bottom() - 6}, 34 + i * 22.0), Color(0xFFFFFF, 0.3), 3);
        c.fill(box({inner.x, inner.y, inner.width, 14}), Color(0xFFFFFF, 0.12));
    });
    c.shade(box(inner, 8), Color(0x08060E, 0.4), {0, -4}, 6);
    // Last, so that it covers the rim where the clipped parts and the shade end.
    c.line(box(inner, 8), colors::ink, 1.8);
}

// Stands on a rail, so that its label is in the middle of what is left.
void tab(Canvas& c, State state) {
    const bool chosen = state == State::Selected;
    const double top = chosen ? 1 : 3, rail = c.height() - 6;
    // The body ends 12 below the canvas, so its lower round corners are cut off and it seems to
    // run down behind the rail. With a height of 50 it goes from 3, or from 1 when chosen, to 62.
    const Rect r{3, top, c.width() - 6, c.height() - top + 12};
    const Color face = chosen ? Color(0xE8963A) : state == State::Over ? Color(0x33566E) : Color(0x4F7F94);
    metal(c, box(r, 12), r);
    const Rect inner = inset(r, 4.5);
    c.solid(box(inner, 8),
            Paint::linear({0, inner.y}, {0, rail}, {{0, face.lit(0.35)}, {0.5, face}, {1, face.dim(0.2)}}),
            {.outline = 1.8, .soft = 4, .shadow = 0.3, .light = 0.3});
    // Painted over the body to hide where it passes the rail. It takes 4.5 of the last 6 of the
    // height.
    c.solid(box({1.5, rail, c.width() - 3, 4.5}, 1.5),
            Paint::down({0, rail, 1, 4.5}, colors::brass.lit(0.4), colors::brass.dim(0.2)), {.outline = 1.5});
}

void pageArrow(Canvas& c, bool down) {
    const Color face = down ? Color(0xB8662C) : Color(0xF2A83E);
    // Slimmer than the room that takes the touch: the narrowest screen leaves little beside the party's boards.
    const Shape arrow =
        blob({{3, 46}, {9, 36}, {30, 14}, {40, 11}, {47, 18}, {43, 46}, {47, 74}, {40, 81}, {30, 78}, {9, 56}});
    c.cast(arrow, Color(0x08060E, 0.5), {0, 4}, 5);
    metal(c, arrow, arrow.box(), colors::brass, 3.5);
    // The smaller size needs the shifts to stay centered: 46 * 0.76 + 11 is 45.96, and x goes from
    // 3 to 47 to 10.6 to 41.4. New factors need new shifts.
    const Shape inner = arrow.placed({0.7, 0, 0, 0.76, 8.5, 11});
    c.solid(inner, Paint::linear({0, 16}, {0, 78}, {{0, face.lit(0.5)}, {0.5, face}, {1, face.dim(0.2)}}),
            {.outline = 2, .soft = 7, .shadow = 0.35, .light = 0.6});
    c.fill(polygon({{16, 46}, {31, 32}, {28, 46}, {31, 60}}), Color(0xFFFBE8, 0.95));
}

// No store's own badge: a plain one that says what it leads to.
auto store(const char* line, const Color& face) {
    // The copy holds just the pointer to the text, so line must outlive the drawing. The literals
    // in the table do.
    return [=](Canvas& c) {
        button(c, {4, 4, c.width() - 8, c.height() - 14}, face, State::Usual, 16);
        draw(c, icons::purse, {16, 12, 46, 46});
        c.text(line, {64, 10, 160, 22}, {.size = 15, .edge = 4, .face = Face::Display});
        c.text("アップデート", {64, 31, 160, 28}, {.size = 23, .edge = 5, .face = Face::Display});
    };
}

} // namespace

Drawings buttons() {
    // After the radius, knob() takes the margin at the sides and then the one above and below. The
    // popup buttons give only the first and keep 4 for the second.
    return {
        {"popupCommon_button_usual", knob(decisive, State::Usual, 18, 1.5)},
        {"popupCommon_button_over", knob(decisive.mixed(0x6A5A58, 0.35), State::Over, 18, 1.5)},
        {"popupCommon_button_reject", knob(blue, State::Usual, 18, 1.5)},
        {"menuCommon_panelA_usual", [](Canvas& c) { plaque(c, State::Usual); }},
        {"menuCommon_panelA_over", [](Canvas& c) { plaque(c, State::Over); }},
        {"commonButtonS_3pts_usual", knob(calm, State::Usual, 15, 2, 2)},
        {"commonButtonS_3pts_over", knob(calm, State::Over, 15, 2, 2)},
        {"commonButtonS_3pts_disable", knob(calm, State::Disabled, 15, 2, 2)},
        {"commonButtonS_base_3pts",
         [](Canvas& c) {
             const Rect r{14, 6, c.width() - 28, c.height() - 14};
             c.cast(box(r, 20), Color(0x08060E, 0.45), {0, 3}, 5);
             wood(c, r, 20);
             sunk(c, inset(r, 7), 14, 0x4A3226, 0.6);
             // 15 from the ends of the wood, which is 8 inside the hollow that starts at 7.
             for (const double x : {r.x + 15, r.right() - 15}) rivet(c, {x, r.y + r.height / 2}, 4);
         }},
        {"tab_usual", [](Canvas& c) { tab(c, State::Usual); }},
        {"tab_selected", [](Canvas& c) { tab(c, State::Selected); }},
        {"tab_over", [](Canvas& c) { tab(c, State::Over); }},
        {"pageIndex_arrow_usual", [](Canvas& c) { pageArrow(c, false); }},
        {"pageIndex_arrow_over", [](Canvas& c) { pageArrow(c, true); }},
        {"pageIndex_rail_3pts",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 2, 5);
             c.fill(box(r, 11), Color(0x14122A, 0.7));
             c.line(box(r, 11), colors::brass, 1.5);
         }},
        {"bannerGoogleplay", store("新しい冒険へ", 0x5C9A58)},
        {"bannerAppstore", store("新しい冒険へ", 0x4A78B4)},
        {"questMenuPanel_usual", [](Canvas& c) { questRow(c, State::Usual); }},
        {"questMenuPanel_over", [](Canvas& c) { questRow(c, State::Over); }},
        {"questMenuPanel_disable", [](Canvas& c) { questRow(c, State::Disabled); }},
        {"baseFriendStrip_9pts_usual", [](Canvas& c) { playerStrip(c, State::Usual); }},
        {"baseFriendStrip_9pts_over", [](Canvas& c) { playerStrip(c, State::Over); }},
    };
}

} // namespace sample
