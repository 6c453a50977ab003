/*
 * Runs a button whose faces are stretched images. A touch that begins sets _isDown, shows the
 * pressed face and starts a frame handler that times the press. Lifting the finger sends
 * Triggered; moving too far, holding too long, a cancelled touch or removal from the stage ends
 * the press without it. All these ways go through resetContents, which keeps flag, face and frame
 * handler in step. On request the first Triggered is held back until a PressZoom has run.
 */
#include "client/ui/widgets/slicedButtons.h"

#include "client/ui/widgets/VantorCommonAssetManager.h"

#include <stdexcept>

SlicedButton::SlicedButton(Faces faces, bool useSelectedAnimationFlag) : _faces(std::move(faces)) {
    // A SlicedImage exists even when its picture is missing, so the width is tested and not the
    // pointer.
    if (_faces.up->width() == 0) throw std::invalid_argument("Texture cannot be null");
    setTouchGroup(true);
    setTouchable(true);
    for (const auto& face : {_faces.up, _faces.down}) addChild(face)->setTouchable(true);
    if (_faces.disable) addChild(_faces.disable)->setVisible(false);
    show(false);
    on(this, &SlicedButton::touchHandler);
    on(this, &SlicedButton::spentTouchHandler);
    // Neither of these two brings a lift, so the press has to be undone here.
    on<stage::TouchCancelled>([this] { resetContents(); });
    on<stage::RemovedFromStage>([this] { resetContents(); });
    if (useSelectedAnimationFlag) on(this, &SlicedButton::triggeredHandler);
}

void SlicedButton::show(bool down) {
    _faces.up->setVisible(!down);
    _faces.down->setVisible(down);
}

void SlicedButton::touchHandler(stage::TouchEvent& event) {
    if (!_enabled) return;
    if (event.touch.phase == stage::Phase::Began) {
        _isDown = true;
        show(true);
        _press.begin();
        _pressedIcon = iconUnder(event.touch);
        on(this, &SlicedButton::enterFrameOnMouseDownHandler);
    } else if (event.touch.phase == stage::Phase::Moved) {
        // Once the press is reset, the later lift finds _isDown false and does nothing.
        if (_isDown && _press.isTooFar(event.touch)) resetContents();
    } else if (_isDown) {
        VantorCommonAssetManager::instance().playSE(triggeredSE);
        // The reset comes before the dispatch, so listeners find the press over, even if they
        // disable or remove the button.
        resetContents();
        dispatch(stage::Triggered{});
    }
}

void SlicedButton::spentTouchHandler(stage::SpentTouch& event) {
    if (!_isDown) return;
    const bool isLifted = event.touch.phase == stage::Phase::Ended;
    // A spent touch still sounds when it is lifted, but sends no Triggered.
    if (isLifted) VantorCommonAssetManager::instance().playSE(triggeredSE);
    if (isLifted || _press.isTooFar(event.touch)) resetContents();
}

void SlicedButton::enterFrameOnMouseDownHandler(stage::FrameEvent& event) {
    if (!_press.isTooLong(event.passedTime)) return;
    // This happens with or without an icon under the finger, so a long hold is no tap.
    resetContents();
    if (const auto icon = _pressedIcon.lock()) icon->dispatch(LongTouched{});
}

// The button is the target of every touch on it, so no icon hears one by itself.
std::shared_ptr<stage::DisplayObject> SlicedButton::iconUnder(const stage::Touch& touch) const {
    for (const auto& it : _icons) {
        const auto icon = it.lock();
        // An icon may live on after it was taken off the button, hence the test of its parent.
        // Bounds and touch are both in the button's coordinates.
        if (icon && icon->parent() == this && icon->visible() && icon->bounds(this).contains(touch.in(*this)))
            return icon;
    }
    return nullptr;
}

void SlicedButton::resetContents() {
    _isDown = false;
    show(false);
    off(this, &SlicedButton::enterFrameOnMouseDownHandler);
}

void SlicedButton::setEnabled(bool value) {
    // Setting the same value again leaves a running press alone.
    if (_enabled != value) {
        _enabled = value;
        resetContents();
    }
    setTouchable(value);
    if (_faces.disable) _faces.disable->setVisible(!value);
}

// Only the first tap waits for the swelling. It is then told to the button's own listeners alone.
void SlicedButton::triggeredHandler(stage::Triggered& event) {
    // Taken off first, so that the delayed Triggered does not end up here again.
    off(this, &SlicedButton::triggeredHandler);
    event.stopNow();
    _zoom = std::make_unique<PressZoom>(*this);
    show(true);
    on(this, &SlicedButton::enterFrameOnZoomHandler);
}

void SlicedButton::enterFrameOnZoomHandler(stage::FrameEvent& event) {
    if (!_zoom->step(event.passedTime)) return;
    off(this, &SlicedButton::enterFrameOnZoomHandler);
    stage::Triggered delayed;
    delayed.stop();
    dispatch(delayed);
}
