/*
 * Carries a battle from wave to wave by small steps that change one shared Battle. The constructor
 * places the party, a wave adds its enemies, and a turn then runs from the choice of the actor
 * through a plan and its blows to the end of the turn. Critical hits and amounts are settled in
 * the plan, so landing a blow merely applies them; the chance of a side effect is drawn
 * afterwards. Battle owns the units, and the pointers in commands, plans and `actor` are borrowed:
 * those to enemies end with the wave.
 */
#include "client/battleSystem/rules/Battle.h"

#include "client/battleSystem/rules/AdditionalEffectUtil.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/battleSystem/rules/constants.h"
#include "client/utils/amounts.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace {

// The row of an ordinary quest goes before that of an event; with neither the rate is 0.
int skillRateOf(const QuestData& quest) {
    if (quest.questMasterData) return quest.questMasterData->skill_rate;
    return quest.eventQuestMasterData ? quest.eventQuestMasterData->skill_rate : 0;
}

// Support and prayers of the unions. Their records are saved before a unit is made, so nothing is corrected twice.
void correct(const Battle& battle, QuestUnitData& record, double correction) {
    if (!battle.rules.unionAttack) return;
    for (int* value : {&record.hitPoint, &record.attack, &record.defense, &record.speed})
        *value = boundedWhole(std::floor(*value * (1 + correction)));
    // The corrected value is also the new maximum, so the unit enters with full hit points: 1000
    // with a correction of 0.5 gives 1500 of 1500.
    record.maxHitPoint = record.hitPoint;
}

// The record has to be corrected before the unit is built from it. The returned reference stays
// good while more units enter, because the vector holds pointers and not the units themselves.
UnitState& enter(Battle& battle, QuestUnitData& record, bool isPlayerSide, int position) {
    correct(battle, record, isPlayerSide ? battle.quest->yellCorrection : battle.quest->enemyPrayCorrection);
    UnitState& unit =
        *battle.units.emplace_back(std::make_unique<UnitState>(record, isPlayerSide, position, battle.watcher));
    BattleUnitUtil::setSkillLevelEffect(unit);
    return unit;
}

// The party stands in the order of its places, and the friend behind the unit whose place it has taken. A quest that
// was interrupted is set up like this, so every wave begins like this.
int orderOf(const Battle& battle, const QuestUnitData& record) {
    // Party records get even numbers and the friend an odd one between them: the third place gives
    // 6, a friend who has taken it 7, the fourth place 8. Records are told apart by address, and
    // one that is not in the party is taken for the friend.
    const auto party = battle.quest->units();
    const auto place = std::ranges::find(party, &record, [](const auto& unit) { return unit.get(); });
    return place == party.end() ? 2 * battle.friendPosition + 1 : 2 * static_cast<int>(place - party.begin() + 1);
}

// Null stands for the normal attack, and also for a skill that the unit does not have.
const MActiveSkillModelData* skillOf(const UnitState& unit, int number) {
    return number > 0 && unit.activeSkill(number) ? &*unit.activeSkill(number) : nullptr;
}

// Damage needs a motion from melee to breath and an enemy as its target; the other skills need the
// magical motion and a target on the caster's own side. What fits neither is replaced by a normal
// attack in `plan`.
bool canBePlayed(const MActiveSkillModelData& skill) {
    const int target = skill.target;
    if (skill.skill_type == ActiveSkillType::DAMAGE)
        return skill.skill_motion_type >= MotionType::MELEE && skill.skill_motion_type <= MotionType::BREATH &&
               (target == TargetType::ENEMY || target == TargetType::ENEMY_ALL);
    return skill.skill_motion_type == MotionType::MAGICAL && skill.skill_type >= ActiveSkillType::HEAL &&
           skill.skill_type <= ActiveSkillType::INVICIBLE && target >= TargetType::ME &&
           target <= TargetType::PLAYER_ALL;
}

// A breath strikes the whole side whatever its target says. With a magical motion the target
// decides, and other motions reach one unit even if the skill names them all.
bool reachesAll(const MActiveSkillModelData& skill, int motion) {
    return motion == MotionType::BREATH || (motion == MotionType::MAGICAL && (skill.target == TargetType::ENEMY_ALL ||
                                                                              skill.target == TargetType::PLAYER_ALL));
}

bool isFriendsBreath(const Battle& battle, const UnitState& unit, int skill) {
    return battle.rules.friendBreathes && skill == 1 && &unit.questUnitData == battle.quest->friendUnitData.get();
}

std::vector<Reach> foesOf(const Battle& battle, const UnitState& unit, int attribute) {
    std::vector<Reach> foes;
    // Sides are given as 1 for the party and -1 for the enemies, so this asks for the side
    // opposite the unit.
    for (UnitState* foe : BattleUnitUtil::getUnitsByFilter(battle, unit.isPlayerSide ? -1 : 1, 1)) {
        const double factor = DamageCalculationUtil::matchUp(attribute, foe->attribute());
        const Reach::Kind kind = factor < 1 ? Reach::WEAK : factor > 1 ? Reach::STRONG : Reach::NORMAL;
        foes.push_back({foe, kind, BattleActionUtil::judgeKillerType(unit, *foe)});
    }
    return foes;
}

std::vector<Reach> alliesOf(const Battle& battle, const UnitState& unit, const MActiveSkillModelData& skill) {
    if (skill.skill_type < ActiveSkillType::HEAL || skill.skill_type > ActiveSkillType::INVICIBLE) return {};
    const int side = unit.isPlayerSide ? 1 : -1;
    std::vector<Reach> allies;
    // Revival is the one skill here that looks among the fallen; the others need somebody who
    // stands.
    for (UnitState* ally : skill.skill_type == ActiveSkillType::REVIVE
                               ? BattleUnitUtil::getDeadUnits(battle, side)
                               : BattleUnitUtil::getUnitsByFilter(battle, side, 1))
        if (skill.target_attribute == Attribute::ALL || skill.target_attribute == ally->attribute())
            allies.push_back({ally, Reach::ALLY});
    return allies;
}

} // namespace

// Without a friend's record the position is forced to 0, so the loop below cannot reach for a
// friend who is not there. Enemies are not placed here but when a wave starts.
Battle::Battle(const BattleStart& start, const BattleRules& itsRules, Random& itsRandom, BattleWatcher& itsWatcher)
    : quest(start.quest), wave(start.wave), retryCount(start.retryCount),
      friendPosition(start.quest->friendUnitData ? start.friendPosition : 0), enemySkillRate(skillRateOf(*start.quest)),
      rules(itsRules), random(itsRandom), watcher(itsWatcher) {
    int place = 0;
    for (const auto& record : quest->units()) {
        // Empty places are counted too, so the others keep their numbers. With the friend at 2,
        // the party's second unit enters with position 0, which means that it has lost its place,
        // and the friend gets 2.
        const bool isTaken = ++place == friendPosition;
        if (record) enter(*this, *record, true, isTaken ? 0 : place);
        if (isTaken) enter(*this, *quest->friendUnitData, true, place);
    }
}

// Must run while no enemies are in the list, since `orderOf` would sort an enemy as if it were the
// friend. Effects and gauges of the wave before are wiped, but hit points and the rests of skills
// are not reset here.
void readyParty(Battle& battle) {
    battle.actor = nullptr;
    battle.turnCount = 0;
    std::ranges::sort(battle.units, {}, [&](const auto& unit) { return orderOf(battle, unit->questUnitData); });
    for (const auto& unit : battle.units) {
        unit->coolTime = 0;
        unit->ownEffectFlag = false;
        unit->releaseAbnormalState();
        unit->releaseStatusChange();
        unit->leaderSkillData.clear();
        BattleUnitUtil::setSkillLevelEffect(*unit);
    }
    // Comes after the loop, because the loop empties the list of leader skills of one unit after
    // another and would wipe what had been given out earlier.
    BattleActionUtil::setLeaderSkillData(battle);
}

void enterEnemies(Battle& battle) {
    int place = 0;
    // A wave beyond the list makes `at` throw, so `isLastWave` has to be asked before moving on.
    for (const auto& record : battle.quest->battleDataList.at(static_cast<std::size_t>(battle.wave))->units()) {
        ++place;
        if (!record) continue;
        UnitState& enemy = enter(battle, *record, false, place);
        for (const int skill : {1, 2}) {
            const auto& row = enemy.activeSkill(skill);
            // One more than the skill's rest, because `statusStep` takes one off before the enemy
            // chooses: a cool time of 3 starts as 4 and reaches 0 on its fourth turn.
            enemy.activeSkillCoolTime(skill) =
                row && !battle.rules.enemySkillsReady ? boundedSum(row->cool_time, 1) : 0;
        }
    }
    if (!battle.rules.unionAttack) return;
    BattleActionUtil::setEnemyLeaderSkillData(battle);
    playLeaderSkillEffects(battle, false);
}

// Spreads the gauges evenly by rank of speed: four units start with 1, 0.75, 0.5 and 0.25, the
// fastest first. Units of equal speed keep their order. If nobody stands, the loop does not run
// and nothing is divided by zero.
void fillGauges(Battle& battle) {
    if (!battle.rules.gaugesBySpeed) return;
    auto units = BattleUnitUtil::getSurviveUnits(battle);
    std::ranges::stable_sort(units, std::greater(), &UnitState::speed);
    const auto count = static_cast<double>(units.size());
    for (std::size_t i = 0; i < units.size(); ++i) units[i]->coolTime = (count - static_cast<double>(i)) / count;
}

// Turns the leader skills already handed out into the invincibility they grant, so it has to
// follow the step that hands them out.
void playLeaderSkillEffects(Battle& battle, bool isPlayerSide) {
    for (UnitState* unit : BattleUnitUtil::getUnitsByFilter(battle, isPlayerSide ? 1 : -1, 1))
        BattleActionUtil::playLeaderSkillEffect(*unit);
}

void startWave(Battle& battle) {
    readyParty(battle);
    enterEnemies(battle);
    fillGauges(battle);
    playLeaderSkillEffects(battle);
}

// The order of the questions is the rule. A called friend is considered before defeat, one who
// stands by after both defeat and victory. If both sides have fallen, the wave is lost and not
// won.
Next whatComesNext(const Battle& battle, FriendCall call) {
    const bool canJoin =
        battle.quest->friendUnitData && battle.friendPosition == 0 && BattleActionUtil::checkCanPlace(battle);
    if (canJoin && call == FriendCall::Called && !isWaveWon(battle)) return Next::FriendJoins;
    if (BattleUnitUtil::getPlayerSideSurviveUnits(battle).empty()) return Next::Lost;
    if (isWaveWon(battle)) return Next::Won;
    return canJoin && call == FriendCall::StandsBy ? Next::FriendJoins : Next::Turn;
}

bool isWaveWon(const Battle& battle) {
    return BattleUnitUtil::getEnemySideSurviveUnits(battle).empty();
}

// Waves count from 0, so of three waves number 2 is the last.
bool isLastWave(const Battle& battle) {
    return battle.wave + 1 >= static_cast<int>(battle.quest->battleDataList.size());
}

int placeForFriend(const Battle& battle) {
    int place = 1;
    while (BattleUnitUtil::getPlayerSideUnitFromPosition(battle, place)) ++place;
    return place;
}

// Expects the friend's record to exist and not to have joined yet, as `whatComesNext` makes sure
// before it answers FriendJoins.
UnitState& joinFriend(Battle& battle) {
    const int place = placeForFriend(battle);
    // The fallen unit gives up its place for good: with position 0 `continueWave` passes it over.
    if (UnitState* fallen = BattleUnitUtil::getPlayerSideUnitFromPosition(battle, place, false)) fallen->position = 0;
    // Looked up before the friend enters. If place 1 is free, the friend goes there and would
    // otherwise be found as its own leader.
    const UnitState* leader = BattleUnitUtil::getPlayerSideUnitFromPosition(battle, 1);

    battle.friendPosition = place;
    UnitState& joined = enter(battle, *battle.quest->friendUnitData, true, place);
    // Holds until the friend's turn ends, when `endTurn` puts the usual ratio back.
    joined.questUnitData.critical = battle.rules.friendCritical;
    const auto own = BattleActionUtil::getLeaderSkillData(joined);
    if (own && (joined.questUnitData.isFriendUnit || battle.rules.unionAttack))
        BattleActionUtil::setLeaderSkillDataToUnit(battle, *own);
    // A leader skill with a limited duration is not given to a friend who joins later.
    const auto leaders = leader ? BattleActionUtil::getLeaderSkillData(*leader) : std::nullopt;
    if (leaders && leaders->duration == 0) BattleActionUtil::setLeaderSkillDataToUnit(battle, *leaders, joined);
    // The friend acts next without `nextActor`, so no gauge moves for its entry.
    battle.actor = &joined;
    return joined;
}

// Needs a standing enemy, since `front` of an empty list is undefined. `whatComesNext` lets a
// friend join only while the wave is not won.
Command entryCommand(const Battle& battle) {
    UnitState* first = BattleUnitUtil::getEnemySideSurviveUnits(battle).front();
    return {battle.rules.friendEntersBySkill && battle.quest->friendUnitData->activeSkillData1 ? 1 : 0, first};
}

UnitState& nextActor(Battle& battle) {
    battle.actor = nullptr;
    // At most two opening turns are given in a battle; a new wave does not reset the count. They
    // go to the first standing unit whose id is listed, without moving the gauges, and if none is
    // found the gauges decide.
    if (battle.openingTurns < 2)
        for (UnitState* unit : BattleUnitUtil::getSurviveUnits(battle)) {
            const auto& openers = battle.rules.openingUnits;
            if (std::ranges::find(openers, unit->questUnitData.masterUnitData.mst_unit_id) == openers.end()) continue;
            ++battle.openingTurns;
            battle.actor = unit;
            break;
        }
    if (!battle.actor) battle.actor = &BattleUnitUtil::advanceUnitsCoolTime(battle);
    return *battle.actor;
}

// Belongs at the start of a turn and must run once in it, also for a unit that cannot act, because
// the rests of both skills are counted down here.
std::optional<int> statusStep(Battle& battle, UnitState& unit) {
    for (const int skill : {1, 2})
        if (int& rest = unit.activeSkillCoolTime(skill); rest > 0) --rest;
    if (!unit.abnormalStatusData) return {};
    battle.watcher.abnormalStateActs(unit);
    if (!unit.hasAbnormalStatus(AbnormalStatusType::POISON)) return {};
    // A percentage of the hit points left, not of the maximum, so the damage shrinks: with a power
    // of 10, 900 lose 90 and the 810 that remain lose 81. The leading 1.0 keeps the product out of
    // int, where it could overflow.
    const int damage = boundedWhole(1.0 * unit.hitPoint() * unit.abnormalStatusData->skillPower / 100);
    unit.setDamage(damage);
    return damage;
}

Command choose(Battle& battle, UnitState& unit) {
    // The skill is chosen first, because the choice of the target depends on it.
    const int skill = BattleUnitUtil::getAutoSelectActiveCommand(battle, unit);
    return {skill, &BattleUnitUtil::getAutoSelectTarget(battle, unit, skillOf(unit, skill))};
}

// A normal attack is open even to a silenced unit and is matched by the unit's own attribute; a
// skill is matched by the attribute of the skill.
std::vector<Reach> reachOf(const Battle& battle, UnitState& unit, int number) {
    if (number == 0) return foesOf(battle, unit, unit.attribute());
    const MActiveSkillModelData* skill = skillOf(unit, number);
    if (!skill || unit.activeSkillCoolTime(number) > 0 || unit.hasAbnormalStatus(AbnormalStatusType::SILENCE))
        return {};
    switch (skill->target) {
    case TargetType::ME:
        return {{&unit, Reach::ALLY}};
    case TargetType::PLAYER:
    case TargetType::PLAYER_ALL:
        return alliesOf(battle, unit, *skill);
    case TargetType::ENEMY:
    case TargetType::ENEMY_ALL:
        return foesOf(battle, unit, skill->attribute);
    default:
        return {};
    }
}

Command playerCommand(Battle& battle, int skill, UnitState& target) {
    if (!target.isPlayerSide) BattleUnitUtil::setTargettingHistory(battle, target);
    return {skill, &target};
}

// Settles the whole action before anything is shown. Hit points stay as they are until `land`, but
// the rest of the skill already changes here, so a command should be planned once.
Plan plan(Battle& battle, UnitState& unit, Command command) {
    const MActiveSkillModelData* skill = skillOf(unit, command.skill);
    // The extra turn is the one that `statusStep` takes off when the unit's next turn begins: a
    // cool time of 3 is stored as 4 and blocks three turns. It is set before the check below, so a
    // skill that cannot be played rests as well.
    if (skill) unit.activeSkillCoolTime(command.skill) = boundedSum(skill->cool_time, 1);
    if (skill && !canBePlayed(*skill)) {
        battle.watcher.oddData(fmt::format("skill {} cannot be played", skill->mst_active_skill_id));
        skill = nullptr;
        command = {0, &BattleUnitUtil::getAutoSelectTarget(battle, unit)};
    }
    if (skill && skill->target == TargetType::ME) command.target = &unit;

    Plan plan{&unit, skill ? skill->skill_motion_type : unit.questUnitData.masterUnitClientData.normal_attack_type,
              skill ? command.skill : 0};
    // Has to precede the choice of targets, since the breath motion is what widens the blow to the
    // whole side.
    if (isFriendsBreath(battle, unit, plan.skill)) plan.motion = MotionType::BREATH;
    const int type = skill ? skill->skill_type : ActiveSkillType::DAMAGE;
    const bool isAttack = type == ActiveSkillType::DAMAGE;
    BattleUnitUtil::Units targets = {command.target};
    if (skill && reachesAll(*skill, plan.motion))
        targets = BattleUnitUtil::getUnitsByFilter(battle, unit.isPlayerSide == isAttack ? -1 : 1, 1);
    for (UnitState* target : targets) {
        Plan::Target& it = plan.targets.emplace_back(Plan::Target{target});
        if (isAttack) {
            // Drawn for one target at a time and before the damage, which depends on it.
            it.critical = BattleActionUtil::judgeCriticalHit(battle, unit);
            it.amount = battle.rules.damage(battle, {plan.motion, unit, *target, it.critical, skill});
        } else if (type == ActiveSkillType::HEAL || type == ActiveSkillType::REVIVE) {
            it.amount = BattleActionUtil::getHealPoint(*target, *skill);
        }
    }
    return plan;
}

bool judgeFlash(Battle& battle, const Plan& plan) {
    return battle.rules.skillsRise && plan.skill > 0 && BattleActionUtil::judgeFlash(battle, *plan.actor, plan.skill);
}

// Applies one entry of the plan, so the index must be below the number of targets. No chance is
// drawn here; the amount is the one that `plan` has stored.
void land(Battle& battle, const Plan& plan, std::size_t target) {
    const auto& [unit, critical, amount] = plan.targets[target];
    const MActiveSkillModelData* skill = skillOf(*plan.actor, plan.skill);
    switch (skill ? skill->skill_type : ActiveSkillType::DAMAGE) {
    case ActiveSkillType::DAMAGE:
        // Under this rule a breath fells its target whatever amount was planned.
        if (battle.rules.breathFinishes && plan.motion == MotionType::BREATH) {
            unit->setHitPoint(0);
        } else {
            unit->setDamage(amount);
        }
        break;
    case ActiveSkillType::HEAL:
    case ActiveSkillType::REVIVE:
        // Added in 64 bits, because two large ints could overflow before the sum is limited.
        unit->setHitPoint(std::int64_t{unit->hitPoint()} + amount);
        break;
    case ActiveSkillType::INVICIBLE:
        break; // comes with the additional effect
    default:
        // `endTurn` shortens the caster's effects in this same turn, so one laid on itself gets a
        // turn more: 3 is stored as 4 and is 3 again when the turn is over. Where the rules spare
        // that turn, nothing is added.
        BattleActionUtil::executeStatusChangeMagic(*plan.actor, *unit, *skill,
                                                   unit == plan.actor && !battle.rules.ownTurnSpared ? 1 : 0);
    }
}

void afterEffects(Battle& battle, const Plan& plan) {
    const MActiveSkillModelData* skill = skillOf(*plan.actor, plan.skill);
    if (!skill) return;
    // Damage passes its effect to those it struck, and so does a skill for the whole party. With
    // other skills the effect goes to the caster, even if somebody else was healed.
    const bool isForCaster = skill->skill_type != ActiveSkillType::DAMAGE && skill->target != TargetType::PLAYER_ALL;
    for (const Plan::Target& target : plan.targets)
        AdditionalEffectUtil::executeAdditionalEffect(battle, *plan.actor, isForCaster ? *plan.actor : *target.unit,
                                                      *skill);
}

void endTurn(Battle& battle, UnitState& unit) {
    if (&unit.questUnitData == battle.quest->friendUnitData.get())
        unit.questUnitData.critical = BattleCommonConstant::DEFAULT_CRITICAL_RATIO;
    // The exchange stands first so that the flag is cleared under either rule; behind the `||` it
    // could be skipped and would spare a later turn. When the turn is spared, none of the unit's
    // durations shrink.
    if (!std::exchange(unit.ownEffectFlag, false) || !battle.rules.ownTurnSpared) unit.reduceEffectStateDuration();
    unit.coolTime = 0;
    battle.actor = nullptr;
    ++battle.turnCount;
}

// Half of what is missing, rounded down: with 401 of 1000 left, 599 are missing and 299 return. A
// unit that lacks a single point gets nothing.
int healBetweenWaves(UnitState& unit) {
    const int heal = (unit.maxHitPoint() - unit.hitPoint()) / 2;
    unit.setHeal(heal);
    return heal;
}

// Destroys the enemies, so pointers to them in old plans or commands must not be used afterwards.
void endWave(Battle& battle) {
    std::erase_if(battle.units, [](const auto& unit) { return !unit->isPlayerSide; });
    ++battle.wave;
}

// The enemies stay as they are, and the wave goes on instead of starting anew. Units at position 0
// have lost their place to the friend and stay out; the others get full hit points, a full gauge
// and rested skills.
void continueWave(Battle& battle) {
    for (UnitState* unit : BattleUnitUtil::getPlayerSideUnits(battle)) {
        if (unit->position == 0) continue;
        unit->setHitPoint(unit->maxHitPoint());
        unit->coolTime = 1;
        for (const int skill : {1, 2}) unit->activeSkillCoolTime(skill) = 0;
    }
    battle.turnCount = 0;
}
