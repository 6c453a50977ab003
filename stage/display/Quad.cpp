/*
 * Stores the color and area of a rectangle and paints them.
 */
#include "stage/display/Quad.h"

#include "stage/base/numbers.h"
#include "stage/render/Painter.h"

namespace stage {

Quad::Quad(double width, double height, std::uint32_t color)
    : _area{0, 0, orZero(width), orZero(height)}, _color(color) {}

void Quad::setColor(std::uint32_t value) {
    if (_color == value) return;
    _color = value;
    lookChanged();
}

void Quad::setArea(double width, double height) {
    _area = {0, 0, orZero(width), orZero(height)};
    // Announced even when the size is the same, unlike a color, and as a change of extent, not
    // just of look.
    extentChanged();
}

void Quad::draw(Painter& painter, const DrawState& state) {
    painter.quad(state, _area, _color);
}

} // namespace stage
