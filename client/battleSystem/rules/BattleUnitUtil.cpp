/*
 * Picks units out of a battle, runs the gauges that decide whose turn comes, and chooses skill and
 * target for a unit that acts by itself. The lists come from getUnitsByFilter and hold borrowed
 * pointers into battle.units. The choices build on one another: advanceUnitsCoolTime yields the
 * actor, getAutoSelectActiveCommand its command, and getAutoSelectTarget needs the skill of that
 * command. Chance comes from battle.random, so an added or dropped draw shifts the later ones.
 */
#include "client/battleSystem/rules/BattleUnitUtil.h"

#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/SkillLevelRatio.h"
#include "client/battleSystem/rules/constants.h"
#include "client/utils/amounts.h"
#include "stage/base/numbers.h"

#include <algorithm>
#include <limits>

namespace {

using Units = BattleUnitUtil::Units;

constexpr double HEAL_BELOW = 0.5; // of the hit points

bool passes(int flag, bool value) {
    return flag == 0 || (flag > 0) == value;
}

// Searched from the back, so of several units with one position the last in the battle's list
// wins.
UnitState* lastAt(const Units& units, int position) {
    const auto found =
        std::find_if(units.rbegin(), units.rend(), [&](auto* unit) { return unit->position == position; });
    return found == units.rend() ? nullptr : *found;
}

// Rounds to hundredths, so 0.995 is full. Sums such as gauge + time * speed can end just below 1,
// and both callers rely on finding at least one full gauge.
bool isFull(double coolTime) {
    return std::floor(coolTime * 100 + 0.5) >= 100;
}

// Time until the first gauge reaches 1: gauges 0.5 and 0.2 with speeds 0.1 and 0.2 need 5 and 4,
// so 4. Speeds must be above 0. A gauge already past 1 would give a negative time and drain the
// others, hence the bound of 0.
double leastTime(const std::vector<double>& gauges, const std::vector<double>& speeds) {
    double least = std::numeric_limits<double>::max();
    for (std::size_t i = 0; i < gauges.size(); ++i) least = std::min(least, (1 - gauges[i]) / speeds[i]);
    return std::max(0.0, least);
}

int sideOf(const UnitState& unit) {
    return unit.isPlayerSide ? 1 : -1;
}

// A skill that would be wasted does not count as usable: revival needs somebody dead, healing an
// ally, perhaps the unit itself, at half or less.
bool isUsable(const Battle& battle, const UnitState& unit, int number) {
    const auto& skill = unit.activeSkill(number);
    if (!skill || unit.activeSkillCoolTime(number) > 0) return false;
    if (skill->skill_type == ActiveSkillType::REVIVE)
        return !BattleUnitUtil::getDeadUnits(battle, sideOf(unit)).empty();
    return skill->skill_type != ActiveSkillType::HEAL ||
           std::ranges::any_of(BattleUnitUtil::getDamagedSurviveUnits(battle, sideOf(unit)),
                               [](const UnitState* ally) { return ally->hitPointRatio() <= HEAL_BELOW; });
}

// One of those that have the smallest share of their hit points left.
UnitState& weakest(const Units& units, Random& random) {
    double least = std::numeric_limits<double>::max();
    for (const UnitState* unit : units) least = std::min(least, unit->hitPointRatio());
    Units those;
    // Exact comparison works because least is one of these same ratios. The list must not be
    // empty, or there is nothing to draw from.
    std::ranges::copy_if(units, std::back_inserter(those), [&](auto* unit) { return unit->hitPointRatio() == least; });
    return *random.oneOf(those);
}

// Needs a living foe. A marked foe comes before everything else, and the first strike is then not
// used up.
UnitState& attackTarget(Battle& battle, const UnitState& unit) {
    Units foes = BattleUnitUtil::getUnitsByFilter(battle, -sideOf(unit), 1);
    const auto marked = std::ranges::find_if(foes, &UnitState::targettingHistory);
    if (marked != foes.end()) return **marked;
    const BattleRules& rules = battle.rules;
    if (!battle.firstStrikeDone && rules.firstStriker > 0 &&
        rules.firstStriker == unit.questUnitData.masterUnitData.mst_unit_id) {
        // Spent even when no firstStruck is among the foes; the choice then goes on as usual.
        battle.firstStrikeDone = true;
        for (UnitState* foe : foes)
            if (foe->questUnitData.masterUnitData.mst_unit_id == rules.firstStruck) return *foe;
    }
    // With weakestPreferred off, the chance is not drawn at all.
    return rules.weakestPreferred && !battle.random.chance(50) ? weakest(foes, battle.random)
                                                               : *battle.random.oneOf(foes);
}

void replaceFirst(std::string& text, std::string_view name, double value) {
    const std::size_t at = text.find(name);
    if (at != std::string::npos) text.replace(at, name.size(), stage::numberText(value));
}

} // namespace

Units BattleUnitUtil::getUnitsByFilter(const Battle& battle, int side, int survive, int damaged) {
    Units found;
    for (const auto& unit : battle.units)
        if (passes(side, unit->isPlayerSide) && passes(survive, unit->isAlive()) &&
            passes(damaged, unit->hitPoint() < unit->questUnitData.userUnitData.hp))
            found.push_back(unit.get());
    return found;
}

Units BattleUnitUtil::getDeadUnits(const Battle& battle, int side) {
    Units dead = getUnitsByFilter(battle, side, -1);
    std::erase_if(dead, [](const UnitState* unit) { return unit->position == 0; });
    return dead;
}

UnitState* BattleUnitUtil::getPlayerSideUnitFromPosition(const Battle& battle, int position, bool survive) {
    return lastAt(getUnitsByFilter(battle, 1, survive ? 1 : 0), position);
}

UnitState* BattleUnitUtil::getEnemySideUnitFromPosition(const Battle& battle, int position, bool survive) {
    return lastAt(getUnitsByFilter(battle, -1, survive ? 1 : 0), position);
}

// Compares the address of the record, not its contents, so another unit of the same master is not
// taken for the friend.
UnitState* BattleUnitUtil::getFriendUnit(const Battle& battle) {
    const Units units = getPlayerSideSurviveUnits(battle);
    const auto found = std::ranges::find_if(
        units, [&](const UnitState* unit) { return &unit->questUnitData == battle.quest->friendUnitData.get(); });
    return found == units.end() ? nullptr : *found;
}

stage::Point BattleUnitUtil::getPointFromPosition(int position, double centerX, bool isPlayerSide) {
    constexpr stage::Point PLACES[] = {UnitPosition::UNIT_POSITION_1, UnitPosition::UNIT_POSITION_2,
                                       UnitPosition::UNIT_POSITION_3, UnitPosition::UNIT_POSITION_4};
    // Positions outside 1 to 4 take the nearest place. The sides mirror each other: a place with x
    // 100 around centre 400 gives 300 for the player and 500 for the enemy.
    const stage::Point place = PLACES[std::clamp(position, 1, 4) - 1];
    return {isPlayerSide ? centerX - place.x : centerX + place.x, place.y};
}

// Needs a living unit. The gauge of the one returned is not emptied here, so that must happen
// before the next call. Others that filled at the same time keep theirs and come next with hardly
// any time passing.
UnitState& BattleUnitUtil::advanceUnitsCoolTime(Battle& battle) {
    const Units units = getSurviveUnits(battle);
    std::vector<double> gauges, speeds;
    for (const UnitState* unit : units) {
        gauges.push_back(unit->coolTime);
        speeds.push_back(unit->speed());
    }
    const double time = leastTime(gauges, speeds);
    Units full;
    for (std::size_t i = 0; i < units.size(); ++i) {
        units[i]->coolTime += time * speeds[i];
        if (isFull(units[i]->coolTime)) full.push_back(units[i]);
    }
    return *battle.random.oneOf(full);
}

// Plays the turns ahead on copies of the gauges, so the battle stays untouched. With A acting at
// speed 0.1 and B at gauge 0.5 and speed 0.2, the order is A, B, B, A.
Units BattleUnitUtil::getUnitActionOrderList(const Battle& battle, int turnCount) {
    const Units units = getSurviveUnits(battle);
    std::vector<double> gauges, speeds;
    for (const UnitState* unit : units) {
        gauges.push_back(unit->coolTime);
        speeds.push_back(unit->speed());
    }
    Units order;
    const auto now = std::ranges::find(units, battle.actor);
    // An actor that is no longer alive gives units.size(), and the loop then begins with the next
    // full gauge.
    auto next = static_cast<std::size_t>(now - units.begin());
    while (!units.empty() && static_cast<int>(order.size()) < turnCount) {
        if (next == units.size()) {
            const double time = leastTime(gauges, speeds);
            for (std::size_t i = 0; i < units.size(); ++i) gauges[i] += time * speeds[i];
            next = static_cast<std::size_t>(std::ranges::find_if(gauges, isFull) - gauges.begin());
        }
        order.push_back(units[next]);
        gauges[next] = 0;
        next = units.size();
    }
    return order;
}

int BattleUnitUtil::getAutoSelectActiveCommand(Battle& battle, const UnitState& unit) {
    const BattleRules& rules = battle.rules;
    if (!rules.automaticSkills) return 0;
    if (rules.skillsHeldBack && unit.hasAbnormalStatus(AbnormalStatusType::SILENCE)) return 0;
    const bool first = isUsable(battle, unit, 1), second = isUsable(battle, unit, 2);
    if (!first && !second) return 0;
    // Drawn only once a usable skill is known, so an enemy without one costs no random number.
    if (rules.skillsHeldBack && !unit.isPlayerSide && !battle.random.chance(battle.enemySkillRate)) return 0;
    if (!first || !second) return first ? 1 : 2;
    const int firstPriority = ActiveSkillType::getAutoSelectPriority(unit.activeSkill(1)->skill_type),
              secondPriority = ActiveSkillType::getAutoSelectPriority(unit.activeSkill(2)->skill_type);
    if (firstPriority != secondPriority) return firstPriority > secondPriority ? 1 : 2;
    return battle.random.chance(50) ? 1 : 2;
}

// Kinds other than damage, healing and revival land on the unit itself, as do healing and revival
// when nobody qualifies.
UnitState& BattleUnitUtil::getAutoSelectTarget(Battle& battle, UnitState& unit, const MActiveSkillModelData* skill) {
    const int type = skill ? skill->skill_type : ActiveSkillType::DAMAGE;
    if (type == ActiveSkillType::DAMAGE) return attackTarget(battle, unit);
    Units allies;
    if (type == ActiveSkillType::REVIVE) allies = getDeadUnits(battle, sideOf(unit));
    if (type == ActiveSkillType::HEAL) allies = getDamagedSurviveUnits(battle, sideOf(unit));
    if (allies.empty()) return unit;
    return type == ActiveSkillType::REVIVE ? *battle.random.oneOf(allies) : weakest(allies, battle.random);
}

void BattleUnitUtil::setTargettingHistory(Battle& battle, const UnitState& target) {
    for (UnitState* enemy : getEnemySideSurviveUnits(battle)) enemy->setTargettingHistory(enemy == &target);
}

// Starts from the record and not from unit.activeSkills, so repeated calls do not raise the power
// twice.
void BattleUnitUtil::setSkillLevelEffect(UnitState& unit) {
    const QuestUnitData& record = unit.questUnitData;
    const auto levelled = [](const std::shared_ptr<MActiveSkillModelData>& skill, int level) {
        return setSkillLevelEffectToActiveSkill(level, skill ? std::optional(*skill) : std::nullopt);
    };
    unit.activeSkills = {levelled(record.activeSkillData1, record.userUnitData.active_skill_1_level),
                         levelled(record.activeSkillData2, record.userUnitData.active_skill_2_level)};
}

std::optional<MActiveSkillModelData>
BattleUnitUtil::setSkillLevelEffectToActiveSkill(int skillLevel, std::optional<MActiveSkillModelData> skill) {
    if (!skill || skillLevel <= 1) return skill;
    if (skill->skill_type == ActiveSkillType::INVICIBLE)
        skill->additional_effect_duration =
            boundedSum(skill->additional_effect_duration, SkillLevelRatio::getTurnUpSkillLevelRatio(skillLevel));
    else
        skill->skill_power *= SkillLevelRatio::getSkillLevelRatio(skillLevel);
    skill->skill_power = stage::toInt32(skill->skill_power);
    return skill;
}

// Works on a copy of the description. Each placeholder is replaced once, and one that the text
// lacks is passed over.
std::string BattleUnitUtil::replaceDescription(const std::optional<MActiveSkillModelData>& skill) {
    if (!skill) return {};
    std::string text = skill->description;
    replaceFirst(text, "{skill_power}", skill->skill_power);
    replaceFirst(text, "{additional_effect_power}", skill->additional_effect_power);
    replaceFirst(text, "{additional_effect_duration}", skill->additional_effect_duration);
    return text;
}
