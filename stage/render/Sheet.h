// The pixels behind textures, and the way to make them again when the GPU has lost them.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/Counted.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace stage {

struct Room;

class Sheet final : public Counted<Sheet> {
public:
    explicit Sheet(Pixels pixels);    // they are kept
    Sheet(Bytes file, Pixels pixels); // only the file is kept once the pixels have reached the GPU

    [[nodiscard]] int width() const { return _width; }
    [[nodiscard]] int height() const { return _height; }

    [[nodiscard]] const Pixels& pixels(); // decoded again when need be
    void uploaded();
    // Nothing shows anywhere between these edges, in texels. Judged by whole cells: true is certain, false is not.
    [[nodiscard]] bool isClear(double left, double top, double right, double bottom) const;

    std::shared_ptr<const Room> room; // where it stands on the GPU; none before it is first drawn

private:
    int _width, _height;
    Bytes _file; // empty when the pixels are kept
    Pixels _pixels;
    std::vector<std::uint8_t> _shows; // for each cell, row by row
};

} // namespace stage
