// The sound effects of the sample world, by the names of their files.
#pragma once

#include "sample/content/sounds/Signal.h"

#include <functional>
#include <map>
#include <string>

namespace sample::sound {

// Buttons, battles, draws and workshops; normal attacks are "attackSE_" and an arm: sword, hammer, spear, bow, staff,
// horn, claw, wing, fist, bell, splash. Skills are "skillSE_", an element and a moment: fire, tree, water, light, dark;
// invoke, emit, bullet, explode, shower. Support skills end on their effect instead: "skillSE_heal", "skillSE_raise",
// "skillSE_lower", "skillSE_shield", "skillSE_revive".
[[nodiscard]] std::map<std::string, std::function<Signal()>> effects();

} // namespace sample::sound
