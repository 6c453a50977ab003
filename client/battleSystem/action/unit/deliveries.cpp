/*
 * Carries an attack to its target in four ways: by running up, with a bullet, as a shower or as a
 * breath. In each, deliver() sets off and advanceDelivery() is called again and again, watching a
 * motion or the time passed, until it reports delivered(). Effects land either on labels within a
 * motion, with landAtTheLatest() called once it is over, or, for a bullet, through landPlan() at
 * the hit. Hooks such as ran(), flew() and struck() tell of the stages on the way.
 */
#include "client/battleSystem/action/unit/deliveries.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/CameraManager.h"

#include <cmath>
#include <utility>

namespace {

constexpr double CAMERA_RETURN = 0.2;                    // seconds, before a shower or a breath
constexpr int SHOWER_BEHIND_UNITS = 1, SHOWER_ABOVE = 2; // `shower_layer`; any other shower plays unseen

stage::Point way(stage::Point from, stage::Point to) {
    return {to.x - from.x, to.y - from.y};
}

void placeBetween(stage::DisplayObject& object, stage::Point from, stage::Point to, double ratio) {
    object.setPosition(std::lerp(from.x, to.x, ratio), std::lerp(from.y, to.y, ratio));
}

void logNoFire(const UnitState& unit) {
    BattleContext::logFault("the figure \"" + unit.questUnitData.masterUnitData.mst_unit_file_id + "\" did not fire");
}

} // namespace

// --- Running up ---

void RunUpAction::deliver() {
    const BattleUnit& target = targetUnit();
    _startPoint = {_currentUnit.x(), _currentUnit.y()};
    // The run ends at the target's height, but at an x worked out from both units, not at the
    // target's own.
    _targetPoint = {BattleActionUtil::getTargetPointX(*_plan.actor, *target.state(), target.x()), target.y()};
    BattleContext::play(_currentUnit, motions().stepF);
}

void RunUpAction::advanceDelivery() {
    switch (_step) {
    case Step::StepF: {
        const double ratio = progress(stepTime(look().go_speed_scale));
        standAt(ratio);
        // ran() gets the whole way and the share covered since the last frame: 0.3 if the ratio
        // goes from 0.2 to 0.5.
        ran(way(_startPoint, _targetPoint), ratio - std::exchange(_previousRatio, ratio));
        if (ratio < 1) return;
        _step = Step::Attack;
        await(_currentUnit, motions().attack);
        landByLabels(_currentUnit);
        return arrived();
    }
    case Step::Attack:
        if (!isAwaitedOver()) return;
        landAtTheLatest();
        _step = Step::StepB;
        // The way back is timed from zero. Without this, progress() would still count the run up
        // and the attack.
        _processPassedTime = 0;
        BattleContext::play(_currentUnit, motions().stepB);
        return struck();
    case Step::StepB: {
        const double ratio = progress(stepTime(look().back_speed_scale));
        // The same way in reverse: at a ratio of 0.25 the unit still stands at 0.75 of it.
        standAt(1 - ratio);
        if (ratio < 1) return;
        rest();
        returned();
        return delivered();
    }
    }
}

double RunUpAction::stepTime(double speedScale) const {
    // Both directions cover the same distance; only the speed scale of the look differs.
    return BattleActionUtil::getStepTime(_startPoint, _targetPoint, speedScale, _activeSkillClientData.move_speed);
}

// In the other side's half it is drawn at its target's depth.
void RunUpAction::standAt(double ratio) {
    placeBetween(_currentUnit, _startPoint, _targetPoint, ratio);
    stage::Container& layer = *_currentUnit.parent();
    // A ratio of 0 never counts as away, so the old depth is restored at the latest when the unit
    // is back at its start.
    const bool isAway =
        ratio > 0 && BattleActionUtil::judgeOverCenterX(*_plan.actor, _currentUnit.x(), _context.center.x);
    // _memoryPriority is both the old index and the sign that the depth is changed, so the index
    // is saved only once per crossing. Saved again while away, it would hold the target's depth
    // and the unit could not return to its own.
    if (isAway && !_memoryPriority) {
        _memoryPriority = static_cast<std::size_t>(layer.childIndex(_currentUnit));
        layer.setChildIndex(_currentUnit, static_cast<std::size_t>(layer.childIndex(targetUnit())));
    } else if (!isAway && _memoryPriority) {
        layer.setChildIndex(_currentUnit, *std::exchange(_memoryPriority, std::nullopt));
    }
}

// --- Shooting ---

void ShootAction::deliver() {
    _shot = shot();
    _targetPoint = targetUnit().middle();
    await(_currentUnit, _shot.attack);
    onLabel(_currentUnit, [this](const std::string& label) {
        // The step is checked so that a second "fire" in the same motion does not shoot again.
        if (label == "fire" && _step == Step::Attack) fire();
    });
}

void ShootAction::fire() {
    _step = Step::BulletMoving;
    _processPassedTime = 0;
    // The muzzle is looked up at the moment of firing, not in deliver(), as the figure has been
    // moving since. The target point was fixed in deliver().
    _startPoint = _context.muzzleOf(*_plan.actor);
    _shot.bullet->setPosition(_startPoint.x, _startPoint.y);
    BattleContext::play(*_context.container->getEffectLayer().addChild(_shot.bullet), _shot.flying);
    fired();
}

void ShootAction::advanceDelivery() {
    switch (_step) {
    case Step::Attack:
        if (!isAwaitedOver()) return;
        // The motion ended without its "fire" label. That is logged and the bullet leaves anyway,
        // or the attack would never end.
        logNoFire(*_plan.actor);
        return fire();
    case Step::BulletMoving: {
        const double ratio = progress(BattleActionUtil::getBulletMovingTime(
            _startPoint, _targetPoint, look().bullet_speed_scale, _activeSkillClientData.bullet_speed));
        placeBetween(*_shot.bullet, _startPoint, _targetPoint, ratio);
        flew(way(_startPoint, _targetPoint), ratio - std::exchange(_previousRatio, ratio));
        // The burst waits for the next frame, so the bullet is drawn once at the target itself.
        if (ratio == 1) _step = Step::BulletHit;
        return;
    }
    case Step::BulletHit:
        _step = Step::Bursting;
        // Either way the plan lands as the burst begins. If the burst is awaited, delivered()
        // follows after it and the bullet is removed here; otherwise the burst plays out by itself
        // and the delivery is over at once.
        if (_shot.awaitsBurst) {
            await(*_shot.bullet, _shot.bursting);
            return landPlan();
        }
        LimitedSkillEffectAnimation::playOut(_shot.bullet, _shot.bursting);
        landPlan();
        return delivered();
    case Step::Bursting:
        if (!isAwaitedOver()) return;
        _shot.bullet->removeFromParent();
        bulletEnded();
        return delivered();
    }
}

// --- Showering ---

void ShowerAction::deliver() {
    _context.camera->release(CAMERA_RETURN);
}

void ShowerAction::advanceDelivery() {
    // The effect itself marks the step: the first call finds none and creates it, later ones wait
    // for its end.
    if (_showerEffect) {
        if (!isAwaitedOver()) return;
        landAtTheLatest();
        _showerEffect->removeFromParent();
        endSkillBgAnimation();
        return delivered();
    }
    startSkillBgAnimation();
    playSkillSE(BattleSoundUtil::SKILL_TYPE_SHOWER);
    _showerEffect = facing(_context.getEffectAnimationData(_activeSkillData->skill_effect_id, "shower"));
    const stage::Point place = showerPlace();
    _showerEffect->setPosition(place.x, place.y);
    // For other values the effect gets no parent and is not drawn, yet its motion is awaited and
    // its labels still land the plan.
    if (_activeSkillClientData.shower_layer == SHOWER_BEHIND_UNITS) getUnitsLayer().addChild(_showerEffect);
    if (_activeSkillClientData.shower_layer == SHOWER_ABOVE)
        _context.container->getEffectLayer().addChild(_showerEffect);
    await(*_showerEffect, "start");
    landByLabels(*_showerEffect);
}

stage::Point ShowerAction::showerPlace() const {
    return {targetUnit().x(), targetUnit().y()};
}

stage::Point ShowerAction::centerOfSide(bool playerSide) const {
    constexpr stage::Point CENTER = UnitPosition::UNIT_POSITION_CENTER;
    // The player's side lies left of the middle, the enemies' as far to the right.
    return {_context.center.x + (playerSide ? -CENTER.x : CENTER.x), CENTER.y};
}

// --- Breathing ---

void BreatheAction::deliver() {
    _context.camera->release(CAMERA_RETURN);
    // Two motions follow each other: the figure's, whose "fire" label calls emit(), and then that
    // of the breath, from which the plan lands.
    await(_currentUnit, skillMotion("attack"));
    onLabel(_currentUnit, [this](const std::string& label) {
        if (label == "fire" && _step == Step::Attack) emit();
    });
    LimitedSkillEffectAnimation::play(_context, {.place = _context.center,
                                                 .skillEffectId = _activeSkillClientData.special_animation_id,
                                                 .armatureName = "animation",
                                                 .isPlayerSide = isPlayerSide()});
}

void BreatheAction::emit() {
    // Set first, so that neither a further "fire" label nor the end of the figure's motion emits
    // again.
    _step = Step::Emit;
    startSkillBgAnimation();
    playSkillSE(BattleSoundUtil::SKILL_TYPE_EMIT);
    _emitEffect = facing(_context.getEffectAnimationData(_activeSkillData->skill_effect_id, "emit"));
    const stage::Point place = _context.muzzleOf(*_plan.actor);
    _emitEffect->setPosition(place.x, place.y);
    await(*_context.container->getEffectLayer().addChild(_emitEffect), "start");
    landByLabels(*_emitEffect);
}

void BreatheAction::landed() {
    // The manner picks one of three moments for the figure to rest: here at the landing, when the
    // script goes on, or when the breath's motion has ended.
    if (_context.manner.breatherRests == BattleManner::BreathEnd::Damage) rest();
    _context.script->afterBreath(_plan, whileAlive([this] {
                                     // Only noted here; advanceDelivery() reads it in
                                     // Step::Script. The script may therefore answer at once,
                                     // while the breath still plays, without cutting it short.
                                     _scriptGoesOn = true;
                                     if (_context.manner.breatherRests == BattleManner::BreathEnd::ScriptGoesOn) rest();
                                 }));
}

void BreatheAction::advanceDelivery() {
    switch (_step) {
    case Step::Attack:
        if (!isAwaitedOver()) return;
        logNoFire(*_plan.actor);
        return emit();
    case Step::Emit:
        if (!isAwaitedOver()) return;
        _step = Step::Script;
        landAtTheLatest();
        if (_context.manner.breatherRests == BattleManner::BreathEnd::EmitEnded) rest();
        _emitEffect->removeFromParent();
        endSkillBgAnimation();
        // If the script has already gone on, the delivery ends in this same frame; if not, each
        // later frame asks again.
        [[fallthrough]];
    case Step::Script:
        if (_scriptGoesOn) delivered();
    }
}
