// What the screens of this world are built of: oak, parchment and brass, ropes, rivets and small bells.
#pragma once

#include "sample/content/draw/Canvas.h"

namespace sample {

enum class State { Usual, Over, Selected, Disabled };

[[nodiscard]] constexpr Rect inset(const Rect& r, double by) {
    return {r.x + by, r.y + by, r.width - by * 2, r.height - by * 2};
}
[[nodiscard]] constexpr Rect inset(const Rect& r, double x, double y) {
    return {r.x + x, r.y + y, r.width - x * 2, r.height - y * 2};
}
[[nodiscard]] constexpr Point middle(const Rect& r) {
    return {r.x + r.width / 2, r.y + r.height / 2};
}

// All of these stay even between their corners, so they may be cut and stretched there.
void wood(Canvas& canvas, const Rect& r, double radius,
          const Color& tone = 0x7C4C2A); // grain runs round the edges
void sunk(Canvas& canvas, const Rect& r, double radius, const Paint& ground, double depth = 0.4); // lies lower
void board(Canvas& canvas, const Rect& r, double frame, const Color& ground = colors::parchment);
void metal(Canvas& canvas, const Shape& shape, const Rect& r, const Color& tone = colors::brass, double outline = 2.5);
void button(Canvas& canvas, const Rect& r, const Color& face, State state, double radius = 16);

void rivet(Canvas& canvas, Point centre, double radius, const Color& tone = colors::brass);
void fittings(Canvas& canvas, const Rect& r, double size);                   // brass on the four corners
void rod(Canvas& canvas, const Shape& way, const Color& tone, double width); // of wood or metal, with a bright edge
void band(Canvas& canvas, const Rect& r, const Color& ground, const Color& edge); // fades out at both ends
void rope(Canvas& canvas, Point from, Point to, double width, double sag = 0);
void handBell(Canvas& canvas, const Rect& r, const Color& tone = colors::brass, double outline = 2.5);
void ribbon(Canvas& canvas, const Rect& r, const Color& tone, double tail); // with two forked ends
void burst(Canvas& canvas, Point centre, double radius, int rays, const Color& color);
void sparkle(Canvas& canvas, Point centre, double radius, const Color& color = colors::white);

// Title letters: cream to gold, with a thick dark outline.
void headline(Canvas& canvas, const std::string& words, const Rect& place, double size, const Color& top = 0xFFFBEA,
              const Color& bottom = 0xF6C65E);

} // namespace sample
