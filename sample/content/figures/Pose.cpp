/*
 * Turns a puppet and a pose into a drawing: placeJoints works out a matrix for each joint, from
 * the root outward, and drawPuppet draws the parts in their stored order, each with the matrix of
 * its joint. Turns add up down the chain, while the size of a joint reaches the places of the next
 * ones but not their drawings.
 */
#include "sample/content/figures/Pose.h"

#include <cairo.h>

#include <numbers>

namespace sample::figures {

std::vector<Placed> placeJoints(const Puppet& puppet, const Pose& pose) {
    std::vector<Placed> result;
    result.reserve(puppet.joints.size());
    for (std::size_t i = 0; i < puppet.joints.size(); ++i) {
        const Joint& joint = puppet.joints[i];
        const Turn& own = pose.turns[i];
        Placed here{{joint.at.x + own.x, joint.at.y + own.y}, own.degrees, {}};
        if (joint.parent >= 0) {
            // The parent must come earlier in the list, as its place is read from result. A child
            // 20 below a parent that is turned by 90 degrees lands 20 to its left.
            const auto above = static_cast<std::size_t>(joint.parent);
            const Placed& parent = result[above];
            const Point rest = puppet.joints[above].at;
            const double x = (here.at.x - rest.x) * pose.turns[above].sx,
                         y = (here.at.y - rest.y) * pose.turns[above].sy,
                         angle = parent.degrees * std::numbers::pi / 180, c = std::cos(angle), s = std::sin(angle);
            here.at = {parent.at.x + c * x - s * y, parent.at.y + s * x + c * y};
            here.degrees += parent.degrees;
        }
        const double angle = here.degrees * std::numbers::pi / 180, c = std::cos(angle), s = std::sin(angle);
        // Read from the right: the rest place moves to the origin, the drawing is sized and turned
        // there, then goes to its new place.
        here.matrix = Matrix{c * own.sx, s * own.sx, -s * own.sy, c * own.sy, here.at.x, here.at.y} *
                      Matrix{1, 0, 0, 1, -joint.at.x, -joint.at.y};
        result.push_back(here);
    }
    return result;
}

void drawPuppet(Canvas& canvas, const Puppet& puppet, const Pose& pose) {
    const std::vector<Placed> places = placeJoints(puppet, pose);
    for (std::size_t i = 0; i < puppet.parts.size(); ++i) {
        const Part& part = puppet.parts[i];
        const double alpha = pose.alphas[i];
        if (alpha <= 0) continue;
        const auto look = static_cast<std::size_t>(pose.looks[i]);
        const auto draw = [&] {
            canvas.placed(places[static_cast<std::size_t>(part.joint)].matrix, [&] { part.looks.at(look)(canvas); });
        };
        if (glows(part)) {
            // A glow is drawn by itself first, so that it is added to the picture as one layer.
            cairo_push_group(canvas.cairo());
            draw();
            cairo_pop_group_to_source(canvas.cairo());
            cairo_set_operator(canvas.cairo(), CAIRO_OPERATOR_ADD);
            cairo_paint_with_alpha(canvas.cairo(), alpha);
            // Without this the parts that follow would be added as light too.
            cairo_set_operator(canvas.cairo(), CAIRO_OPERATOR_OVER);
        } else if (alpha < 1) {
            canvas.veiled(alpha, draw);
        } else {
            draw();
        }
    }
}

} // namespace sample::figures
