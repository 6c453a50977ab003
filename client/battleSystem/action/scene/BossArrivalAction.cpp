/*
 * Clears the stage for the boss, shows it until the front banner has played out, and then brings
 * the stage back. What `start` hides (the backgrounds, the menu and the units) `advanceTime` shows
 * again just before it completes, so the two must be changed together. The boss shown here is a
 * picture made from the quest data and owned by this action; it does not join the battle's units.
 */
#include "client/battleSystem/action/scene/BossArrivalAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/banners.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/error/ErrorLogger.h"

#include <fmt/format.h>

namespace {

constexpr double BELOW_CENTER = 50; // the middle of its body

} // namespace

void BossArrivalAction::start() {
    const QuestUnitData* const boss = findBoss();
    // This leaves before anything is hidden, since the code that shows it all again would not be
    // reached.
    if (!boss) return complete();
    _context.sound->playBattleBGM(_context.kind.bossMusic);
    _context.hideAndSetBackgroundColor(0);
    _context.menu->setVisible(false);
    _context.units->setUnitVisible(_context.battle, false);
    // The back banner, the boss and the front banner are made in the order in which they overlap.
    own(playBanner(_context, "bossArrivalAnimation_B"));
    showBossUnit(*boss);
    _front = own(playBanner(_context, "bossArrivalAnimation_F"));
    _context.assets->playSE("questSE_11");
}

// Looks for the announced id among the wave's units and skips empty places. If the id is missing,
// the error is logged and the last enemy found stands in: for units 7, none, 9 and a boss 12, the
// show goes on with 9. The result is null only if every place is empty.
const QuestUnitData* BossArrivalAction::findBoss() const {
    const QuestData& quest = *_context.battle.quest;
    const QuestUnitData* last = nullptr;
    for (const auto& enemy : quest.battleDataList[static_cast<std::size_t>(_context.battle.wave)]->units()) {
        if (!enemy) continue;
        last = enemy.get();
        if (last->masterUnitData.mst_unit_id == _context.kind.boss) return last;
    }
    ErrorLogger::logError(GameError(fmt::format("questType:{}, quest_id:{}", quest.questType, _context.kind.questId),
                                    GameErrorCode::BOSS_NOT_FOUND));
    return last;
}

void BossArrivalAction::showBossUnit(const QuestUnitData& boss) {
    const auto unit = own(_context.container->getEffectLayer().addChild(_context.makeUnit(boss)));
    // A unit is placed by its feet and y grows downwards. A boss 200 high gets its feet 100 + 50 =
    // 150 below the center, which puts the middle of its body 50 below it.
    unit->setPosition(_context.center.x, _context.center.y + boss.masterUnitClientData.height / 2.0 + BELOW_CENTER);
    unit->setStatusPanelVisible(false);
    BattleContext::play(*unit, "wait");
}

void BossArrivalAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    // Only the front banner is waited for; the back banner and the boss have no say in the end.
    if (!BattleContext::isComplete(*_front)) return;
    _context.container->setBgLayerVisible(true);
    _context.menu->setVisible(true);
    _context.units->setUnitVisible(_context.battle, true);
    complete();
}
