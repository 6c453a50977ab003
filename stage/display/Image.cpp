#include "stage/display/Image.h"

#include "stage/render/Painter.h"

#include <cstdio>
#include <utility>

namespace stage {

Image::Image(TexturePtr texture)
    : Quad(texture ? texture->width() : 0, texture ? texture->height() : 0), texture_(std::move(texture)) {}

void Image::setTexture(TexturePtr value) {
    if (texture_ == value) return;
    texture_ = std::move(value);
    lookChanged();
    if (texture_ && content()->empty()) setArea(texture_->width(), texture_->height());
}

void Image::setGrey(bool value) {
    if (grey_ == value) return;
    grey_ = value;
    lookChanged();
}

void Image::setCorners(Point topLeft, Point topRight, Point bottomLeft, Point bottomRight) {
    corners_ = {topLeft, topRight, bottomLeft, bottomRight};
    hasCorners_ = corners_ != std::array<Point, 4>{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    lookChanged();
}

void Image::draw(Painter& painter, const DrawState& state) {
    if (!texture_) {
        if (!std::exchange(reported_, true)) {
            std::fprintf(stderr, "an image without a texture: \"%s\"\n", name().c_str());
        }
        return;
    }
    painter.image(state, *content(), *texture_, {colour(), grey_, hasCorners_ ? &corners_ : nullptr});
}

} // namespace stage
