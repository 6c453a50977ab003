/*
 * Two touch controls that keep their state in what they display: the slider's value is the x of
 * its knob, and the row is selected while its check mark is visible. A drag and a value set by
 * code both go through placeKnob(), which holds the knob between the bounds, but only the drag
 * dispatches Change.
 */
#include "client/ui/page/other/optionControls.h"

#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"

#include <cmath>

SoundVolumeSettingSlider::SoundVolumeSettingSlider(const std::string& label, stage::TexturePtr sliderBaseTexture,
                                                   stage::TexturePtr sliderKnobTexture) {
    constexpr double TRACK_MARGIN = 30;
    setTouchable(true);
    addChild(TextFieldUtil::create(label, {.place = stage::Rect{135, -2, 85, 30},
                                           .hAlign = stage::HAlign::Center,
                                           .vAlign = stage::VAlign::Center,
                                           .autoSize = stage::AutoSize::Squeeze,
                                           .size = TextFieldUtil::TEXT_SIZE_M,
                                           .color = Color::BROWN,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_LIGHT_YELLOW}));
    const auto base = addChild(stage::make<ImageWrapper>(std::move(sliderBaseTexture)));
    _knob = addChild(stage::make<ImageWrapper>(std::move(sliderKnobTexture)));
    // The bounds are for the knob's centre, where its pivot is set below. With a knob of 40 and a
    // base of 320 they are 50 and 270. Both are whole, so the truncated knob can reach the ratios
    // 0 and 1 exactly.
    _leftBound = std::trunc(TRACK_MARGIN + _knob->width() / 2);
    _rightBound = std::trunc(base->width() - _leftBound);
    _knob->setPivot(_knob->width() / 2, 0);
    _knob->setY(28);
    _knob->setTouchable(true);
    // Only movement counts, so a mere press leaves the value alone. The touch is read in the
    // slider's own coordinates, the ones the bounds are given in.
    _knob->on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
        if (event.touch.phase != stage::Phase::Moved) return;
        placeKnob(event.touch.in(*this).x);
        dispatch(Change());
    });
}

double SoundVolumeSettingSlider::currentPositionRatio() const {
    return (_knob->x() - _leftBound) / (_rightBound - _leftBound);
}

void SoundVolumeSettingSlider::setCurrentPositionRatio(double ratio) {
    // A knob read at 113 might come back as 112.99999999999999, which placeKnob() would cut to
    // 112.
    constexpr double ROUNDING = 1e-9; // or a ratio that was read here could come back one point lower
    placeKnob(_leftBound + (_rightBound - _leftBound) * ratio + ROUNDING);
}

void SoundVolumeSettingSlider::placeKnob(double x) {
    _knob->setX(range(std::trunc(x), _leftBound, _rightBound));
}

PushNotificationButton::PushNotificationButton(const std::string& label) {
    constexpr stage::Rect ROW{-44, -11, 410, 72};
    setTouchable(true);
    addChild(stage::make<CommonButtonSBasePanel>(ROW.width))->setPosition(ROW.x, ROW.y);
    addChild(commonImage("checkMarkBase"))->setPosition(268, -3);
    _checkMark = addChild(commonImage("checkMark"));
    _checkMark->setPosition(273, 1);
    const auto button = addChild(stage::make<CommonButtonS>(label, 260));
    // Spreads the button's touch area over the whole row. The button stays at the origin, so ROW
    // fits here as it does for the panel.
    const auto touchArea = button->addChild(stage::make<QuadWrapper>(ROW.width, ROW.height));
    touchArea->setPosition(ROW.x, ROW.y);
    touchArea->setAlpha(0);
    touchArea->setTouchable(true);
}
