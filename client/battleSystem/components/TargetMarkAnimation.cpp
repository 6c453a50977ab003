/*
 * Builds the mark from separate pieces laid on the HUD around one point above the unit's feet: the
 * ring, a square that takes touches and, given a factor, the killer's circle and label. While the
 * mark stands, sureness() rates a touch against it. It ends by hide() or selected(), which play a
 * last motion before the pieces go, or by dispose() at once.
 */
#include "client/battleSystem/components/TargetMarkAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/KillerScaleFactorImage.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"

#include <fmt/format.h>

#include <cmath>

namespace {

constexpr double TARGETTING_MARK_OFFSET_Y = 130; // above the feet
constexpr double TOUCH_SIZE = 150;

// Pieces may be null: a mark without a killer factor has neither circle nor label, and a weak
// pointer may have expired.
void remove(const std::shared_ptr<stage::DisplayObject>& piece) {
    if (piece) piece->removeFromParent(true);
}

} // namespace

TargetMarkAnimation::TargetMarkAnimation(BattleContext& context, const Reach& reach, std::optional<double> killerFactor)
    : _unit(*reach.unit), _figure(context.pictureOf(_unit)) {
    BattlePageUIMenu& menu = *context.menu;
    const stage::Point middle{_figure.bodyCenterX(), _figure.y() - TARGETTING_MARK_OFFSET_Y};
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
        // The label's bottom edge meets the top of the status panel: with the panel at 300 and a
        // height of 40 it stands at 260.
        label->setPosition(middle.x, _figure.statusPanelY() - label->height()); // beside the order icon
    }

    _touchArea = menu.addChild(stage::make<QuadWrapper>(TOUCH_SIZE, TOUCH_SIZE));
    _touchArea->setName(fmt::format("mark {} {}", _unit.isPlayerSide ? "ally" : "enemy", _unit.position));
    _touchArea->setPosition(middle.x - TOUCH_SIZE / 2, middle.y - TOUCH_SIZE / 2);
    _touchArea->setAlpha(0);
    _touchArea->setTouchable(true);
}

// Needs the touch area still on the HUD, so it must not be called once the mark is leaving. A
// touch on the figure scores above 1, one beside it at most 1: on the figure at distance 99 gives
// 1.01, beside it at distance 9 gives 0.1.
double TargetMarkAnimation::sureness(stage::Point touch) const {
    const stage::DisplayObject& menu = *_touchArea->parent();
    if (!_touchArea->bounds(&menu).contains(touch)) return 0;
    const bool isOnFigure = _figure.covers(menu.convert(touch, *_figure.parent()));
    return (isOnFigure ? 1 : 0) + 1 / (1 + std::hypot(touch.x - _animation->x(), touch.y - _animation->y()));
}

void TargetMarkAnimation::hide() {
    leave("hide");
}

void TargetMarkAnimation::selected() {
    remove(_killerScaleFactorImage);
    leave("selected");
}

void TargetMarkAnimation::leave(std::string_view motion) {
    // The touch area goes before the motion starts, so a departing mark cannot be chosen again.
    remove(_touchArea);
    if (_killerAnimation) BattleContext::play(*_killerAnimation, motion);
    if (!BattleContext::play(*_animation, motion)) return dispose();
    // The HUD holds the pieces. Held by its own listener, the animation would never be freed if the motion is cut
    // short.
    const std::vector<std::weak_ptr<stage::DisplayObject>> pieces{_killerScaleFactorImage, _killerAnimation,
                                                                  _animation};
    _animation->armature()->on<stage::MotionComplete>([pieces] {
        // Removing the animation can destroy this listener and the list it holds, so the loop runs
        // over a copy.
        for (const auto& piece : std::vector(pieces)) remove(piece.lock());
    });
}

void TargetMarkAnimation::dispose() {
    remove(_touchArea);
    remove(_killerScaleFactorImage);
    remove(_killerAnimation);
    remove(_animation);
}
