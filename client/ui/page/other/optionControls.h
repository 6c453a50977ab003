// The controls of the settings. They only show and report; what follows is up to the page.
#pragma once

#include "client/ui/widgets/wrappers.h"

class SoundVolumeSettingSlider final : public SpriteWrapper {
public:
    struct Change : stage::Event {}; // at every move of a finger that holds the knob

    SoundVolumeSettingSlider(const std::string& label, stage::TexturePtr sliderBaseTexture,
                             stage::TexturePtr sliderKnobTexture);

    // From 0 to 1. The knob stands on whole points, so what is set may come back a little less.
    [[nodiscard]] double currentPositionRatio() const;
    void setCurrentPositionRatio(double ratio);

private:
    void placeKnob(double x);

    std::shared_ptr<ImageWrapper> _knob;
    double _leftBound = 0, _rightBound = 0;
};

// A row with a check mark. A tap anywhere on it is heard as stage::Triggered, and does not change the mark.
class PushNotificationButton final : public SpriteWrapper {
public:
    explicit PushNotificationButton(const std::string& label);

    [[nodiscard]] bool isSelected() const { return _checkMark->visible(); }
    void setSelected(bool value) { _checkMark->setVisible(value); }

private:
    std::shared_ptr<ImageWrapper> _checkMark;
};
