// The nine unit actions. Each is a way to deliver, and says only how it differs from the others of that way.
#include "client/battleSystem/action/unit/unitActions.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/unit/deliveries.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/CameraManager.h"

namespace {

constexpr const char* MOTION_ATTACK = "atk_normal_0_1";

// One voice speaks for the whole turn, so the critical flag of the first target alone chooses it,
// however many targets there are. The plan must therefore hold at least one target.
void playAttackVoice(const BattleContext& context, const Plan& plan) {
    context.sound->playUnitVoice(plan.actor->questUnitData.masterUnitData.mst_unit_file_id,
                                 plan.targets.front().critical ? BattleSoundUtil::VOICE_TYPE_CRITICAL
                                                               : BattleSoundUtil::VOICE_TYPE_ATTACK);
}

class MeleeAttackAction final : public RunUpAction {
public:
    using RunUpAction::RunUpAction;

private:
    Motions motions() const override { return {"step_f", MOTION_ATTACK, "step_b"}; }
    void arrived() override { playAttackVoice(_context, _plan); }
    void burst(const BattleUnit&) override { _context.sound->playBattleSE(look().normal_attack_sound_id); }
};

class MeleeAttackSkillAction final : public RunUpAction {
public:
    using RunUpAction::RunUpAction;

private:
    Style style() const override { return {.background = Style::Background::AfterCharge}; }
    Motions motions() const override { return {skillMotion("step_f"), skillMotion("attack"), skillMotion("step_b")}; }
    // The pan grows with the part of the way covered, and half the actor's width is added to the
    // whole way before scaling. With a way of (-200, 40), a half width of 50 and part 0.5, the
    // camera pans to (-75, 20).
    void ran(stage::Point way, double part) override { // the camera ends where the two bodies meet
        _context.camera->pan((way.x + BattleActionUtil::getUnitHalfWidth(*_plan.actor)) * part, way.y * part, 0);
    }
    void struck() override { _context.camera->release(_context.manner.meleeSkillCameraReturn); }
    void returned() override { showAll(); }
};

class RangedAttackAction final : public ShootAction {
public:
    using ShootAction::ShootAction;

private:
    // The shooter's own motion ends the turn here: rest() hangs on the completion of its
    // armature's motion, and awaitsBurst keeps its default of false. A unit without an armature
    // has nothing to listen to, hence the check.
    Shot shot() override {
        if (_currentUnit.armature()) listen<stage::MotionComplete>(*_currentUnit.armature(), [this] { rest(); });
        return {MOTION_ATTACK, facing(_context.getEffectAnimationData(look().bullet_id)), "stand", "hit"};
    }
    void fired() override {
        _context.sound->playBattleSE(look().normal_attack_sound_id);
        playAttackVoice(_context, _plan);
    }
    void burst(const BattleUnit&) override {} // the bullet's own is all
};

class RangedAttackSkillAction final : public ShootAction {
public:
    using ShootAction::ShootAction;

private:
    static constexpr double CAMERA_RETURN = 0.1;

    Style style() const override {
        return {.background = _context.manner.rangedBackgroundAtInvoke ? Style::Background::AtInvoke
                                                                       : Style::Background::AfterCharge,
                .sparkOverDeath = true};
    }
    // The last value sets awaitsBurst, because bulletEnded() is where this action gives the camera
    // back and calls rest(); it must not be cut off by an earlier end of the turn.
    Shot shot() override {
        const auto bullet = facing(_context.getEffectAnimationData(_activeSkillData->skill_effect_id, "bullet"));
        return {skillMotion("attack"), bullet, "start", "end", true};
    }
    void fired() override { playSkillSE(BattleSoundUtil::SKILL_TYPE_BULLET); }
    // The target point lies above the feet, so the difference of the two heights is taken off the
    // vertical way. With feet at 500, a target point at 420, way.y of 30 and part 0.5, the
    // vertical pan is (30 - 80) * 0.5 = -25.
    void flew(stage::Point way, double part) override {
        const double halfHeight = targetUnit().y() - _targetPoint.y;
        _context.camera->pan(way.x * part, (way.y - halfHeight) * part, 0);
    }
    // The explosion uses the point the bullet flew to, not the unit passed in, so it appears
    // exactly where the bullet arrived.
    void burst(const BattleUnit&) override { explodeAt(_targetPoint); }
    void bulletEnded() override {
        _context.camera->release(CAMERA_RETURN);
        rest();
        showAll();
    }
};

// On one target a shower needs nothing of its own; whether it strikes or helps, the plan's skill says.
using MagicalAttackSkillAction = ShowerAction;
using MagicalHealSkillAction = ShowerAction;

class MagicalAttackSkillActionAll final : public ShowerAction {
public:
    using ShowerAction::ShowerAction;

private:
    Style style() const override { return {.strikesAll = true}; }
    // The side is relative to the actor: the shower of a player's unit falls on the enemies'
    // centre, and that of an enemy on the players'.
    stage::Point showerPlace() const override { return centerOfSide(!isPlayerSide()); }
};

class MagicalHealSkillActionAll final : public ShowerAction {
public:
    using ShowerAction::ShowerAction;

private:
    // The counterpart of the attack on all: the centre is that of the actor's own side, so the
    // same class serves both sides.
    stage::Point showerPlace() const override { return centerOfSide(isPlayerSide()); }
};

class BreathAttackSkillActionAll final : public BreatheAction {
public:
    using BreatheAction::BreatheAction;

private:
    static constexpr int TALL = 300;

    // The comparison is strict: a unit of height 300 is lifted by 100, one of 301 by 200.
    Style style() const override {
        return {.zoom = 1.2,
                .lift = look().height > TALL ? 200.0 : 100.0,
                .strikesAll = true,
                .showsHurt = _context.manner.breathShowsHurt};
    }
};

// Gives every action class the same plain function signature, so that makerOf() can hand back a
// pointer to the right instantiation without building anything yet.
template <class Action> ActionPtr make(BattleContext& context, Plan plan, ActionBase::Callback completed) {
    return stage::make<Action>(context, std::move(plan), std::move(completed));
}

using Maker = ActionPtr (*)(BattleContext&, Plan, ActionBase::Callback);

// The order of the tests matters. Skill 0 is the normal attack and must be settled first, since
// the last step looks the skill up on the actor. There, any motion but RANGED counts as melee.
Maker makerOf(const Plan& plan) {
    if (plan.skill == 0) return plan.motion == MotionType::RANGED ? make<RangedAttackAction> : make<MeleeAttackAction>;
    if (plan.motion == MotionType::MELEE) return make<MeleeAttackSkillAction>;
    if (plan.motion == MotionType::RANGED) return make<RangedAttackSkillAction>;
    if (plan.motion == MotionType::BREATH) return make<BreathAttackSkillActionAll>;
    // Reached only by a skill whose motion is none of the three above; the actor must have that
    // skill. Its target picks between one place and a whole side, and any target not named here is
    // treated as help for a single unit.
    switch (plan.actor->activeSkill(plan.skill)->target) {
    case TargetType::ENEMY:
        return make<MagicalAttackSkillAction>;
    case TargetType::ENEMY_ALL:
        return make<MagicalAttackSkillActionAll>;
    case TargetType::PLAYER_ALL:
        return make<MagicalHealSkillActionAll>;
    default:
        return make<MagicalHealSkillAction>;
    }
}

} // namespace

ActionPtr makeUnitAction(BattleContext& context, Plan plan, ActionBase::Callback completed) {
    // The plan is read here, before the next line moves it into the action; after that it must not
    // be read again.
    const Maker maker = makerOf(plan);
    return maker(context, std::move(plan), std::move(completed));
}
