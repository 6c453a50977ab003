/*
 * Supplies the basics of sprites: centring, tinting and the long touch. A tint runs down the tree,
 * as setColor and tintChildren call each other for nested sprites. For a long touch, touchHandler
 * starts a frame handler that adds up the time and calls the callback once.
 */
#include "client/ui/widgets/wrappers.h"

#include "client/base/ViewPort.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "stage/Stage.h"

#include <algorithm>

void centerPivot(stage::DisplayObject& object) {
    object.setPivot(object.width() / 2, object.height() / 2);
}

std::shared_ptr<QuadWrapper> screenQuad(std::uint32_t color) {
    return stage::make<QuadWrapper>(ViewPort::instance().width(), ViewPort::instance().height(), color);
}

void tintChildren(const stage::Container& container, int color) {
    for (const auto& child : container.children()) {
        if (auto* const sprite = dynamic_cast<SpriteWrapper*>(child.get())) {
            sprite->setColor(color);
        } else if (auto* const quad = dynamic_cast<stage::Quad*>(child.get())) {
            quad->setColor(static_cast<std::uint32_t>(color));
        }
    }
}

void SpriteWrapper::setColor(int value) {
    // Values outside the range go to its nearer end: -1 becomes 0.
    _color = std::clamp(value, 0, 0xFFFFFF);
    tintChildren(*this, _color);
}

void SpriteWrapper::setLongTouchCallback(std::function<void()> callback) {
    _longTouchCallback = std::move(callback);
    if (_longTouchCallback) {
        on(this, &SpriteWrapper::touchHandler);
    } else {
        off(this, &SpriteWrapper::touchHandler);
        // A count may be running, so its frame handler goes too.
        off(this, &SpriteWrapper::enterFrameOnTouchingHandler);
    }
}

void SpriteWrapper::touchHandler(stage::TouchEvent& event) {
    off(this, &SpriteWrapper::enterFrameOnTouchingHandler); // any movement ends it, however small
    if (event.touch.phase != stage::Phase::Began) return;
    _touchingSeconds = 0;
    on(this, &SpriteWrapper::enterFrameOnTouchingHandler);
}

void SpriteWrapper::enterFrameOnTouchingHandler(stage::FrameEvent& event) {
    _touchingSeconds += event.passedTime;
    const bool isTouched = stage::Stage::instance().isTouched(); // else what lay under the finger has gone
    // With frames of 0.25 seconds the third one, at 0.75, passes the threshold of 0.7.
    if (isTouched && _touchingSeconds < LONG_TOUCH_THRESHOLD_SECONDS) return;
    // Taken off before the callback runs, so one touch calls it once.
    off(this, &SpriteWrapper::enterFrameOnTouchingHandler);
    if (!isTouched || !_longTouchCallback) return;
    VantorCommonAssetManager::instance().playSE("commonSE_1");
    const auto callback = _longTouchCallback; // it may set another one
    callback();
}

void SpriteWrapper::dispose() {
    // Lets go of whatever the function captured, even if the sprite itself is still held
    // somewhere.
    _longTouchCallback = nullptr;
    Container::dispose();
}
