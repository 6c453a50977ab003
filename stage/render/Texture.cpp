/*
 * Makes textures as rectangles on a shared sheet, so that cutting out a region copies no pixels. A
 * transparent texture has a size but no sheet.
 */
#include "stage/render/Texture.h"

#include "stage/render/Sheet.h"
#include "stage/render/picture.h"

namespace stage {
namespace {

Rect whole(const Sheet& sheet) {
    return {0, 0, static_cast<double>(sheet.width()), static_cast<double>(sheet.height())};
}

} // namespace

TexturePtr Texture::fromPicture(Bytes file) {
    // Decoded before the file is moved into the sheet, which needs both.
    Pixels pixels = decodePicture(file);
    const auto sheet = std::make_shared<Sheet>(std::move(file), std::move(pixels));
    return std::make_shared<Texture>(sheet, whole(*sheet));
}

TexturePtr Texture::fromPixels(Pixels pixels) {
    // Without pixels there is nothing to upload, so just the size is kept.
    if (pixels.rgba.empty()) return transparent(pixels.width, pixels.height);
    const auto sheet = std::make_shared<Sheet>(std::move(pixels));
    return std::make_shared<Texture>(sheet, whole(*sheet));
}

TexturePtr Texture::transparent(double width, double height) {
    return std::make_shared<Texture>(nullptr, Rect{0, 0, width, height});
}

TexturePtr Texture::region(const TexturePtr& source, Rect stored, std::optional<Rect> frame) {
    // Nothing beyond the source: its neighbours on the sheet would show.
    const Rect inside = stored.cut({0, 0, source->_place.width, source->_place.height});
    // Places count from the sheet's corner, so regions of regions work: one starting at 5 in a
    // source at 100 stands at 105.
    const Rect place{source->_place.x + inside.x, source->_place.y + inside.y, inside.width, inside.height};
    return std::make_shared<Texture>(source->_sheet, place, frame);
}

} // namespace stage
