// The pictures of the interface.
#pragma once

#include "sample/content/draw/Drawing.h"
#include "sample/content/draw/Icons.h"

namespace sample {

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

[[nodiscard]] inline Drawing filledBy(Icon icon, double margin = 2) {
    return [=](Canvas& canvas) { draw(canvas, icon, inset(whole(canvas), margin)); };
}

} // namespace sample
