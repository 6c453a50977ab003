#include "client/battleSystem/action/scene/InBattleShowUnitTurnAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr int TURNS = 5;
constexpr const char* ICONS[TURNS] = {"iconOrder_1st", "iconOrder_2nd", "iconOrder_3rd", "iconOrder_4th",
                                      "iconOrder_5th"};

// For the party: ready now. For an enemy: ready by the next step of its rest, which comes before it acts.
bool canSkillAttack(const UnitState& unit) {
    if (!unit.activeSkill(1) || unit.hasAbnormalStatus(AbnormalStatusType::SILENCE)) return false;
    const int turnsLeft = unit.isPlayerSide ? 0 : 1;
    return unit.activeSkillCoolTime(1) == turnsLeft ||
           (unit.activeSkill(2) && unit.activeSkillCoolTime(2) == turnsLeft);
}

} // namespace

void InBattleShowUnitTurnAction::start() {
    int index = 0;
    for (const UnitState* const unit : BattleUnitUtil::getUnitActionOrderList(_context.battle, TURNS)) {
        _context.pictureOf(*unit).setTurnIcon(commonImage(ICONS[index]), index, canSkillAttack(*unit));
        ++index;
    }
    complete();
}
