// How one thing enters and leaves the screen: sliding, growing or fading, after a delay. Making one puts its target
// where it begins and makes it transparent.
#pragma once

#include "stage/display/DisplayObject.h"

#include <memory>
#include <string>
#include <string_view>

class UIAnimationData final {
public:
    enum Type {
        ANIMATION_TYPE_NONE,
        ANIMATION_TYPE_SLIDE_IN_TOP,
        ANIMATION_TYPE_SLIDE_IN_BOTTOM,
        ANIMATION_TYPE_SLIDE_IN_LEFT,
        ANIMATION_TYPE_SLIDE_IN_RIGHT,
        ANIMATION_TYPE_SLIDE_OUT_TOP,
        ANIMATION_TYPE_SLIDE_OUT_BOTTOM,
        ANIMATION_TYPE_SLIDE_OUT_LEFT,
        ANIMATION_TYPE_SLIDE_OUT_RIGHT,
        ANIMATION_TYPE_SCALE_IN,
        ANIMATION_TYPE_SCALE_OUT,
    };
    static constexpr double OUT_DURATION_SCALE = 0.65;

    enum class MakeType { In, Out };

    explicit UIAnimationData(std::shared_ptr<stage::DisplayObject> target, Type animationType = ANIMATION_TYPE_NONE,
                             double delay = 0, MakeType makeType = MakeType::In, bool hasTargetPropertyChange = true);

    [[nodiscard]] const std::shared_ptr<stage::DisplayObject>& target() const { return _target; }
    [[nodiscard]] Type animationType() const { return _animationType; }
    [[nodiscard]] double delay() const { return _delay; }
    [[nodiscard]] double durationScale() const { return _durationScale; }
    [[nodiscard]] UIAnimationData* outAnimationData() const { return _out.get(); } // played to hide

    void setDelay(double seconds); // of the reverse as well
    void setDurationScale(double value) { _durationScale = value; }
    void setEaseType(std::string_view transition) { _easeType = transition; }
    void setFromScale(double x, double y) { _fromScaleX = x, _fromScaleY = y; }
    void setToScale(double x, double y) { _toScaleX = x, _toScaleY = y; }
    void setOutAnimationData(std::shared_ptr<UIAnimationData> out) { _out = std::move(out); }

    // Puts the target where it stands this many seconds after the start. Answers whether it has arrived.
    bool step(double passedSeconds);

private:
    [[nodiscard]] double position() const;
    void setPosition(double value);

    std::shared_ptr<stage::DisplayObject> _target;
    Type _animationType;
    std::string _easeType;
    double _delay, _durationScale = 1;
    bool _vertical = false;
    double _fromPosition = 0, _toPosition = 0, _fromAlpha = 0, _toAlpha = 1;
    double _fromScaleX, _fromScaleY, _toScaleX, _toScaleY;
    std::shared_ptr<UIAnimationData> _out;
};
