#include "client/battleSystem/components/TargetMarkAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/KillerScaleFactorImage.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr double TARGETTING_MARK_OFFSET_Y = 130; // the highest above the feet
constexpr double TOUCH_SIZE = 150;
constexpr double INNER_RADIUS = 45; // of the ring; further out a neighbour's figure may show through

void remove(const std::shared_ptr<stage::DisplayObject>& piece) {
    if (piece) piece->removeFromParent(true);
}

std::shared_ptr<QuadWrapper> touchQuad(const stage::Rect& place) {
    auto quad = stage::make<QuadWrapper>(place.width, place.height);
    quad->setPosition(place.x, place.y);
    quad->setAlpha(0);
    quad->setTouchable(true);
    return quad;
}

} // namespace

TargetMarkAnimation::TargetMarkAnimation(BattleContext& context, const Reach& reach, std::optional<double> killerFactor)
    : _unit(*reach.unit), _figure(context.pictureOf(_unit)) {
    BattlePageUIMenu& menu = *context.menu;
    // Over the head of a small unit it would lie on the one that stands behind.
    const stage::Point middle{_figure.bodyCenterX(),
                              std::max(_figure.middle().y, _figure.y() - TARGETTING_MARK_OFFSET_Y)};
    const auto show = [&](const std::string& armature) {
        auto shown = menu.addChild(context.buildAnimation("targetMark", armature));
        shown->setPosition(middle.x, middle.y);
        BattleContext::play(*shown, "start");
        return shown;
    };

    _animation = show("targetMark_" + std::to_string(reach.kind));
    if (killerFactor) {
        _killerAnimation = show("killerCircle");
        const auto& label = _killerScaleFactorImage = menu.addChild(stage::make<KillerScaleFactorImage>(*killerFactor));
        label->setPosition(middle.x, _figure.statusPanelY() - label->height()); // beside the order icon
    }

    _touchArea =
        menu.addChild(touchQuad({middle.x - TOUCH_SIZE / 2, middle.y - TOUCH_SIZE / 2, TOUCH_SIZE, TOUCH_SIZE}));
    _touchArea->setName(fmt::format("mark {} {}", _unit.isPlayerSide ? "ally" : "enemy", _unit.position));
    _figureArea = menu.addChildAt(touchQuad(_figure.bounds(&menu)), 0); // no control loses a touch to it
}

double TargetMarkAnimation::sureness(stage::Point touch) const {
    const stage::DisplayObject& menu = *_touchArea->parent();
    const auto wayTo = [touch](stage::Point it) { return std::hypot(touch.x - it.x, touch.y - it.y); };
    if (wayTo({_animation->x(), _animation->y()}) < INNER_RADIUS) return 3;
    // The pieces of a figure have empty corners. So where figures overlap, the one whose middle is nearer is surer.
    if (_figure.covers(menu.convert(touch, *_figure.parent()))) return 1 + 1 / (1 + wayTo(_figure.middle()));
    return _touchArea->bounds(&menu).contains(touch) ? 1 : 0;
}

void TargetMarkAnimation::hide() {
    leave("hide");
}

void TargetMarkAnimation::selected() {
    remove(_killerScaleFactorImage);
    leave("selected");
}

void TargetMarkAnimation::leave(std::string_view motion) {
    remove(_touchArea);
    remove(_figureArea);
    if (_killerAnimation) BattleContext::play(*_killerAnimation, motion);
    if (!BattleContext::play(*_animation, motion)) return dispose();
    // The HUD holds the pieces. Held by its own listener, the animation would never be freed if the motion is cut
    // short.
    const std::vector<std::weak_ptr<stage::DisplayObject>> pieces{_killerScaleFactorImage, _killerAnimation,
                                                                  _animation};
    _animation->armature()->on<stage::MotionComplete>([pieces] {
        for (const auto& piece : std::vector(pieces)) remove(piece.lock());
    });
}

void TargetMarkAnimation::dispose() {
    remove(_touchArea);
    remove(_figureArea);
    remove(_killerScaleFactorImage);
    remove(_killerAnimation);
    remove(_animation);
}
