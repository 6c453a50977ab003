// Motions as an animator writes them, and what becomes of them: one pose for each thirtieth of a second.
//
// A script is text. Each line steers one thing: its name, then moments and values, "lean 0:0 .2:-12 .3:20". Between
// them it runs smoothly and never past them. Values are added to the stance of the figure. A line that begins with "@"
// sets a label: "@.3 hit".
//
//   x y          the hips, forward and down             lean chest head   bow forward, in degrees
//   turn         the hips with all above them           tip               the whole figure, backward, about its feet
//   fa fb fh fw  far upper arm, lower arm, hand and weapon, forward      na nb nh   the same of the near side
//   ffx ffy ffr  the far foot, forward, up and heel up  nfx nfy nfr       the near one
//   squash       lower and broader, 1 is flat           wind              blows hair and cloth back, in degrees
//   look         the face, see Face.h; it jumps         grip              1: both hands at the weapon
//   up go        the whole figure, off the ground and forward
//   a slot       which of its looks it shows; when it has but one, how strongly
//   joint.r, joint.x, joint.y, joint.s                  any joint by name
//
// A script may lie over another one, `under`; the line "clock" then says which moment of that one is played when.
#pragma once

#include "sample/content/figures/Pose.h"

namespace sample::figures {

struct Script {
    std::string name;
    double seconds = 1;
    bool loop = false;
    std::string next;
    std::string text, under;
};

struct Label {
    double time = 0;
    std::string name;
};

struct Played {
    std::vector<Pose> frames; // the last one is the first again when the motion loops
    std::vector<Label> labels;
};

[[nodiscard]] Played play(const Puppet& puppet, const Script& script);

} // namespace sample::figures
