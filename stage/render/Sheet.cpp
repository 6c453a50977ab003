#include "stage/render/Sheet.h"

#include "stage/render/picture.h"

#include <utility>

namespace stage {

Sheet::Sheet(Pixels pixels) : width_(pixels.width), height_(pixels.height), pixels_(std::move(pixels)) {}

Sheet::Sheet(Bytes file, Pixels pixels)
    : width_(pixels.width), height_(pixels.height), file_(std::move(file)), pixels_(std::move(pixels)) {}

const Pixels& Sheet::pixels() {
    if (pixels_.rgba.empty()) pixels_ = decodePicture(file_);
    return pixels_;
}

void Sheet::uploaded() {
    if (!file_.empty()) pixels_ = {};
}

} // namespace stage
