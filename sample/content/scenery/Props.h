// What stands about in the lands: plants, machines, furniture, ruins.
#pragma once

#include "sample/content/draw/Scenery.h"

#include <vector>

namespace sample {

void lily(Canvas& canvas, Point foot, double h); // lily of the valley, as tall as a bell keeper here
void toadstool(Canvas& canvas, Point foot, double h, const Color& cap);
void fern(Canvas& canvas, Point foot, double h, const Color& tone);
void reed(Canvas& canvas, Point foot, double h, std::uint64_t seed, const Color& tone = 0x6E8A62);
void trunk(Canvas& canvas, double x, double w, double foot, const Color& tone,
           double depth); // it ends above the picture
void chimney(Canvas& canvas, double x, double w, double top, const Color& tone, double depth);
void wheel(Canvas& canvas, Point centre, double radius, const Color& tone, double depth);
void barrel(Canvas& canvas, Point foot, double h);
void cart(Canvas& canvas, Point foot, double w); // a mine cart full of embers
void shell(Canvas& canvas, Point foot, double w, const Color& tone);
void books(Canvas& canvas, Point foot, double w, int count, std::uint64_t seed); // a pile
void shelves(Canvas& canvas, double x, double w, double top, double low, std::uint64_t seed, double depth);
void crystal(Canvas& canvas, Point foot, double h, const Color& tone);
void splinter(Canvas& canvas, Point centre, double size, double turn); // of the great bell, hanging still
void arcade(Canvas& canvas, double x, double w, double top, double low, const Color& wall, double depth);
void flags(Canvas& canvas, Point from, Point to, double sag, const std::vector<Color>& tones);
void stoneBell(Canvas& canvas, Point foot, double h, const Color& stone); // the silent bell of a land, in its frame

} // namespace sample
