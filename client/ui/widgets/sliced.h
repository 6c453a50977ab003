// Boards, strips and stretchable faces: a texture cut into pieces once, and images that draw them at any size. Corners
// and ends keep their size, the middle stretches.
//
//     Scale9Image({texture("commonBaseB_9pts"), {96, 96, 32, 32}}, 656, 376)
//     Scale3Image({texture("inputField_3pts"), 48, 8}, 400)
#pragma once

#include "client/ui/widgets/wrappers.h"

#include <cmath>

// The pieces only show regions of the source, so a cut texture is copied freely and may serve many images.
class SlicedTexture {
public:
    [[nodiscard]] const std::vector<stage::TexturePtr>& pieces() const { return _pieces; } // row by row
    [[nodiscard]] std::size_t columns() const { return _columns; }                         // 3, or 1
    [[nodiscard]] double actualWidth() const { return _width; }                            // as it is stored
    [[nodiscard]] double actualHeight() const { return _height; }

protected:
    // The sizes of the pieces across and down, without the last, which is the rest.
    SlicedTexture(const stage::TexturePtr& texture, std::vector<double> across, std::vector<double> down);

private:
    std::vector<stage::TexturePtr> _pieces;
    std::size_t _columns;
    double _width = 0, _height = 0;
};

class Scale9Texture final : public SlicedTexture {
public:
    Scale9Texture(const stage::TexturePtr& texture, stage::Rect centerRegion)
        : SlicedTexture(texture, {centerRegion.x, centerRegion.width}, {centerRegion.y, centerRegion.height}) {}
};

class Scale3Texture final : public SlicedTexture {
public:
    enum Direction { DIRECTION_HORIZONTAL, DIRECTION_VERTICAL };

    Scale3Texture(const stage::TexturePtr& texture, double firstRegionSize, double secondRegionSize,
                  Direction direction = DIRECTION_HORIZONTAL)
        : SlicedTexture(texture, cut(direction == DIRECTION_HORIZONTAL, firstRegionSize, secondRegionSize),
                        cut(direction == DIRECTION_VERTICAL, firstRegionSize, secondRegionSize)) {}

private:
    static std::vector<double> cut(bool isCut, double first, double second) {
        return isCut ? std::vector{first, second} : std::vector<double>{};
    }
};

// One target for touches; whoever wants them makes it touchable.
class SlicedImage : public SpriteWrapper {
public:
    [[nodiscard]] double stretchedWidth() const { return _width; }
    [[nodiscard]] double stretchedHeight() const { return _height; }
    // Take off whatever else was added to the image.
    void setStretchedWidth(double value);
    void setStretchedHeight(double value);

protected:
    // NAN: as the texture.
    SlicedImage(const SlicedTexture& texture, double stretchedWidth, double stretchedHeight);

private:
    void layOut();

    std::vector<std::shared_ptr<ImageWrapper>> _pieces;
    std::size_t _columns;
    double _width, _height;
};

class Scale9Image : public SlicedImage {
public:
    using Texture = Scale9Texture;
    explicit Scale9Image(const Scale9Texture& texture, double stretchedWidth = NAN, double stretchedHeight = NAN)
        : SlicedImage(texture, stretchedWidth, stretchedHeight) {}
};

class Scale3Image : public SlicedImage {
public:
    using Texture = Scale3Texture;
    explicit Scale3Image(const Scale3Texture& texture, double stretchedWidth = NAN, double stretchedHeight = NAN)
        : SlicedImage(texture, stretchedWidth, stretchedHeight) {}
};
