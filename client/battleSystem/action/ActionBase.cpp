/*
 * Carries the life of an action from being put in its owner's place to its completion and
 * disposal. run() stores it before starting it, complete() calls back once and then disposes, and
 * dispose() releases the listeners and the displays it owns. Derived actions measure their steps
 * with progress().
 */
#include "client/battleSystem/action/ActionBase.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/NumberText.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/DropItemType.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/MathUtil.h"

namespace {

constexpr int DROPS_SCATTER = 20; // points to either side

} // namespace

ActionBase::ActionBase(BattleContext& context, Callback completeCallback)
    : _context(context), _completeCallback(std::move(completeCallback)) {}

// NOLINTNEXTLINE(performance-unnecessary-value-param): the copy keeps it alive when it replaces itself at once
void ActionBase::run(ActionPtr& place, ActionPtr action) {
    place = action;
    action->start();
}

void ActionBase::complete() {
    const ActionPtr kept = shared_from_this(); // the callback replaces it
    // The callback is taken out before the call, so completing again from within it calls nothing.
    if (const Callback callback = std::exchange(_completeCallback, nullptr)) callback();
    dispose();
}

void ActionBase::dispose() {
    Disposable::dispose();
    _completeCallback = nullptr;
    // Both lists are emptied before they are walked, so a nested dispose() finds nothing left to
    // release.
    for (const auto& [object, listener] : std::exchange(_listeners, {}))
        if (const auto heard = object.lock()) heard->off(listener);
    for (const auto& display : std::exchange(_owned, {})) {
        display->removeFromParent();
        display->dispose();
    }
}

double ActionBase::progress(double duration) const {
    // Of 2 seconds, 0.5 passed gives 0.25, and 3 passed give exactly 1, so callers may compare
    // with `== 1`.
    return duration > 0 ? range(_processPassedTime / duration, 0, 1) : 1;
}

void ActionBase::addNumberText(const UnitState& target, int number, NumberKind kind) const {
    NumberText::show(_context, _context.pictureOf(target), number, kind);
}

void ActionBase::dropItem(UnitState& target) const {
    const BattleUnit& unit = _context.pictureOf(target);
    for (const int type : takeDrops(target)) {
        const auto animation = VantorCommonAssetManager::instance().getItemAnimation(type);
        if (!animation) continue;
        // Gold falls where the unit stands, other drops up to 20 points aside.
        const int aside = type == DropItemType::GOLD ? 0 : MathUtil::getRandomNumber(-DROPS_SCATTER, DROPS_SCATTER);
        animation->setPosition(unit.x() + aside, unit.y());
        BattleContext::play(*animation, "drop");
        // Kept by the context and not owned by the action, so the drops stay when the turn ends.
        _context.dropItemAnimations.push_back({getUnitsLayer().addChild(animation), type});
    }
}

SpriteWrapper& ActionBase::getUnitsLayer() const {
    return _context.container->getUnitsLayer(BattleUnit::GROUND);
}
