// The pictures of the interface, by their names in the catalogue, which says how large each canvas is.
#pragma once

#include "sample/content/draw/Icons.h"

#include <functional>
#include <map>
#include <string>

namespace sample {

using Drawings = std::map<std::string, std::function<void(Canvas&)>>;

[[nodiscard]] Drawings headerAndFooter();
[[nodiscard]] Drawings panels();
[[nodiscard]] Drawings buttons();
[[nodiscard]] Drawings marks();        // icons, badges and cursors
[[nodiscard]] Drawings commonSkills(); // those that every unit has or may have
[[nodiscard]] Drawings unitParts();
[[nodiscard]] Drawings battleParts();
[[nodiscard]] Drawings shopParts();
[[nodiscard]] Drawings unionParts();
[[nodiscard]] Drawings homeParts();

[[nodiscard]] inline Rect whole(const Canvas& canvas) {
    return {0, 0, canvas.width(), canvas.height()};
}
[[nodiscard]] inline std::function<void(Canvas&)> filledBy(Icon icon, double margin = 2) {
    return [=](Canvas& canvas) { draw(canvas, icon, inset(whole(canvas), margin)); };
}

} // namespace sample
