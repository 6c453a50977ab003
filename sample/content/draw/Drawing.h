// Pictures by their names, and how one becomes a file.
#pragma once

#include "sample/content/Recipe.h"
#include "sample/content/draw/Canvas.h"

#include <functional>
#include <map>
#include <string>

namespace sample {

using Drawing = std::function<void(Canvas&)>;
using Drawings = std::map<std::string, Drawing>; // the catalogue says how large each canvas is

[[nodiscard]] inline Rect whole(const Canvas& canvas) {
    return {0, 0, canvas.width(), canvas.height()};
}
[[nodiscard]] Recipe picture(const std::string& path, double width, double height, Drawing drawing);

} // namespace sample
