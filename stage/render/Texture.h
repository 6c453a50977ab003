// A picture that images show, whole or a region of another. It lives as long as anything shows or holds it, and comes
// back by itself after the GPU has lost it.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/geometry.h"

#include <memory>
#include <optional>
#include <string>

namespace stage {

class Sheet; // the pixels on the GPU, shared by all regions

class Texture final {
public:
    // PNG or JPEG data, told by content. Throws when it is no picture.
    [[nodiscard]] static std::shared_ptr<Texture> fromPicture(Bytes file);
    [[nodiscard]] static std::shared_ptr<Texture> fromPixels(Pixels pixels);
    [[nodiscard]] static std::shared_ptr<Texture> transparent(int width, int height);
    // Stands on a sheet shared with other small pictures, so that drawing them together stays one batch.
    [[nodiscard]] static std::shared_ptr<Texture> shared(const Pixels& pixels);
    // A region of the stored pixels. A trimmed one has a frame: x, y are minus what was cut off left and top; width and
    // height are the untrimmed size.
    [[nodiscard]] static std::shared_ptr<Texture> region(const std::shared_ptr<Texture>& source, Rect stored,
                                                         std::optional<Rect> frame = std::nullopt);

    [[nodiscard]] double width() const { return frame_ ? frame_->width : stored_.width; } // one pixel is one point
    [[nodiscard]] double height() const { return frame_ ? frame_->height : stored_.height; }
    [[nodiscard]] double storedWidth() const { return stored_.width; }
    [[nodiscard]] double storedHeight() const { return stored_.height; }
    [[nodiscard]] const std::optional<Rect>& frame() const { return frame_; }

    // Lets the pixels go before the last holder does; regions draw nothing afterwards. Does nothing on a region.
    void dispose();

    [[nodiscard]] Sheet* sheet() const { return sheet_.get(); }
    [[nodiscard]] const Rect& place() const { return stored_; } // within the sheet, in pixels

    Texture(std::shared_ptr<Sheet> sheet, Rect stored, std::optional<Rect> frame, bool owner);

private:
    std::shared_ptr<Sheet> sheet_;
    Rect stored_; // within the sheet
    std::optional<Rect> frame_;
    bool owner_;
};

using TexturePtr = std::shared_ptr<Texture>;

} // namespace stage
