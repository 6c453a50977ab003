// What all figures are drawn with, on top of the common canvas.
#pragma once

#include "sample/content/draw/Canvas.h"

#include <vector>

namespace sample::figures {

// The house style, fine enough for figures 200 high.
[[nodiscard]] constexpr Finish fine(double outline = 2.1, double soft = 6) {
    return {.outline = outline, .soft = soft, .shadow = 0.34, .light = 0.32};
}
inline constexpr Finish thin = {.outline = 1.5, .soft = 3, .shadow = 0.3, .light = 0.3};

// A stroke that swells from its start and thins out to its end: locks of hair, folds, ribbons. `at` says where it is
// widest, 0 to 1.
[[nodiscard]] Shape swelling(const std::vector<Point>& spine, double width, double at = 0.4);

// A piece of an arm or leg from joint to joint. It has no outline across its top, so that the next piece above runs
// into it whatever the joint's angle.
void limb(Canvas& canvas, Point from, Point to, double upper, double lower, const Paint& paint,
          const Finish& finish = fine());

// Hair with a few strands, and a shine where the lamp falls on it.
void hair(Canvas& canvas, const Shape& shape, const Color& color, const std::vector<std::vector<Point>>& strands = {},
          const std::vector<std::vector<Point>>& shine = {}, const Finish& finish = fine());

// The shine round the crown of a head.
inline const std::vector<std::vector<Point>> crown = {
    {{-33, -20}, {-27, -29}, {-17, -35}}, {{-12, -36}, {-2, -39}, {8, -38.5}}, {{13, -37}, {17, -35.5}, {20, -33.5}}};

// With its clapper; it hangs from its top.
void littleBell(Canvas& canvas, Point top, double size, const Color& color = colors::brass);

[[nodiscard]] inline Matrix placedAt(Point p, double degrees = 0, double size = 1) {
    const double a = degrees * 3.14159265358979 / 180, c = std::cos(a) * size, s = std::sin(a) * size;
    return {c, s, -s, c, p.x, p.y};
}

} // namespace sample::figures
