/*
 * Pairs picture names with painters for the shop: signs, buttons, a cursor, and the backgrounds
 * and frame of the exchange. Some helpers return a closure that carries its own colours and icon,
 * while stand() paints straight onto the canvas it gets. shopParts() only builds the list, so
 * nothing is painted until a painter is called with a canvas, whose width and height then shape
 * the layout.
 */
#include "sample/content/ui/Drawings.h"

namespace sample {

namespace {

// Large signs that lead to a kind of draw: a picture in an arch, its name on a ribbon.
auto sign(Icon icon, const char* name, const Color& ground, const Color& cloth) {
    // Captured by value because the painter outlives this call. Of name only the pointer is
    // copied, so its text must live as long as the painter, as the literals below do.
    return [=](Canvas& c) {
        const Rect r{5, 4, c.width() - 10, c.height() - 14};
        c.cast(box(r, 18), Color(0x08060E, 0.5), {0, 4}, 5);
        metal(c, box(r, 18), r);
        const Rect inner = inset(r, 6);
        c.fill(box(inner, 13),
               Paint::linear({0, inner.y}, {0, inner.bottom()}, {{0, ground.lit(0.35)}, {1, ground.dim(0.3)}}));
        c.within(box(inner, 13), [&] { burst(c, {c.width() / 2, 36}, 90, 18, Color(0xFFF6D0, 0.5)); });
        c.shade(box(inner, 13), Color(0x180A20, 0.5), {0, -4}, 8);
        c.line(box(inner, 13), colors::ink, 2);
        // The icon reaches down to y 63 and the ribbon starts at 58, so the ribbon has to come
        // later to cover the icon's foot.
        draw(c, icon, {c.width() / 2 - 27, 9, 54, 54});
        ribbon(c, {1, 58, c.width() - 2, 26}, cloth, 5);
        c.text(name, {8, 58, c.width() - 16, 26}, {.size = 16, .edge = 3, .face = Face::Display});
    };
}

auto drawButton(const Color& face, State state) {
    return [=](Canvas& c) { button(c, {4, 4, c.width() - 8, c.height() - 14}, face, state, 22); };
}

void stand(Canvas& c, const Color& light, const Color& deep) { // behind what the exchange offers
    const Rect r = inset(whole(c), 3);
    c.fill(box(r, 12), Paint::radial({c.width() / 2, 92}, 170, {{0, light}, {1, deep}}));
    // The rays reach 170 from their centre, past the sides of the panel, so they are clipped to
    // its rounded box.
    c.within(box(r, 12), [&] {
        burst(c, {c.width() / 2, 92}, 170, 16, Color(0xFFFBE0, 0.35));
        c.solid(oval({30, 168, c.width() - 60, 36}), Paint::down({0, 168, 0, 36}, 0xE8D2A0, 0x9A7A48),
                {.outline = 2.5, .soft = 6, .shadow = 0.4, .light = 0.5});
    });
}

} // namespace

Drawings shopParts() {
    return {
        {"gacha_icon_rare", sign(icons::orb, "レアガチャ", 0x7A5AB0, 0xC0503A)},
        {"gacha_icon_nomal", sign(icons::linkedRings, "ノーマルガチャ", 0x5C9A7A, 0x3E6EA0)},
        {"union_exchanger_icon", sign(icons::medal, "メダル交換所", 0xC08A3A, 0x4A8A5A)},
        {"gacha_icon_cursor",
         [](Canvas& c) {
             c.glow({14, 20}, 14, colors::lamp.faded(0.7));
             c.solid(blob({{4, 5, true}, {25, 20, true}, {4, 35, true}, {8, 20}}),
                     Paint::down({0, 5, 0, 30}, 0xFFF0A8, 0xF08A2E),
                     {.outline = 2, .soft = 4, .shadow = 0.35, .light = 0.7});
         }},
        {"gachale_button_rare", drawButton(0xE07A34, State::Usual)},
        {"gachale_button_nomal", drawButton(0x4E9A72, State::Usual)},
        {"gachale_button_over", drawButton(0x9A6A50, State::Over)},
        {"union_coin", filledBy(icons::medal, 2)},
        {"union_chara_exchange_bg", [](Canvas& c) { stand(c, 0x9CC8E8, 0x34507E); }},
        {"union_item_exchange_bg",
         [](Canvas& c) {
             stand(c, 0xF4D89A, 0x8A5A34);
             const Rect r = inset(whole(c), 3);
             rod(c, box(r, 12), colors::brass, 3);
         }},
        {"union_chara_exchange_bg_frame",
         [](Canvas& c) {
             const Rect r = inset(whole(c), 5);
             rod(c, box(r, 12), colors::brass, 6.5);
             fittings(c, inset(r, -3), 38);
         }},
        {"menuParts_shop_buyCrystal",
         [](Canvas& c) {
             // Naming std::array once gives the list its element type; the other braces convert to
             // it. The numbers need their decimal point, as the array's type is deduced from
             // doubles.
             for (const auto& [x, y, size] : {std::array{44.0, 8.0, 44.0}, {6.0, 18.0, 46.0}, {30.0, 38.0, 52.0}})
                 draw(c, icons::orb, {x, y, size, size});
             sparkle(c, {24, 22}, 12);
             sparkle(c, {78, 60}, 9);
         }},
    };
}

} // namespace sample
