/*
 * Fills a table of drawing names and functions that paint the entries of a home page onto a
 * canvas. Wide entries go through sign, which paints the frame and calls back for the picture
 * inside; round ones go through token, which returns a finished painter. Building the table paints
 * nothing: sizes are taken from the canvas once a function runs. The order of calls is the order
 * of layers, so later shapes cover earlier ones.
 */
#include "sample/content/ui/Drawings.h"

namespace sample {

namespace {

// A hanging sign: a view behind an arch, with its name on a ribbon below.
void sign(Canvas& c, const char* name, const Color& cloth, double size, const std::function<void(const Rect&)>& view) {
    // The ropes end at 16 while the board begins at 12, so the wood painted afterwards hides their
    // lower ends.
    for (const double x : {c.width() * 0.2, c.width() * 0.8}) rope(c, {x, 0}, {x, 16}, 4);
    const Rect r{8, 12, c.width() - 16, c.height() - 24};
    c.cast(box(r, 16), Color(0x08060E, 0.55), {0, 4}, 6);
    wood(c, r, 16, 0x8A5530);
    const Rect inner = inset(r, 9);
    // The clip lets a view paint past its rectangle, as landscape does. Shade and outline follow,
    // so they lie over the picture's edge.
    c.within(box(inner, 9), [&] { view(inner); });
    c.shade(box(inner, 9), Color(0x180A20, 0.55), {2, 4}, 8);
    c.line(box(inner, 9), colors::ink, 2.2);
    fittings(c, r, 32);
    // The ribbon grows with the letters: size 25 gives a height of 38, from 48.6 to 10.6 above the
    // bottom. The board ends 12 above it, so the ribbon hangs slightly over its lower edge.
    const double height = size + 13;
    ribbon(c, {2, c.height() - height * 1.2 - 3, c.width() - 4, height}, cloth, 17);
    headline(c, name, {24, c.height() - height * 1.2 - 3, c.width() - 48, height}, size);
}

// The hills have points up to 30 outside the rectangle, so this needs the clip that sign sets.
void landscape(Canvas& c, const Rect& r) {
    c.fill(box(r), Paint::down(r, 0x6FB8E0, 0xFFE9B8));
    c.glow({r.x + 40, r.y + 26}, 60, Color(0xFFF6C8, 0.9));
    c.fill(blob({{r.x - 10, r.y + 90},
                 {r.x + 50, r.y + 50},
                 {r.x + 110, r.y + 74},
                 {r.x + 170, r.y + 46},
                 {r.right() + 20, r.y + 80},
                 {r.right() + 20, r.bottom() + 30, true},
                 {r.x - 20, r.bottom() + 30, true}}),
           0x8CBF9A);
    // The nearer hill comes second, to cover the foot of the farther one.
    c.fill(blob({{r.x - 20, r.y + 84},
                 {r.x + 70, r.y + 96},
                 {r.x + 160, r.y + 78},
                 {r.right() + 30, r.y + 96},
                 {r.right() + 30, r.bottom() + 30, true},
                 {r.x - 20, r.bottom() + 30, true}}),
           0x5E9A58);
}

void boss(Canvas& c, bool open) {
    sign(c, "ボス襲来", open ? 0xA83A3A : 0x6A6670, 25, [&](const Rect& r) {
        c.fill(box(r), Paint::radial({r.x + r.width / 2, r.y + 40}, 120,
                                     {{0, open ? Color(0xE0603A) : Color(0x8A8690)},
                                      {1, open ? Color(0x3A1A3A) : Color(0x3E3C48)}}));
        if (open) burst(c, {r.x + r.width / 2, r.y + 34}, 130, 18, Color(0xFFC06A, 0.5));
        draw(c, icons::crackedBell, {r.x + r.width / 2 - 31, r.y - 2, 62, 62});
    });
    if (open) return;
    // The veil comes after the whole sign, so it dims the name too. It reaches 4 below the board
    // because the ribbon hangs lower than the wood.
    c.fill(box({8, 12, c.width() - 16, c.height() - 20}, 16), Color(0x1A1626, 0.45));
}

auto token(Icon icon, const char* name, const Color& face) { // round shields along the side
    // The copy holds just the pointer of the name, so the text must outlive the painter, as
    // literals do.
    return [=](Canvas& c) {
        const Point m{c.width() / 2, 46};
        c.cast(circle(m, 42), Color(0x08060E, 0.55), {0, 4}, 5);
        metal(c, circle(m, 42), {m.x - 42, m.y - 42, 84, 84});
        c.solid(circle(m, 35), Paint::radial({m.x - 8, m.y - 12}, 52, {{0, face.lit(0.45)}, {1, face.dim(0.3)}}),
                {.outline = 2, .soft = 8, .shadow = 0.4, .light = 0.3});
        draw(c, icon, {m.x - 27, m.y - 31, 54, 54});
        // The shield ends at 88 and the ribbon starts at 70, so it covers the lowest 18 of the
        // metal.
        ribbon(c, {2, 70, c.width() - 4, 24}, face.dim(0.1), 10);
        c.text(name, {12, 70, c.width() - 24, 24}, {.size = 17, .edge = 4, .face = Face::Display});
    };
}

} // namespace

Drawings homeParts() {
    return {
        {"myPage_icon_quest",
         [](Canvas& c) {
             sign(c, "クエスト", 0xC0503A, 36, [&](const Rect& r) {
                 landscape(c, r);
                 draw(c, icons::tower, {r.x + 14, r.y + 18, 72, 72});
                 draw(c, icons::swords, {r.x + 92, r.y + 6, 96, 96});
             });
         }},
        {"myPage_icon_event",
         [](Canvas& c) {
             sign(c, "イベント", 0x7A5AB0, 25, [&](const Rect& r) {
                 c.fill(box(r), Paint::down(r, 0x2A3468, 0xA0689A));
                 rope(c, {r.x - 5, r.y + 4}, {r.right() + 5, r.y + 4}, 3, 10);
                 // The lanterns are 54 wide and start 60 apart, which leaves gaps of 6.
                 for (const double x : {16.0, 76.0, 136.0}) draw(c, icons::paperLantern, {r.x + x, r.y + 6, 54, 54});
             });
         }},
        {"myPage_icon_boss", [](Canvas& c) { boss(c, true); }},
        {"myPage_icon_boss_disable", [](Canvas& c) { boss(c, false); }},
        {"myPage_icon_news", token(icons::letter, "お知らせ", 0x4A88A8)},
        {"myPage_icon_present", token(icons::gift, "プレゼント", 0xD07A3A)},
        {"myPage_icon_mission", token(icons::checklist, "ミッション", 0x5C9C78)},
    };
}

} // namespace sample
