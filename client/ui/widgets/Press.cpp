/*
 * Adds up time and finger movement to judge a press, and works out the swelling of a button frame
 * by frame. Both take the seconds since the last call, not since the start.
 */
#include "client/ui/widgets/Press.h"

#include "stage/loop/Tween.h"

bool Press::isTooLong(double passedSeconds) {
    _seconds += passedSeconds;
    return _seconds >= DEFAULT_MAX_MOUSE_DOWN_TIME;
}

bool Press::isTooFar(const stage::Touch& moved) {
    const stage::DisplayObject& root = moved.target->root();
    const stage::Point now = moved.in(root), before = moved.previousIn(root);
    _distance += std::abs(now.x - before.x) + std::abs(now.y - before.y);
    return _distance >= MAX_MOUSE_MOVE_DISTANCE;
}

PressZoom::PressZoom(stage::DisplayObject& button)
    : _button(button), _bounds{button.x(), button.y(), button.width() / button.scaleX(),
                               button.height() / button.scaleY()} {}

bool PressZoom::step(double passedSeconds) {
    _seconds += passedSeconds;
    const double grown = std::min(1.0, _seconds / ANIMATION_DURATION_IN);
    const double shrunk = std::clamp((_seconds - ANIMATION_DURATION_IN) / ANIMATION_DURATION_OUT, 0.0, 1.0);
    // Rises to 1.1 and falls back to 1: after 0.125 seconds it is fully grown and half shrunk, so
    // 1.05.
    const double scale = 1 + (ZOOM_SCALE - 1) * (stage::transition("easeOut")(grown) - shrunk);
    _button.setScale(scale);
    // Keeps the middle in place: at 1.1 a button 200 wide moves 10 to the left.
    _button.setPosition(_bounds.x + (1 - scale) * _bounds.width / 2, _bounds.y + (1 - scale) * _bounds.height / 2);
    return shrunk >= 1;
}
