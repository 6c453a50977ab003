// A texture on the stage, tinted by its color.
#pragma once

#include "stage/display/Quad.h"
#include "stage/render/Texture.h"

#include <array>

namespace stage {

class Image : public Quad {
public:
    // As large as the texture, untrimmed. Without one it draws nothing, and takes the size of the first that it gets.
    explicit Image(TexturePtr texture);

    [[nodiscard]] const TexturePtr& texture() const { return _texture; }
    void setTexture(TexturePtr value); // drawn at the size that the image has

    [[nodiscard]] bool grey() const { return _grey; }
    void setGrey(bool value); // all saturation taken away, before the color

    // Which points of the texture the corners show, 0 to 1 across and down.
    void setCorners(Point topLeft, Point topRight, Point bottomLeft, Point bottomRight);

    void draw(Painter& painter, const DrawState& state) override;

private:
    TexturePtr _texture;
    std::array<Point, 4> _corners{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    bool _grey = false;
    bool _hasCorners = false;
    bool _reported = false;
};

} // namespace stage
