/*
 * Paints the bars at the top and bottom of a page and what sits on them: fields for numbers, the
 * bars that fill them, footer tabs with their icons, the title board and the back button.
 * headerAndFooter() returns the table from image names to drawings, which run later on a canvas of
 * their own. The pieces are separate pictures meant to meet, so many numbers here depend on each
 * other: grooves on the bars' height, tabs and icons on a common width of 120, and the tag on what
 * is drawn on it. Shapes often begin or end outside the canvas to hide an edge.
 */
#include "sample/content/ui/Drawings.h"

namespace sample {

namespace {

// The upper and lower color of both the header and the footer, shared so that the two match.
constexpr Color night = 0x2B3A63, deep = 0x1A2340;

// A field of the header: an icon, room for numbers at its right, and a groove for a bar below them.
void field(Canvas& c, Icon icon, double barWidth = 0) {
    const Rect r = inset(whole(c), 2);
    metal(c, box(r, 9), r, colors::brass, 2);
    sunk(c, inset(r, 3.5), 6, Paint::down(r, 0x2A2238, 0x4A3A4E), 0.6);
    // A width of 0 means no bar. The groove is 1.5 larger all round than the bar, which ends 7
    // from the right: on a canvas 160 wide, 98 gives a groove from 53.5 to 154.5 for a bar from 55
    // to 153. Its height of 11 leaves 8, the height over which the bars' colors run.
    if (barWidth > 0) c.fill(box({c.width() - 7 - barWidth - 1.5, 22.5, barWidth + 3, 11}, 4), 0x120E1C);
    // With a bar the icon is smaller, to leave more of the width to the numbers and the groove.
    draw(c, icon, barWidth > 0 ? Rect{3, 4, 25, 25} : Rect{4, 4, 30, 30});
}

void tab(Canvas& c, State state) {
    const bool lit = state == State::Selected, down = state == State::Over;
    const Rect r{3, down ? 5.0 : 3.0, c.width() - 6, c.height() - 8};
    // The top of the curve is at r.x + 60 - 3 = 60, the middle of a canvas 120 wide. The rays
    // below and footerIcon() count on that width too.
    const Shape rim = blob({{r.x, r.bottom() - 8},
                            {r.x, r.y + 16},
                            {r.x + 12, r.y + 4},
                            {r.x + 60 - 3, r.y},
                            {r.right() - 12, r.y + 4},
                            {r.right(), r.y + 16},
                            {r.right(), r.bottom() - 8},
                            {r.right() - 8, r.bottom()},
                            {r.x + 8, r.bottom()}});
    if (!down) c.cast(rim, Color(0x08060E, 0.6), {0, 3}, 4);
    metal(c, rim, r, down ? colors::brass.dim(0.3) : colors::brass, 2.5);
    // Shrinks the rim about its own middle. A factor s needs a shift of (1 - s) / 2 of the size:
    // 0.0375 of the width for 0.925 and 0.0575 of the height for 0.885. The further r.y * 0.115
    // makes up for r not beginning at 0, so the plate follows when the tab is pressed.
    const Shape plate = rim.placed({0.925, 0, 0, 0.885, c.width() * 0.0375, r.y * 0.115 + r.height * 0.0575});
    const Color face = lit ? 0xF2A83E : 0x3F6E8C;
    c.fill(plate, Paint::linear({0, r.y}, {0, r.bottom()},
                                {{0, face.lit(lit ? 0.6 : 0.35)}, {0.55, face}, {1, face.dim(lit ? 0.1 : 0.3)}}));
    // Pressed, the shade turns round from -3 to 5 and gets darker, which makes the plate look sunk
    // instead of raised.
    c.shade(plate, Color(0x100818, down ? 0.7 : 0.4), {0, down ? 5.0 : -3.0}, 6);
    // Clipped to the plate, as rays of 70 would run over the rim, and drawn before the dark line
    // so that their ends are covered.
    if (lit) c.within(plate, [&] { burst(c, {60, 34}, 70, 14, Color(0xFFF6C8, 0.55)); });
    c.line(plate, colors::ink, 1.8);
}

auto footerIcon(Icon icon, const char* caption) {
    return [=](Canvas& c) {
        // Only the sign and its caption, with no ground of their own. Both are centered on x 60.
        // The caption is held as a pointer, so it has to be a literal or another text that
        // outlives the drawing.
        draw(c, icon, {40, 8, 40, 40});
        c.text(caption, {6, 48, 108, 20}, {.size = 18, .edge = 4.5, .face = Face::Display});
    };
}

// The back button hangs below the header, whose strip hides the upper part of its ropes.
void hangingTag(Canvas& c, double top, bool pressed) {
    const double y = top + (pressed ? 2 : 0), right = c.width() - 8;
    // The ropes start at the canvas's upper edge and go 4 into the tag, which is painted later and
    // hides their ends. They follow y, so a pressed tag hangs on longer ropes and does not come
    // loose.
    for (const double x : {26.0, right - 20}) rope(c, {x, 0}, {x, y + 4}, 4);
    // right is a position, so the width is right - 5 and the tag ends at right, 8 before the
    // canvas's edge.
    const Rect r{5, y, right - 5, 31};
    const Shape tag = blob({{r.x, r.y + 15.5, true},
                            {r.x + 14, r.y, true},
                            {r.right(), r.y, true},
                            {r.right(), r.bottom(), true},
                            {r.x + 14, r.bottom(), true}});
    c.cast(tag, Color(0x08060E, 0.5), {0, 3}, 4);
    c.solid(tag, Paint::down(r, Color(pressed ? 0x8A4328 : 0xDE8A4C), Color(pressed ? 0x6E3220 : 0xA04E2C)),
            {.outline = 2.5, .soft = 5, .shadow = 0.4, .light = 0.7});
}

void backButton(Canvas& c, bool pressed) {
    hangingTag(c, 42, pressed);
    // The middle of the tag: 42 plus half its height of 31. The 2 for a pressed button repeats the
    // one in hangingTag(); if they differ, the arrow and the word slide on the tag.
    const double y = 57.5 + (pressed ? 2 : 0);
    const Shape arrow =
        polygon({{16, y}, {28, y - 9}, {28, y - 3.5}, {40, y - 3.5}, {40, y + 3.5}, {28, y + 3.5}, {28, y + 9}});
    c.line(arrow, colors::ink, 4);
    c.fill(arrow, 0xFFF3CE);
    c.text("戻る", {42, y - 13, 60, 24}, {.size = 20, .edge = 4, .face = Face::Display});
}

} // namespace

Drawings headerAndFooter() {
    return {
        {"header_panel_base_3pt",
         [](Canvas& c) {
             // It ends with its fields and has little shadow: a page's title begins 45 from the top.
             const Rect r{-10, -10, c.width() + 20, 48};
             // The rect lies 10 outside at the top and both sides, so the one edge to be seen is
             // the lower, at -10 + 48 = 38.
             c.cast(box(r), Color(0x08060E, 0.35), {0, 1}, 3);
             c.fill(box(r), Paint::linear({0, 0}, {0, 42}, {{0, night.lit(0.12)}, {0.5, night}, {1, deep}}));
             // The brass takes the last 4.5 of the panel, and the dark lines of 1.5 above and
             // below it bring the whole trim to 32 through 39.5.
             c.fill(box({0, 33.5, c.width(), 4.5}),
                    Paint::linear({0, 33.5}, {0, 38},
                                  {{0, colors::brass.lit(0.7)}, {0.5, colors::brass}, {1, colors::brass.dim(0.35)}}));
             c.fill(box({0, 32, c.width(), 1.5}) + box({0, 38, c.width(), 1.5}), colors::ink);
         }},
        {"signboard_button_base",
         [](Canvas& c) {
             const Rect r{4, -14, c.width() - 8, 60};
             const Shape crest = blob({{r.x, r.y, true},
                                       {r.right(), r.y, true},
                                       {r.right() - 4, 30},
                                       {r.right() - 30, 40},
                                       {c.width() / 2, 46},
                                       {r.x + 30, 40},
                                       {r.x + 4, 30}});
             c.cast(crest, Color(0x08060E, 0.5), {0, 2}, 4);
             metal(c, crest, r);
             // The width shrinks about the middle, but the height shrinks from 0. So the top stays
             // outside the canvas, at -12.6, and the tip rises from 46 to 41.4, which leaves metal
             // to be seen at the sides and below but none above.
             const Shape inner = crest.placed({0.9, 0, 0, 0.9, c.width() * 0.05, 0});
             c.solid(inner, Paint::down({0, 0, 0, 42}, 0x7A3B2C, 0xA8573A),
                     {.outline = 1.8, .soft = 6, .shadow = 0.5, .light = 0.1});
             handBell(c, {c.width() / 2 - 14, 4, 28, 33}, 0xF0BE54, 2);
             // Two arcs on each side of the bell, the farther one fainter. The right ones span
             // 0.44 either way of 0; the left ones are the same about pi, 3.14 - 0.44 = 2.7 to
             // 3.14 + 0.44 = 3.58.
             for (const double side : {-1.0, 1.0})
                 for (const double reach : {22.0, 30.0})
                     c.line(arc({c.width() / 2, 21}, reach, side < 0 ? 2.7 : -0.44, side < 0 ? 3.58 : 0.44),
                            Color(0xFFE9B0, reach > 25 ? 0.5 : 0.9), 2);
         }},
        {"headerCommon_panel_rank",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 2);
             // The same ground as in field(), written out because this panel has words in place of
             // an icon. A change to one has to be made in the other for the header to look even.
             metal(c, box(r, 9), r, colors::brass, 2);
             sunk(c, inset(r, 3.5), 6, Paint::down(r, 0x2A2238, 0x4A3A4E), 0.6);
             c.text("RANK", {8, 5, 40, 13}, {.size = 12, .color = 0xFFE2A0, .edge = 3, .face = Face::Display});
             // Holds a bar of 180 by 8 with 1.5 to spare on every side, as in field().
             c.fill(box({82.5, 22.5, 183, 11}, 4), 0x120E1C);
             c.text("EXP", {46, 22, 34, 13}, {.size = 11, .color = 0xFFE2A0, .edge = 3, .face = Face::Display});
         }},
        {"headerCommon_panel_AP", [](Canvas& c) { field(c, icons::soup, 98); }},
        {"headerCommon_panel_guildpoint", [](Canvas& c) { field(c, icons::banner, 98); }},
        {"headerCommon_panel_guildpoint_disable",
         [](Canvas& c) {
             c.fill(box(inset(whole(c), 1), 9), Color(0x1A1626, 0.78));
             draw(c, icons::padlock, {c.width() / 2 - 13, 6, 26, 26});
         }},
        {"headerCommon_panel_currency", [](Canvas& c) { field(c, icons::coin); }},
        {"headerCommon_panel_jewel", [](Canvas& c) { field(c, icons::orb); }},
        {"cool_time_panel",
         [](Canvas& c) {
             // Begins 6 above the canvas, so its upper edge is hidden and it seems to come out
             // from under something; the lower edge is 4 above the canvas's end.
             const Rect r{2, -6, c.width() - 4, c.height() + 2};
             c.solid(box(r, 8), Paint::down(r, 0x3A2E44, 0x5A4658),
                     {.outline = 2, .soft = 4, .shadow = 0.4, .light = 0});
             c.line(box(inset(r, 2.5), 6), colors::brass, 1.2);
         }},
        {"headerCommon_bar_exp",
         [](Canvas& c) {
             // The colors run over a fixed 8, the height that the grooves leave free, and not over
             // the canvas. The two bars after this one do the same.
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, 8}, {{0, 0xFFF6B8}, {0.4, 0xFFC845}, {1, 0xE08A1E}}));
         }},
        {"headerCommon_bar_AP",
         [](Canvas& c) {
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, 8}, {{0, 0xE0FFC0}, {0.4, 0x86D84E}, {1, 0x3E9838}}));
         }},
        {"headerCommon_bar_gp",
         [](Canvas& c) {
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, 8}, {{0, 0xD2F2FF}, {0.4, 0x5CB4F0}, {1, 0x2C6CC0}}));
         }},

        {"bg_drop_shadw_bottom",
         [](Canvas& c) { c.fill(box(whole(c)), Paint::down(whole(c), Color(0x08060E, 0), Color(0x08060E, 0.75))); }},
        {"footer_panel_base_3pt",
         [](Canvas& c) {
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, 80}, {{0, night.lit(0.1)}, {0.4, night}, {1, deep}}));
             c.fill(box({0, 0, c.width(), 6}),
                    Paint::linear({0, 0}, {0, 6},
                                  {{0, colors::brass.lit(0.7)}, {0.5, colors::brass}, {1, colors::brass.dim(0.35)}}));
             c.fill(box({0, 6, c.width(), 1.5}), colors::ink);
         }},
        {"footer_button_base_panel",
         [](Canvas& c) {
             // Reaches 22 below the canvas, so that the lower edge of the wood is not seen.
             const Rect r{2, 2, c.width() - 4, c.height() + 20};
             wood(c, r, 14);
             // Six rivets at x 163, 299 and so on to 843. This fits seven tabs of 120, one every
             // 136 from x 35: the gaps are 16 wide, and 8 back from the next tab is the middle of
             // a gap.
             for (int i = 0; i < 6; ++i) rivet(c, {35 + 136 * (i + 1) - 8.0, 42}, 4);
             for (const double x : {17.0, c.width() - 17}) rivet(c, {x, 42}, 5);
         }},
        {"footerCommon_buttonA_usual", [](Canvas& c) { tab(c, State::Usual); }},
        {"footerCommon_buttonA_over", [](Canvas& c) { tab(c, State::Over); }},
        {"footerCommon_buttonA_selected", [](Canvas& c) { tab(c, State::Selected); }},
        {"footerCommon_icon_home", footerIcon(icons::tower, "ホーム")},
        {"footerCommon_icon_unit", footerIcon(icons::helmet, "ユニット")},
        {"footerCommon_icon_shop", footerIcon(icons::purse, "ショップ")},
        {"footerCommon_icon_gacha", footerIcon(icons::callBell, "ガチャ")},
        {"footerCommon_icon_friend", footerIcon(icons::friends, "フレンド")},
        {"footerCommon_icon_union", footerIcon(icons::banner, "ユニオン")},
        {"footerCommon_icon_other", footerIcon(icons::cog, "メニュー")},
        {"footerCommon_icon_union_lock",
         [](Canvas& c) {
             // A dark veil over the tab's place, with the padlock in the same columns as the
             // icons, x 40 to 80, but 10 lower as it has no caption.
             c.fill(box({5, 5, c.width() - 10, c.height() - 12}, 12), Color(0x14101E, 0.62));
             draw(c, icons::padlock, {40, 18, 40, 40});
         }},

        {"subtitleCommon_board",
         [](Canvas& c) {
             // Its upper edge is seen only while there is no header.
             const Rect r{82, 2, c.width() - 90, 48}; // it begins under the end of the back button
             const Shape plate = blob({{r.x, r.y, true},
                                       {r.right(), r.y, true},
                                       {r.right() - 3, 17},
                                       {r.right() - 8, 37},
                                       {r.right() - 22, 50, true},
                                       {r.x, 50, true}});
             c.cast(plate, Color(0x08060E, 0.5), {0, 3}, 5);
             c.solid(plate, Paint::linear({0, 0}, {0, 50}, {{0, 0x7C4C2A}, {1, 0x5A3520}}),
                     {.outline = 2.5, .soft = 4, .shadow = 0.4, .light = 0.3});
             // Follows the plate point by point and not by a scale, so that the border is 5 or
             // more at the left and right. A point moved in the plate has to be moved here as
             // well.
             const Shape inner = blob({{r.x + 5, r.y + 5, true},
                                       {r.right() - 7, r.y + 5, true},
                                       {r.right() - 9, 17},
                                       {r.right() - 14, 35},
                                       {r.right() - 25, 44.5, true},
                                       {r.x + 5, 44.5, true}});
             c.solid(inner, colors::parchment.lit(0.4), {.outline = 1.8, .soft = 6, .shadow = 0.2, .light = 0.3});
         }},
        {"subtitleCommon_backButton_usual", [](Canvas& c) { backButton(c, false); }},
        {"subtitleCommon_backButton_over", [](Canvas& c) { backButton(c, true); }},
        {"subtitleCommon_disable_button",
         [](Canvas& c) {
             // This tag hangs 9 lower than the one of backButton(), so its middle is at 51 + 15.5
             // = 66.5, the height of the rivets and the diamond. These are set evenly about x 59.
             hangingTag(c, 51, false);
             for (const double x : {32.0, 86.0}) rivet(c, {x, 66.5}, 3.5, colors::brass);
             const Shape diamond = polygon({{46, 66.5}, {59, 61.5}, {72, 66.5}, {59, 71.5}});
             c.solid(diamond, colors::brass.lit(0.2), {.outline = 1.8, .soft = 3, .shadow = 0.3, .light = 0.5});
         }},
    };
}

} // namespace sample
