/*
 * Turns touches into a pressed look and an event at the end of the press. The listeners and
 * setters share _isDown, and look() changes flag, texture and scale together, so a press that is
 * called off returns to rest by the same path as one that succeeds.
 */
#include "stage/display/Button.h"

#include "stage/base/Retired.h"
#include "stage/display/Image.h"

namespace stage {

Button::Button(TexturePtr up, TexturePtr down)
    : _up(std::move(up)), _down(std::move(down)), _face(make<Container>()), _background(make<Image>(_up)) {
    setTouchGroup(true);
    addChild(_face)->addChild(_background);
    on(this, &Button::touched); // the first listener of all
    on(this, &Button::touchedInVain);
    on<TouchCancelled>([this] { comeUp(); });
    on<RemovedFromStage>([this] { comeUp(); });
}

void Button::setUpTexture(TexturePtr texture) {
    _up = std::move(texture);
    if (!_isDown || !_down) _background->setTexture(_up);
}

void Button::setDownTexture(TexturePtr texture) {
    _down = std::move(texture);
    look(_isDown);
}

void Button::setEnabled(bool value) {
    if (_enabled == value) return;
    _enabled = value;
    _face->setAlpha(value ? 1 : _alphaWhenDisabled);
    // Clears _isDown too, so the end of a touch still in progress raises no Triggered.
    look(false);
}

void Button::setAlphaWhenDisabled(double value) {
    _alphaWhenDisabled = value;
    if (!_enabled) _face->setAlpha(value);
}

void Button::setScaleWhenDown(double value) {
    _scaleWhenDown = value;
    if (_isDown) look(true);
}

void Button::look(bool down) {
    _isDown = down;
    _background->setTexture(down && _down ? _down : _up);
    const double scale = down ? _scaleWhenDown.value_or(_down ? 1 : 0.9) : 1;
    // Measured in the face's own space, so a scale already set does not count twice. A box of 100
    // by 40 at (0, 0) with scale 0.9 gets the position (5, 2), which leaves its centre at (50,
    // 20).
    const Rect box = _face->bounds();
    _face->setScale(scale);
    _face->setPosition((1 - scale) * (box.x + box.width / 2), (1 - scale) * (box.y + box.height / 2));
}

void Button::touched(TouchEvent& event) {
    if (!_enabled) return;
    if (event.touch.phase == Phase::Began) {
        look(true);
    } else if (event.touch.phase == Phase::Ended && _isDown) {
        look(false); // first, so that whoever hears of it measures the button at rest
        dispatch(Triggered{});
    }
}

void Button::touchedInVain(SpentTouch& event) {
    if (event.touch.phase != Phase::Ended || !_isDown) return;
    look(false);
    spentTap();
}

void Button::comeUp() {
    if (_isDown) look(false);
}

// With _isDown off first, a comeUp() from here on finds no press to undo.
void Button::dispose() {
    _isDown = false;
    Container::dispose();
}

} // namespace stage
