/*
 * Opens a tutorial battle in steps: approach() is asked every frame until it agrees, then the
 * party walks in, the enemies get ready, and a short rest completes the action. The base class
 * keeps the steps and their clock, which enter() sets back to zero. The derived actions decide
 * where the enemies stand and when the approach is over; the second also brings in its giant
 * through a chain of timers, effects and motions. Each such chain has to end in showAllAndRest(),
 * since nothing else leads to the last step.
 */
#include "client/tutorial/battle/TutorialBattleIntervalAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/tutorial/battle/TutorialBattleScript.h"
#include "client/ui/shell/Shaker.h"
#include "client/utils/SimpleTimer.h"

#include <cmath>
#include <utility>

namespace {

constexpr double PLAYER_UNITS_MOVING_DURATION = 0.5, PLAYER_UNITS_WAITING_DURATION = 0.5;
constexpr double WALK_END = 172; // of the leader, left of the centre; from there everybody leaps to its place
constexpr double DISPLAY_MOVING_DURATION = 1.7, ENEMY_UNITS_MOVE_DISTANCE = 450;
constexpr double SCROLL_A_FRAME = 5;

// Milliseconds.
constexpr double BEFORE_SUMMONING = 1000, BEFORE_IMPACT = 2700, BEFORE_REARING = 1000, LONGEST_REARING = 10'000,
                 ROAR_LENGTH = 3000;
constexpr int ROAR_SHAKE = 85;                                           // frames
constexpr std::string_view REARING = "skill_0_1", ROARING = "skill_0_2"; // the figure passes on by itself

} // namespace

void TutorialBattleIntervalActionBase::start() {
    Battle& battle = _context.battle;
    readyParty(battle);
    // The way that brings the leader's body centre to 172 left of the centre: with the centre at
    // 480 and the body at -100 it is 480 - 172 + 100 = 408. It is measured before the walk and
    // shared by the whole party.
    _walk = _context.center.x - WALK_END - _context.pictureOf(*battle.units.front()).bodyCenterX();
    for (const auto& state : battle.units) BattleContext::play(_context.pictureOf(*state), "step_f");
    _context.units->hideStatusPanel(battle);
    enterEnemies(battle);
    for (const UnitState* const state : BattleUnitUtil::getEnemySideUnits(battle)) {
        BattleUnit& enemy = _context.addUnit(*state);
        enemy.setStatusPanelVisible(false);
        BattleContext::play(enemy, "wait");
        placeEnemy(enemy);
    }
    fillGauges(battle);
    playLeaderSkillEffects(battle);
}

void TutorialBattleIntervalActionBase::enter(Step step) {
    _step = step;
    _processPassedTime = 0;
}

void TutorialBattleIntervalActionBase::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::Approach:
        if (approach()) enter(Step::PlayerUnitsEntry);
        return;
    case Step::PlayerUnitsEntry:
        return walkIn();
    // Nothing is done by the frame here: showAllAndRest() ends this step, at once or from a later
    // callback.
    case Step::EnemyEntry:
        return;
    case Step::Waiting:
        if (progress(PLAYER_UNITS_WAITING_DURATION) == 1) complete();
    }
}

void TutorialBattleIntervalActionBase::walkIn() {
    const double way = progress(PLAYER_UNITS_MOVING_DURATION);
    for (const UnitState* const state : BattleUnitUtil::getPlayerSideUnits(_context.battle)) {
        BattleUnit& unit = _context.pictureOf(*state);
        // Puts the unit at its place first, so that unit.y() below is the height to reach. Until
        // the time is up the position is then overwritten; in the last frame it is left alone,
        // which makes the leap.
        unit.standAtPlace(_context.center.x);
        if (way < 1) {
            const stage::Point from = InitialAction::startOf(_context.manner, state->position);
            unit.setPosition(from.x + _walk * way, std::lerp(from.y, unit.y(), way));
        } else {
            BattleContext::play(unit, "wait");
            unit.setStatusPanelVisible(true);
        }
    }
    if (way < 1) return;
    // Comes before partyStands(), which may enter Waiting within the same call; the other way
    // round EnemyEntry would replace it and the action would never complete.
    enter(Step::EnemyEntry);
    partyStands();
}

void TutorialBattleIntervalActionBase::showAllAndRest() {
    for (const UnitState* const state : BattleUnitUtil::getSurviveUnits(_context.battle))
        _context.pictureOf(*state).setStatusPanelVisible(true);
    enter(Step::Waiting);
}

void TutorialBattleIntervalAction::placeEnemy(BattleUnit& enemy) {
    enemy.standAtPlace(_context.center.x + ENEMY_UNITS_MOVE_DISTANCE * (1 - _progress));
}

bool TutorialBattleIntervalAction::approach() {
    const double now = progress(DISPLAY_MOVING_DURATION);
    // Pans by the growth since the last frame, so that the pieces add up to 450. From 0.2 to 0.3
    // that is 45, and the enemies then stand 450 * 0.7 = 315 to the right of their places.
    // _progress is renewed here because placeEnemy() reads it.
    _context.container->pan(ENEMY_UNITS_MOVE_DISTANCE * (now - std::exchange(_progress, now)), 0);
    for (const UnitState* const enemy : BattleUnitUtil::getEnemySideUnits(_context.battle))
        placeEnemy(_context.pictureOf(*enemy));
    return now == 1;
}

void TutorialBattleIntervalAction2::placeEnemy(BattleUnit& enemy) {
    enemy.standAtPlace(_context.center.x);
    enemy.setVisible(false);
    // The first enemy becomes the giant. Without one the pointer stays null, and partyStands()
    // goes straight to the rest.
    if (!_giant) _giant = &enemy;
}

bool TutorialBattleIntervalAction2::approach() {
    _context.container->pan(SCROLL_A_FRAME, 0);
    if (_script.talk.isPlaying()) return false;
    for (const UnitState* const state : BattleUnitUtil::getPlayerSideUnits(_context.battle))
        _context.pictureOf(*state).setVisible(true);
    _context.units->hideStatusPanel(_context.battle);
    return true;
}

void TutorialBattleIntervalAction2::after(double milliseconds, Callback call) const {
    SimpleTimer(std::move(call), milliseconds, life());
}

void TutorialBattleIntervalAction2::partyStands() {
    if (!_giant) return showAllAndRest();
    // Both delays count from the moment the pack is there, so the impact sounds 1.7 seconds after
    // summon().
    _script.loadEffects(BOSS_EFFECTS, whileAlive([this] {
                            after(BEFORE_SUMMONING, [this] { summon(); });
                            after(BEFORE_IMPACT, [this] { _context.assets->playSE("skillSE_em_1"); });
                        }));
}

void TutorialBattleIntervalAction2::summon() {
    const auto appear = [this] {
        _giant->setVisible(true);
        _giant->setStatusPanelVisible(false);
        after(BEFORE_REARING, [this] { rear(); });
    };
    _context.assets->playSE("skillSE_sh_16");
    _script.playEffect({.pack = BOSS_EFFECTS,
                        .armature = "bossIn",
                        .place = {_giant->x(), _giant->y()},
                        .atPeak = whileAlive(appear)});
}

void TutorialBattleIntervalAction2::rear() {
    if (!BattleContext::play(*_giant, REARING)) return roar();
    listen<stage::MotionStarted>(*_giant->armature(), [this](const stage::MotionStarted& event) {
        if (event.motion == ROARING) roar();
    });
    listen<stage::MotionComplete>(*_giant->armature(), [this] { roar(); }); // a figure that does not pass on
    after(LONGEST_REARING, [this] { roar(); }); // nor ends: one that stands in for the giant's
}

void TutorialBattleIntervalAction2::roar() {
    // The start of the roaring motion, the end of a motion and the timer can each call this; the
    // first one counts, and the others must not shake the screen or bring the rest about again.
    if (std::exchange(_hasRoared, true)) return;
    Shaker::shake({.duration = ROAR_SHAKE});
    _context.assets->playSE("unit_0120_0118_99_2");
    const auto effect = _script.layEffect(BOSS_EFFECTS, "bossRoar", _context.muzzleOf(*_giant->state()));
    after(ROAR_LENGTH, [this, effect] {
        effect->removeFromParent(true);
        BattleContext::play(*_giant, "wait");
        showAllAndRest();
    });
}
