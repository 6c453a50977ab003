/*
 * Builds the pieces that effects are made of: each has a name, a size, a function that draws it
 * round the origin in its middle, a flag that tells light from solid things, and a density. The
 * makers only describe a piece, and the drawing runs later, so the lambdas hold copies of all they
 * need. light() and solid() set the flag, and named() puts the color and the measures into the
 * name, so that pieces that look different are named differently. At the end, letter() and spell()
 * go one step further and show lettering in an Act.
 */
#include "sample/content/effects/Pieces.h"

#include "sample/content/draw/Scenery.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::effects::pieces {

namespace {

constexpr double pi = std::numbers::pi;
constexpr Finish crisp{.outline = 2, .soft = 4, .shadow = 0.3, .light = 0.5};

// Joins kind, color code and sizes in the order given: a white glow of radius 60 becomes
// "glow_ffffffff_60". The format keeps six significant digits, so sizes that differ only beyond
// them share a name. Whatever changes the drawing has to be passed in here.
template <class... Sizes> std::string named(const char* kind, const Color& color, Sizes... sizes) {
    std::string name = fmt::format("{}_{}", kind, code(color));
    (name.append(fmt::format("_{:g}", static_cast<double>(sizes))), ...);
    return name;
}

Piece light(std::string name, double width, double height, Drawing draw, double density = 1) {
    return {std::move(name), width, height, std::move(draw), true, density};
}

// Soft things need few pixels.
double coarse(double size, double pixels) {
    // Holds the larger pieces to a fixed number of pixels and never goes above full density: with
    // 40 pixels, a radius of 130 gives about 0.31, and one of 40 or less gives 1.
    return std::min(1.0, pixels / size);
}

Shape jagged(double radius, double depth, int teeth) {
    Shape shape;
    for (int i = 0; i < teeth * 2; ++i) {
        // Even points are the tips; odd ones are notches, by turns deep and shallow. A depth of
        // 0.24 puts them at 0.76 and about 0.87 of the radius. The number of teeth should be even,
        // or two deep notches meet where the ring closes.
        const double a = pi * i / teeth, r = radius * (i % 2 == 0 ? 1 : 1 - depth * (i % 4 == 1 ? 1 : 0.55));
        const Point p{std::cos(a) * r, std::sin(a) * r};
        i == 0 ? shape.start(p) : shape.line(p);
    }
    return shape.close();
}

// A line with light round it.
void shining(Canvas& c, const Shape& shape, const Color& color, double width) {
    // From wide and faint to narrow and strong, each over the one before. The widest stroke
    // reaches two widths to either side of the line, and the rings reckon their room by that.
    c.line(shape, color.faded(0.16), width * 4);
    c.line(shape, color.faded(0.3), width * 2.2);
    c.line(shape, color, width);
    // White knows nothing of the color's alpha, so it is multiplied in; without it a faint ring
    // would keep a bright core.
    c.line(shape, colors::white.faded(0.7 * color.alpha), width * 0.4);
}

// Which layers of the lettering are drawn: the outer rims, the dark line with the colored face,
// both of these, or a plain white shape.
enum class Ink { Rims, Face, All, Light };

// The text and style are captured by value, since the drawing outlives this call.
Drawing lettering(const std::string& text, const Words& style, Ink ink) {
    return [=](Canvas& c) {
        const Rect place{-c.width() / 2, -c.height() / 2, c.width(), c.height()};
        // Edge and shift are shares of the letter size, so the rims grow with the letters: at size
        // 100, an edge of 0.26 is 26 and a shift of 0.035 moves it down by 3.5.
        const auto write = [&](double edge, const Color& color, double down = 0) {
            c.text(text, {place.x, place.y + down * style.size, place.width, place.height},
                   {.size = style.size,
                    .color = color,
                    .edge = edge * style.size,
                    .edgeColor = color,
                    .face = Face::Display});
        };
        if (ink == Ink::Light) return write(0.02, colors::white);
        // The commas bind all four strokes to this condition. They go from widest to narrowest,
        // because each covers the inside of the one before and leaves just its border showing.
        if (ink != Ink::Face)
            write(0.26, style.outer.dim(0.5), 0.035), write(0.24, style.outer), write(0.155, style.rim.dim(0.35)),
                write(0.125, style.rim);
        if (ink == Ink::Rims) return;
        write(0.08, style.line);
        c.text(text, place,
               {.size = style.size, .color = style.top, .lower = style.bottom, .edge = 0, .face = Face::Display});
    };
}

std::vector<std::string> lettersOf(const std::string& text) {
    std::vector<std::string> letters;
    for (const char byte : text) {
        // In UTF-8, the bytes after the first of a character look like 10xxxxxx; any other byte
        // opens a new letter. A text must not begin with such a following byte, as there would be
        // no letter to add it to.
        if ((static_cast<unsigned char>(byte) & 0xC0) != 0x80) letters.emplace_back();
        letters.back() += byte;
    }
    return letters;
}

double widthOf(const std::string& letter) {
    // This goes by bytes, so an accented Latin letter counts as a full width too.
    return letter.size() > 1 ? 1 : letter == " " ? 0.4 : 0.72; // Latin ones are narrow
}

// The extra half size leaves room for the rims at both ends: two Latin letters at size 40 need
// (0.5 + 1.44) * 40 = 77.6.
double widthOf(const std::string& text, double size) {
    double width = 0.5;
    for (const std::string& letter : lettersOf(text)) width += widthOf(letter);
    return width * size;
}

} // namespace

// Two hex digits for each part, alpha last: white at half alpha gives ffffff80. The parts must lie
// between 0 and 1, or the code loses its fixed length of eight.
std::string code(const Color& c) {
    const auto part = [](double value) { return static_cast<int>(std::lround(value * 255)); };
    return fmt::format("{:02x}{:02x}{:02x}{:02x}", part(c.red), part(c.green), part(c.blue), part(c.alpha));
}

Piece glow(double radius, const Color& color) {
    return light(
        named("glow", color, radius), radius * 2, radius * 2,
        [=](Canvas& c) {
            c.glow({0, 0}, radius, color);
        },
        coarse(radius, 40));
}

Piece ring(double radius, double width, const Color& color) {
    // The light reaches two widths beyond the circle, with 2 units to spare on each side: radius
    // 80 and width 3 need 176.
    const double room = (radius + width * 2) * 2 + 4;
    return light(
        named("ring", color, radius, width), room, room,
        [=](Canvas& c) {
            shining(c, circle({0, 0}, radius), color, width);
        },
        coarse(radius, 110));
}

Piece jaggedRing(double radius, double width, const Color& color) {
    const double room = (radius + width * 2) * 2 + 4;
    // Fourteen teeth, an even number, so that deep and shallow notches keep alternating all the
    // way round.
    return light(
        named("jagged", color, radius, width), room, room,
        [=](Canvas& c) { shining(c, jagged(radius, 0.24, 14), color, width); }, coarse(radius, 110));
}

Piece rays(double radius, int count, const Color& color) {
    return light(
        named("rays", color, radius, count), radius * 2, radius * 2,
        [=](Canvas& c) {
            constexpr struct {
                double width, length;
            } pattern[] = {{0.62, 1}, {0.34, 0.76}, {0.5, 0.9}, {0.28, 0.7}}; // so that it can turn by four rays unseen
            for (int i = 0; i < count; ++i) {
                const auto [width, length] = pattern[i % 4];
                // A width of 1 would make neighbouring rays touch. With 12 rays each has 15
                // degrees to either side, and the first of the pattern fills 9.3 of them. The
                // count should be a multiple of 4, or the pattern breaks where the circle closes.
                const double a = 2 * pi * i / count, half = pi / count * width, far = radius * length;
                c.fill(polygon({{0, 0},
                                {std::cos(a - half) * far, std::sin(a - half) * far},
                                {std::cos(a + half) * far, std::sin(a + half) * far}}),
                       Paint::radial({0, 0}, far, {{0, color}, {0.35, color.faded(0.6)}, {1, color.faded(0)}}));
            }
        },
        coarse(radius, 160));
}

// The foot of the beam stands at the origin, so only the upper half of the double height is used;
// the piece can be placed by its foot.
Piece beam(double width, double height, const Color& color) {
    return light(
        named("beam", color, width, height), width, height * 2,
        [=](Canvas& c) {
            // Bright along its middle, and round at its foot, so that it shows no edge on a dark stage.
            constexpr int steps = 28;
            for (int i = 1; i <= steps; ++i) {
                // The boxes lie over one another: all of them cover the middle, and only the
                // widest reach the sides, which makes those faint. Wider boxes also begin higher
                // up and fade out lower down, and this rounds both ends.
                const double part = std::pow(1.0 * i / steps, 1.3), w = width * part,
                             foot = -height * 0.07 * part * part;
                c.fill(box({-w / 2, -height, w, height}), Paint::linear({0, foot}, {0, -height * (1 - 0.3 * part)},
                                                                        {{0, color.faded(0)},
                                                                         {0.12, color.faded(1.7 / steps)},
                                                                         {0.5, color.faded(1.0 / steps)},
                                                                         {1, color.faded(0)}}));
            }
        },
        coarse(height, 160));
}

// The head is at the origin and the tail runs left, so the piece turns about its head; that is why
// it is twice as wide as the streak is long. Three widths of height hold the outer tongue of 2.4.
Piece streak(double length, double width, const Color& color) {
    return light(named("streak", color, length, width), length * 2, width * 3, [=](Canvas& c) {
        const auto tongue = [](double l, double w) {
            return blob({{0, 0, true}, {-l * 0.12, -w / 2}, {-l, 0, true}, {-l * 0.12, w / 2}});
        };
        c.fill(tongue(length, width * 2.4),
               Paint::linear({0, 0}, {-length, 0}, {{0, color.faded(0.4)}, {1, color.faded(0)}}));
        c.fill(tongue(length, width), Paint::linear({0, 0}, {-length, 0}, {{0, color}, {1, color.faded(0)}}));
        c.fill(tongue(length * 0.6, width * 0.5),
               Paint::linear({0, 0}, {-length * 0.6, 0}, {{0, colors::white}, {1, color.faded(0)}}));
    });
}

Piece twinkle(double radius, const Color& color) {
    return light(named("twinkle", color, radius), radius * 2, radius * 2, [=](Canvas& c) {
        sparkle(c, {0, 0}, radius, color);
    });
}

Piece solid(const std::string& name, double width, double height, Drawing draw, double density) {
    return {name, width, height, std::move(draw), false, density};
}

Piece picture(const std::string& name, const Icon& icon, double size) {
    return solid(fmt::format("{}_{:g}", name, size), size, size, [=](Canvas& c) {
        sample::draw(c, icon, {-size / 2, -size / 2, size, size});
    });
}

// One even color needs hardly any pixels: a density of 0.01 leaves about 12 by 7 of the 1200 by
// 680.
Piece veil(const Color& color) {
    return solid(
        named("veil", color), 1200, 680,
        [=](Canvas& c) {
            c.fill(box({-600, -340, 1200, 680}), color);
        },
        0.01);
}

Piece smoke(double radius, const Color& color) {
    return solid(
        named("smoke", color, radius), radius * 2.2, radius * 2.2,
        [=](Canvas& c) {
            // The circles reach at most 0.85 of the radius from the middle on any side, well
            // within the 1.1 that the piece allows.
            const Shape puff = circle({-radius * 0.3, radius * 0.1}, radius * 0.55) +
                               circle({radius * 0.28, radius * 0.16}, radius * 0.5) +
                               circle({0, -radius * 0.25}, radius * 0.56);
            c.fill(puff, Paint::radial({-radius * 0.3, -radius * 0.4}, radius * 1.5,
                                       {{0, color.lit(0.4)}, {1, color.dim(0.2)}}));
            c.within(puff, [&] {
                c.shade(puff, color.dim(0.5).faded(0.4), {-radius * 0.1, -radius * 0.16}, radius * 0.3);
            });
        },
        coarse(radius, 44));
}

Piece flame(double h, const Color& color) {
    return solid(named("flame", color, h), h, h * 1.1, [=](Canvas& c) {
        // Takes the height of a tongue and the y of its foot. The inner ones are smaller but stand
        // on nearly the same foot, so the bright core stays low in the flame.
        const auto tongue = [](double s, double y) {
            return blob({{s * 0.06, y - s, true},
                         {s * 0.1, y - s * 0.62},
                         {s * 0.34, y - s * 0.3},
                         {s * 0.2, y - s * 0.04},
                         {0, y},
                         {-s * 0.24, y - s * 0.06},
                         {-s * 0.34, y - s * 0.34},
                         {-s * 0.14, y - s * 0.58}});
        };
        const double y = h * 0.5;
        c.fill(tongue(h, y),
               Paint::linear({0, y}, {0, y - h}, {{0, color.lit(0.25)}, {0.5, color}, {1, color.dim(0.12)}}));
        c.fill(tongue(h * 0.68, y - h * 0.02), color.mixed(0xFFE27A, 0.6));
        c.fill(tongue(h * 0.38, y - h * 0.04), 0xFFFBE0);
    });
}

Piece leaf(double l, const Color& color) {
    return solid(named("leaf", color, l), l * 1.3, l * 1.3, [=](Canvas& c) {
        // The namespace has to be named: a plain leaf would find the function it stands in, which
        // hides the outer one.
        const Shape shape = sample::leaf({-l * 0.24, -l / 2, l * 0.48, l});
        c.solid(shape, Paint::linear({-l * 0.2, 0}, {l * 0.2, 0}, {{0, color.lit(0.3)}, {1, color.dim(0.1)}}), crisp);
        c.line(polygon({{0, l * 0.4}, {0, -l * 0.28}}), color.dim(0.4), 1.2);
    });
}

Piece petal(double l, const Color& color) {
    return solid(named("petal", color, l), l * 1.2, l * 1.2, [=](Canvas& c) {
        c.fill(blob({{0, l / 2, true},
                     {-l * 0.34, 0},
                     {-l * 0.2, -l * 0.42},
                     {0, -l * 0.34, true},
                     {l * 0.2, -l * 0.42},
                     {l * 0.34, 0}}),
               Paint::linear({0, l / 2}, {0, -l / 2}, {{0, color.dim(0.1)}, {1, color.lit(0.4)}}));
    });
}

Piece droplet(double h, const Color& color) {
    return solid(named("droplet", color, h), h, h * 1.2, [=](Canvas& c) {
        c.solid(drop({-h * 0.33, -h / 2, h * 0.66, h}),
                Paint::linear({0, -h / 2}, {0, h / 2}, {{0, color.lit(0.6)}, {1, color}}),
                {.outline = 1.6, .ink = color.dim(0.45), .soft = 4, .shadow = 0.2, .light = 0.6});
        c.fill(oval({-h * 0.17, h * 0.06, h * 0.12, h * 0.2}), Color(0xFFFFFF, 0.85));
    });
}

Piece shard(double h, const Color& color) {
    return solid(named("shard", color, h), h, h * 1.2, [=](Canvas& c) {
        const Shape all = polygon({{-h * 0.04, -h / 2}, {h * 0.2, -h * 0.1}, {h * 0.1, h / 2}, {-h * 0.22, h * 0.16}});
        c.solid(all, color, {.outline = 1.8, .ink = color.dim(0.6), .soft = 3, .shadow = 0.2, .light = 0.4});
        c.fill(polygon({{-h * 0.04, -h * 0.42}, {h * 0.02, h * 0.06}, {-h * 0.17, h * 0.14}}), color.lit(0.65));
    });
}

Piece note(double h, const Color& color) {
    return solid(named("note", color, h), h, h * 1.2, [=](Canvas& c) {
        const Shape head = oval({-h * 0.17, -h * 0.12, h * 0.34, h * 0.24}).turned(-0.4).moved(-h * 0.12, h * 0.36);
        const Shape stem =
            thread({{h * 0.04, h * 0.32}, {h * 0.04, -h * 0.45, true}, {h * 0.2, -h * 0.26}, {h * 0.26, -h * 0.02}});
        // Both dark outlines come before both fills, so that no dark line cuts through the note
        // where stem and head meet. Each leaves a border of 1.5 units.
        c.line(stem, colors::ink, h * 0.1 + 3), c.line(head, colors::ink, 3);
        c.line(stem, color, h * 0.1), c.fill(head, color);
    });
}

Piece bell(double h, const Color& color) {
    return solid(named("bell", color, h), h * 1.1, h * 1.1, [=](Canvas& c) {
        // The outline grows slowly with the bell: a height of 50 gives 2.5, one of 100 gives 3.
        handBell(c, {-h * 0.42, -h / 2, h * 0.84, h}, color, 2 + h / 100);
    });
}

Piece dot(double r, const Color& color) {
    return solid(named("dot", color, r), r * 2 + 2, r * 2 + 2, [=](Canvas& c) { c.fill(circle({0, 0}, r), color); });
}

Piece words(const std::string& text, const Words& style) {
    return solid(fmt::format("words_{}_{:g}_{}", text, style.size, code(style.bottom)), widthOf(text, style.size),
                 style.size * 1.5, lettering(text, style, Ink::All));
}

// It has the same box as words() for the same text and size, so the two cover each other exactly.
// Its name needs no color, since this ink is white whatever the style says.
Piece wordsOfLight(const std::string& text, const Words& style) {
    return light(fmt::format("light_{}_{:g}", text, style.size), widthOf(text, style.size), style.size * 1.5,
                 lettering(text, style, Ink::Light), 0.6);
}

// Rims and face of a letter are separate pieces in boxes of equal size, so the same move keeps
// them together. The prefix and the color in the name tell them apart.
void letter(Act& it, const std::string& text, const Words& style, bool rims, const Move& move) {
    const double room = style.size * 1.5;
    it.show(solid(fmt::format("{}_{}_{:g}_{}", rims ? "rims" : "letter", text, style.size,
                              code(rims ? style.outer : style.bottom)),
                  room, room, lettering(text, style, rims ? Ink::Rims : Ink::Face)),
            move);
}

void spell(Act& it, const std::string& text, const Words& style, const Spelling& how) {
    const std::vector<std::string> letters = lettersOf(text);
    double width = 0;
    for (const std::string& each : letters) width += widthOf(each);
    // First the rims of the whole text, then all faces, so that no letter's rim covers its
    // neighbour's face. Both rounds start from the same place and time, and so each face moves
    // with its rim.
    for (const bool rims : {true, false}) {
        // Starts half the text's width to the left, which centres it on how.x. Two Latin letters
        // at size 50 with tight 1 are 72 wide: x starts at -36, and the letters stand at -18 and
        // 18.
        double x = how.x - width * style.size * how.tight / 2, at = how.at;
        for (const std::string& each : letters) {
            const double step = widthOf(each) * style.size * how.tight;
            // A space shows nothing, but still moves the place and the time on below, so it is
            // also a short pause. Each letter drops in from half its size above, and after the
            // last key it keeps its final place and size.
            if (each != " ")
                letter(it, each, style, rims,
                       {.at = at,
                        .x = x + step / 2,
                        .y = {{0, how.y - style.size * 0.5}, {0.12, how.y}},
                        .size = {{0, 0.2}, {0.1, 1.3}, {0.2, 0.94}, {0.3, 1}},
                        .alpha = {{0, 0}, {0.07, 1}}});
            x += step, at += how.apart;
        }
    }
}

} // namespace sample::effects::pieces
