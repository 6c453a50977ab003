// What figures do. Each build has its own way of walking, each weapon its own way of striking.
#pragma once

#include "sample/content/figures/Motion.h"

namespace sample::figures {

enum class Fight { Slash, Smash, Thrust, Shoot, Wave, Blare, Punch, Clap };

[[nodiscard]] std::vector<Script> motionsOnFoot(Fight fight);
[[nodiscard]] std::vector<Script> motionsOnFours();
[[nodiscard]] std::vector<Script> motionsMounted(Fight fight);
[[nodiscard]] std::vector<Script> motionsOnWings(bool breath);     // or a dive
[[nodiscard]] std::vector<Script> motionsOnStubs(bool breath);     // or a leap
[[nodiscard]] std::vector<Script> motionsOfColossus(bool leadsOn); // whether the great blow follows by itself

} // namespace sample::figures
