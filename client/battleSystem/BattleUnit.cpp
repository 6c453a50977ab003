/*
 * Draws a unit of the battle together with what goes along with it: shadow, status panel, abnormal
 * state and targetting circle. These lie in the units layer beside the figure, not inside it, so
 * moving, hiding, fading and disposing have to be passed on to them by hand. A BattleUnit reads
 * its numbers from the UnitState given to setState(), which has to come before the show methods.
 * BattleUnits finds the figure that belongs to a state and passes the changes of that state on to
 * it.
 */
#include "client/battleSystem/BattleUnit.h"

#include "client/battleSystem/BattleUnitUtil.h"
#include "client/battleSystem/StatusPanel.h"
#include "client/battleSystem/UnitState.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/common/panels.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double SHADOW_ALPHA = 0.8, FADED_A_FRAME = 0.07;

// Types count from 1: type 1 is index 0, "poison", and type 5 is "invincible". Type 0 gives -1,
// which the cast turns into a huge index, so one comparison catches values on both sides of the
// table.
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
    : SkeletalAnimation(std::move(armature)), unitsLayer_(unitsLayer), assets_(assets),
      shadow_(unitsLayer.addChildAtByPriority(commonImage("shadow_circle"), GROUND)),
      statusPanel_(unitsLayer.addChildAtByPriority(stage::make<StatusPanel>(), ABOVE)) {
    // With the pivot in its middle the shadow is placed and scaled around its centre.
    shadow_->setPivot(shadow_->width() / 2, shadow_->height() / 2);
    shadow_->setAlpha(SHADOW_ALPHA);
}

// The state is stored first because arrange() and the show methods read it. It is kept as a
// pointer, so it must outlive its use here. A scale that is not a number counts as 1.
void BattleUnit::setState(const UnitState& state) {
    state_ = &state;
    const MUnitClientDataModelData& look = state.questUnitData.masterUnitClientData;
    const auto known = [](double scale) { return std::isnan(scale) ? 1 : scale; };
    setScaleX(state.isPlayerSide ? -known(look.scale_x) : known(look.scale_x)); // figures look to the left
    setScaleY(known(look.scale_y));
    shadow_->setScaleX(known(look.shadow_scale_x));
    shadow_->setScaleY(known(look.shadow_scale_y));
    statusPanel_->setAttribute(state.attribute());
    arrange();
    showStatusIcons();
    showHitPoint();
    showAbnormalState();
}

void BattleUnit::standAtPlace(double centerX) {
    const stage::Point place = BattleUnitUtil::getPointFromPosition(state_->position, centerX, state_->isPlayerSide);
    setPosition(place.x + offset(), place.y);
}

// Every move along an axis rearranges the companions, which would otherwise stay behind.
void BattleUnit::setX(double value) {
    SkeletalAnimation::setX(value);
    arrange();
}

void BattleUnit::setY(double value) {
    SkeletalAnimation::setY(value);
    arrange();
}

// Showing and hiding both restore full opacity, so a figure that had faded away comes back whole.
// This overrides what was set on the panel or the circle alone.
void BattleUnit::setVisible(bool value) {
    SkeletalAnimation::setVisible(value);
    setAlpha(1);
    shadow_->setVisible(value);
    shadow_->setAlpha(SHADOW_ALPHA);
    statusPanel_->setVisible(value);
    statusPanel_->setAlpha(1);
    for (const auto& companion : {abnormalState_, targettingCircle_})
        if (companion) companion->setVisible(value);
}

// The fading listener goes first. The companions must be removed one by one, since the layer holds
// them and not the figure; each slot is emptied before its figure leaves the stage.
void BattleUnit::dispose() {
    stopFading();
    if (shadow_) shadow_->removeFromParent(true);
    if (statusPanel_) statusPanel_->removeFromParent(true);
    for (auto* const companion : {&abnormalState_, &targettingCircle_})
        if (const auto it = std::exchange(*companion, nullptr)) it->removeFromParent(true);
    SkeletalAnimation::dispose();
}

// The offset is mirrored for the enemy's side: a base_offset_x of 12 moves a player's unit by 12
// and an enemy by -12. Without a state it is 0.
double BattleUnit::offset() const {
    if (!state_) return 0;
    const int offset = state_->questUnitData.masterUnitClientData.base_offset_x;
    return state_->isPlayerSide ? offset : -offset;
}

void BattleUnit::setStatusPanelVisible(bool value) {
    statusPanel_->setVisible(value);
}

void BattleUnit::setTargettingCircleVisible(bool value) {
    if (targettingCircle_) targettingCircle_->setVisible(value);
}

void BattleUnit::setTurnIcon(const std::shared_ptr<ImageWrapper>& icon, int index, bool canSkillAttack) {
    statusPanel_->setTurnIcon(icon, index, canSkillAttack);
}

void BattleUnit::removeTurnIcons() {
    statusPanel_->removeTurnIcons();
}

// For a living unit this also breaks off a running fade and shows the figure again, as after a
// revive. A fallen one gets its panel updated, but its fade is left alone.
void BattleUnit::showHitPoint() {
    statusPanel_->setHitPoint(state_->hitPoint(), state_->maxHitPoint());
    if (!state_->isAlive()) return;
    stopFading();
    setVisible(true);
}

void BattleUnit::showStatusIcons() {
    statusPanel_->setStatusIcon(state_->abnormalStatusData, state_->statusChangeData);
}

// The state itself has gone at once; only its picture takes time, and never takes a newer one along.
void BattleUnit::letEnd(std::shared_ptr<SkeletalAnimation>& companion) {
    if (!companion) return;
    // By the time "end" is over the unit may be gone or the slot may hold a newer figure. The weak
    // pointer is therefore checked before the slot is touched, and the slot is cleared only if it
    // still holds this same figure.
    companion->armature()->on<stage::MotionComplete>([&companion, unit = weak_from_this(), it = companion.get()] {
        if (const auto alive = unit.lock(); alive && companion.get() == it) companion.reset();
        it->removeFromParent(true);
    });
    companion->armature()->play("end");
}

// With no new status the old figure stays in its slot while "end" plays, and so keeps following
// the unit. A new one takes the slot at once.
void BattleUnit::showAbnormalState() {
    letEnd(abnormalState_);
    if (!state_->abnormalStatusData) return;
    const std::string name = armatureOf(state_->abnormalStatusData->skillType);
    abnormalState_ = build("additional_effect_" + name, name, ABOVE);
}

void BattleUnit::showTargettingHistory() {
    letEnd(targettingCircle_);
    if (state_->targettingHistory()) targettingCircle_ = build("targettingCircle", "targettingCircle", GROUND);
}

// Only a figure in its "loop" reacts; one that is still starting, already acting or ending is not
// interrupted, and the answer is false.
bool BattleUnit::actionAbnormalState() {
    if (!abnormalState_ || abnormalState_->armature()->motion() != "loop") return false;
    abnormalState_->armature()->play("action");
    return true;
}

// A fade that is already running is not started twice.
void BattleUnit::fadeOut() {
    if (!fading_) fading_ = on<stage::FrameEvent>([this](stage::FrameEvent& event) { fade(event); });
}

// From full opacity 0.07 goes each frame: after 14 frames 0.02 is left, and the 15th goes below 0
// and ends the fade. The figure is then set back to "wait" and hidden, with its opacity restored
// for the next showing.
void BattleUnit::fade(stage::FrameEvent&) {
    const double left = alpha() - FADED_A_FRAME;
    setAlpha(left);
    shadow_->setAlpha(SHADOW_ALPHA * left);
    statusPanel_->setAlpha(left);
    if (abnormalState_) abnormalState_->setAlpha(left);
    if (left > 0) return;
    stopFading();
    if (armature()) armature()->play("wait");
    setVisible(false);
}

void BattleUnit::stopFading() {
    if (fading_) off(*std::exchange(fading_, std::nullopt));
}

void BattleUnit::arrange() {
    const double body = bodyCenterX();
    set(abnormalState_, body, y());
    set(targettingCircle_, body, y());
    // Before setState() there is no look to read offsets from, so the shadow lies right at the
    // figure's position and the panel is not moved.
    if (!state_) return shadow_->setPosition(x(), y());
    const MUnitClientDataModelData& look = state_->questUnitData.masterUnitClientData;
    shadow_->setPosition(x() + (state_->isPlayerSide ? look.shadow_offset_x : -look.shadow_offset_x), y());
    // The panel is centred on the body and raised by the height less its offset: with y 300,
    // height 120 and status_offset_y 10 it stands at 190.
    statusPanel_->setPosition(body - StatusPanel::WIDTH / 2, y() - (look.height - look.status_offset_y));
}

// Gives null when the armature cannot be built, so whoever uses a companion checks it first.
// Position and visibility are copied from the unit here, since a companion made while the unit is
// hidden must not appear alone.
std::shared_ptr<SkeletalAnimation> BattleUnit::build(std::string_view pack, std::string_view armature, int layer) {
    const auto figure = assets_.buildArmature(pack, armature);
    if (!figure) return nullptr;
    const auto made = unitsLayer_.getLayerByPriority(layer).addChildAt(stage::make<SkeletalAnimation>(figure), 0);
    made->setPosition(bodyCenterX(), y());
    made->setVisible(visible());
    figure->play("start");
    return made;
}

// The address of the state is the key, so a state must not move while its figure is registered.
void BattleUnits::add(const UnitState& state, std::shared_ptr<BattleUnit> unit) {
    unit->setState(state);
    units_[&state] = std::move(unit);
}

// The entry leaves the map before the figure leaves the stage; the extracted node keeps the figure
// alive until then.
void BattleUnits::remove(const UnitState& state) {
    const auto found = units_.extract(&state);
    if (found) found.mapped()->removeFromParent(true);
}

BattleUnit* BattleUnits::find(const UnitState& state) const {
    const auto found = units_.find(&state);
    return found == units_.end() ? nullptr : found->second.get();
}

// Enemies are tried from last to first, so where two overlap the later one in the list is chosen.
// The point is in the coordinates of the units' parent. Null means that no surviving enemy was
// hit.
UnitState* BattleUnits::getSelectedEnemyUnitInstance(const Battle& battle, stage::Point point) const {
    const auto enemies = BattleUnitUtil::getEnemySideSurviveUnits(battle);
    const auto found = std::find_if(enemies.rbegin(), enemies.rend(), [&](const UnitState* enemy) {
        const BattleUnit* const unit = find(*enemy);
        return unit && unit->bounds(unit->parent()).contains(point);
    });
    return found == enemies.rend() ? nullptr : *found;
}

// Only survivors are touched, so showing everybody again does not bring back the fallen.
void BattleUnits::setUnitVisible(const Battle& battle, bool value, const std::vector<const UnitState*>& except) const {
    for (const UnitState* const unit : BattleUnitUtil::getSurviveUnits(battle))
        if (std::ranges::find(except, unit) == except.end())
            if (BattleUnit* const picture = find(*unit)) picture->setVisible(value);
}

void BattleUnits::hitPointChanged(const UnitState& state) {
    tell(state, &BattleUnit::showHitPoint);
}

void BattleUnits::fell(const UnitState& state) {
    tell(state, &BattleUnit::fadeOut);
}

void BattleUnits::abnormalStateChanged(const UnitState& state) {
    tell(state, &BattleUnit::showAbnormalState);
}

void BattleUnits::abnormalStateActs(const UnitState& state) {
    tell(state, &BattleUnit::actionAbnormalState);
}

void BattleUnits::statusIconsChanged(const UnitState& state) {
    tell(state, &BattleUnit::showStatusIcons);
}

void BattleUnits::targettingHistoryChanged(const UnitState& state) {
    tell(state, &BattleUnit::showTargettingHistory);
}
