#include "stage/display/Button.h"

#include "stage/base/Retired.h"
#include "stage/display/Image.h"

namespace stage {

Button::Button(TexturePtr up, TexturePtr down)
    : up_(std::move(up)), down_(std::move(down)), face_(make<Container>()), background_(make<Image>(up_)) {
    setTouchGroup(true);
    addChild(face_)->addChild(background_);
    on(this, &Button::touched); // the first listener of all
    on(this, &Button::leaveStage);
}

void Button::setUpTexture(TexturePtr texture) {
    up_ = std::move(texture);
    if (!isDown_ || !down_) background_->setTexture(up_);
}

void Button::setDownTexture(TexturePtr texture) {
    down_ = std::move(texture);
    look(isDown_);
}

void Button::setEnabled(bool value) {
    if (enabled_ == value) return;
    enabled_ = value;
    face_->setAlpha(value ? 1 : alphaWhenDisabled_);
    look(false);
}

void Button::setAlphaWhenDisabled(double value) {
    alphaWhenDisabled_ = value;
    if (!enabled_) face_->setAlpha(value);
}

void Button::setScaleWhenDown(double value) {
    scaleWhenDown_ = value;
    if (isDown_) look(true);
}

void Button::look(bool down) {
    isDown_ = down;
    background_->setTexture(down && down_ ? down_ : up_);
    const double scale = down ? scaleWhenDown_.value_or(down_ ? 1 : 0.9) : 1;
    const Rect box = face_->bounds();
    face_->setScale(scale);
    face_->setPosition((1 - scale) * (box.x + box.width / 2), (1 - scale) * (box.y + box.height / 2));
}

void Button::touched(TouchEvent& event) {
    if (!enabled_) return;
    if (event.touch.phase == Phase::Began) {
        look(true);
    } else if (event.touch.phase == Phase::Ended && isDown_) {
        look(false); // first, so that whoever hears of it measures the button at rest
        dispatch(Triggered{});
    }
}

void Button::leaveStage(RemovedFromStage&) {
    if (isDown_) look(false);
}

void Button::dispose() {
    isDown_ = false;
    Container::dispose();
}

} // namespace stage
