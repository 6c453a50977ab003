/*
 * Plays one unit's turn from a finished plan. A skill is invoked and charged, may flash, is
 * delivered and then waits for the picture to come to rest; a normal attack begins with the
 * delivery. The plan lands once, at the label "dmg" or through landAtTheLatest(), while "hit"
 * labels before that only show something. `_processPassedTime` starts anew with each later step
 * and also limits how long a motion may keep the battle waiting. finish() tidies up the picture,
 * applies the after-effects and completes.
 */
#include "client/battleSystem/action/UnitActionBase.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/CutInAnimation.h"
#include "client/battleSystem/components/DieEffectAnimation.h"
#include "client/battleSystem/components/HitEffectAnimation.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/CameraManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/ui/shell/Shaker.h"
#include "stage/data/Value.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double CAMERA_APPROACH = 0.1; // seconds for the pan, and as many for the zoom
constexpr double SLOW_MOTION_SCALE = 0.1, SLOW_MOTION_SECONDS = 0.75;
constexpr double PATIENCE = 10; // seconds; a motion that lasts longer is taken for an endless one
constexpr std::uint32_t DARKNESS = 0x000000;

// Skill 1 takes the first row and any other number but 0 the second. A normal attack, or a skill
// without a row, gets a default record, so callers need no check for null.
MActiveSkillClientDataModelData clientDataOf(const Plan& plan) {
    if (plan.skill == 0) return {};
    const QuestUnitData& record = plan.actor->questUnitData;
    const auto& row = plan.skill == 1 ? record.activeSkillClientData1 : record.activeSkillClientData2;
    return row ? *row : MActiveSkillClientDataModelData();
}

// A figure rests when its motion has run out or when it is already back in "wait".
bool standsStill(const BattleUnit& unit) {
    return BattleContext::isComplete(unit) || unit.armature()->motion() == "wait";
}

} // namespace

// The later members are made from `_plan`, because the parameter has been moved from by then;
// `_plan` must therefore be declared before them. `_activeSkillData` is null for a normal attack,
// and that is how the other methods tell the two apart.
UnitActionBase::UnitActionBase(BattleContext& context, Plan plan, Callback completed)
    : ActionBase(context, std::move(completed)), _plan(std::move(plan)), _currentUnit(context.pictureOf(*_plan.actor)),
      _activeSkillData(_plan.skill > 0 ? &*_plan.actor->activeSkill(_plan.skill) : nullptr),
      _activeSkillClientData(clientDataOf(_plan)) {}

// --- The frame ---

void UnitActionBase::start() {
    // A normal attack has no charge, no darkness and no camera movement.
    if (!_activeSkillData) return startDelivery();
    std::vector<const UnitState*> involved = {_plan.actor};
    // Whoever is neither actor nor target is hidden until showAll() at the end of the turn.
    for (const Plan::Target& target : _plan.targets) involved.push_back(target.unit);
    _context.hideAndSetBackgroundColor(DARKNESS);
    _context.units->setUnitVisible(_context.battle, false, involved);
    BattleContext::play(_currentUnit, skillMotion("invoke"));
    startInvokeEffect();
    if (style().background == Style::Background::AtInvoke) startSkillBgAnimation();
    // The camera moves by the distance from the centre: a unit at x 700 with the centre at 480
    // gives 220. The lift raises the point it looks at.
    _context.camera->panToZoom(_currentUnit.x() - _context.center.x,
                               _currentUnit.y() - style().lift - _context.center.y, CAMERA_APPROACH, style().zoom,
                               CAMERA_APPROACH);
}

void UnitActionBase::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::Invoke:
        // The charge time is in milliseconds: 1500 lasts 1.5 seconds, and 0 ends at the first
        // frame.
        if (progress(_activeSkillClientData.charge_time / 1000.0) == 1) endCharge();
        return;
    case Step::Flash:
        // The disposal is asked about first, so a flash that ended properly logs no fault.
        if (_flashAnimation->isDisposed() || isOverdue()) startDelivery();
        return;
    case Step::Delivery:
        return advanceDelivery();
    case Step::WaitFinish:
        if (isAtRest()) finish();
        return;
    }
}

void UnitActionBase::startInvokeEffect() {
    const MUnitModelData& unit = _plan.actor->questUnitData.masterUnitData;
    playSkillSE(BattleSoundUtil::SKILL_TYPE_INVOKE);
    _context.sound->playUnitVoice(unit.mst_unit_file_id, _plan.skill == 1 ? BattleSoundUtil::VOICE_TYPE_INVOKE_SKILL_1
                                                                          : BattleSoundUtil::VOICE_TYPE_INVOKE_SKILL_2);
    // Each effect is both owned, so that it goes if the action is disposed early, and listed, so
    // that endCharge() can play out its "end".
    const auto show = [this](stage::Container& layer, std::shared_ptr<SkeletalAnimation> effect) {
        effect->setPosition(_currentUnit.x(), _currentUnit.y());
        BattleContext::play(*effect, "start");
        _invokeEffects.push_back(own(layer.addChild(std::move(effect))));
    };
    const BattlePageContainer& container = *_context.container;
    // One part lies on the ground behind the units, the other in the container's units layer.
    show(getUnitsLayer(), _context.getEffectAnimationData(_activeSkillData->invoke_effect_id, "invoke_0"));
    show(container.getUnitsLayer(), _context.getEffectAnimationData(_activeSkillData->invoke_effect_id, "invoke_1"));
    if (judgeShowCutInAnimation()) CutInAnimation::show(_context, unit, *_activeSkillData, isPlayerSide());

    // Not every skill has a charge, so its lack is nothing to log.
    const std::string pack = QuestRows::stored().fileName(_activeSkillData->skill_effect_id);
    if (auto charge = _context.assets->skelAssetManager().buildArmature(pack, "charge"))
        show(container.getEffectLayer(), stage::make<SkeletalAnimation>(std::move(charge)));
}

bool UnitActionBase::judgeShowCutInAnimation() const {
    if (look().has_picture != 1) return false;
    switch (_activeSkillData->skill_type) {
    case ActiveSkillType::REVIVE:
    case ActiveSkillType::INVICIBLE:
        return true;
    case ActiveSkillType::DAMAGE: // never a run or shot that is said to strike all, nor a breath said to strike one
        // Both sides must agree: a style that strikes all needs a target other than ENEMY, one
        // that does not needs ENEMY itself. On top of that at least one blow must be critical.
        return (_activeSkillData->target != TargetType::ENEMY) == style().strikesAll &&
               std::ranges::any_of(_plan.targets, &Plan::Target::critical);
    case ActiveSkillType::HEAL: // when somebody can take all of it
        return std::ranges::any_of(_plan.targets, [](const Plan::Target& target) {
            // With 300 of 500 hit points there is room for 200: a heal of 150 brings the cut-in,
            // one of 250 does not.
            return target.amount <= target.unit->maxHitPoint() - target.unit->hitPoint();
        });
    default:
        return false;
    }
}

void UnitActionBase::endCharge() {
    // The list is emptied here, so no effect is told to end twice.
    for (const auto& effect : std::exchange(_invokeEffects, {})) LimitedSkillEffectAnimation::playOut(effect, "end");
    if (style().background == Style::Background::AfterCharge) startSkillBgAnimation();
    if (!judgeFlash(_context.battle, _plan)) return startDelivery();
    _flashAnimation = own(_context.buildAnimation("flashAnimation"));
    // The flash appears at the top of the figure, its height above the ground point.
    LimitedSkillEffectAnimation::play(
        _context, {.place = {_currentUnit.x(), _currentUnit.y() - look().height}, .animationData = _flashAnimation});
    _processPassedTime = 0;
    _step = Step::Flash;
}

// Step and time are set before deliver(), since a delivery that is over at once moves the step on
// itself and must not be overwritten.
void UnitActionBase::startDelivery() {
    _processPassedTime = 0;
    _step = Step::Delivery;
    deliver();
}

// The clock starts again, so the wait for rest has its full patience however long the delivery
// took.
void UnitActionBase::delivered() {
    _processPassedTime = 0;
    _step = Step::WaitFinish;
}

// Camera and time scale come first, so even an overdue motion cannot end the turn while the camera
// moves or time runs slowly.
bool UnitActionBase::isAtRest() const {
    if (_context.camera->isMoving() || _context.time->timeScale() != 1) return false;
    if (isOverdue()) return true;
    if (!standsStill(_currentUnit)) return false;
    if (_activeSkillData) return true; // its slow motion has given the targets their time
    // After a normal attack a living target must stand still again, and a fallen one must have
    // faded from sight. Only the first target is looked at, so the plan must have one.
    return _plan.targets.front().unit->isAlive() ? standsStill(targetUnit()) : !targetUnit().visible();
}

// A true answer is logged each time, so ask only where it ends the waiting, and after the cheaper
// checks.
bool UnitActionBase::isOverdue() const {
    if (_processPassedTime < PATIENCE) return false;
    BattleContext::logFault("a motion in the turn of \"" + _plan.actor->questUnitData.masterUnitData.mst_unit_file_id +
                            "\" does not end");
    return true;
}

// complete() comes last, because it disposes the action and may let the owner replace it. The
// after-effects are applied while the action still holds its plan.
void UnitActionBase::finish() {
    rest();
    endSkillBgAnimation();
    afterEffects(_context.battle, _plan);
    if (_activeSkillData) showAll();
    complete();
}

// --- Arriving at the targets ---

bool UnitActionBase::isBlow() const {
    return !_activeSkillData || _activeSkillData->skill_type == ActiveSkillType::DAMAGE;
}

bool UnitActionBase::hasHurtVoice() const {
    const BattleManner::HurtVoices& voices = _context.manner.hurtVoices;
    if (_plan.motion == MotionType::BREATH) return voices.breath;
    return _plan.motion == MotionType::MAGICAL ? voices.magic : voices.weapons;
}

// A "hit" changes no hit points: with the labels "hit", "hit" and "dmg" the targets flinch twice
// and the plan lands once. Once it has landed, further hits are ignored.
void UnitActionBase::graze() {
    if (_hasLanded) return;
    for (const Plan::Target& target : _plan.targets) {
        const BattleUnit& unit = _context.pictureOf(*target.unit);
        burst(unit);
        if (!isBlow()) continue;
        BattleContext::play(unit, "damage");
        showHitEffect(*target.unit, false);
    }
}

void UnitActionBase::landPlan() {
    // The flag is set before anything lands, so a second "dmg" or a late landAtTheLatest() does
    // nothing.
    if (std::exchange(_hasLanded, true)) return;
    for (std::size_t i = 0; i < _plan.targets.size(); ++i) {
        burst(_context.pictureOf(*_plan.targets[i].unit));
        isBlow() ? landBlow(i) : landHelp(i);
    }
    if (_activeSkillData && isBlow()) {
        // Time runs at a tenth after a damaging skill; isAtRest() holds the turn until the scale
        // is 1 again.
        _context.time->changeTimeScale(SLOW_MOTION_SCALE, SLOW_MOTION_SECONDS);
        Shaker::shake();
    }
    landed();
}

void UnitActionBase::landBlow(std::size_t index) {
    const auto& [target, critical, amount] = _plan.targets[index];
    const BattleUnit& unit = _context.pictureOf(*target);
    // A blow that strikes all shows the spark of the attributes even when critical; its number is
    // still marked as critical.
    const bool criticalSpark = critical && !style().strikesAll;
    if (!style().sparkOverDeath) showHitEffect(*target, criticalSpark);
    // The blow is applied here, and isAlive() is asked only afterwards, so that it chooses between
    // "damage" and "die".
    land(_context.battle, _plan, index);
    // Without showsHurt the blow counts all the same; only the show that follows is left out.
    if (!style().showsHurt) return;
    if (hasHurtVoice())
        _context.sound->playUnitVoice(target->questUnitData.masterUnitData.mst_unit_file_id,
                                      BattleSoundUtil::VOICE_TYPE_DAMAGE);
    BattleContext::play(unit, target->isAlive() ? "damage" : "die");
    if (!target->isAlive()) {
        DieEffectAnimation::show(_context, unit);
        dropItem(*target);
    }
    // The spark comes in one of two places, before the blow or here after the death effect, and
    // not in both.
    if (style().sparkOverDeath) showHitEffect(*target, criticalSpark);
    addNumberText(*target, amount, critical ? NumberKind::Critical : NumberKind::Damage);
}

// Only healing and reviving show a number, but help of every type is landed.
void UnitActionBase::landHelp(std::size_t index) {
    const int type = _activeSkillData->skill_type;
    if (type == ActiveSkillType::HEAL || type == ActiveSkillType::REVIVE)
        addNumberText(*_plan.targets[index].unit, _plan.targets[index].amount, NumberKind::Heal);
    land(_context.battle, _plan, index);
}

void UnitActionBase::landByLabels(const SkeletalAnimation& animation) {
    onLabel(animation, [this](const std::string& label) {
        if (label == "hit") graze();
        if (label == "dmg") landPlan();
    });
}

// Makes the plan count even when the motion had no "dmg" label. The fault is logged only if a
// motion was really being awaited.
void UnitActionBase::landAtTheLatest() {
    if (_hasLanded) return;
    if (_awaited) BattleContext::logFault("no label \"dmg\" in the armature \"" + _awaited->armature()->name() + "\"");
    landPlan();
}

void UnitActionBase::burst(const BattleUnit& target) {
    explodeAt({target.bodyCenterX(), target.y()});
}

void UnitActionBase::explodeAt(stage::Point place) const {
    playSkillSE(BattleSoundUtil::SKILL_TYPE_EXPLODE);
    LimitedSkillEffectAnimation::play(
        _context, {.place = place, .skillEffectId = _activeSkillData->skill_effect_id, .armatureName = "explode"});
}

// By the attributes of the two units; that of a skill plays no part.
void UnitActionBase::showHitEffect(const UnitState& target, bool critical) const {
    using Strength = HitEffectAnimation::Strength;
    // A factor of 1.5 gives the strong spark, 0.5 the weak and exactly 1 the neutral one; a
    // critical blow overrides all three.
    const double factor = DamageCalculationUtil::matchUp(_plan.actor->attribute(), target.attribute());
    const Strength byAttributes = factor > 1 ? Strength::Strong : factor < 1 ? Strength::Weak : Strength::Neutral;
    HitEffectAnimation::show(_context, _context.pictureOf(target), critical ? Strength::Critical : byAttributes);
}

// --- Motions ---

void UnitActionBase::await(const SkeletalAnimation& animation, std::string_view motion) {
    // If the motion cannot be played nothing is awaited, and isAwaitedOver() is true at once. Only
    // the address is kept, so the animation must live as long as it is awaited.
    _awaited = BattleContext::play(animation, motion) ? &animation : nullptr;
    _processPassedTime = 0;
}

bool UnitActionBase::isAwaitedOver() const {
    if (!_awaited || BattleContext::isComplete(*_awaited)) return true;
    // The acting unit may have gone back to "wait" without its awaited motion being reported
    // complete, so that counts as over too. Patience is asked last because it logs.
    return (_awaited == &_currentUnit && standsStill(_currentUnit)) || isOverdue();
}

void UnitActionBase::onLabel(const SkeletalAnimation& animation, std::function<void(const std::string&)> heard) {
    // Without an armature there are no labels to hear, and landing is left to landAtTheLatest().
    if (!animation.armature()) return;
    listen<stage::MotionLabel>(*animation.armature(),
                               [tell = std::move(heard)](stage::MotionLabel& event) { tell(event.label); });
}

std::string UnitActionBase::skillMotion(const char* key) const {
    const stage::Value motions = BattleActionUtil::getSkillMotionData(_activeSkillClientData.skill_motion_data);
    return motions[key].toText();
}

void UnitActionBase::rest() const {
    const auto& figure = _currentUnit.armature();
    // A figure already in "wait" is left alone, so its motion does not start over.
    if (figure && figure->motion() != MOTION_WAIT) BattleContext::play(_currentUnit, MOTION_WAIT);
}

// --- Pieces of the show ---

std::shared_ptr<SkeletalAnimation> UnitActionBase::facing(std::shared_ptr<SkeletalAnimation> effect) {
    // Effects are used as drawn for the player's side and mirrored for the enemy's. Negating the
    // scale keeps its size.
    if (!isPlayerSide()) effect->setScaleX(-effect->scaleX());
    return own(std::move(effect));
}

void UnitActionBase::playSkillSE(const char* key) const {
    _context.sound->playSkillSE(_activeSkillClientData, key);
}

// The action does not own it: its "end" plays on into the next turn.
void UnitActionBase::startSkillBgAnimation() {
    // An id of 0 means that the skill has no background.
    if (_activeSkillClientData.bg_animation_id == 0) return;
    _skillBgAnimation = _context.getEffectAnimationData(_activeSkillClientData.bg_animation_id, "animation");
    _skillBgAnimation->setPosition(_context.center.x, _context.center.y);
    _skillBgAnimation->setScaleX(isPlayerSide() ? 1 : -1);
    // Index 0 puts it behind everything else on the ground layer.
    BattleContext::play(*getUnitsLayer().addChildAt(_skillBgAnimation, 0), "start");
}

void UnitActionBase::endSkillBgAnimation() {
    // The slot is emptied as the figure is handed over, so the action keeps no hold on it.
    LimitedSkillEffectAnimation::playOut(std::exchange(_skillBgAnimation, nullptr), "end");
}

// Undoes the hiding done in start(), and is therefore called for skills only.
void UnitActionBase::showAll() const {
    _context.units->setUnitVisible(_context.battle, true);
    _context.container->setBgLayerVisible(true);
}

// The first target stands for the whole plan, so the list must not be empty.
BattleUnit& UnitActionBase::targetUnit() const {
    return _context.pictureOf(*_plan.targets.front().unit);
}
