/*
 * Paints the pictures of the battle screen, each as a function of a Canvas kept under the name of
 * its image. battleParts() builds that table and returns it; the painting happens when an entry is
 * run on a canvas. state(), simple(), change() and order() take their settings once and return
 * such a function, while roundButton(), automatic(), pause() and factor() paint at once and are
 * called from lambdas in the table. Within a drawing the order of calls is the order of layers, so
 * a line that is moved changes what covers what.
 */
#include "sample/content/ui/Drawings.h"

#include <fmt/format.h>

#include <numbers>

namespace sample {

namespace {

// A state under a unit's bar. At 24 points only a bold sign can be read, drawn in light on a plain ground.
void plate(Canvas& c, const Color& ground) {
    // The rect runs from 0.8 to 23.2 of the 24, which leaves half of the 1.6 wide outline free on
    // each side. A wider outline needs a smaller rect, or its outer part is cut off.
    const Rect r{0.8, 0.8, 22.4, 22.4};
    c.fill(box(r, 5), Paint::down(r, ground.lit(0.22), ground.dim(0.18)));
    c.line(box(r, 5), colors::ink, 1.6);
}

auto state(Icon icon, const Color& ground) {
    // Both arguments come by reference, but [=] copies what they refer to. This is needed, as the
    // colors in the table are temporaries that are gone before the drawing is run. simple() and
    // change() rely on the same.
    return [=](Canvas& c) {
        plate(c, ground);
        draw(c, icon, {2, 2, 20, 20});
    };
}

auto simple(const Shape& sign, const Color& tone, const Color& ground) {
    return [=](Canvas& c) {
        plate(c, ground);
        // The dark line goes first and the fill covers its inner half, so of the 3 about 1.5
        // remains as an edge round the sign.
        c.line(sign, colors::ink, 3);
        c.fill(sign, tone);
    };
}

auto change(const Shape& sign, bool up) {
    return [=](Canvas& c) {
        plate(c, up ? Color(0xC8502E) : Color(0x3A5A9A));
        c.line(sign, colors::ink, 2.6);
        c.fill(sign, 0xFFF8E6);
        // Drawn after the sign and over its right part; the arrow's own dark line keeps the two
        // apart where they overlap.
        const Shape arrow = polygon({{17, 7}, {23, 14}, {19.6, 14}, {19.6, 21.5}, {14.4, 21.5}, {14.4, 14}, {11, 14}});
        // Turns the arrow upside down by y' = 28.5 - y. The tip goes from 7 to 21.5 and the foot
        // from 21.5 to 7, so both arrows fill the same space. 28.5 is the sum of the two ends and
        // has to follow if the arrow's points change.
        const Shape placed = up ? arrow : arrow.placed({1, 0, 0, -1, 0, 28.5});
        c.line(placed, colors::ink, 2.8);
        c.fill(placed, up ? Color(0xFFE04A) : Color(0x7ADCFF));
    };
}

// Keeps to the upper left, x 2.4 to 16.5 and y 2.5 to 17.6, because change() lays its arrow over x
// 11 to 23 at the right.
const Shape tinySword = polygon({{16.5, 2.5},
                                 {16, 6},
                                 {8.6, 13.4},
                                 {10.6, 15.4},
                                 {9, 17},
                                 {6.6, 14.8},
                                 {4, 17.6},
                                 {2.4, 16},
                                 {5.2, 13.4},
                                 {3, 11},
                                 {4.6, 9.4},
                                 {6.6, 11.4},
                                 {13.4, 3.4}});
const Shape tinyShield = blob({{3, 4.5, true}, {8.5, 2.6}, {14, 4.5, true}, {13.2, 12}, {8.5, 18, true}, {3.8, 12}});
const Shape tinyBoot =
    blob({{4, 3, true}, {9.4, 3, true}, {9.2, 10, true}, {14.6, 13}, {15, 17, true}, {3, 17, true}, {4, 11}});
const Shape tinyBurst = star({9, 10}, 8, 4, 0.36);

// A pennant with a number on it. The number must be from 1 to 5, since it picks the color as
// tones[number - 1].
auto order(int number) {
    return [=](Canvas& c) {
        constexpr Color tones[] = {0xE8503C, 0xE88A3A, 0xC8A040, 0x5C9C78, 0x5A7AAA};
        const Rect r{2, 2, c.width() - 4, c.height() - 6};
        // The sides end 7 above the rect's bottom and the middle runs down past it to a point. On
        // a canvas 40 high the rect ends at 36, the sides at 29 and the tip at 38.
        const Shape flag = blob({{r.x, r.y, true},
                                 {r.right(), r.y, true},
                                 {r.right(), r.bottom() - 7, true},
                                 {c.width() / 2, c.height() - 2, true},
                                 {r.x, r.bottom() - 7, true}});
        c.solid(flag, Paint::down(r, tones[number - 1].lit(0.25), tones[number - 1].dim(0.1)),
                {.outline = 2.2, .soft = 4, .shadow = 0.3, .light = 0.5});
        // The text's box stops 4 short of the lower edge, which keeps the number up in the broad
        // part of the flag.
        c.text(std::to_string(number), {0, 0, c.width(), c.height() - 4},
               {.size = 21, .edge = 4, .face = Face::Display});
    };
}

// The round body shared by the automatic and the pause button. Pressed, it keeps its size, sits 3
// lower and loses its shadow; whatever a caller puts on it has to move by the same 3.
void roundButton(Canvas& c, const Color& face, bool pressed) {
    const Rect r{6, pressed ? 6.0 : 3.0, c.width() - 12, c.height() - 12};
    const Shape rim = box(r, 30);
    if (!pressed) c.cast(rim, Color(0x08060E, 0.5), {0, 4}, 4);
    metal(c, rim, r);
    // The corner radius falls from 30 to 25 along with the inset of 5.5, so the metal rim stays
    // about equally wide round the corners.
    const Rect inner = inset(r, 5.5);
    c.solid(box(inner, 25), Paint::down(inner, face.lit(0.3), face.dim(0.2)),
            {.outline = 2, .soft = 7, .shadow = 0.4, .light = 0.4});
}

void automatic(Canvas& c, bool on) {
    // The switch shows that it is on by color and rays, not by position: false keeps the body
    // raised in both states, so the arrows and the text can have fixed places.
    roundButton(c, on ? Color(0xF09A2E) : Color(0x5A6A8A), false);
    // Comes before the arrows and the text, so that the rays lie behind them.
    if (on) burst(c, {c.width() / 2, 36}, 34, 12, Color(0xFFF6C0, 0.7));
    for (const double x : {26.0, 43.0})
        c.solid(polygon({{x, 17}, {x + 18, 28}, {x, 39}}), on ? Color(0xFFFBE0) : Color(0xCDD8E6),
                {.outline = 2.5, .soft = 4, .shadow = 0.2, .light = 0});
    c.text("AUTO", {8, 42, c.width() - 16, 20}, {.size = 18, .edge = 4, .face = Face::Display});
}

void pause(Canvas& c, bool pressed) {
    roundButton(c, 0x4A78B4, pressed);
    // Follows the 3 by which roundButton() lowers a pressed face.
    const double y = pressed ? 21 : 18;
    for (const double x : {31.0, 47.0})
        c.solid(box({x, y, 11, 34}, 3), 0xFFF6E0, {.outline = 2.5, .soft = 4, .shadow = 0.2, .light = 0});
}

void factor(Canvas& c, const Paint& paint, const Color& rim) {
    // Flattens the star to 0.66 of its height. The 8 brings its middle back: 24 * 0.66 + 8 =
    // 23.84. With a radius of 34 it then reaches about 22.4 up and down, from y 1.4 to 46.3.
    const Shape shape = sample::star({36, 24}, 34, 12, 0.8).placed({1, 0, 0, 0.66, 0, 8});
    c.fill(shape, paint);
    c.line(shape, rim, 2);
}

} // namespace

Drawings battleParts() {
    // Not const, as the five order flags are added after the list.
    Drawings all{
        {"icon_poison", state(icons::mushroom, 0x8A6AB0)},
        {"icon_silence", simple(polygon({{4, 6},
                                         {6, 4},
                                         {12, 10},
                                         {18, 4},
                                         {20, 6},
                                         {14, 12},
                                         {20, 18},
                                         {18, 20},
                                         {12, 14},
                                         {6, 20},
                                         {4, 18},
                                         {10, 12}}),
                                0xF4F0FF, 0x6A5AA0)},
        {"icon_stun", simple(star({8, 14}, 6) + star({16.5, 8.5}, 5), 0xFFE04A, 0x9A6A2E)},
        {"icon_petrified", state(icons::stone, 0x5E5A62)},
        {"icon_invincible", state(icons::bubble, 0xC0903A)},
        {"icon_attack_up", change(tinySword, true)},
        {"icon_attack_down", change(tinySword, false)},
        {"icon_defense_up", change(tinyShield, true)},
        {"icon_defense_down", change(tinyShield, false)},
        {"icon_speed_up", change(tinyBoot, true)},
        {"icon_speed_down", change(tinyBoot, false)},
        {"icon_critical_up", change(tinyBurst, true)},

        {"bg_drop_shadow_bottom",
         [](Canvas& c) { c.fill(box(whole(c)), Paint::down(whole(c), Color(0x08060E, 0), Color(0x08060E, 0.85))); }},
        {"fotter_base_battle_3pts",
         [](Canvas& c) {
             // The right half mirrors the left through w - x, so the canvas must be wider than
             // 372, twice 186, for the lowered middle to have any length. The ends lie 10 outside
             // the canvas, where the rod along the outline is out of sight.
             const double w = c.width();
             const Shape beam = blob({{-10, 20, true},
                                      {150, 20, true},
                                      {172, 22},
                                      {186, 34, true},
                                      {w - 186, 34, true},
                                      {w - 172, 22},
                                      {w - 150, 20, true},
                                      {w + 10, 20, true},
                                      {w + 10, 120, true},
                                      {-10, 120, true}});
             // The shadow is thrown upward, because the beam's free edge is its upper one.
             c.cast(beam, Color(0x08060E, 0.5), {0, -3}, 5);
             c.fill(beam, Paint::linear({0, 20}, {0, 102}, {{0, 0x3A4C7C}, {0.5, 0x2B3A63}, {1, 0x1A2340}}));
             rod(c, beam, colors::brass, 5.5);
         }},
        {"buttle_button_frame",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 4);
             c.cast(box(r, 34), Color(0x08060E, 0.5), {0, 3}, 5);
             wood(c, r, 34);
             // The hollow's radius of 28 is close to 34 less the inset of 7, so the wooden frame
             // keeps its width round the corners.
             sunk(c, inset(r, 7), 28, 0x3A2A26, 0.7);
         }},
        {"auto_button", [](Canvas& c) { automatic(c, false); }},
        {"auto_button_over", [](Canvas& c) { automatic(c, true); }},
        {"pause_button", [](Canvas& c) { pause(c, false); }},
        {"pause_button_over", [](Canvas& c) { pause(c, true); }},
        {"wave_icon",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 3, 4);
             // Hides the function plate() for the rest of this lambda.
             const Shape plate = notched(r, 9);
             c.cast(plate, Color(0x08060E, 0.5), {0, 3}, 4);
             metal(c, plate, r);
             c.solid(notched(inset(r, 5), 8), Paint::down(r, 0x3A4C7C, 0x1E2846),
                     {.outline = 1.8, .soft = 5, .shadow = 0.5, .light = 0.2});
             c.text("WAVE", {11, 17, 44, 20}, {.size = 14, .color = 0xFFE2A0, .edge = 3.5, .face = Face::Display});
             c.line(thread({{70, 46}, {86, 18}}), colors::lamp, 2.5);
         }},
        {"friendStandby_usual",
         [](Canvas& c) {
             const Rect thumb{16, 35, 128, 128};
             // Three lines on nearly the same path, from wide and faint to thin and bright, make a
             // glowing frame. The negative insets put them outside the thumb's square, whose
             // middle is left unpainted.
             c.line(box(inset(thumb, -3), 10), Color(0xFFB83A, 0.5), 20);
             rod(c, box(inset(thumb, -3), 10), 0xFFD05A, 9);
             c.line(box(inset(thumb, -4.5), 11), 0xFFF6C8, 2.2);
             // Last of the shapes, since it ends at y 39 and has to cover the frame's upper side
             // at about 32.
             ribbon(c, {3, 3, c.width() - 6, 36}, 0xD0553A, 14);
             c.text("助っ人", {20, 3, c.width() - 40, 36}, {.size = 27, .edge = 6, .face = Face::Display});
         }},
        {"reward_material_panel",
         [](Canvas& c) {
             // Starts 20 left of the canvas, so the rod on the left side is not seen, and ends 6
             // before the right edge: -20 + width + 14.
             const Rect r{-20, 2, c.width() + 14, c.height() - 8};
             const Shape plate = blob({{r.x, r.y, true},
                                       {r.right() - 18, r.y, true},
                                       {r.right(), r.y + r.height / 2, true},
                                       {r.right() - 18, r.bottom(), true},
                                       {r.x, r.bottom(), true}});
             c.fill(plate,
                    Paint::linear({0, 0}, {c.width(), 0}, {{0, Color(0x1A2040, 0.88)}, {1, Color(0x1A2040, 0.7)}}));
             rod(c, plate, colors::brass, 2.2);
         }},
        {"item_normal_soul", filledBy(icons::soul, 1)},
        {"item_rare_soul", filledBy(icons::rareSoul, 1)},
        {"item_unit_material", filledBy(icons::grain, 1)},
        {"item_gold", filledBy(icons::coin, 1)},
        {"force_skill_frame",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 5);
             rod(c, box(inset(r, 3), 18), colors::brass, 8);
             // The two flags name the four corners; false and false give the upper left one, at 5
             // + 8 = 13 both ways.
             for (const bool right : {false, true})
                 for (const bool below : {false, true})
                     rivet(c, {right ? r.right() - 8 : r.x + 8, below ? r.bottom() - 8 : r.y + 8}, 5.5);
         }},
        {"skillButtonProgressQuad", [](Canvas& c) { c.fill(box(whole(c)), Color(0x0C0A18, 0.68)); }},
        {"skill_info_panel",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 4);
             c.fill(box(r, 12), Paint::down(r, Color(0x1A2040, 0.92), Color(0x2C3862, 0.92)));
             c.fill(box({r.x + 2, r.y + 2, r.width - 4, 28}, 10), Color(0x6A86B8, 0.35));
             rod(c, box(r, 12), colors::brass, 2.4);
             // Level with the pale band above, which runs from r.y + 2 to r.y + 30.
             for (const double x : {r.x + 12, r.right() - 12}) rivet(c, {x, r.y + 15}, 3.5);
         }},
        {"kllc_icon_base",
         [](Canvas& c) {
             factor(c, Paint::radial({36, 24}, 34, {{0, 0xFFD04A}, {1, 0xD0402E}}), colors::ink);
         }},
        {"kllc_icon_over",
         [](Canvas& c) {
             // The outer color has no opacity, so the glow fades toward the points. The gradient
             // is round while the star is flattened, so it gets only about two thirds of the way
             // at the top and bottom.
             factor(c, Paint::radial({36, 24}, 34, {{0, Color(0xFFE08A, 0.9)}, {1, Color(0xC05A2A, 0)}}),
                    Color(0xFFD08A, 0.6));
         }},
        {"load_icon_base",
         [](Canvas& c) {
             handBell(c, {27, 20, 42, 54}, 0xF0BE54);
         }},
        {"circle_icon",
         [](Canvas& c) {
             constexpr double turn = 2 * std::numbers::pi;
             for (int i = 0; i < 12; ++i) {
                 // Each step is 30 degrees and each arc 22.5, which leaves gaps of 7.5. The
                 // opacity climbs from 0.15 for the first arc to 1 for the last. The divisions are
                 // in double, as turn and 0.85 are.
                 const double from = turn * i / 12;
                 c.line(arc({40, 40}, 36, from, from + turn / 16), Color(0xFFF0C0, 0.15 + 0.85 * i / 11), 4.5);
             }
         }},
        {"battleStatus_panel",
         [](Canvas& c) {
             c.fill(box({27, 1.5, 99, 11}, 5), colors::ink);
             c.fill(box({29, 3.5, 95, 7}, 3), 0x2E1A24);
             // Lies 0.6 inside the dark shape, half its own width, so the brass ends flush with
             // the outer edge and some dark is left before the groove.
             c.line(box({27.6, 2.1, 97.8, 9.8}, 4.5), colors::brass.lit(0.2), 1.2);
             // The disc reaches to x 28.5 and the bar begins at 27, so it has to come later to
             // cover the bar's end.
             c.fill(circle({15, 15}, 13.5), colors::ink);
             c.line(circle({15, 15}, 12.5), colors::brass.lit(0.2), 1.5);
         }},
        {"battleStatus_bar",
         [](Canvas& c) {
             c.fill(box(whole(c)), Paint::linear({0, 0}, {0, 8}, {{0, 0xE6FFC8}, {0.35, 0x8EE04E}, {1, 0x3E9A36}}));
         }},
        {"iconSkill_force_empty",
         [](Canvas& c) {
             sunk(c, inset(whole(c), 4), 18, Paint::down(whole(c), 0x2A2A44, 0x3C3E5E), 0.7);
             c.veiled(0.25, [&] { handBell(c, {38, 32, 44, 54}, 0xA0A8C8); });
         }},
    };
    // The bounds must fit both the five endings here and the five tones in order(). For i = 3 the
    // name is iconOrder_3rd and the color is the third tone.
    for (int i = 1; i <= 5; ++i)
        all[fmt::format("iconOrder_{}",
                        std::array{"1st", "2nd", "3rd", "4th", "5th"}[static_cast<std::size_t>(i - 1)])] = order(i);
    return all;
}

} // namespace sample
