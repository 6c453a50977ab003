// Skies, hills, woods and houses: what lies behind everything. Far things are pale and have thin outlines, near ones
// are deep and clear.
#pragma once

#include "sample/content/draw/Things.h"

#include <cstdint>

namespace sample {

// Chance that falls the same way on every run.
class Dice final {
public:
    explicit Dice(std::uint64_t seed) : _state(seed * 0x9E3779B97F4A7C15 + 1) {}
    double roll(double from = 0, double to = 1);

private:
    std::uint64_t _state;
};

// A line of hills: a few waves that come out even over the width, so that the right end meets the left one.
class Ridge final {
public:
    Ridge(double y, double height, std::uint64_t seed, double width = 2048, int calm = 2); // calm: 1 rolls, 6 is rugged
    [[nodiscard]] double at(double x) const;
    [[nodiscard]] Shape above(double bottom) const; // the land from the line down to there

private:
    double _y, _height, _width;
    struct Wave {
        double turns, strength, phase;
    } _waves[4];
};

// Outlines take the color of what they hold; `depth` runs from 0, far away, to 1, near.
[[nodiscard]] Finish scenic(const Color& tone, double depth);

void sky(Canvas& canvas, const Rect& r, const Color& top, const Color& low, const Color& horizon);
void sun(Canvas& canvas, Point centre, double radius, const Color& tone = 0xFFF3B8);
void moon(Canvas& canvas, Point centre, double radius);
void stars(Canvas& canvas, const Rect& r, int count, std::uint64_t seed);
void cloud(Canvas& canvas, const Rect& r, const Color& tone, std::uint64_t seed = 1, double outline = 0);
void haze(Canvas& canvas, const Rect& r, const Color& tone); // thickest along its middle
void lightShaft(Canvas& canvas, Point from, double length, double width, const Color& tone);

// Each stands on its foot.
void roundTree(Canvas& canvas, Point foot, double height, const Color& tone, double depth = 1);
void fir(Canvas& canvas, Point foot, double height, const Color& tone, double depth = 1);
void bush(Canvas& canvas, Point foot, double width, const Color& tone, double depth = 1);
void grass(Canvas& canvas, Point foot, double height, const Color& tone, std::uint64_t seed = 1);
void rock(Canvas& canvas, Point foot, double width, const Color& tone, double depth = 1);
void peak(Canvas& canvas, Point foot, double width, double height, const Color& tone, double depth = 0.4);
void house(Canvas& canvas, Point foot, double width, const Color& wall, const Color& roof, double depth = 1);
void tower(Canvas& canvas, Point foot, double width, double height, const Color& wall, const Color& roof,
           double depth = 1); // with a lit window and a roof like a bell
void castle(Canvas& canvas, Point foot, double width, const Color& wall, const Color& roof, double depth = 0.6);
void lamp(Canvas& canvas, Point foot, double height, double depth = 1);
void window(Canvas& canvas, const Rect& r, bool lit = true);

// Calls the drawing at each place that its reach makes visible on a strip whose right end meets its left one.
template <class Draw> void round(double x, double reach, Draw draw, double width = 2048) {
    for (const double at : {x - width, x, x + width})
        if (at + reach > 0 && at - reach < width) draw(at);
}

} // namespace sample
