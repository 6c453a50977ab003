/*
 * Keeps one unit's battle values in step with its record and reports changes to the watcher.
 * Damage and healing both end in setHitPoint, which clamps, stores and then reports. Attack,
 * defense, speed and critical are worked out anew at each call from the record and the effect
 * lists, so an effect that ends needs no undoing. Fields are written before the watcher is called,
 * because the watcher reads them back from the unit.
 */
#include "client/battleSystem/rules/UnitState.h"

#include "client/battleSystem/data/columns.h"
#include "client/battleSystem/rules/AdditionalEffectUtil.h"
#include "client/battleSystem/rules/BattleWatcher.h"
#include "client/battleSystem/rules/constants.h"
#include "client/utils/amounts.h"

#include <algorithm>

namespace {

// Entries of one type add up: 20 and 10 give 30, and no entry gives 0.
int powerOf(const std::vector<AdditionalEffectData>& entries, int type) {
    int power = 0;
    for (const AdditionalEffectData& entry : entries)
        if (entry.skillType == type) power = boundedSum(power, entry.skillPower);
    return power;
}

// Counts one turn off; an effect without a duration never ends. True when it has just ended.
bool passTurn(AdditionalEffectData& entry) {
    // The first test keeps a duration of 0 from being counted down to -1.
    return entry.duration > 0 && --entry.duration == 0;
}

// The power is a percentage: 150 gives the factor 1.5, and without a power the factor is 1.
std::optional<UnitState::Killer> killerOf(const MPassiveSkillModelData* skill) {
    if (!skill || skill->skill_type != PassiveSkillType::TYPE_KILLER) return {};
    const stage::Value data = columnJson(skill->skill_extra_data);
    if (!data.has("killer_unit_type")) return {};
    return UnitState::Killer{data["killer_unit_type"].toInt32(), data["skill_power"].toReal(100) / 100};
}

} // namespace

UnitState::UnitState(QuestUnitData& record, bool onPlayerSide, int place, BattleWatcher& watcher)
    : questUnitData(record), isPlayerSide(onPlayerSide), position(place),
      killer(killerOf(record.passiveSkillData.get())), _watcher(watcher) {}

// Takes 64 bits so that callers can add or subtract before the clamp without overflowing.
void UnitState::setHitPoint(std::int64_t value) {
    const bool wasAlive = isAlive();
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp does
    // not allow.
    questUnitData.hitPoint = static_cast<int>(std::clamp<std::int64_t>(value, 0, std::max(0, maxHitPoint())));
    _watcher.hitPointChanged(*this);
    if (!wasAlive && isAlive()) _watcher.stoodUp(*this);
}

void UnitState::setDamage(int value) {
    setHitPoint(std::int64_t{hitPoint()} - value);
    // A fallen unit loses its mark and its effects first, and only then is its fall reported.
    // Leader skill entries stay.
    if (isAlive()) return;
    setTargettingHistory(false);
    releaseAbnormalState();
    releaseStatusChange();
    _watcher.fell(*this);
}

// The test matters because setHitPoint would raise a fallen unit.
void UnitState::setHeal(int value) {
    if (isAlive()) setHitPoint(std::int64_t{hitPoint()} + value);
}

double UnitState::attack() const {
    return raised(questUnitData.attack, LeaderSkillType::ATTACK_UP);
}

double UnitState::defense() const {
    return raised(questUnitData.defense, LeaderSkillType::DEFENSE_UP);
}

// A gauge that ran backwards would never give anybody a turn.
double UnitState::speed() const {
    // A speed of 300 without effects gives 1 + 300 / 1500 = 1.2; the result is never below 1.
    return 1 + raised(std::max(0, questUnitData.speed), LeaderSkillType::SPEED_UP) / 1500;
}

// Percentages are added here, not multiplied: 10 with 5 and 20 gives 35.
double UnitState::critical() const {
    return questUnitData.critical + leaderSkillPower(LeaderSkillType::CRITICAL_UP) +
           statusChangePower(StatusChangeType::CRITICAL_UP);
}

// The leader skill, the rise and the fall of one value have the codes n, 2n - 1 and 2n.
double UnitState::raised(int value, int leaderSkillType) const {
    // DEFENSE_UP is 2, so its rise is 3 and its fall 4. A value of 200 with leader 20, rise 30 and
    // fall 10 becomes 200 * 1.4 = 280.
    const int up = 2 * leaderSkillType - 1, down = 2 * leaderSkillType;
    // An invincible unit keeps its falls in the list; they count again if they outlast that state.
    const double falls = hasAbnormalStatus(AbnormalStatusType::INVINCIBLE) ? 0 : statusChangePower(down);
    return value * std::max(0.0, 1 + (leaderSkillPower(leaderSkillType) + statusChangePower(up) - falls) / 100.0);
}

int UnitState::leaderSkillPower(int leaderSkillType) const {
    return powerOf(leaderSkillData, leaderSkillType);
}

int UnitState::statusChangePower(int statusChangeType) const {
    return powerOf(statusChangeData, statusChangeType);
}

// Unlike a test of the summed power, this also finds an entry whose power is 0.
bool UnitState::hasLeaderSkill(int leaderSkillType) const {
    return std::ranges::any_of(leaderSkillData, [&](const auto& entry) { return entry.skillType == leaderSkillType; });
}

// The index is read only when piling and must then be that of an existing entry.
void UnitState::setStatusChangeData(const AdditionalEffectData& entry, bool pile, std::size_t index) {
    if (pile)
        statusChangeData[index] = AdditionalEffectUtil::getPileStatusChangeData(statusChangeData[index], entry);
    else
        statusChangeData.push_back(entry);
    _watcher.statusIconsChanged(*this);
}

// Overwrites the present state without comparing strengths; that choice is the caller's.
void UnitState::setAbnormalState(const AdditionalEffectData& state) {
    abnormalStatusData = state;
    _watcher.abnormalStateChanged(*this);
    _watcher.statusIconsChanged(*this);
}

void UnitState::releaseStatusChange() {
    if (statusChangeData.empty()) return;
    statusChangeData.clear();
    _watcher.statusIconsChanged(*this);
}

void UnitState::releaseAbnormalState() {
    if (!abnormalStatusData) return;
    abnormalStatusData.reset();
    _watcher.abnormalStateChanged(*this);
    _watcher.statusIconsChanged(*this);
}

void UnitState::reduceEffectStateDuration() {
    // An entry at 1 ends now, one at 3 stays with 2, and one at 0 stays untouched.
    std::erase_if(leaderSkillData, passTurn);
    std::erase_if(statusChangeData, passTurn);
    if (abnormalStatusData && passTurn(*abnormalStatusData)) releaseAbnormalState();
    _watcher.statusIconsChanged(*this); // they show the turns that are left
}

void UnitState::setTargettingHistory(bool value) {
    // Without this test, choosing the same enemy again would end its circle and build another.
    if (_targettingHistory == value) return;
    _targettingHistory = value;
    _watcher.targettingHistoryChanged(*this);
}
