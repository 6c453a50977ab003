// From a puppet with its motions to a ".skel" file.
#pragma once

#include "sample/content/figures/Motion.h"
#include "stage/base/Bytes.h"
#include "stage/skeletal/data.h"

namespace sample::figures {

// Pixels a point, for figures that are shown at up to twice their size.
inline constexpr double unitDensity = 2;

[[nodiscard]] stage::skeletal::Armature rig(const std::string& name, const Puppet& puppet,
                                            const std::vector<Script>& scripts, double density);
[[nodiscard]] stage::Bytes skeleton(const std::string& name, const Puppet& puppet, const std::vector<Script>& scripts,
                                    double density = unitDensity);

} // namespace sample::figures
