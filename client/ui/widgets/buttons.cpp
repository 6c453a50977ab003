/*
 * Adds limits of time and distance, sounds, a disabled look and an optional swelling to the base
 * button. The base button decides what a tap is; this code watches the same touch and cancels the
 * press underneath when it lasts too long or strays too far. Triggered passes through
 * triggeredHandler() first, which plays the sound and, for a button that swells, holds the event
 * back and sends a new one when the swelling is over.
 */
#include "client/ui/widgets/buttons.h"

#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "stage/Stage.h"

// The base is built before _states, so it copies its two textures before the states are moved
// away.
ButtonWrapper::ButtonWrapper(ButtonStates states)
    : Button(states.upState, states.downState), _states(std::move(states)) {
    if (_states.disableState) _disableStateImage = stage::make<ImageWrapper>(_states.disableState);
    on(this, &ButtonWrapper::touchHandler);
    on(this, &ButtonWrapper::triggeredHandler);
    // A touch that arrives as SpentTouch obeys the same distance limit as one that reaches
    // touchHandler().
    on<stage::SpentTouch>([this](const stage::SpentTouch& event) {
        if (isDown() && _press.isTooFar(event.touch)) resetTouchState();
    });
}

ButtonWrapper::~ButtonWrapper() = default;

void ButtonWrapper::touchHandler(stage::TouchEvent& event) {
    if (!enabled()) return;
    switch (event.touch.phase) {
    case stage::Phase::Began:
        _press.begin();
        // From here on each frame checks the time, since a finger at rest sends no movement that
        // could do it.
        on(this, &ButtonWrapper::enterFrameOnMouseDownHandler);
        break;
    case stage::Phase::Moved:
        if (_press.isTooFar(event.touch)) resetTouchState();
        break;
    case stage::Phase::Ended:
        resetTouchState();
    }
}

void ButtonWrapper::enterFrameOnMouseDownHandler(stage::FrameEvent& event) {
    if (isDown() && !_press.isTooLong(event.passedTime)) return;
    // Else the press was cancelled, or has ended with the button off the stage.
    const bool isHeld = isDown() && stage::Stage::instance().isTouched();
    resetTouchState();
    if (isHeld) dispatch(LongTouched{});
}

// Cancels the press of the base button without an event; seen from outside, this one stays enabled.
void ButtonWrapper::resetTouchState() {
    // Both calls name the base class, because this class's own setEnabled() would also change
    // touchability and the disabled picture.
    Button::setEnabled(false);
    Button::setEnabled(true);
    off(this, &ButtonWrapper::enterFrameOnMouseDownHandler);
}

// Disabling also stops the timing of a press under way, so no LongTouched can follow from it.
void ButtonWrapper::setEnabled(bool value) {
    Button::setEnabled(value);
    setTouchable(value);
    if (value) {
        if (_disableStateImage) _disableStateImage->removeFromParent();
    } else {
        off(this, &ButtonWrapper::enterFrameOnMouseDownHandler);
        if (_disableStateImage) face()->addChild(_disableStateImage);
    }
}

// Only sounds; no Triggered is sent from here.
void ButtonWrapper::spentTap() {
    VantorCommonAssetManager::instance().playSE(triggeredSE);
}

// With the flag set, a first tap sounds, is stopped and starts the swelling; further taps
// meanwhile sound and are stopped too. The Triggered sent at the end finds the flag cleared and
// _zoom still set, so it passes without a second sound. Later taps find neither and simply sound.
void ButtonWrapper::triggeredHandler(stage::Triggered& event) {
    if (_zoom && !_states.useSelectedAnimationFlag) return; // the tap that has waited for the swelling
    VantorCommonAssetManager::instance().playSE(triggeredSE);
    if (!_states.useSelectedAnimationFlag) return;
    event.stopNow();
    if (_zoom) return;
    _zoom = std::make_unique<PressZoom>(*this);
    if (downTexture()) setUpTexture(downTexture());
    on(this, &ButtonWrapper::enterFrameOnZoomHandler);
}

void ButtonWrapper::enterFrameOnZoomHandler(stage::FrameEvent& event) {
    if (!_zoom->step(event.passedTime)) return;
    off(this, &ButtonWrapper::enterFrameOnZoomHandler);
    // The order counts: were the flag still set, triggeredHandler() would stop the new event as
    // well, and were _zoom already gone, it would sound again. Clearing the flag also means that
    // the button swells only once.
    _states.useSelectedAnimationFlag = false;
    setUpTexture(_states.upState);
    dispatch(stage::Triggered{});
    _zoom = nullptr;
}

void ButtonWrapper::setColor(int value) {
    // Values outside the range go to its nearest end, so -1 becomes black.
    _color = std::clamp(value, 0, 0xFFFFFF);
    background()->setColor(static_cast<std::uint32_t>(_color));
    // Tinted by itself, because while the button is enabled this image is not among its children.
    if (_disableStateImage) _disableStateImage->setColor(static_cast<std::uint32_t>(_color));
    tintChildren(*this, _color);
}

void ButtonWrapper::setOriginalUpState(stage::TexturePtr texture) {
    // Compared before the stored picture changes. A toggle showing its selected picture keeps it
    // and shows the new one once deselected.
    if (upTexture() == _states.upState) setUpTexture(texture);
    _states.upState = std::move(texture);
}

TextureMountedButton::TextureMountedButton(ButtonStates states, stage::TexturePtr mountTexture, double offsetX,
                                           double offsetY)
    : ButtonWrapper(std::move(states)) {
    addChild(stage::make<ImageWrapper>(std::move(mountTexture)))->setPosition(offsetX, offsetY);
}

// The decoration passed in serves only a label that brings none of its own.
std::shared_ptr<TextFieldWrapper> ButtonLabel::make(const stage::TextShadow& usualDecoration) const {
    return TextFieldUtil::create(label, {.place = bounds,
                                         .hAlign = stage::HAlign::Center,
                                         .vAlign = stage::VAlign::Center,
                                         .size = fontSize,
                                         .color = fontColor,
                                         .decoration = decoration.value_or(usualDecoration)});
}

TextFieldMountedButton::TextFieldMountedButton(ButtonStates states, const ButtonLabel& label)
    : ButtonWrapper(std::move(states)),
      _labelTextField(addChild(label.make(TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN))) {}

// The control's listener keeps the function, so whatever it captures by reference has to live as
// long as that listener. Moving and lifting are ignored, so one touch calls it once.
void onPress(stage::DisplayObject& control, std::function<void()> pressed) {
    control.on<stage::TouchEvent>([call = std::move(pressed)](const stage::TouchEvent& event) {
        if (event.touch.phase == stage::Phase::Began) call();
    });
}
