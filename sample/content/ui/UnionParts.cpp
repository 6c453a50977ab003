/*
 * Pairs picture names with painters for the union's screens: speech balloons, bars, buttons, class
 * and rank badges, and support icons. Where pictures differ only in a letter, a place, a colour or
 * a pressed state, one helper draws them all, so they stay alike when it changes. rank(), rating()
 * and support() return painters that keep their arguments, while the button helpers are called
 * from small lambdas that fix the state. Nothing is painted while the table is built.
 */
#include "sample/content/ui/Drawings.h"

#include <fmt/format.h>

namespace sample {

namespace {

// The body of a message and its outline share this shape; its tail points left, and it is stretched upwards as a whole.
Shape balloon() {
    Shape shape;
    // The path runs clockwise from the left end of the top edge. On the way up the left side it
    // leaves the body at y 67, goes out to the tail's point at {3, 56} and comes back at 45. The
    // last curve ends at the starting point, so closing adds no further edge.
    shape.start({32, 6})
        .line({95, 6})
        .curve({103, 6}, {107, 11}, {107, 18})
        .line({107, 94})
        .curve({107, 101}, {103, 106}, {95, 106});
    shape.line({32, 106})
        .curve({24, 106}, {20, 101}, {20, 94})
        .line({20, 67})
        .line({3, 56})
        .line({20, 45})
        .line({20, 18});
    return shape.curve({20, 11}, {24, 6}, {32, 6}).close();
}

// The bands run the full width without side edges, so the strip can be lengthened freely; its
// heights are fixed and need a canvas about 54 high.
void metalStrip(Canvas& c) {
    const double w = c.width();
    c.fill(box({0, 2, w, 50}), Paint::linear({0, 2}, {0, 52}, {{0, 0x5A6C96}, {0.45, 0x3A4A74}, {1, 0x222C4E}}));
    c.fill(box({0, 2, w, 4}), Paint::linear({0, 2}, {0, 6}, {{0, colors::brass.lit(0.7)}, {1, colors::brass}}));
    c.fill(box({0, 6, w, 1.5}) + box({0, 0.5, w, 1.5}) + box({0, 52, w, 1.5}), colors::ink);
}

auto rank(int place) {
    return [=](Canvas& c) {
        // Places run from 1 to 4, one tone for each, so a fifth place needs a tone here first.
        // Being constexpr, the array can live inside the painter.
        constexpr Color tones[] = {0xF2C040, 0xB8C6D4, 0xCC8850, 0x6C84A4};
        const Rect r = inset(whole(c), 2, 3);
        const Color tone = tones[place - 1];
        const Shape shield = blob({{r.x, r.y + 4, true},
                                   {c.width() / 2, r.y},
                                   {r.right(), r.y + 4, true},
                                   {r.right() - 5, r.bottom() - 10},
                                   {c.width() / 2, r.bottom(), true},
                                   {r.x + 5, r.bottom() - 10}});
        metal(c, shield, r, tone);
        // The text box is 4 shorter than the shield, which lifts the words clear of the pointed
        // foot.
        c.text(fmt::format("{}位", place), {r.x, r.y, r.width, r.height - 4},
               {.size = 20, .edge = 4, .face = Face::Display});
    };
}

// Only the pointer to the letters is kept, so they must live as long as the painter; the table
// passes literals.
auto rating(const char* letters, const Color& tone) {
    return [=](Canvas& c) {
        const Rect r = inset(whole(c), 3);
        const Shape plate = notched(r, 8);
        metal(c, plate, r);
        // Inset by 4, so that a rim of the metal plate stays visible around the coloured one.
        c.solid(notched(inset(r, 4), 7), Paint::down(r, tone.lit(0.3), tone.dim(0.25)),
                {.outline = 1.8, .soft = 5, .shadow = 0.35, .light = 0.4});
        headline(c, letters, r, 25);
    };
}

void closeButton(Canvas& c, bool down) {
    button(c, {3, 3, c.width() - 6, c.height() - 10}, 0xB8503C, down ? State::Over : State::Usual, 14);
    // The cross sinks by 2 with the pressed face. It is centred on x 32, which fits a canvas 64
    // wide.
    const double y = down ? 23.5 : 21.5;
    const Shape cross = thread({{24, y - 8, true}, {40, y + 8, true}}) + thread({{40, y - 8, true}, {24, y + 8, true}});
    rod(c, cross, 0xFFF3D6, 4.5);
}

void deleteButton(Canvas& c, bool down) {
    button(c, {2, 2, c.width() - 4, c.height() - 8}, 0xA84E44, down ? State::Over : State::Usual, 12);
    // The label moves down by 2 when pressed, just as the cross of the close button does.
    c.text("削除", {2, down ? 4.0 : 2.0, c.width() - 4, 28}, {.size = 16, .edge = 3.5, .face = Face::Display});
}

auto support(Icon icon, const Color& tone) {
    return [=](Canvas& c) {
        // All is measured from the middle of the canvas. The disc has a radius of 56, so the
        // canvas has to be more than 112 each way, and the icon's box of 84 is centred by taking
        // off half of it.
        const Point m = middle(whole(c));
        c.solid(circle(m, 56), Paint::radial(m, 58, {{0, tone.lit(0.6)}, {1, tone.dim(0.25)}}),
                {.outline = 2.5, .soft = 12, .shadow = 0.4, .light = 0.4});
        c.rings(m, 54, 4, Color(0xFFFFFF, 0.6), 2);
        draw(c, icon, {m.x - 42, m.y - 42, 84, 84});
    };
}

} // namespace

Drawings unionParts() {
    return {
        {"union_panel_base_9pt",
         [](Canvas& c) {
             // Only the body and its inner shading; the ink is a picture of its own below, so the
             // two have to be laid over each other at the same size.
             c.fill(balloon(), 0xFFFDF6);
             c.shade(balloon(), Color(0x7A6A60, 0.3), {-2, -4}, 8);
         }},
        {"union_panel_base_frame_9pt", [](Canvas& c) { c.line(balloon(), colors::ink, 3); }},
        {"union_metalbase_3pt", metalStrip},
        {"union_chatBar_3pts",
         [](Canvas& c) {
             // The width follows the canvas, but the height of 46 is fixed. The pale field is
             // inset by 3.5 and leaves the brass showing as a frame.
             const Rect r{2, 1, c.width() - 4, 46};
             metal(c, box(r, 13), r, colors::brass, 2);
             c.fill(box(inset(r, 3.5), 10), 0xFFFAEA); // its line is written in brown
         }},
        {"union_close_button_usual", [](Canvas& c) { closeButton(c, false); }},
        {"union_close_button_over", [](Canvas& c) { closeButton(c, true); }},
        {"delet_button", [](Canvas& c) { deleteButton(c, false); }},
        {"delet_button_over", [](Canvas& c) { deleteButton(c, true); }},
        {"union_titlebar_3pt",
         [](Canvas& c) {
             const Rect r{2, 2, c.width() - 4, c.height() - 6};
             const Shape plate = notched(r, 9);
             metal(c, plate, r);
             c.solid(notched(inset(r, 4), 8), Paint::down(r, 0x4C6A9C, 0x2C3F6C),
                     {.outline = 1.6, .soft = 4, .shadow = 0.4, .light = 0.3});
         }},
        {"union_bodySpace",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 1.5);
             c.fill(box(r, 7), 0xDAD4CA);
             c.shade(box(r, 7), Color(0x3A2A20, 0.45), {0, 2}, 4);
             c.line(box(r, 7), Color(0x6A5848), 1.6);
         }},
        {"union_captionSpace",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 1.5);
             c.solid(box(r, 7), Paint::down(r, 0x6E8CBE, 0x42608E),
                     {.outline = 1.8, .soft = 4, .shadow = 0.35, .light = 0.4});
         }},
        {"union_class_icon_b", rating("B", 0x5C9C78)},
        {"union_class_icon_a", rating("A", 0x4A78B4)},
        {"union_class_icon_s", rating("S", 0xC0503A)},
        {"union_class_icon_ss", rating("SS", 0x8A4AB0)},
        {"uniontop_panel_base_9pts",
         [](Canvas& c) {
             // Fill and shade use the same box, so the shading stays inside the white panel. The
             // frame is again a separate picture.
             c.fill(box(inset(whole(c), 2), 10), 0xFFFFFF);
             c.shade(box(inset(whole(c), 2), 10), Color(0x5A4A50, 0.45), {-1, -4}, 7);
         }},
        {"uniontop_panel_frame_9pts",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 3);
             // The rod follows the middle of the frame, 3 in from the border, which leaves room
             // for its own thickness.
             rod(c, box(r, 9), colors::brass.lit(0.15), 3);
         }},
        {"uniontop_orderIndicate_1st", rank(1)},
        {"uniontop_orderIndicate_2nd", rank(2)},
        {"uniontop_orderIndicate_3rd", rank(3)},
        {"uniontop_orderIndicate_4th", rank(4)},
        {"union_yell_icon", support(icons::horn, 0xE0803A)},
        {"union_inori_icon", support(icons::prayer, 0x5A9AC8)},
    };
}

} // namespace sample
