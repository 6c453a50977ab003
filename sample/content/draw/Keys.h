// From one pose for each frame to the few keys that tell the same motion.
#pragma once

#include "stage/skeletal/data.h"

#include <vector>

namespace sample {

inline constexpr double framesPerSecond = 30;

// Fractions of a power of two take few digits in the file, and so pack well.
[[nodiscard]] double rounded(double value);

[[nodiscard]] std::vector<stage::skeletal::BoneKey> boneKeys(const std::vector<stage::skeletal::Transform>& frames);
[[nodiscard]] bool atRest(const std::vector<stage::skeletal::BoneKey>& keys);
// The frames have displays, alphas and colors; their times are set here.
[[nodiscard]] std::vector<stage::skeletal::SlotKey> slotKeys(const std::vector<stage::skeletal::SlotKey>& frames);

} // namespace sample
