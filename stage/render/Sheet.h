// The pixels behind textures: one picture on the GPU, and the way to make it again when the GPU has lost it.
#pragma once

#include "stage/base/Bytes.h"

#include <memory>

namespace stage {

class GpuTexture;

class Sheet final {
public:
    explicit Sheet(Pixels pixels);    // they are kept
    Sheet(Bytes file, Pixels pixels); // only the file is kept once the pixels have reached the GPU
    ~Sheet();
    Sheet(const Sheet&) = delete;
    Sheet& operator=(const Sheet&) = delete;

    [[nodiscard]] int width() const { return width_; }
    [[nodiscard]] int height() const { return height_; }

    void write(int x, int y, const Pixels& pixels);

    static constexpr int WHITE_ROWS = 1; // below the picture, on the GPU only: plain rectangles are drawn with it

    // --- For the renderer --------------------------------------------------------------------------------------------

    struct Rows {
        int begin = 0, end = 0;
    };
    [[nodiscard]] const Pixels& pixels(); // decoded again when need be
    [[nodiscard]] Rows takeChanged();     // written since the last call
    void uploaded();                      // all pixels are on the GPU now
    std::shared_ptr<GpuTexture> gpu;      // none before it is first drawn

private:
    int width_, height_;
    Bytes file_; // empty when the pixels are kept
    Pixels pixels_;
    Rows changed_;
};

// Makes room for a small picture on a sheet of many. The room is free again when the last holder lets go.
[[nodiscard]] std::shared_ptr<Sheet> placeOnSharedSheet(const Pixels& pixels, int& x, int& y);

} // namespace stage
