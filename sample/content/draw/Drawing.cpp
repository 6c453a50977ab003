/*
 * Wraps a drawing in a recipe that holds copies of its arguments, so the canvas can be painted and
 * packed as PNG after picture has returned.
 */
#include "sample/content/draw/Drawing.h"

#include "stage/pack/writer.h"

#include <fmt/format.h>

namespace sample {

Recipe picture(const std::string& path, double width, double height, Drawing drawing) {
    return {{path},
            [=] {
                Canvas canvas(width, height);
                drawing(canvas);
                return std::vector<stage::Bytes>{stage::pack::writePng(canvas.pixels())};
            },
            fmt::format("{} x {}", width, height)};
}

} // namespace sample
