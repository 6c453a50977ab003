/*
 * Applies the unit's status step in the first frame, showing any poison as a damage motion and a
 * number, and from the next frame on waits for the ailment's picture to rest.
 */
#include "client/battleSystem/action/scene/InBattleChangeUnitStatusAction.h"

#include "client/battleSystem/BattleContext.h"

void InBattleChangeUnitStatusAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    const BattleUnit& picture = _context.pictureOf(_unit);
    if (std::exchange(_hasActed, true)) {
        if (picture.isAbnormalStateAtRest()) complete();
    } else if (const std::optional<int> poison = statusStep(_context.battle, _unit)) {
        BattleContext::play(picture, "damage");
        addNumberText(_unit, *poison, NumberKind::Damage);
    }
}
