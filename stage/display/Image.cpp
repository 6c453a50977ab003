/*
 * Draws a texture over the area kept by Quad and tells the display object whenever its look
 * changes. A setter given the value it already has does nothing, except setCorners.
 */
#include "stage/display/Image.h"

#include "stage/render/Painter.h"

#include <cstdio>
#include <utility>

namespace stage {

Image::Image(TexturePtr texture)
    : Quad(texture ? texture->width() : 0, texture ? texture->height() : 0), _texture(std::move(texture)) {}

void Image::setTexture(TexturePtr value) {
    if (_texture == value) return;
    _texture = std::move(value);
    lookChanged();
    // Only an empty area takes the texture's size: one of 40 by 30 stays so under a texture of 100
    // by 100.
    if (_texture && content()->empty()) setArea(_texture->width(), _texture->height());
}

void Image::setGrey(bool value) {
    if (_grey == value) return;
    _grey = value;
    lookChanged();
}

void Image::setCorners(Point topLeft, Point topRight, Point bottomLeft, Point bottomRight) {
    _corners = {topLeft, topRight, bottomLeft, bottomRight};
    _hasCorners = _corners != std::array<Point, 4>{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    lookChanged();
}

void Image::draw(Painter& painter, const DrawState& state) {
    if (!_texture) {
        // Reported once for each image, not again at each drawing.
        if (!std::exchange(_reported, true)) {
            std::fprintf(stderr, "an image without a texture: \"%s\"\n", name().c_str());
        }
        return;
    }
    painter.image(state, *content(), *_texture, {color(), _grey, _hasCorners ? &_corners : nullptr});
}

} // namespace stage
