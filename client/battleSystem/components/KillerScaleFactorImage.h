// The flashing label that says how much harder a unit strikes its favourite enemy. It flashes in a pause too.
#pragma once

#include "client/ui/widgets/wrappers.h"

class KillerScaleFactorImage final : public SpriteWrapper {
public:
    static constexpr double FLASH_INTERVAL_FADE_IN = 0.08, FLASH_INTERVAL_FADE_OUT = 0.039; // a frame

    explicit KillerScaleFactorImage(double power);

private:
    void flash(stage::FrameEvent& event);

    std::shared_ptr<ImageWrapper> _baseImage;
    bool _flashFlag = false; // it fades in
};
