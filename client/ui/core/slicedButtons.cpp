/*
 * Turns touches into a button press: a touch shows the down face, and letting go sends Triggered,
 * unless the finger has strayed or stayed too long. While it is pressed, a frame listener measures
 * the time, and resetContents() is the one way back to rest from release, cancelling, removal and
 * a change of setEnabled(). With the animation flag, the first Triggered is held back until a
 * PressZoom has run and is then sent again.
 */
#include "client/ui/core/slicedButtons.h"

#include "client/filesystem/VantorCommonAssetManager.h"

#include <stdexcept>

SlicedButton::SlicedButton(Faces faces, bool useSelectedAnimationFlag) : faces_(std::move(faces)) {
    // The face is already built here, so a missing texture can only be told by its zero width.
    if (faces_.up->width() == 0) throw std::invalid_argument("Texture cannot be null");
    setTouchGroup(true);
    setTouchable(true);
    for (const auto& face : {faces_.up, faces_.down}) addChild(face)->setTouchable(true);
    if (faces_.disable) addChild(faces_.disable)->setVisible(false);
    show(false);
    on(this, &SlicedButton::touchHandler);
    // A button taken away under the finger would otherwise come back still pressed, with its frame
    // listener running.
    on<stage::RemovedFromStage>([this] { resetContents(); });
    if (useSelectedAnimationFlag) on(this, &SlicedButton::triggeredHandler);
}

void SlicedButton::show(bool down) {
    faces_.up->setVisible(!down);
    faces_.down->setVisible(down);
}

void SlicedButton::touchHandler(stage::TouchEvent& event) {
    if (!enabled_) return;
    if (event.touch.phase == stage::Phase::Began) {
        isDown_ = true;
        show(true);
        press_.begin();
        on(this, &SlicedButton::enterFrameOnMouseDownHandler);
    } else if (event.touch.phase == stage::Phase::Moved) {
        // Once reset, isDown_ is false, so the end of this same touch triggers nothing.
        if (isDown_ && press_.isTooFar(event.touch)) resetContents();
    } else if (isDown_) {
        VantorCommonAssetManager::instance().playSE(triggeredSE);
        // At rest before the listeners hear of it, so they are free to disable or remove the
        // button.
        resetContents();
        dispatch(stage::Triggered{});
    }
}

void SlicedButton::enterFrameOnMouseDownHandler(stage::FrameEvent& event) {
    if (press_.isTooLong(event.passedTime)) resetContents();
}

void SlicedButton::resetContents() {
    isDown_ = false;
    show(false);
    off(this, &SlicedButton::enterFrameOnMouseDownHandler);
}

void SlicedButton::setEnabled(bool value) {
    // Only a real change resets, so enabling an enabled button doesn't break off a press.
    if (enabled_ != value) {
        enabled_ = value;
        resetContents();
    }
    setTouchable(value);
    if (faces_.disable) faces_.disable->setVisible(!value);
}

// Only the first tap waits for the swelling. It is then told to the button's own listeners alone.
void SlicedButton::triggeredHandler(stage::Triggered& event) {
    // Must come off first: the event sent again after the zoom would otherwise start another one.
    off(this, &SlicedButton::triggeredHandler);
    event.stopNow();
    zoom_ = std::make_unique<PressZoom>(*this);
    show(true);
    on(this, &SlicedButton::enterFrameOnZoomHandler);
}

void SlicedButton::enterFrameOnZoomHandler(stage::FrameEvent& event) {
    if (!zoom_->step(event.passedTime)) return;
    off(this, &SlicedButton::enterFrameOnZoomHandler);
    stage::Triggered delayed;
    delayed.stop();
    dispatch(delayed);
}
