// Where the parts of a puppet lie when its joints are turned.
#pragma once

#include "sample/content/figures/Puppet.h"

namespace sample::figures {

struct Turn {
    double x = 0, y = 0;   // moves the joint from its rest place
    double degrees = 0;    // clockwise: an arm that hangs down swings forward
    double sx = 1, sy = 1; // sizes what hangs on the joint and the way to the next ones, but not those themselves
};

struct Pose {
    std::vector<Turn> turns;    // one a joint
    std::vector<int> looks;     // one a part
    std::vector<double> alphas; // one a part
};

struct Placed {
    Point at;
    double degrees = 0; // all turns down to here
    Matrix matrix;      // from the rest drawing to the posed one
};

[[nodiscard]] std::vector<Placed> placeJoints(const Puppet& puppet, const Pose& pose);
void drawPuppet(Canvas& canvas, const Puppet& puppet, const Pose& pose);

} // namespace sample::figures
