/*
 * Moves, fades and scales a target between two states that are fixed at construction. An animation
 * that shows its target also makes the matching one that hides it, and the two share the target
 * and the delay. The caller then calls the step with the time since the start until it answers
 * true.
 */
#include "client/ui/widgets/UIAnimationData.h"

#include "stage/loop/Tween.h"

#include <algorithm>

namespace {

constexpr double MOVE_DISTANCE_X = 320, MOVE_DISTANCE_Y = 213;                   // points
constexpr double MOVE_DURATION = 0.5, FADE_DURATION = 0.3, SCALE_DURATION = 0.3; // seconds

using Data = UIAnimationData;
struct Way {
    Data::Type type;
    bool vertical;
    double distance; // from where it comes, seen from where it stands
    Data::Type reverse = Data::ANIMATION_TYPE_NONE;
};
constexpr Way WAYS[] = {
    {Data::ANIMATION_TYPE_SLIDE_IN_TOP, true, -MOVE_DISTANCE_Y, Data::ANIMATION_TYPE_SLIDE_OUT_TOP},
    {Data::ANIMATION_TYPE_SLIDE_IN_BOTTOM, true, MOVE_DISTANCE_Y, Data::ANIMATION_TYPE_SLIDE_OUT_BOTTOM},
    {Data::ANIMATION_TYPE_SLIDE_IN_LEFT, false, -MOVE_DISTANCE_X, Data::ANIMATION_TYPE_SLIDE_OUT_LEFT},
    {Data::ANIMATION_TYPE_SLIDE_IN_RIGHT, false, MOVE_DISTANCE_X, Data::ANIMATION_TYPE_SLIDE_OUT_RIGHT},
    // A hide animation is made while its target is still displaced, so these distances lead back out.
    {Data::ANIMATION_TYPE_SLIDE_OUT_TOP, true, MOVE_DISTANCE_Y},
    {Data::ANIMATION_TYPE_SLIDE_OUT_BOTTOM, true, -MOVE_DISTANCE_Y},
    {Data::ANIMATION_TYPE_SLIDE_OUT_LEFT, false, MOVE_DISTANCE_X},
    {Data::ANIMATION_TYPE_SLIDE_OUT_RIGHT, false, -MOVE_DISTANCE_X},
    {Data::ANIMATION_TYPE_SCALE_IN, false, 0, Data::ANIMATION_TYPE_SCALE_OUT},
    {Data::ANIMATION_TYPE_SCALE_OUT, false, 0},
    {Data::ANIMATION_TYPE_NONE, false, 0},
};

// Each type in use needs a row in the table, since the result is read without a check; the row for
// none serves animations that just fade.
const Way& wayOf(Data::Type type) {
    return *std::ranges::find(WAYS, type, &Way::type);
}

} // namespace

// The target has to stand in its final place with its final alpha and scale when this is called,
// for the goals are read from it before anything is changed.
UIAnimationData::UIAnimationData(std::shared_ptr<stage::DisplayObject> target, Type animationType, double delay,
                                 MakeType makeType, bool hasTargetPropertyChange)
    : _target(std::move(target)), _animationType(animationType), _easeType("easeOut"), _delay(delay),
      _toAlpha(_target->alpha()), _fromScaleX(_target->scaleX()), _fromScaleY(_target->scaleY()),
      _toScaleX(_fromScaleX), _toScaleY(_fromScaleY) {
    const Way& way = wayOf(animationType);
    // Rows that lead in are those with a reverse; scaling has one too, but no distance.
    const bool slidesIn = way.distance != 0 && way.reverse != ANIMATION_TYPE_NONE;
    // Hides the target until the first step. Its scale is left alone, so that the hiding animation
    // made below can still read the full one.
    if (hasTargetPropertyChange) _target->setAlpha(0);
    if (makeType == MakeType::Out) {
        _durationScale = OUT_DURATION_SCALE;
        _fromAlpha = 1;
        _toAlpha = 0;
        _easeType = "easeIn";
    }
    if (animationType == ANIMATION_TYPE_SCALE_IN) _fromScaleX = _fromScaleY = 0;
    if (animationType == ANIMATION_TYPE_SCALE_OUT) _toScaleX = _toScaleY = 0;
    // Has to be set before the position is read, since it decides between x and y.
    _vertical = way.vertical;
    _toPosition = position();
    _fromPosition = _toPosition + way.distance;
    if (slidesIn && hasTargetPropertyChange) setPosition(_fromPosition);
    if (makeType == MakeType::In) {
        // Made after the target was displaced. Sliding in from the top to y 100 starts at 100 -
        // 213 = -113; the reverse reads -113 as its goal and gets -113 + 213 = 100 as its start.
        // It makes no further reverse, so this ends here.
        _out = std::make_shared<UIAnimationData>(_target, way.reverse, delay, MakeType::Out, false);
    }
}

double UIAnimationData::position() const {
    return _vertical ? _target->y() : _target->x();
}

void UIAnimationData::setPosition(double value) {
    _vertical ? _target->setY(value) : _target->setX(value);
}

void UIAnimationData::setDelay(double seconds) {
    _delay = seconds;
    if (_out) _out->_delay = seconds;
}

bool UIAnimationData::step(double passedSeconds) {
    stage::DisplayObject& it = *_target;
    // Already at the goal: done at once, even if the delay has not passed.
    if (position() == _toPosition && it.alpha() == _toAlpha && it.scaleX() == _toScaleX && it.scaleY() == _toScaleY)
        return true;
    const double time = passedSeconds - _delay;
    if (time < 0) return false;
    // The share of a duration that has passed, at most 1. A duration of zero counts as over, which
    // also avoids dividing by it.
    const auto part = [&](double duration) {
        return duration * _durationScale > 0 ? std::min(1.0, time / (duration * _durationScale)) : 1.0;
    };
    const double move = part(MOVE_DURATION), fade = part(FADE_DURATION), scale = part(SCALE_DURATION);
    // Waits for the longest of the three, then sets the goals exactly, so that the comparison
    // above holds if it is called again.
    if (move >= 1 && fade >= 1 && scale >= 1) {
        setPosition(_toPosition);
        it.setAlpha(_toAlpha);
        it.setScaleX(_toScaleX);
        it.setScaleY(_toScaleY);
        return true;
    }
    const stage::Transition ease = stage::transition(_easeType);
    const auto between = [](double from, double to, double ratio) { return from + (to - from) * ratio; };
    setPosition(between(_fromPosition, _toPosition, ease(move)));
    // The fade runs evenly, while place and scale follow the easing.
    it.setAlpha(between(_fromAlpha, _toAlpha, fade));
    it.setScaleX(between(_fromScaleX, _toScaleX, ease(scale)));
    it.setScaleY(between(_fromScaleY, _toScaleY, ease(scale)));
    return false;
}
