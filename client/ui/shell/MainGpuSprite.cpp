/*
 * Builds the root of the display tree with its layers, fits it to the view port, and drives time
 * from there. create() registers the one instance before it initializes it; startFrames() then
 * sets the starting time and begins listening to frames. From then on each frame measures the time
 * since the last one, moves the skeletal clock by it and lets DateUtil catch up.
 */
#include "client/ui/shell/MainGpuSprite.h"

#include "client/base/ViewPort.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/utils/DateUtil.h"
#include "stage/Stage.h"
#include "stage/skeletal/SkeletalClock.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

void placeHeaderAndFooter() {
    const ViewPort& viewPort = ViewPort::instance();
    Header::instance().setX(viewPort.horizontalPadding());
    Footer::instance().setPosition(viewPort.horizontalPadding(), viewPort.height());
}

constexpr double LONGEST_STEP = 1; // seconds of animation in one frame, however long the machine slept
MainGpuSprite* only = nullptr;

} // namespace

std::shared_ptr<MainGpuSprite> MainGpuSprite::create() {
    if (only) throw std::logic_error("このクラスはインスタンス化できません。");
    const std::shared_ptr<MainGpuSprite> made = stage::own(new MainGpuSprite);
    only = made.get(); // first, so that everything made below can reach it
    made->initialize();
    return made;
}

MainGpuSprite::~MainGpuSprite() {
    only = nullptr;
}

MainGpuSprite* MainGpuSprite::instance() {
    return only;
}

void MainGpuSprite::initialize() {
    setTouchable(true);
    setAlpha(0.9999);
    setViewPort();
    createLayers(*this, {DisplayPriorityKey::BOTTOM, DisplayPriorityKey::BOTTOM_FRONT, DisplayPriorityKey::MEDIUM,
                         DisplayPriorityKey::MEDIUM_HIGH, DisplayPriorityKey::HIGH, DisplayPriorityKey::VERY_HIGH,
                         DisplayPriorityKey::TOP});
}

void MainGpuSprite::startFrames() {
    // Run clock milliseconds become seconds. Taken before the listener is added, so that the first
    // frame does not count the time since the start of the run.
    _previousTime = stage::Stage::instance().clock().run() / 1000;
    on(this, &MainGpuSprite::enterFrameHandler);
}

void MainGpuSprite::enterFrameHandler(stage::FrameEvent&) {
    const double now = stage::Stage::instance().clock().run() / 1000;
    const double passed = now - _previousTime;
    _previousTime = now;
    // After a gap of 30 seconds the figures move on by 1; the other 29 are dropped, as
    // _previousTime is already at now.
    stage::Stage::instance().skeletalClock().advance(std::min(passed, LONGEST_STEP));
    DateUtil::catchUp();
}

void MainGpuSprite::setTimeScale(double value) {
    // NaN is not less than 0, so timeScale() gives it back as it is, while the skeletal clock runs
    // at 1.
    _timeScale = value < 0 ? 0 : value;
    stage::Stage::instance().skeletalClock().setTimeScale(std::isnan(_timeScale) ? 1 : _timeScale);
}

std::shared_ptr<stage::DisplayObject> MainGpuSprite::removeChild(stage::DisplayObject& child, bool dispose) {
    if (&child == this || !contains(child)) return nullptr;
    // A direct child must go to the base class: its parent is this object, and asking the parent
    // would call this override again without end.
    return child.parent() == this ? SpriteWrapper::removeChild(child, dispose)
                                  : child.parent()->removeChild(child, dispose);
}

void MainGpuSprite::setViewPort() {
    const ViewPort& viewPort = ViewPort::instance();
    setScale(viewPort.scale());
    const stage::Rect pixels = viewPort.pixels();
    stage::Stage::instance().setViewPort(pixels);
    // The header may not exist yet; setHeaderAndFooter() places both bars when it adds them.
    if (Header::exists()) placeHeaderAndFooter();
}

void MainGpuSprite::setHeaderAndFooter(bool isUnset) {
    if (isUnset) {
        removeChild(Header::instance());
        removeChild(Footer::instance());
        return;
    }
    placeHeaderAndFooter();
    SpriteWrapper& layer = getLayerByPriority(DisplayPriorityKey::HIGH);
    // Both go in at 0, so the footer ends up lowest with the header right above it, and whatever
    // else this layer holds lies over them.
    layer.addChildAt(Header::shared(), 0);
    layer.addChildAt(Footer::shared(), 0);
}
