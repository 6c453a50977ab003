// Paints in this world's manner: flat shapes with a soft inner shadow, an outline of even width, lamplight from the
// upper left and a cool rim from the right.
#pragma once

#include "sample/content/draw/Palette.h"
#include "sample/content/draw/Shape.h"
#include "stage/base/Bytes.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

using cairo_t = struct _cairo; // NOLINT(bugprone-reserved-identifier): the library's own name

namespace sample {

struct Stop {
    double at; // 0 to 1
    Color color;
};

class Paint final {
public:
    Paint(const Color& color) : stops({{0, color}}) {}
    Paint(std::uint32_t rgb) : Paint(Color(rgb)) {}
    [[nodiscard]] static Paint linear(Point from, Point to, std::vector<Stop> stops);
    [[nodiscard]] static Paint radial(Point centre, double radius, std::vector<Stop> stops);
    [[nodiscard]] static Paint down(const Rect& r, const Color& top, const Color& bottom);

    enum class Kind { Flat, Linear, Radial } kind = Kind::Flat;
    Point from, to;
    double radius = 0;
    std::vector<Stop> stops;
};

struct Finish {
    double outline = 3; // 0: none
    Color ink = colors::ink;
    double soft = 8;     // how far the inner shadow reaches
    double shadow = 0.4; // at the lower right
    double light = 0.45; // at the upper left
    double rim = 0;      // cool light along the right edge
};
inline constexpr Finish flat{.outline = 0, .shadow = 0, .light = 0};

enum class Face { Mincho, Display };
struct Lettering {
    double size = 24;
    Color color = colors::white;
    std::optional<Color> lower = {}; // the letters run from `color` at their top to this
    double edge = 4;                 // width of the outline
    Color edgeColor = colors::ink;
    Face face = Face::Mincho;
    double across = 0.5, down = 0.5; // where the text stands in its box, 0 to 1
    double weight = 0;               // thickens the letters
    double leading = 0;
};

class Canvas final {
public:
    explicit Canvas(double width, double height, double scale = 1); // transparent; `scale` pixels a point

    [[nodiscard]] double width() const { return _width; }
    [[nodiscard]] double height() const { return _height; }
    [[nodiscard]] stage::Pixels pixels() const;

    void fill(const Shape& shape, const Paint& paint);
    void line(const Shape& shape, const Paint& paint, double width);
    void solid(const Shape& shape, const Paint& paint, const Finish& finish = {}); // the house style
    void shade(const Shape& shape, const Color& color, Point from,
               double soft);                                                  // an inner shadow, lying opposite `from`
    void cast(const Shape& shape, const Color& color, Point by, double soft); // the blurred shape itself, moved
    void erase(const Shape& shape);
    void glow(Point centre, double radius, const Color& color);
    void rings(Point centre, double radius, int count, const Color& color, double width = 2); // sound made visible
    // Shrinks the text when it is too wide for its box; line feeds break it.
    void text(const std::string& words, const Rect& place, const Lettering& lettering = {});
    double write(const std::string& words, Point pen, const Lettering& lettering); // one line, from its upper left

    void within(const Shape& shape, const std::function<void()>& draw); // clipped
    void placed(const Matrix& matrix, const std::function<void()>& draw);
    void veiled(double opacity, const std::function<void()>& draw); // drawn as one, then faded
    void recolor(const std::function<Color(const Color&)>& change); // every pixel drawn so far; alpha stays
    void picture(const Canvas& other, const Rect& place, double opacity = 1);

    [[nodiscard]] cairo_t* cairo() const { return _cairo.get(); }

private:
    void mask(const Shape& shape, const Color& color, Point by, double soft, bool inside);

    double _width, _height;
    std::shared_ptr<cairo_t> _cairo;
};

} // namespace sample
