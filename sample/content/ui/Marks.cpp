/*
 * Fills a table of names and painters for small marks: element signs, word tags, cursors, items,
 * map places and controls. Helpers returning a closure keep their color, icon or word by value and
 * paint when a canvas is handed to them; the others paint at once. Most entries stand in the first
 * list of marks, and a loop then adds the numbered items, choosing grains, chip or core by number.
 * Many coordinates are fixed numbers made for one canvas size, while others follow the canvas, so
 * a change of size needs a look at both kinds.
 */
#include "sample/content/draw/Scenery.h"
#include "sample/content/figures/Portrait.h"
#include "sample/content/figures/Story.h"
#include "sample/content/ui/Drawings.h"

#include <fmt/format.h>

#include <numbers>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

// An element's sign on a disc of its color.
auto element(int id, Icon icon) {
    return [=](Canvas& c) {
        const double middle = c.width() / 2;
        const Color tone = colors::element(id);
        // The metal disc is 5 larger in radius than the colored one painted over it, and that
        // difference is the visible rim.
        metal(c, circle({middle, middle}, middle - 3), inset(whole(c), 3));
        c.solid(circle({middle, middle}, middle - 8),
                Paint::radial({middle - 6, middle - 8}, middle, {{0, tone.lit(0.3).dim(0.08)}, {1, tone.dim(0.55)}}),
                {.outline = 1.8, .soft = 6, .shadow = 0.5, .light = 0.15});
        draw(c, icon, inset(whole(c), 12));
    };
}

void allElements(Canvas& c) {
    const Point m = middle(whole(c));
    // The radius comes from the width alone, so the circles fit only if the canvas is at least as
    // high as it is wide.
    const double r = m.x;
    metal(c, circle(m, r - 3), inset(whole(c), 3));
    for (int i = 0; i < 5; ++i) {
        // The first slice starts at the top, as y grows downward, and each takes 72 degrees
        // clockwise: slice 0 runs from -90 to -18 degrees, slice 1 from there to 54.
        const double from = -pi / 2 + i * 2 * pi / 5;
        Shape slice = arc(m, r - 8, from, from + 2 * pi / 5);
        // An arc alone has no wedge shape; the line to the middle and the close make it one. The
        // list sets the order round the disc, which by the ids in marks is fire, light, tree,
        // water, dark.
        c.fill(slice.line(m).close(), colors::element(std::array{1, 4, 2, 3, 5}[static_cast<std::size_t>(i)]));
    }
    // Shade and outline go round the whole disc after the slices, so the five read as one piece.
    c.shade(circle(m, r - 8), Color(0x241230, 0.5), {-3, -3}, 6);
    c.line(circle(m, r - 8), colors::ink, 1.8);
    handBell(c, inset(whole(c), 20, 17), 0xFFE9B0, 2);
}

// A small flag with a word, leaning as if pinned on.
auto wordTag(const char* word, const Color& tone, double size) {
    return [=](Canvas& c) {
        const Rect r = inset(whole(c), 3, 5);
        // The right edge is notched 6 inward at half height, which gives the tag its flag's tail.
        // The slanted top and bottom edges rise by 4 towards the right.
        const Shape tag = polygon({{r.x, r.y + 4},
                                   {r.right(), r.y},
                                   {r.right() - 6, r.y + r.height / 2},
                                   {r.right(), r.bottom() - 4},
                                   {r.x, r.bottom()}});
        c.cast(tag, Color(0x08060E, 0.5), {0, 2}, 3);
        c.solid(tag, Paint::down(r, tone.lit(0.3), tone.dim(0.1)),
                {.outline = 2.2, .soft = 4, .shadow = 0.35, .light = 0.5});
        // The text box stops 4 short of the right edge, which moves the centre of the box 2 to the
        // left, away from the notch.
        c.text(word, {r.x, r.y, r.width - 4, r.height}, {.size = size, .edge = 3.5, .face = Face::Display});
    };
}

void emptyPlace(Canvas& c, double radius = 14) {
    sunk(c, inset(whole(c), 3), radius, Paint::down(whole(c), 0x4A4254, 0x6A5C68), 0.7);
    // This line lies 3.5 inside the edge of the hollow, so its corners are rounder by less: the
    // default 14 becomes 10. A radius passed in must stay above 4.
    c.line(box(inset(whole(c), 6.5), radius - 4), colors::brass.faded(0.7), 1.5);
}

void pickFrame(Canvas& c, const Rect& r, const Color& tone) {
    // The broad faint line comes first and shows as a halo of 3.25 on either side of the rod.
    c.line(box(r, 16), tone.faded(0.4), 11);
    rod(c, box(r, 16), tone, 4.5);
}

// The evolution items: grains of the great bell, chips and cores of colored glass, and its clapper. The ring of their
// map shows round them, and the plate below them carries their count.
auto inRing(Drawing item) {
    // Items are painted around the middle of a field of 80 and shrunk to 64 here. The point 40, 40
    // lands on 40, 38, which leaves more room below than above.
    return [=](Canvas& c) { c.placed({0.8, 0, 0, 0.8, 8, 6}, [&] { item(c); }); };
}

void chip(Canvas& c, const Color& tone) {
    const Shape glass = polygon({{44, 6}, {70, 22}, {66, 60}, {38, 74}, {14, 52}, {18, 22}});
    c.solid(glass, Paint::linear({14, 6}, {66, 74}, {{0, tone.lit(0.75)}, {0.5, tone}, {1, tone.dim(0.35)}}),
            {.outline = 2.6, .soft = 8, .shadow = 0.4, .light = 0.8});
    // The clip is needed for the rings: the largest has radius 25, but the lower left edge of the
    // glass is only about 23.5 from their centre.
    c.within(glass, [&] {
        // Wider rings are fainter: radius 8 gets an opacity of about 0.61, radius 25 gets 0.3.
        for (const double r : {8.0, 16.0, 25.0}) c.line(circle({40, 44}, r), Color(0xFFFFFF, 0.75 - r * 0.018), 2);
        c.fill(polygon({{40, 8}, {22, 24}, {20, 40}, {34, 20}}), Color(0xFFFFFF, 0.7));
    });
}

void core(Canvas& c, const Color& tone) {
    c.glow({40, 40}, 40, tone.lit(0.3).faded(0.85));
    // The lower tip is shared by the outline and two of the facet lines, so moving it here keeps
    // them joined.
    const Point low{40, 72};
    const Shape gemShape = polygon({{26, 10}, {54, 10}, {70, 32}, low, {10, 32}});
    c.solid(gemShape, Paint::down({0, 8, 0, 64}, tone.lit(0.2), tone.dim(0.3)),
            {.outline = 2.6, .soft = 6, .shadow = 0.35, .light = 0.9});
    // The pale patch is the upper middle facet; its corners must match the ends of the facet lines
    // below.
    c.fill(polygon({{26, 10}, {54, 10}, {52, 32}, {28, 32}}), Color(0xFFFFFF, 0.42));
    c.line(polygon({{10, 32}, {70, 32}}) + polygon({{28, 32}, low}) + polygon({{52, 32}, low}) +
               polygon({{26, 10}, {28, 32}}) + polygon({{54, 10}, {52, 32}}),
           Color(0xFFFFFF, 0.55), 1.6);
    sparkle(c, {58, 18}, 11);
    // Two short arcs on the right and two on the left. The outer radius of 39 with its line width
    // still ends just inside the field of 80.
    for (const double r : {34.0, 39.0})
        c.line(arc({40, 40}, r, -0.5, 0.5) + arc({40, 40}, r, pi - 0.5, pi + 0.5), Color(0xFFFFFF, 0.7), 1.6);
}

// The count must be 1 to 3, since it picks a row of the table by count - 1 without a check. The
// loop in marks passes just these.
void grains(Canvas& c, int count) {
    // Row 0 holds the place of a single grain, row 2 those of three. The empty rectangles fill up
    // the rows and are not read, as the loop stops at the count.
    constexpr Rect places[3][3] = {{{18, 18, 46, 46}, {}, {}},
                                   {{6, 8, 44, 44}, {32, 32, 42, 42}, {}},
                                   {{24, 2, 46, 46}, {2, 28, 42, 42}, {34, 34, 44, 44}}};
    // The glow widens with the heap: radius 33 for one grain, 39 for three.
    c.glow({40, 42}, 30 + count * 3.0, colors::lamp.faded(0.7));
    for (int i = 0; i < count; ++i) draw(c, icons::grain, places[count - 1][i]);
    if (count > 1) sparkle(c, {20, 18}, 10);
}

void clapper(Canvas& c) { // it swings a little to the left
    c.glow({40, 44}, 40, colors::lamp.faded(0.9));
    // The arcs on the right hint at the swing. They stay outside the tilted group below, so their
    // angles are those of the canvas.
    for (const double r : {30.0, 36.0}) c.line(arc({40, 52}, r, -0.35, 0.75), Color(0xFFFFFF, 0.75), 1.8);
    // A turn of about 14 degrees with a shift that keeps the piece in its field: the ring at 40,
    // 13 moves to about 48, 14 and the lower end of the weight at 40, 74 to about 33, 73.
    c.placed({0.97, 0.24, -0.24, 0.97, 12, -8}, [&] {
        rod(c, circle({40, 13}, 6), colors::brass.lit(0.3), 3.5);
        const Finish look{.outline = 2.4, .soft = 6, .shadow = 0.35, .light = 0.7};
        // Stem and tip come before the weight, which hides their inner ends: the stem runs to 42
        // although the weight starts at 36, and the tip starts at 68 although the weight ends at
        // 74. The collar comes last and covers the upper joint.
        c.solid(polygon({{37, 18}, {43, 18}, {46, 42}, {34, 42}}), colors::brass.lit(0.2), look);
        c.solid(box({36, 68, 8, 12}, 3), colors::brass.lit(0.2), look);
        std::vector<Stop> tones; // all elements, one running into the next
        // The stops lie at 0.1, 0.3, 0.5, 0.7 and 0.9, for the element ids 1 to 5.
        for (int i = 0; i < 5; ++i) tones.push_back({0.1 + i * 0.2, colors::element(i + 1).lit(0.2)});
        const Shape weight = blob({{34, 36}, {46, 36}, {59, 52}, {54, 68}, {40, 74}, {26, 68}, {21, 52}});
        c.solid(weight, Paint::linear({24, 40}, {56, 72}, tones), look);
        c.fill(oval({28, 42, 13, 17}), Color(0xFFFFFF, 0.7));
        c.solid(box({30, 33, 20, 7}, 3), colors::brass.lit(0.35), look);
    });
    sparkle(c, {62, 28}, 12);
}

// An area of the quest map: its bell on a frame, over a ribbon for the name.
void place(Canvas& c) {
    const double m = c.width() / 2;
    // The shadow and the bushes are dark, for the thin bright letters of the campaign and of the mark. Many areas have
    // neither, so nothing may look as if something were missing.
    c.cast(oval({m - 92, 76, 184, 44}), Color(0x14122A, 0.72), {0, 0}, 8);
    // The bushes stand at fixed points while the frame is measured from the middle, so another
    // canvas width would shift them against each other.
    bush(c, {202, 68}, 74, 0x24503E);
    bush(c, {178, 68}, 94, 0x1E4638);
    // The posts run from 16 to 70. The roof later covers their tops and the ribbon, from 62 on,
    // their feet.
    for (const double x : {m - 26, m + 26}) wood(c, {x - 4, 16, 8, 54}, 3);
    const Shape roof =
        blob({{m - 44, 22, true}, {m - 24, 13}, {m, 1, true}, {m + 24, 13}, {m + 44, 22, true}, {m, 16}});
    // The bell is 38 wide and the gap between the posts 44, so 3 stays free on each side. It comes
    // before the roof, which overlaps its top.
    handBell(c, {m - 19, 17, 38, 44}, 0xE0AE4C);
    c.solid(roof, Paint::down({0, 0, 0, 24}, 0xE0694A, 0x9C4030),
            {.outline = 2.5, .soft = 6, .shadow = 0.4, .light = 0.5});
    ribbon(c, {10, 62, c.width() - 20, 36}, 0x3E6496, 20);
}

auto slot(const Color& tone) {
    return [=](Canvas& c) {
        const Rect r = inset(whole(c), 3);
        c.cast(box(r, 12), Color(0x08060E, 0.4), {0, 2}, 4);
        c.solid(box(r, 12), Paint::down(r, tone.lit(0.35), tone.dim(0.1)),
                {.outline = 2.5, .soft = 6, .shadow = 0.35, .light = 0.5});
    };
}

auto mail(bool in) {
    return [=](Canvas& c) {
        const Color tone = in ? 0x5C9C58 : 0x4A78B4;
        const Rect r = inset(whole(c), 3, 8);
        ribbon(c, {r.x, r.y, r.width, r.height - 6}, tone, 12);
        draw(c, icons::letter, {18, 13, 28, 28});
        c.text(in ? "受信" : "送信", {46, 13, 46, 26}, {.size = 18, .edge = 4, .face = Face::Display});
    };
}

} // namespace

Drawings marks() {
    Drawings all{
        {"iconElement_fire", element(1, icons::fire)},
        {"iconElement_tree", element(2, icons::tree)},
        {"iconElement_water", element(3, icons::water)},
        {"iconElement_light", element(4, icons::light)},
        {"iconElement_dark", element(5, icons::dark)},
        {"iconElement_all", allElements},
        {"pageIndex_dots",
         [](Canvas& c) {
             c.solid(circle(middle(whole(c)), 6), 0x8FA6C0, {.outline = 2, .soft = 3, .shadow = 0.4, .light = 0.5});
         }},
        {"pageIndex_cursor",
         [](Canvas& c) {
             c.glow({16, 16}, 16, colors::lamp.faded(0.8));
             c.solid(circle({16, 16}, 9), 0xFFC84A, {.outline = 2, .soft = 4, .shadow = 0.4, .light = 0.8});
         }},
        {"iconMyPage_badge",
         [](Canvas& c) {
             const Shape disc = circle({20, 18.5}, 16);
             c.cast(disc, Color(0x08060E, 0.5), {0, 2}, 3);
             c.fill(disc, 0xFFF3D6);
             // The red disc is 3 smaller in radius than the pale one, which leaves a light rim.
             // Its gradient is given just a top and a height, 5 to 32, about the extent of the
             // disc.
             c.solid(circle({20, 18.5}, 13), Paint::down({0, 5, 0, 27}, 0xF2684A, 0xC02E34),
                     {.outline = 0, .soft = 4, .shadow = 0.3, .light = 0.5});
             c.line(disc, colors::ink, 2);
         }},
        {"news_icon_event", wordTag("イベント", 0xE08A2E, 15)},
        {"news_icon_important", wordTag("重要", 0xD0453C, 17)},
        {"news_icon_etc", wordTag("お知らせ", 0x4A88A8, 15)},
        {"iconCdt_new", wordTag("NEW!", 0xE0503C, 20)},
        {"iconCdt_clear", wordTag("CLEAR", 0x3F8FCF, 18)},
        {"iconChr_0000",
         [](Canvas& c) {
             emptyPlace(c);
             c.veiled(0.28, [&] { draw(c, icons::helmet, {28, 26, 64, 64}); });
         }},
        {"iconExtra_rare", filledBy(icons::star, 1)},
        {"iconExtra_luck", filledBy(icons::crown, 1)},
        {"iconExtra_favorite", filledBy(icons::padlock, 1)},
        {"iconExtra_party",
         [](Canvas& c) {
             ribbon(c, {1, 1, c.width() - 2, 20}, 0x3F8A5E, 10);
             c.text("編成中", {10, 1, c.width() - 20, 20}, {.size = 14, .edge = 3.5, .face = Face::Display});
         }},
        {"iconExtra_cursorSelecting",
         [](Canvas& c) {
             pickFrame(c, {8, 8, 124, 124}, 0x3AE8FF); // not gold, as the frames of rare units are
             // The disc sits on the right side of the frame, and its gradient runs from 58 to 86,
             // exactly its top to its bottom.
             c.solid(circle({126, 72}, 14), Paint::down({0, 58, 0, 28}, 0xF0744A, 0xB83A2E),
                     {.outline = 2, .soft = 4, .shadow = 0.3, .light = 0.5});
         }},
        {"iconExtra_cursorPointing", [](Canvas& c) { pickFrame(c, inset(whole(c), 8), 0x6FD0F0); }},
        {"currentCursor", [](Canvas& c) { pickFrame(c, inset(whole(c), 7), 0xFFC43A); }},
        {"cursorEvItem",
         [](Canvas& c) {
             // Small enough that an arrow pointing up ends below the item's name.
             const Point m{60, 60};
             const Shape tip = polygon({{91, 38}, {113, 60}, {91, 82}, {96, 60}});
             // Ring and tip cast one joint shadow before either is painted, so the shadow of one
             // does not darken the other.
             c.cast(circle(m, 39) + tip, Color(0x08060E, 0.7), {0, 0}, 5);
             // The tip comes before the ring, whose outer edge at 100.5 covers the tip's notched
             // base at 96.
             c.solid(tip, 0xF2F2F6, {.outline = 2.4, .ink = 0x303038, .soft = 5, .shadow = 0.2, .light = 0.5});
             c.fill(circle(m, 36), Paint::radial(m, 36, {{0, Color(0x6A6A78, 0.95)}, {1, Color(0x282830, 0.95)}}));
             c.line(circle(m, 36), Color(0x303038), 9);
             // Being 4 narrower than the dark line under it, the light ring keeps a dark border of
             // 2 on both sides.
             c.line(circle(m, 36), Color(0xE8E8EC), 5);
         }},
        {"baseEvItem",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 3, 1.5);
             metal(c, box(r, 12), r, colors::brass, 2);
             c.fill(box(inset(r, 3), 9), Paint::down(r, 0x2A2640, 0x4A4468));
             c.shade(box(inset(r, 3), 9), Color(0x08060E, 0.6), {0, 3}, 4);
             c.line(box(inset(r, 3), 9), colors::ink, 1.4);
         }},
        {"iconItm_Gold", filledBy(icons::coin)},
        {"iconItm_orb", filledBy(icons::orb)},
        {"iconItm_treasureBox", filledBy(icons::chest)},
        {"iconEvItem_14", inRing(clapper)},
        {"iconEpisode_base", place},
        {"iconEpisode_cursor",
         [](Canvas& c) {
             // Squeezing the height to 0.55 turns the round glow into a flat one. Its centre moves
             // from 64 to about 79, near the middle of the frame drawn below at 60 to 100.
             c.placed({1, 0, 0, 0.55, 0, 44}, [&] {
                 c.glow({c.width() / 2, 64}, c.width() / 2 - 2, Color(0xFFF2B0, 0.8));
             });
             c.line(box({8, 60, c.width() - 16, 40}, 8), Color(0xFFF6C8, 0.95), 3);
         }},
        {"exp_icon",
         [](Canvas& c) {
             c.solid(star({21, 22}, 20, 8, 0.78), 0x4FA8D8, {.outline = 2.2, .soft = 5, .shadow = 0.4, .light = 0.6});
             c.text("EXP", {2, 11, 38, 20}, {.size = 15, .edge = 3.5, .face = Face::Display});
         }},
        {"iconFriend_requestIn", mail(true)},
        {"iconFriend_requestOut", mail(false)},
        {"sound_icon", filledBy(icons::speaker, 3)},
        {"skip_icon_usual",
         [](Canvas& c) {
             button(c, {3, 3, c.width() - 6, c.height() - 10}, 0x4A5A86, State::Usual, 14);
             c.text("スキップ", {10, 3, 66, 32}, {.size = 15, .edge = 3.5, .face = Face::Display});
             // Each triangle is 11 wide, so the second starts where the first ends.
             for (const double x : {78.0, 89.0})
                 c.solid(polygon({{x, 12}, {x + 11, 19}, {x, 26}}), 0xFFE9A8,
                         {.outline = 2, .soft = 2, .shadow = 0, .light = 0});
         }},
        {"scenarioNextImage",
         [](Canvas& c) {
             c.glow({20, 20}, 20, colors::lamp.faded(0.7));
             handBell(c, {9, 5, 22, 28}, 0xF6C65E, 2);
         }},
        {"sound_slider_base",
         [](Canvas& c) {
             const Rect r{40, 47, c.width() - 80, 18}; // below its label, behind the middle of the knob
             metal(c, box(r, 9), r);
             c.fill(box(inset(r, 4), 5), 0x2A2238);
             // Dots are 24 apart, from 58 on. The last one lies as far from the right end as the
             // first from the left only if the width less 116 divides by 24.
             for (double x = 58; x <= c.width() - 58; x += 24) c.fill(circle({x, 56}, 1.6), colors::brass.lit(0.3));
         }},
        {"slider_button",
         [](Canvas& c) {
             handBell(c, {11, 4, 34, 46}, 0xF0BE54);
         }},
        {"checkMarkBase",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 5);
             metal(c, box(r, 9), r);
             sunk(c, inset(r, 5), 6, 0xFFF8E6, 0.45);
         }},
        {"checkMark",
         [](Canvas& c) {
             const Shape tick = thread({{10, 25, true}, {20, 36, true}, {39, 10, true}});
             rod(c, tick, 0xE8603A, 8.5);
             // A copy moved up and to the left lies on the rod as its gleam.
             c.line(tick.moved(-0.8, -1.5), Color(0xFFD0A0, 0.8), 2.4);
         }},
        {"shadow_circle",
         [](Canvas& c) {
             // Nothing but a shadow is painted; there is no body above it.
             c.cast(oval(inset(whole(c), 14, 8)), Color(0x0A0614, 0.62), {0, 0}, 9);
         }},
        {"navigator_icon",
         [](Canvas& c) {
             // slot returns a painter, which is called at once to lay the ground under the
             // portrait.
             slot(0x4A6898)(c);
             c.within(box(inset(whole(c), 9), 7), [&] { figures::portrait(c, figures::linde(), {30, 34, 56, 56}); });
             // This line is centred 8 from the edge and 2 wide, so it borders the portrait, which
             // is clipped at 9.
             c.line(box(inset(whole(c), 8), 8), colors::brass.lit(0.3), 2);
         }},
        {"input_arrow",
         [](Canvas& c) {
             c.solid(polygon({{7, 5}, {27, 16}, {7, 27}, {12, 16}}), 0xFFC84A,
                     {.outline = 2.4, .soft = 4, .shadow = 0.3, .light = 0.6});
         }},
    };
    // Numbers get two digits, from 01 to 13. The closure copies id because it runs after the loop
    // is over.
    for (int id = 1; id <= 13; ++id)
        all[fmt::format("iconEvItem_{:02}", id)] = inRing([id](Canvas& c) {
            if (id <= 3) return grains(c, id);
            // Both groups walk through the same five elements: 4 to 8 give 1 to 5, and 9 to 13
            // give 1 to 5 again.
            const Color tone = colors::element((id - 4) % 5 + 1);
            id <= 8 ? chip(c, tone) : core(c, tone);
        });
    return all;
}

} // namespace sample
