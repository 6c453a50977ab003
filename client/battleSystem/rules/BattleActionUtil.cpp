/*
 * Supplies the single decisions and sums from which a turn is built, and the times and places
 * needed to show it. Leader skills take a fixed path: a unit's row becomes an entry, the entry is
 * appended to the units it fits, and invincibility among those entries is later turned into a real
 * state. Since entries are appended without a look at what is there, the lists have to be emptied
 * before skills are handed out anew. Skill levels gained in battle are written straight into the
 * unit's record and noted in the quest.
 */
#include "client/battleSystem/rules/BattleActionUtil.h"

#include "client/battleSystem/data/columns.h"
#include "client/battleSystem/rules/AdditionalEffectUtil.h"
#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/utils/amounts.h"
#include "stage/base/numbers.h"

#include <algorithm>

namespace {

constexpr double STEP_SPEED = 2000, BULLET_SPEED = 3000; // points a second

// The scale stretches the time and not the way: 500 points at 2000 a second take 0.25 seconds, and
// with a scale of 2 they take 0.5.
double timeBetween(stage::Point from, stage::Point to, double speed, double scale) {
    return std::hypot(to.x - from.x, to.y - from.y) / speed * scale;
}

int widthOf(const UnitState& unit) {
    return bounded(unit.questUnitData.masterUnitClientData.width);
}

// Does nothing for an empty place or a leader without a skill, so callers can pass on what they
// have looked up unchecked.
void giveLeaderSkill(Battle& battle, const UnitState* leader) {
    if (!leader) return;
    if (const auto entry = BattleActionUtil::getLeaderSkillData(*leader))
        BattleActionUtil::setLeaderSkillDataToUnit(battle, *entry, leader->isPlayerSide);
}

// Flattens nested data into one object. An outer member is set before those inside it, and a name
// that occurs twice is set twice, in the order of the walk. Items of a list have no names of their
// own, so only the members inside them are added.
void addMembers(const stage::Value& value, stage::Value& all) {
    for (const auto& [name, member] : value.members()) {
        all.set(name, member);
        addMembers(member, all);
    }
    if (value.isList())
        for (const stage::Value& item : value.items()) addMembers(item, all);
}

} // namespace

bool BattleActionUtil::judgeCriticalHit(Battle& battle, const UnitState& unit) {
    return battle.random.chance(unit.critical());
}

bool BattleActionUtil::judgeKillerType(const UnitState& attacker, const UnitState& target) {
    return attacker.killer && attacker.killer->unitType == target.questUnitData.masterUnitData.def_unit_type;
}

// A percentage of the maximum, not of what is left, raised by the target's own leader skills and
// capped at the maximum: of 2000 a power of 30 gives 600, and HEAL_UP with 50 makes it 900.
int BattleActionUtil::getHealPoint(const UnitState& target, const MActiveSkillModelData& skill) {
    const int most = target.maxHitPoint();
    return std::min(most, stage::toInt32(most * skill.skill_power / 100 *
                                         (1 + target.leaderSkillPower(LeaderSkillType::HEAL_UP) / 100.0)));
}

void BattleActionUtil::executeStatusChangeMagic(UnitState& unit, UnitState& target, const MActiveSkillModelData& skill,
                                                int extraTurns) {
    if (skill.target_attribute != Attribute::ALL && skill.target_attribute != target.attribute()) return;
    // Status codes lie two apart where skill types lie one apart: the type after ATTACK_UP gives
    // the code ATTACK_UP + 2. Both lists of constants have to keep this spacing.
    const int change = 2 * (skill.skill_type - ActiveSkillType::ATTACK_UP) + StatusChangeType::ATTACK_UP;
    AdditionalEffectUtil::addStatusChange(
        target, AdditionalEffectData::createInstance(change, boundedSum(skill.duration, extraTurns), skill.skill_power,
                                                     skill.target_attribute));
    // Tells `endTurn` that the unit has affected itself in this turn.
    if (&unit == &target) target.ownEffectFlag = true;
}

bool BattleActionUtil::judgeFlash(Battle& battle, UnitState& unit, int skill) {
    QuestUnitData& record = unit.questUnitData;
    TUserUnitModelData& owned = record.userUnitData;
    const auto mayRise = [](const std::shared_ptr<MActiveSkillModelData>& row, int level) {
        return row && level < row->max_skill_level;
    };
    const auto contains = [&](const std::vector<int>& ids) {
        return std::ranges::find(ids, owned.user_unit_id) != ids.end();
    };
    const bool firstMayRise = mayRise(record.activeSkillData1, owned.active_skill_1_level);
    // The second skill has to wait until the first can rise no further: with the first at 4 of 5
    // the second gains nothing, at 5 of 5 it may rise.
    const bool rises =
        skill == 1 ? firstMayRise : !firstMayRise && mayRise(record.activeSkillData2, owned.active_skill_2_level);
    // The quest must have listed the unit for a rise, and one rise in a quest is the limit,
    // whichever skill it was.
    if (!rises || !contains(battle.quest->skillLevelUpUnitIds) || contains(battle.quest->flashedUnitIds)) return false;
    ++(skill == 1 ? owned.active_skill_1_level : owned.active_skill_2_level);
    battle.quest->flashedUnitIds.push_back(owned.user_unit_id);
    return true;
}

// Builds a fresh entry with the full duration at each call; without a leader skill the result is
// empty.
std::optional<AdditionalEffectData> BattleActionUtil::getLeaderSkillData(const UnitState& unit) {
    const auto& row = unit.questUnitData.leaderSkillData;
    if (!row) return {};
    return AdditionalEffectData::createInstance(row->skill_type, row->duration, row->skill_power,
                                                row->target_attribute);
}

std::vector<AdditionalEffectData> BattleActionUtil::getLeaderSkillEffectData(const UnitState& unit,
                                                                             int leaderSkillType) {
    std::vector<AdditionalEffectData> entries;
    std::ranges::copy_if(unit.leaderSkillData, std::back_inserter(entries),
                         [&](const auto& entry) { return entry.skillType == leaderSkillType; });
    return entries;
}

// Reaches those who stand at this moment. A friend who joins later is given the leader's skill
// separately in `joinFriend`.
void BattleActionUtil::setLeaderSkillDataToUnit(Battle& battle, const AdditionalEffectData& leaderSkill,
                                                bool isPlayerSide) {
    for (UnitState* unit : BattleUnitUtil::getUnitsByFilter(battle, isPlayerSide ? 1 : -1, 1))
        setLeaderSkillDataToUnit(battle, leaderSkill, *unit);
}

void BattleActionUtil::setLeaderSkillDataToUnit(const Battle& battle, const AdditionalEffectData& leaderSkill,
                                                UnitState& unit) {
    // Skills for gold and dropped items are not kept on units, so a search of a unit's list does
    // not find them.
    const bool isForServer =
        leaderSkill.skillType == LeaderSkillType::GOLD_UP || leaderSkill.skillType == LeaderSkillType::ITEMDROP_UP;
    const bool fits = leaderSkill.targetAttribute == Attribute::ALL || leaderSkill.targetAttribute == unit.attribute();
    if (battle.rules.leaderSkills && !isForServer && fits) unit.leaderSkillData.push_back(leaderSkill);
}

void BattleActionUtil::setLeaderSkillData(Battle& battle) {
    // Emptied first, or a second call would leave the same skill in the lists twice.
    for (UnitState* unit : BattleUnitUtil::getPlayerSideSurviveUnits(battle)) unit->leaderSkillData.clear();
    const UnitState* leader = BattleUnitUtil::getPlayerSideUnitFromPosition(battle, 1);
    const UnitState* helper = BattleUnitUtil::getFriendUnit(battle);
    giveLeaderSkill(battle, leader);
    // A friend who has taken the leader's place leads only once.
    if (helper && helper != leader && helper->questUnitData.isFriendUnit) giveLeaderSkill(battle, helper);
}

// The enemy at place 1 leads. Call it once the enemies have entered, as later ones would get
// nothing.
void BattleActionUtil::setEnemyLeaderSkillData(Battle& battle) {
    for (UnitState* unit : BattleUnitUtil::getEnemySideSurviveUnits(battle)) unit->leaderSkillData.clear();
    giveLeaderSkill(battle, BattleUnitUtil::getEnemySideUnitFromPosition(battle, 1));
}

void BattleActionUtil::playLeaderSkillEffect(UnitState& unit) {
    const auto entries = getLeaderSkillEffectData(unit, LeaderSkillType::INVINCIBLE);
    if (entries.empty()) return;
    // A duration of 0 is endless: 0 outlasts 3, but 3 does not outlast 0, and of two equals
    // neither outlasts the other.
    const auto lastsLonger = [](const AdditionalEffectData& one, const AdditionalEffectData& other) {
        return other.duration > 0 && (one.duration == 0 || one.duration > other.duration);
    };
    // Of the first two entries the longer counts, and between equals the second.
    AdditionalEffectData state = entries.size() > 1 && !lastsLonger(entries[0], entries[1]) ? entries[1] : entries[0];
    // The entry still carries the code of a leader skill and has to be given that of the state
    // before it is stored.
    state.skillType = AbnormalStatusType::INVINCIBLE;
    // The state is not set again while it runs with the same duration. Otherwise it is set without
    // weighing it against the ailment that is present.
    const bool hasIt = unit.hasAbnormalStatus(state.skillType) && unit.abnormalStatusData->duration == state.duration;
    if (!hasIt) unit.setAbnormalState(state);
}

// Counts those who stand, so a fall makes room for a friend.
bool BattleActionUtil::checkCanPlace(const Battle& battle) {
    return BattleUnitUtil::getPlayerSideSurviveUnits(battle).size() < 4;
}

double BattleActionUtil::getStepTime(stage::Point from, stage::Point to, double scale, int extraSpeed) {
    return timeBetween(from, to, STEP_SPEED + bounded(extraSpeed), scale);
}

double BattleActionUtil::getBulletMovingTime(stage::Point from, stage::Point to, double scale, int extraSpeed) {
    return timeBetween(from, to, BULLET_SPEED + bounded(extraSpeed), scale);
}

// Stops where the two pictures touch, with the party coming from the left: widths of 100 and 60
// keep the middles 80 apart, so for a target at 600 a party unit stops at 520 and an enemy at 680.
double BattleActionUtil::getTargetPointX(const UnitState& attacker, const UnitState& target, double targetX) {
    const double between = (widthOf(attacker) + widthOf(target)) / 2.0;
    return attacker.isPlayerSide ? targetX - between : targetX + between;
}

// The sign points towards the other side: a width of 100 gives 50 for the party and -50 for an
// enemy.
int BattleActionUtil::getUnitHalfWidth(const UnitState& unit) {
    return unit.isPlayerSide ? widthOf(unit) / 2 : -(widthOf(unit) / 2);
}

// Exactly on the centre does not count as over it, for either side.
bool BattleActionUtil::judgeOverCenterX(const UnitState& unit, double x, double centerX) {
    return unit.isPlayerSide ? x > centerX : x < centerX;
}

// The result is flat, so a value can be looked up by its name however deep it lay in the column.
stage::Value BattleActionUtil::getSkillMotionData(const std::string& json) {
    stage::Value all;
    addMembers(columnJson(json), all);
    return all;
}
