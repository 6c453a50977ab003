/*
 * Animates position, alpha and scale of one target between values fixed at construction. An
 * entrance also builds its own exit at once, from the state in which it has just put the target.
 * The caller then drives either one through step until it returns true. A table gives the axis,
 * the distance and the matching exit for each type.
 */
#include "client/ui/core/UIAnimationData.h"

#include "stage/loop/Tween.h"

#include <algorithm>

namespace {

constexpr double MOVE_DISTANCE_X = 320, MOVE_DISTANCE_Y = 213;                   // points
constexpr double MOVE_DURATION = 0.5, FADE_DURATION = 0.3, SCALE_DURATION = 0.3; // seconds

struct Type {
    std::string_view name;
    bool vertical;
    double distance; // from where it comes, seen from where it stands
    std::string_view reverse;
};
using Data = UIAnimationData;
constexpr Type TYPES[] = {
    {Data::ANIMATION_TYPE_SLIDE_IN_TOP, true, -MOVE_DISTANCE_Y, Data::ANIMATION_TYPE_SLIDE_OUT_TOP},
    {Data::ANIMATION_TYPE_SLIDE_IN_BOTTOM, true, MOVE_DISTANCE_Y, Data::ANIMATION_TYPE_SLIDE_OUT_BOTTOM},
    {Data::ANIMATION_TYPE_SLIDE_IN_LEFT, false, -MOVE_DISTANCE_X, Data::ANIMATION_TYPE_SLIDE_OUT_LEFT},
    {Data::ANIMATION_TYPE_SLIDE_IN_RIGHT, false, MOVE_DISTANCE_X, Data::ANIMATION_TYPE_SLIDE_OUT_RIGHT},
    // A reverse is made while its target stands displaced, so it leads back the way it came.
    {Data::ANIMATION_TYPE_SLIDE_OUT_TOP, true, MOVE_DISTANCE_Y, {}},
    {Data::ANIMATION_TYPE_SLIDE_OUT_BOTTOM, true, -MOVE_DISTANCE_Y, {}},
    {Data::ANIMATION_TYPE_SLIDE_OUT_LEFT, false, MOVE_DISTANCE_X, {}},
    {Data::ANIMATION_TYPE_SLIDE_OUT_RIGHT, false, -MOVE_DISTANCE_X, {}},
    {Data::ANIMATION_TYPE_SCALE_IN, false, 0, Data::ANIMATION_TYPE_SCALE_OUT},
    {Data::ANIMATION_TYPE_SCALE_OUT, false, 0, {}},
    {Data::ANIMATION_TYPE_NONE, false, 0, {}},
};

const Type& typeOf(std::string_view name) {
    const auto found =
        std::find_if(std::begin(TYPES), std::end(TYPES), [&](const Type& it) { return it.name == name; });
    // An unknown name gets the last entry, so the type without animation must stay at the end of
    // the table.
    return found == std::end(TYPES) ? std::end(TYPES)[-1] : *found;
}

} // namespace

UIAnimationData::UIAnimationData(std::shared_ptr<stage::DisplayObject> target, std::string_view animationType,
                                 double delay, MakeType makeType, bool hasTargetPropertyChange)
    : target_(std::move(target)), animationType_(animationType), easeType_("easeOut"), delay_(delay), durationScale_(1),
      toAlpha_(target_->alpha()), fromScaleX_(target_->scaleX()), fromScaleY_(target_->scaleY()),
      toScaleX_(fromScaleX_), toScaleY_(fromScaleY_) {
    const Type& type = typeOf(animationType);
    const bool slidesIn = type.distance != 0 && !type.reverse.empty();
    // The alpha to reach was read in the initializer list, before this hides the target.
    if (hasTargetPropertyChange) target_->setAlpha(0);
    if (makeType == MakeType::Out) {
        durationScale_ = OUT_DURATION_SCALE;
        fromAlpha_ = 1;
        toAlpha_ = 0;
        easeType_ = "easeIn";
    }
    // Only the stored start is zeroed, not the target's own scale, so the exit made below still
    // reads the full size.
    if (animationType == ANIMATION_TYPE_SCALE_IN) fromScaleX_ = fromScaleY_ = 0;
    if (animationType == ANIMATION_TYPE_SCALE_OUT) toScaleX_ = toScaleY_ = 0;
    vertical_ = type.vertical;
    toPosition_ = position();
    fromPosition_ = toPosition_ + type.distance;
    // This must come before the exit is made, which takes the target's present place as its end.
    // Sliding in from the left to x = 100 puts the target at -220; the exit then reads -220 as its
    // end and -220 + 320 = 100 as its start.
    if (slidesIn && hasTargetPropertyChange) setPosition(fromPosition_);
    if (makeType == MakeType::In) {
        const std::string_view reverse = type.reverse.empty() ? ANIMATION_TYPE_NONE : type.reverse;
        // The exit is made with MakeType::Out, which ends the recursion, and without property
        // changes, so it leaves the target alone until it is stepped.
        out_ = std::make_shared<UIAnimationData>(target_, reverse, delay, MakeType::Out, false);
    }
}

double UIAnimationData::position() const {
    return vertical_ ? target_->y() : target_->x();
}

void UIAnimationData::setPosition(double value) {
    vertical_ ? target_->setY(value) : target_->setX(value);
}

void UIAnimationData::setDelay(double seconds) {
    delay_ = seconds;
    if (out_) out_->delay_ = seconds;
}

// Takes the whole time since the start, not the time since the last frame, because the delay is
// subtracted anew at each call.
bool UIAnimationData::step(double passedSeconds) {
    stage::DisplayObject& it = *target_;
    // A target already at its end values is done at once, even before the delay is over.
    if (position() == toPosition_ && it.alpha() == toAlpha_ && it.scaleX() == toScaleX_ && it.scaleY() == toScaleY_)
        return true;
    const double time = passedSeconds - delay_;
    if (time < 0) return false;
    const auto part = [&](double duration) {
        // A duration of zero counts as finished and avoids a division by zero.
        return duration * durationScale_ > 0 ? std::min(1.0, time / (duration * durationScale_)) : 1.0;
    };
    // The three parts run side by side: with a duration scale of 1, fade and scale are complete
    // after 0.3 seconds, when the move has covered 0.6 of its time.
    const double move = part(MOVE_DURATION), fade = part(FADE_DURATION), scale = part(SCALE_DURATION);
    if (move >= 1 && fade >= 1 && scale >= 1) {
        // The exact end values are set here, free of rounding, so that the comparison at the top
        // can match on a later call.
        setPosition(toPosition_);
        it.setAlpha(toAlpha_);
        it.setScaleX(toScaleX_);
        it.setScaleY(toScaleY_);
        return true;
    }
    const stage::Transition ease = stage::transition(easeType_);
    const auto between = [](double from, double to, double ratio) { return from + (to - from) * ratio; };
    setPosition(between(fromPosition_, toPosition_, ease(move)));
    // The fade is linear, while place and scale follow the easing.
    it.setAlpha(between(fromAlpha_, toAlpha_, fade));
    it.setScaleX(between(fromScaleX_, toScaleX_, ease(scale)));
    it.setScaleY(between(fromScaleY_, toScaleY_, ease(scale)));
    return false;
}
