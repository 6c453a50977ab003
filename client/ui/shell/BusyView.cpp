#include "client/ui/shell/BusyView.h"

#include "client/base/ViewPort.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "stage/Stage.h"
#include "stage/data/files.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

#include <cstdio>

namespace {

// Never a downloaded one: every start needs it before anything else.
std::shared_ptr<stage::Armature> indicator() {
    const std::string folder = stage::Stage::instance().settings().packagedFolder + "/assets/ui/common/";
    try {
        return stage::SkeletalPack(stage::files::read(folder + "loadingIndicator.skel")).build("loadingIndicator");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "loading indicator: %s\n", error.what());
        return nullptr; // the veil is shown without it
    }
}

} // namespace

BusyView::BusyView(double displayDelay, Place place, bool countsAnew)
    : _displayDelay(displayDelay), _place(place), _countsAnew(countsAnew),
      _backgroundQuad(addChild(stage::make<QuadWrapper>(1, 1))), _indicator(indicator()) {
    setTouchable(true);
    setIsPreventTouchEvent(true);
    if (!_indicator) return;
    _indicator->setTouchable(false);
    // In real time: the figures' own clock stands still while a battle is paused, and before the game has loaded.
    _indicator->on<stage::FrameEvent>(
        [this](const stage::FrameEvent& event) { _indicator->advance(event.passedTime); });
}

void BusyView::show(int color, double alpha, bool isPreventTouchEvent) {
    const ViewPort& viewPort = ViewPort::instance();
    _backgroundQuad->setWidth(viewPort.stageViewPort().width); // the next page may be wider than this one
    _backgroundQuad->setHeight(viewPort.height());
    _backgroundQuad->setColor(static_cast<std::uint32_t>(color));
    _backgroundQuad->setAlpha(0);
    _backgroundQuad->setTouchable(isPreventTouchEvent);
    _bgAlpha = alpha;
    if (isPreventTouchEvent) stage::Stage::instance().cancelTouch(); // it would slip under the veil
    if (isShowing()) return;
    if (_countsAnew) _delayTimer.stop();
    _delayTimer = SimpleTimer([this] { reveal(); }, _displayDelay, life());
    SpriteWrapper& layer = MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::VERY_HIGH);
    layer.addChildAt(shared_from_this(), _place == Place::BelowDialogs ? 0 : layer.numChildren());
}

void BusyView::reveal() {
    if (!isShowing()) return;
    _backgroundQuad->setAlpha(_bgAlpha);
    if (!_indicator) return;
    const stage::Point centre = ViewPort::instance().centerPoint();
    _indicator->setPosition(centre.x, centre.y);
    _indicator->play("animation");
    addChild(_indicator);
}

void BusyView::hide() {
    removeFromParent();
    if (_indicator) _indicator->removeFromParent();
}
