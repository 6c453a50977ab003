// What beasts have in common.
#pragma once

#include "sample/content/figures/Beast.h"
#include "sample/content/figures/Brush.h"

namespace sample::figures {

struct Stub {
    double radius, height; // of the ball, and of its middle above the ground
    double feet = 0.42;    // how far apart, in radii
};

// A ball with a face: body and head share one place, the limbs are stubs that the ball may leave behind for a moment.
void roundJoints(Puppet& it, const Stub& stub);
void stubFeet(Puppet& it, const Color& color, double size);
void stubArms(Puppet& it, const Color& color, double size);

// Heads are drawn round `at`, and their faces as if 36 in radius.
void beastFace(Puppet& it, Point at, double size, const Features& features, Layer layer = Layer::Face);

// Enlarges joints, reach and drawings.
[[nodiscard]] Puppet sized(Puppet puppet, double size);

} // namespace sample::figures
