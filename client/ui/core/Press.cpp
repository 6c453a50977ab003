/*
 * Measures how long and how far a press has gone, and plays a zoom on a button. Both keep running
 * sums, so each press or zoom needs a fresh object.
 */
#include "client/ui/core/Press.h"

#include "stage/loop/Tween.h"

bool Press::isTooLong(double passedSeconds) {
    seconds_ += passedSeconds;
    return seconds_ >= DEFAULT_MAX_MOUSE_DOWN_TIME;
}

bool Press::isTooFar(const stage::Touch& moved) {
    const stage::DisplayObject& root = moved.target->root();
    const stage::Point now = moved.in(root), before = moved.previousIn(root);
    // Adds up the path, not the displacement: 10 points right and 10 back count as 20.
    distance_ += std::abs(now.x - before.x) + std::abs(now.y - before.y);
    return distance_ >= MAX_MOUSE_MOVE_DISTANCE;
}

PressZoom::PressZoom(stage::DisplayObject& button)
    : button_(button), bounds_{button.x(), button.y(), button.width() / button.scaleX(),
                               button.height() / button.scaleY()} {}

bool PressZoom::step(double passedSeconds) {
    seconds_ += passedSeconds;
    const double grown = std::min(1.0, seconds_ / ANIMATION_DURATION_IN);
    const double shrunk = std::clamp((seconds_ - ANIMATION_DURATION_IN) / ANIMATION_DURATION_OUT, 0.0, 1.0);
    const double scale = 1 + (ZOOM_SCALE - 1) * (stage::transition("easeOut")(grown) - shrunk);
    button_.setScale(scale);
    // Half the growth is taken off the position to hold the centre: 100 points at scale 1.2 move
    // left by 10.
    button_.setPosition(bounds_.x + (1 - scale) * bounds_.width / 2, bounds_.y + (1 - scale) * bounds_.height / 2);
    return shrunk >= 1;
}
