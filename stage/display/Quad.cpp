#include "stage/display/Quad.h"

#include "stage/base/numbers.h"
#include "stage/render/Painter.h"

namespace stage {

Quad::Quad(double width, double height, std::uint32_t colour)
    : area_{0, 0, orZero(width), orZero(height)}, colour_(colour) {}

void Quad::setColour(std::uint32_t value) {
    if (colour_ == value) return;
    colour_ = value;
    lookChanged();
}

void Quad::setArea(double width, double height) {
    area_ = {0, 0, orZero(width), orZero(height)};
    extentChanged();
}

void Quad::draw(Painter& painter, const DrawState& state) {
    painter.quad(state, area_, colour_);
}

} // namespace stage
