/*
 * Gives sprites three abilities: a colour that passes down to their children, a callback for a
 * long touch, and layers found by priority. Colouring goes back and forth between setColor() and
 * tintChildren() until the nested wrappers are done. The long touch is timed by a frame listener
 * that exists only between the start of a touch and its end, its first movement or the threshold.
 */
#include "client/ui/core/wrappers.h"

#include "client/filesystem/VantorCommonAssetManager.h"
#include "stage/Stage.h"

#include <algorithm>
#include <stdexcept>

// Plain containers are neither coloured nor searched, so a quad inside one keeps its colour.
void tintChildren(const stage::Container& container, int color) {
    for (const auto& child : container.children()) {
        if (auto* const sprite = dynamic_cast<SpriteWrapper*>(child.get())) {
            sprite->setColor(color);
        } else if (auto* const quad = dynamic_cast<stage::Quad*>(child.get())) {
            quad->setColour(static_cast<std::uint32_t>(color));
        }
    }
}

void SpriteWrapper::setColor(int value) {
    // Out of range values go to the nearest end: -1 becomes 0 and 0x1000000 becomes 0xFFFFFF.
    color_ = std::clamp(value, 0, 0xFFFFFF);
    tintChildren(*this, color_);
}

void SpriteWrapper::setLongTouchCallback(std::function<void()> callback) {
    longTouchCallback_ = std::move(callback);
    if (longTouchCallback_) {
        on(this, &SpriteWrapper::touchHandler);
    } else {
        off(this, &SpriteWrapper::touchHandler);
        // A count already under way has to stop as well, not just the listening for new touches.
        off(this, &SpriteWrapper::enterFrameOnTouchingHandler);
    }
}

void SpriteWrapper::touchHandler(stage::TouchEvent& event) {
    off(this, &SpriteWrapper::enterFrameOnTouchingHandler); // any movement ends it, however small
    if (event.touch.phase != stage::Phase::Began) return;
    touchingSeconds_ = 0;
    on(this, &SpriteWrapper::enterFrameOnTouchingHandler);
}

void SpriteWrapper::enterFrameOnTouchingHandler(stage::FrameEvent& event) {
    touchingSeconds_ += event.passedTime;
    const bool isTouched = stage::Stage::instance().isTouched(); // else what lay under the finger has gone
    if (isTouched && touchingSeconds_ < LONG_TOUCH_THRESHOLD_SECONDS) return;
    // Comes off before the callback, so that one touch calls it once at most.
    off(this, &SpriteWrapper::enterFrameOnTouchingHandler);
    if (!isTouched || !longTouchCallback_) return;
    VantorCommonAssetManager::instance().playSE("commonSE_1");
    const auto callback = longTouchCallback_; // it may set another one
    callback();
}

void SpriteWrapper::dispose() {
    // Lets go of whatever the callback has captured, and a late frame finds nothing to call.
    longTouchCallback_ = nullptr;
    Container::dispose();
}

// The key's index is also the layer's index. Of equal keys the first wins, and an unknown one
// throws.
SpriteWrapper& ILayeredContainer::getLayerByPriority(int priority) const {
    const auto found = std::find(priorityKeys_.begin(), priorityKeys_.end(), priority);
    if (found == priorityKeys_.end()) throw std::invalid_argument("有効な表示優先度を指定してください。");
    return *layers_[static_cast<std::size_t>(found - priorityKeys_.begin())];
}

// Call it once for an object: the keys are replaced but the layers appended, and the two lists
// must match by index. Layers are added in the order of the keys, so later ones lie on top.
void ILayeredContainer::createLayers(stage::Container& container, std::vector<int> priorityKeys) {
    priorityKeys_ = std::move(priorityKeys);
    for (std::size_t i = 0; i < priorityKeys_.size(); ++i) {
        layers_.push_back(container.addChild(stage::make<SpriteWrapper>()));
        layers_.back()->setTouchable(true);
    }
}
