/*
 * Shows how a wave ended and settles in `_then` what follows, which the completion callback passes
 * on. A win plays its banner, removes the enemies once the banner is over, and completes one frame
 * later with the next wave or the clear. A defeat plays its banner and then leaves the choice to
 * the script, so the action rests in Asking until one of the two answers completes it.
 */
#include "client/battleSystem/action/scene/BattleResultAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/scene/banners.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"

namespace {

constexpr int WAVE_HEAL_SKILL_EFFECT_ID = 108;

} // namespace

// The lambda reads `_then` when it is called, not when it is built, so every path must set `_then`
// before `complete()`.
BattleResultAction::BattleResultAction(BattleContext& context, bool isWin, std::function<void(Then)> completed)
    : ActionBase(context, [this, tell = std::move(completed)] { tell(_then); }), _isWin(isWin) {}

void BattleResultAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::Display:
        // The step moves on first, so the cheering, the healing and the banner start once only.
        _step = Step::Banner;
        return display();
    case Step::Banner:
        if (BattleContext::isComplete(*_missionResultAnimation)) _isWin ? removeEnemyUnits() : ask();
        return;
    case Step::Asking:
        return;
    case Step::Complete:
        return complete();
    }
}

void BattleResultAction::display() {
    const Battle& battle = _context.battle;
    for (const UnitState* unit : BattleUnitUtil::getPlayerSideSurviveUnits(battle))
        BattleContext::play(_context.pictureOf(*unit), "win_0_1");
    if (!_isWin) {
        _context.menu->setPauseEnabled(false);
    } else if (!isLastWave(battle)) {
        healBetweenWave();
        // `wave` counts from 0. With three battles, the win of wave 0 gives 2, not 3, and wipes to
        // an ordinary wave; the win of wave 1 gives 3 and wipes to the boss.
        const bool isLastNext = battle.wave + 2 == std::ssize(battle.quest->battleDataList);
        playWipe(_context, isLastNext ? "wipe_toBoss" : "wipe_betweenWave");
    }
    _missionResultAnimation =
        own(playBanner(_context, _isWin ? "winAnimation" : "loseAnimation", _context.manner.bannersOnTop));
}

void BattleResultAction::healBetweenWave() {
    for (UnitState* state : BattleUnitUtil::getPlayerSideSurviveUnits(_context.battle)) {
        // `healBetweenWaves` heals the state and returns the amount, which is the number shown
        // over the unit.
        addNumberText(*state, healBetweenWaves(*state), NumberKind::Heal);
        const BattleUnit& unit = _context.pictureOf(*state);
        LimitedSkillEffectAnimation::play(_context, {.place = {unit.bodyCenterX(), unit.y()},
                                                     .skillEffectId = WAVE_HEAL_SKILL_EFFECT_ID,
                                                     .armatureName = "explode"});
    }
}

void BattleResultAction::removeEnemyUnits() {
    _step = Step::Complete;
    // Both the answer and the list of enemies are taken from the battle before `endWave` changes
    // it.
    _then = isLastWave(_context.battle) ? Then::Clear : Then::NextWave;
    for (const UnitState* enemy : BattleUnitUtil::getEnemySideUnits(_context.battle)) _context.units->remove(*enemy);
    endWave(_context.battle);
}

void BattleResultAction::ask() {
    _step = Step::Asking;
    const auto answer = [this](Then then) {
        // The script may answer long after it was asked; `whileAlive` guards the callback, which
        // uses this action's members.
        return whileAlive([this, then] {
            _then = then;
            // `display` has switched the pause off for the defeat, and only fighting on brings it
            // back.
            _context.menu->setPauseEnabled(then == Then::FightOn);
            complete();
        });
    };
    _context.script->afterDefeat(answer(Then::FightOn), answer(Then::GameOver));
}
