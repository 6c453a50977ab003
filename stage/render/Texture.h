// A picture that images show, whole or a region of another. Its pixels live as long as any texture of them, so letting
// go of one never takes a picture from those who still show it. They come back by themselves after a lost context.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/geometry.h"

#include <memory>
#include <optional>

namespace stage {

class Sheet; // the pixels, shared by all regions
class Texture;
using TexturePtr = std::shared_ptr<Texture>;

class Texture final {
public:
    // PNG or JPEG data, told by content. Throws when it is no picture. Works on any thread.
    [[nodiscard]] static TexturePtr fromPicture(Bytes file);
    [[nodiscard]] static TexturePtr fromPixels(Pixels pixels);
    [[nodiscard]] static TexturePtr transparent(double width, double height);
    // A region of the stored pixels. A trimmed one has a frame: x, y are minus what was cut off left and top; width and
    // height are the untrimmed size.
    [[nodiscard]] static TexturePtr region(const TexturePtr& source, Rect stored,
                                           std::optional<Rect> frame = std::nullopt);

    [[nodiscard]] double width() const { return _frame ? _frame->width : _place.width; } // one pixel is one point
    [[nodiscard]] double height() const { return _frame ? _frame->height : _place.height; }
    [[nodiscard]] double storedWidth() const { return _place.width; }
    [[nodiscard]] double storedHeight() const { return _place.height; }
    [[nodiscard]] const std::optional<Rect>& frame() const { return _frame; }

    [[nodiscard]] const std::shared_ptr<Sheet>& sheet() const { return _sheet; } // none when there is nothing to see
    [[nodiscard]] const Rect& place() const { return _place; }                   // within the sheet, in pixels

    Texture(std::shared_ptr<Sheet> sheet, Rect place, std::optional<Rect> frame = std::nullopt)
        : _sheet(std::move(sheet)), _place(place), _frame(frame) {}

private:
    std::shared_ptr<Sheet> _sheet;
    Rect _place;
    std::optional<Rect> _frame;
};

} // namespace stage
