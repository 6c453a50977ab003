// How one thing enters and leaves the screen: sliding, growing or fading, after a delay. Making one puts its target
// where it begins and makes it transparent.
#pragma once

#include "stage/display/DisplayObject.h"

#include <memory>
#include <string>
#include <string_view>

// Moves a target between stored start and end values of position, alpha and scale. step() takes
// the seconds since the start, not since the last call, so the same time can be asked for again
// and no progress is kept in a field here. The setters only store numbers or names and don't move
// the target themselves. A movement for hiding can hang from this one as a second object of the
// same class, held in out_.
class UIAnimationData final {
public:
    static constexpr std::string_view ANIMATION_TYPE_NONE = "none";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_IN_TOP = "slideInTop";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_IN_BOTTOM = "slideInBottom";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_IN_LEFT = "slideInLeft";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_IN_RIGHT = "slideInRight";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_OUT_TOP = "slideOutTop";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_OUT_BOTTOM = "slideOutBottom";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_OUT_LEFT = "slideOutLeft";
    static constexpr std::string_view ANIMATION_TYPE_SLIDE_OUT_RIGHT = "slideOutRight";
    static constexpr std::string_view ANIMATION_TYPE_SCALE_IN = "scaleIn";
    static constexpr std::string_view ANIMATION_TYPE_SCALE_OUT = "scaleOut";
    static constexpr double OUT_DURATION_SCALE = 0.65;

    enum class MakeType { In, Out };

    explicit UIAnimationData(std::shared_ptr<stage::DisplayObject> target,
                             std::string_view animationType = ANIMATION_TYPE_NONE, double delay = 0,
                             MakeType makeType = MakeType::In, bool hasTargetPropertyChange = true);

    [[nodiscard]] const std::shared_ptr<stage::DisplayObject>& target() const { return target_; }
    // A view into the string held here, so it must not outlive this object.
    [[nodiscard]] std::string_view animationType() const { return animationType_; }
    [[nodiscard]] double delay() const { return delay_; }
    [[nodiscard]] double durationScale() const { return durationScale_; }
    // Borrowed: out_ keeps the ownership, so the pointer lasts only until another one is set or
    // this object goes. Null while out_ is empty.
    [[nodiscard]] UIAnimationData* outAnimationData() const { return out_.get(); } // played to hide

    void setDelay(double seconds); // of the reverse as well
    void setDurationScale(double value) { durationScale_ = value; }
    // The characters are copied into easeType_, so the caller's text need not live on.
    void setEaseType(std::string_view transition) { easeType_ = transition; }
    void setFromScale(double x, double y) { fromScaleX_ = x, fromScaleY_ = y; }
    void setToScale(double x, double y) { toScaleX_ = x, toScaleY_ = y; }
    void setOutAnimationData(std::shared_ptr<UIAnimationData> out) { out_ = std::move(out); }

    // Puts the target where it stands this many seconds after the start. Answers whether it has arrived.
    bool step(double passedSeconds);

private:
    [[nodiscard]] double position() const;
    void setPosition(double value);

    // Shared, so the target stays in memory as long as its animation does.
    std::shared_ptr<stage::DisplayObject> target_;
    std::string animationType_, easeType_;
    // Without initialisers, like the four scales below, so the constructor has to set them before
    // anything reads them.
    double delay_, durationScale_;
    bool vertical_ = false;
    // One number for each end is enough, since a slide runs along a single axis, and vertical_
    // tells which.
    double fromPosition_ = 0, toPosition_ = 0, fromAlpha_ = 0, toAlpha_ = 1;
    double fromScaleX_, fromScaleY_, toScaleX_, toScaleY_;
    std::shared_ptr<UIAnimationData> out_;
};
