/*
 * Stacks a base image, a glowing overlay and two copies of the factor's text, then changes the
 * alpha of them all on each frame. The base image alone decides when the direction turns.
 */
#include "client/battleSystem/components/KillerScaleFactorImage.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"

#include <fmt/format.h>

KillerScaleFactorImage::KillerScaleFactorImage(double power) : _baseImage(addChild(commonImage("kllc_icon_base"))) {
    _baseImage->setAlpha(0.6);
    addChild(commonImage("kllc_icon_over"))->setBlend(stage::Blend::Add);
    const auto addLabel = [&](const stage::TextShadow& decoration) {
        return addChild(TextFieldUtil::create(fmt::format("x{:.1f}", power), {.place = _baseImage->bounds(),
                                                                              .hAlign = stage::HAlign::Center,
                                                                              .vAlign = stage::VAlign::Center,
                                                                              .size = TextFieldUtil::TEXT_SIZE_MS,
                                                                              .decoration = decoration}));
    };
    addLabel(TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK)->setAlpha(0.7);
    addLabel(TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN)->setBlend(stage::Blend::Add);
    on(this, &KillerScaleFactorImage::flash);
}

// The clamp lets the base reach exactly 0 and 1, where the flag turns. From 0.6 it takes 16 frames
// down to 0, then 13 frames up to 1. The parts start with different alphas, but those that reach 1
// early wait there, so from the first peak on they all flash in step.
void KillerScaleFactorImage::flash(stage::FrameEvent&) {
    const double change = _flashFlag ? FLASH_INTERVAL_FADE_IN : -FLASH_INTERVAL_FADE_OUT;
    for (const auto& part : children()) part->setAlpha(range(part->alpha() + change, 0, 1));
    if (_baseImage->alpha() <= 0) _flashFlag = true;
    if (_baseImage->alpha() >= 1) _flashFlag = false;
}
