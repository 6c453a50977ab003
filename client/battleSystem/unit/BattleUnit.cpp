/*
 * Shows the units of a battle and lets their pictures follow the rules. BattleUnits maps each
 * state's address to its picture and passes the watcher's calls on to it; a state without a
 * picture is passed over. The shadow, panel, status armature and target circle are not children of
 * the figure but lie in layers of their own, so moves, visibility and disposal have to be handed
 * on to them. The show methods and standAtPlace read the state, so setState must come first.
 */
#include "client/battleSystem/unit/BattleUnit.h"

#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/rules/UnitState.h"
#include "client/battleSystem/unit/StatusPanel.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/widgets/panels.h"

#include <algorithm>
#include <cmath>

namespace {

// At this step a full fade takes about 15 frames, as 14 * 0.07 is 0.98.
constexpr double SHADOW_ALPHA = 0.8, FADED_A_FRAME = 0.07;

// The order follows the codes of AbnormalStatusType, from 1. Code 0 wraps round to a huge index
// and so gives the empty name, like any code past the end.
const char* armatureOf(int abnormalStatusType) {
    constexpr const char* NAMES[] = {"poison", "silence", "stun", "petrified", "invincible"};
    const auto index = static_cast<std::size_t>(abnormalStatusType - 1);
    return index < std::size(NAMES) ? NAMES[index] : "";
}

void set(const std::shared_ptr<SkeletalAnimation>& animation, double x, double y) {
    if (animation) animation->setPosition(x, y);
}

} // namespace

BattleUnit::BattleUnit(std::shared_ptr<stage::Armature> armature, ILayeredContainer& unitsLayer,
                       const SkeletalAssetManager& assets)
    : SkeletalAnimation(std::move(armature)), _unitsLayer(unitsLayer), _assets(assets),
      _shadow(unitsLayer.addChildAtByPriority(commonImage("shadow_circle"), GROUND)),
      _statusPanel(unitsLayer.addChildAtByPriority(stage::make<StatusPanel>(), ABOVE)) {
    centerPivot(*_shadow);
    _shadow->setAlpha(SHADOW_ALPHA);
}

void BattleUnit::setState(const UnitState& state) {
    _state = &state;
    const MUnitClientDataModelData& look = state.questUnitData.masterUnitClientData;
    // A scale that is not a number counts as 1.
    const auto known = [](double scale) { return std::isnan(scale) ? 1 : scale; };
    setScaleX(state.isPlayerSide ? -known(look.scale_x) : known(look.scale_x)); // figures look to the left
    setScaleY(known(look.scale_y));
    _shadow->setScaleX(known(look.shadow_scale_x));
    _shadow->setScaleY(known(look.shadow_scale_y));
    _statusPanel->setAttribute(state.attribute());
    arrange();
    showStatusIcons();
    // Comes before the abnormal state, because this may make the unit visible and build copies the
    // visibility to the new picture.
    showHitPoint();
    showAbnormalState();
}

void BattleUnit::standAtPlace(double centerX) {
    const stage::Point place = BattleUnitUtil::getPointFromPosition(_state->position, centerX, _state->isPlayerSide);
    // The place is meant for the body, so the foot is shifted by the offset: place 200 with offset
    // 10 puts x at 210, and bodyCenterX gives 200 again.
    setPosition(place.x + offset(), place.y);
}

void BattleUnit::setX(double value) {
    SkeletalAnimation::setX(value);
    arrange();
}

void BattleUnit::setY(double value) {
    SkeletalAnimation::setY(value);
    arrange();
}

void BattleUnit::setVisible(bool value) {
    SkeletalAnimation::setVisible(value);
    // A fade may have left figure, shadow and panel half transparent, so they get their full alpha
    // back even when they are hidden. A running fade is not stopped here; showHitPoint and fade
    // stop it first.
    setAlpha(1);
    _shadow->setVisible(value);
    _shadow->setAlpha(SHADOW_ALPHA);
    _statusPanel->setVisible(value);
    _statusPanel->setAlpha(1);
    for (const auto& companion : {_abnormalState, _targettingCircle})
        if (companion) companion->setVisible(value);
}

void BattleUnit::dispose() {
    // The frame listener holds a bare pointer to this unit, so it has to go first.
    stopFading();
    if (_shadow) _shadow->removeFromParent(true);
    if (_statusPanel) _statusPanel->removeFromParent(true);
    // Each member is emptied before its picture is removed, so that nothing finds the removed
    // picture through it.
    for (auto* const companion : {&_abnormalState, &_targettingCircle})
        if (const auto it = std::exchange(*companion, nullptr)) it->removeFromParent(true);
    SkeletalAnimation::dispose();
}

stage::Point BattleUnit::middle() const {
    // y grows downwards: a foot at 400 and a height of 100 give 350. Without a state it is the
    // foot point itself.
    return {bodyCenterX(), y() - (_state ? _state->questUnitData.masterUnitClientData.height / 2.0 : 0)};
}

bool BattleUnit::covers(stage::Point point) const {
    return armature() && armature()->hit(parent()->convert(point, *armature()));
}

double BattleUnit::statusPanelY() const {
    return _statusPanel->y();
}

double BattleUnit::offset() const {
    if (!_state) return 0;
    const int offset = _state->questUnitData.masterUnitClientData.base_offset_x;
    // Mirrored like the figure: 12 in the row is 12 for the player's side and -12 for an enemy.
    return _state->isPlayerSide ? offset : -offset;
}

void BattleUnit::setStatusPanelVisible(bool value) {
    _statusPanel->setVisible(value);
}

void BattleUnit::setTargettingCircleVisible(bool value) {
    if (_targettingCircle) _targettingCircle->setVisible(value);
}

void BattleUnit::setTurnIcon(const std::shared_ptr<ImageWrapper>& icon, int index, bool canSkillAttack) {
    _statusPanel->setTurnIcon(icon, index, canSkillAttack);
}

void BattleUnit::removeTurnIcons() {
    _statusPanel->removeTurnIcons();
}

void BattleUnit::showHitPoint() {
    _statusPanel->setHitPoint(_state->hitPoint(), _state->maxHitPoint());
    // The bar of a fallen unit is still emptied, but its visibility is left alone so that it can
    // fade out. For a living unit any report ends a fade and shows everything again.
    if (!_state->isAlive()) return;
    stopFading();
    setVisible(true);
}

void BattleUnit::showStatusIcons() {
    _statusPanel->setStatusIcon(_state->abnormalStatusData, _state->statusChangeData);
}

// The state ends at once; its picture fades out later, and must not remove the picture of a newer state.
void BattleUnit::letEnd(std::shared_ptr<SkeletalAnimation>& companion) {
    if (!companion) return;
    // Without a closing motion there is nothing to wait for, so the picture goes at once.
    if (!companion->armature()->has("end")) return std::exchange(companion, nullptr)->removeFromParent(true);
    // The companion is a member of the unit, so it may be touched only while the weak pointer
    // still locks. Until the motion completes the member keeps the ending picture, which is how
    // isAbnormalStateAtRest sees it.
    companion->armature()->on<stage::MotionComplete>([&companion, unit = weak_from_this(), it = companion.get()] {
        if (const auto alive = unit.lock(); alive && companion.get() == it) companion.reset();
        it->removeFromParent(true);
    });
    companion->armature()->play("end");
}

// Code 3 builds the armature "stun" from the pack "additional_effect_stun". When one state
// replaces another, the old picture plays its end while the new one starts.
void BattleUnit::showAbnormalState() {
    letEnd(_abnormalState);
    if (!_state->abnormalStatusData) return;
    const std::string name = armatureOf(_state->abnormalStatusData->skillType);
    _abnormalState = build("additional_effect_" + name, name, ABOVE);
}

void BattleUnit::showTargettingHistory() {
    letEnd(_targettingCircle);
    if (_state->targettingHistory()) _targettingCircle = build("targettingCircle", "targettingCircle", GROUND);
}

bool BattleUnit::isAbnormalStateAtRest() const {
    // "loop" counts as rest at any moment; every other motion only once it is complete.
    return !_abnormalState || _abnormalState->armature()->motion() == "loop" ||
           _abnormalState->armature()->isComplete();
}

bool BattleUnit::actionAbnormalState() {
    // Acts only out of "loop", so that neither the start nor the end of the picture is cut short.
    if (!_abnormalState || _abnormalState->armature()->motion() != "loop") return false;
    _abnormalState->armature()->play("action");
    return true;
}

void BattleUnit::fadeOut() {
    // A unit can be reported fallen again while it fades. A second listener would double the
    // speed, and the handle of the first would be lost.
    if (!_fading) _fading = on<stage::FrameEvent>([this](stage::FrameEvent& event) { fade(event); });
}

// setHitPoint reports the new hit points first, so showHitPoint has already stopped the fade and
// shown the unit. What is left is the armature's own alpha and its pose.
void BattleUnit::standUp() {
    if (!armature()) return;
    armature()->setAlpha(1);
    armature()->play("wait");
}

void BattleUnit::fade(stage::FrameEvent&) {
    const double left = alpha() - FADED_A_FRAME;
    setAlpha(left);
    _shadow->setAlpha(SHADOW_ALPHA * left);
    _statusPanel->setAlpha(left);
    if (_abnormalState) _abnormalState->setAlpha(left);
    if (left > 0) return;
    stopFading();
    if (armature()) armature()->play("wait");
    // Also sets the alpha back to full, so the next showing starts opaque.
    setVisible(false);
}

void BattleUnit::stopFading() {
    // Emptying the handle is what lets fadeOut start again later.
    if (_fading) off(*std::exchange(_fading, std::nullopt));
}

void BattleUnit::arrange() {
    const double body = bodyCenterX();
    set(_abnormalState, body, y());
    set(_targettingCircle, body, y());
    // Without a state there are no measures to place the panel by, so only the shadow follows.
    if (!_state) return _shadow->setPosition(x(), y());
    const MUnitClientDataModelData& look = _state->questUnitData.masterUnitClientData;
    _shadow->setPosition(x() + (_state->isPlayerSide ? 1.0 : -1.0) * look.shadow_offset_x, y());
    // With y 400, height 120 and status offset 10 the panel's top lies at 400 - 110 = 290.
    _statusPanel->setPosition(body - StatusPanel::WIDTH / 2, y() - (look.height - look.status_offset_y));
}

std::shared_ptr<SkeletalAnimation> BattleUnit::build(std::string_view pack, std::string_view armature, int layer) {
    const auto figure = _assets.buildArmature(pack, armature);
    if (!figure) return nullptr;
    // Index 0 puts the picture behind what the layer already holds, so a status armature does not
    // cover the status panels.
    const auto made = _unitsLayer.getLayerByPriority(layer).addChildAt(stage::make<SkeletalAnimation>(figure), 0);
    made->setPosition(bodyCenterX(), y());
    made->setVisible(visible());
    figure->play("start");
    return made;
}

void BattleUnits::add(const UnitState& state, std::shared_ptr<BattleUnit> unit) {
    // The state is set before the unit enters the map, so a watcher call never meets a picture
    // without one.
    unit->setState(state);
    _units[&state] = std::move(unit);
}

void BattleUnits::remove(const UnitState& state) {
    // Taken out of the map before it is disposed, so find no longer returns it meanwhile; clear
    // does the same for all.
    const auto found = _units.extract(&state);
    if (found) found.mapped()->removeFromParent(true);
}

void BattleUnits::clear() {
    for (const auto& [state, unit] : std::exchange(_units, {})) unit->removeFromParent(true);
}

BattleUnit* BattleUnits::find(const UnitState& state) const {
    const auto found = _units.find(&state);
    return found == _units.end() ? nullptr : found->second.get();
}

UnitState* BattleUnits::getSelectedEnemyUnitInstance(const Battle& battle, stage::Point point) const {
    const auto enemies = BattleUnitUtil::getEnemySideSurviveUnits(battle);
    // Searches from the back of the list, so the last enemy that fits wins.
    const auto foremost = [&](const auto& lies) {
        const auto found = std::find_if(enemies.rbegin(), enemies.rend(), [&](const UnitState* enemy) {
            const BattleUnit* const unit = find(*enemy);
            return unit && lies(*unit);
        });
        return found == enemies.rend() ? nullptr : *found;
    };
    UnitState* const covered = foremost([&](const BattleUnit& unit) { return unit.covers(point); });
    // Only when no figure is hit exactly does the surrounding rectangle count. A near miss still
    // selects, but never in place of an exact hit.
    return covered ? covered
                   : foremost([&](const BattleUnit& unit) { return unit.bounds(unit.parent()).contains(point); });
}

void BattleUnits::setUnitVisible(const Battle& battle, bool value, const std::vector<const UnitState*>& except) const {
    for (const UnitState* const unit : BattleUnitUtil::getSurviveUnits(battle))
        if (std::ranges::find(except, unit) == except.end())
            if (BattleUnit* const picture = find(*unit)) picture->setVisible(value);
}

void BattleUnits::hideStatusPanel(const Battle& battle, bool isPlayerSide) const {
    for (const UnitState* const unit : BattleUnitUtil::getUnitsByFilter(battle, isPlayerSide ? 1 : -1, 1))
        if (BattleUnit* const picture = find(*unit)) picture->setStatusPanelVisible(false);
}

void BattleUnits::hitPointChanged(const UnitState& state) {
    tell(state, &BattleUnit::showHitPoint);
}

// Follows hitPointChanged, where showHitPoint leaves a fallen unit's visibility alone; the fade
// begins here.
void BattleUnits::fell(const UnitState& state) {
    tell(state, &BattleUnit::fadeOut);
}

void BattleUnits::stoodUp(const UnitState& state) {
    tell(state, &BattleUnit::standUp);
}

void BattleUnits::abnormalStateChanged(const UnitState& state) {
    tell(state, &BattleUnit::showAbnormalState);
}

void BattleUnits::statusIconsChanged(const UnitState& state) {
    tell(state, &BattleUnit::showStatusIcons);
}

void BattleUnits::targettingHistoryChanged(const UnitState& state) {
    tell(state, &BattleUnit::showTargettingHistory);
}
