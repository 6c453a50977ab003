#include "stage/render/Sheet.h"

#include "stage/render/picture.h"

#include <utility>

namespace stage {

Sheet::Sheet(Pixels pixels) : _width(pixels.width), _height(pixels.height), _pixels(std::move(pixels)) {}

Sheet::Sheet(Bytes file, Pixels pixels)
    : _width(pixels.width), _height(pixels.height), _file(std::move(file)), _pixels(std::move(pixels)) {}

const Pixels& Sheet::pixels() {
    if (_pixels.rgba.empty()) _pixels = decodePicture(_file);
    return _pixels;
}

void Sheet::uploaded() {
    if (!_file.empty()) _pixels = {};
}

} // namespace stage
