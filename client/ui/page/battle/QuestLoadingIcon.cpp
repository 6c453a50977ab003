/*
 * Sets a ring on a base picture and turns it a little further on each frame.
 */
#include "client/ui/page/battle/QuestLoadingIcon.h"

#include "client/ui/widgets/panels.h"

namespace {

// A full turn takes about 42 frames.
constexpr double TURN_A_FRAME = 0.15; // radians

} // namespace

QuestLoadingIcon::QuestLoadingIcon() {
    const auto base = addChild(commonImage("load_icon_base"));
    _loadingCircle = addChild(commonImage("circle_icon"));
    // Makes the ring turn about its own middle.
    centerPivot(*_loadingCircle);
    _loadingCircle->setPosition(base->width() / 2, base->height() / 2);
    on<stage::FrameEvent>([this] { _loadingCircle->setRotation(_loadingCircle->rotation() + TURN_A_FRAME); });
}
