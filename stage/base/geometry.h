// Points, rectangles and the two-dimensional transform.
#pragma once

#include <algorithm>
#include <cmath>

namespace stage {

struct Point {
    double x = 0, y = 0;
    bool operator==(const Point&) const = default;
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;

    [[nodiscard]] double right() const { return x + width; }
    [[nodiscard]] double bottom() const { return y + height; }
    [[nodiscard]] bool empty() const { return width <= 0 || height <= 0; }
    [[nodiscard]] bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    [[nodiscard]] Rect joined(const Rect& o) const {
        const double left = std::min(x, o.x), top = std::min(y, o.y);
        return {left, top, std::max(right(), o.right()) - left, std::max(bottom(), o.bottom()) - top};
    }
    [[nodiscard]] Rect cut(const Rect& o) const { // what both cover; empty when they do not meet
        const double left = std::max(x, o.x), top = std::max(y, o.y);
        return {left, top, std::max(0.0, std::min(right(), o.right()) - left),
                std::max(0.0, std::min(bottom(), o.bottom()) - top)};
    }
    bool operator==(const Rect&) const = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    [[nodiscard]] Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First the inner one, then this one.
    [[nodiscard]] Matrix operator*(const Matrix& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    [[nodiscard]] double determinant() const { return a * d - b * c; }
    // A matrix with a scale of 0 has no inverse.
    [[nodiscard]] bool invertible() const { return std::isfinite(1 / determinant()); }
    [[nodiscard]] Matrix inverted() const {
        const double f = 1 / determinant();
        if (!std::isfinite(f)) return {0, 0, 0, 0, 0, 0};
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
    [[nodiscard]] Rect boxOf(const Rect& r) const { // the box round the transformed corners
        const Point p = *this * Point{r.x, r.y};
        const double ex = a * r.width, ey = b * r.width, fx = c * r.height, fy = d * r.height;
        const double left = p.x + std::min(0.0, ex) + std::min(0.0, fx),
                     top = p.y + std::min(0.0, ey) + std::min(0.0, fy);
        return {left, top, std::abs(ex) + std::abs(fx), std::abs(ey) + std::abs(fy)};
    }
};

} // namespace stage
