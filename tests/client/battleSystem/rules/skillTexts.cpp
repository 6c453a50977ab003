// Whatever the text of a skill promises is measured on the rules: every number in it, whom it reaches and how often. A
// new row needs no line here, only a new kind of skill does.
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/database/data/units.h"
#include "tests/client/battleSystem/rules/Fight.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>

using testing::HasSubstr;

namespace {

using Numbers = std::vector<double>;

constexpr int STRENGTH = 10000; // so that percents are exact

// Sorted on both sides of a comparison, the numbers need not be measured in the order the text
// names them.
Numbers sorted(Numbers numbers) {
    std::ranges::sort(numbers);
    return numbers;
}

// Finds plain and decimal numbers, so 1.5 is one number and not two. Signs are not read: a text
// that lowers by 30 percent gives 30, just as percentBetween does.
Numbers numbersIn(const std::string& text) {
    static const std::regex number("[0-9]+(\\.[0-9]+)?");
    Numbers numbers;
    for (std::sregex_iterator it(text.begin(), text.end(), number), end; it != end; ++it)
        numbers.push_back(std::stod(it->str()));
    return sorted(numbers);
}

// The key is a pointer to the id field, so one function serves all tables. An unknown id gives a
// text that no description contains, and the check that uses it fails with a readable message.
template <class Row> std::string nameOf(int Row::*key, int id) {
    for (const Row& row : sample::masterRows<Row>())
        if (row.*key == id) return row.name;
    return "a name for " + std::to_string(id);
}
std::string attributeName(int id) {
    return nameOf(&MUnitAttributeModelData::mst_unit_attribute_id, id);
}

// Of no attribute, unless it must have one.
std::shared_ptr<QuestUnitData> fighter(int attribute = Attribute::NONE) {
    // Without defense or attribute a plain blow does exactly the attack of 10000, and one percent
    // of it is 100 points, far more than the cut of fractions can hide.
    return unit(attribute, 100 * STRENGTH, STRENGTH, 0, STRENGTH);
}

// Only calculates; nobody loses hit points, so it can be asked as often as needed on the same
// fight. Without a skill it is an ordinary blow.
int blow(Fight& fight, const UnitState& attacker, const UnitState& target,
         const MActiveSkillModelData* skill = nullptr) {
    fight.random.next = {0}; // no spread
    return DamageCalculationUtil::calculateDamage(*fight.battle, attacker, target, false, skill);
}

// Tells the size of a change but not its direction: 10000 to 7000 and 10000 to 13000 both give 30.
// The first value must not be 0, which is why defense is set before it is measured.
double percentBetween(double before, double after) {
    return std::round(100 * std::abs(after / before - 1));
}

// Of its own turns, while the effect lasts.
int turnsOf(Fight& fight, UnitState& unit, const std::function<bool()>& lasts) {
    int turns = 0;
    // Asks before each turn, so an effect that is already gone counts 0. One that never ends stops
    // at 99 and fails the comparison instead of hanging the test.
    for (; lasts() && turns < 99; ++turns) endTurn(*fight.battle, unit);
    return turns;
}

// Zero damage is proof of invincibility, since defense and guards leave at least the minimum.
int turnsUnharmed(Fight& fight, UnitState& unit, const UnitState& foe) {
    return turnsOf(fight, unit, [&] { return blow(fight, foe, unit) == 0; });
}

// What raises and lowers change, in the order of their codes.
double statusOf(const UnitState& unit, int which) {
    // The callers subtract the first code of a group from a type to get the index, so this order
    // must match the codes. The 1 is taken off the speed because percents apply only to what lies
    // above it. An index outside the four throws.
    return std::array{unit.attack(), unit.defense(), unit.speed() - 1, unit.critical()}.at(
        static_cast<std::size_t>(which));
}

// --- Leader skills ---

bool keepsOff(int leaderSkillType, Fight& fight) {
    const std::map<int, int> ailments{{LeaderSkillType::NO_STUN, AdditionalEffectType::STUN},
                                      {LeaderSkillType::NO_PETRIFACTION, AdditionalEffectType::PETRIFIED},
                                      {LeaderSkillType::NO_SILENCE, AdditionalEffectType::SILENCE},
                                      {LeaderSkillType::NO_POISON, AdditionalEffectType::POISON}};
    const auto effect = skill({.additional_effect_type = ailments.at(leaderSkillType),
                               .additional_effect_rate = 100,
                               .additional_effect_duration = 3});
    // At a rate of 100 nothing but the leader skill can keep the ailment off. The enemy casts it,
    // so the player's own side is what gets protected.
    AdditionalEffectUtil::executeAdditionalEffect(*fight.battle, fight.enemy(), fight.player(), *effect);
    return !fight.player().abnormalStatusData;
}

// Measures the row by comparing two fights that differ in nothing but this leader skill. Returns
// the numbers its text should contain, in no particular order, and none for a skill that only
// protects.
Numbers measured(const MLeaderSkillModelData& row) {
    const int type = row.skill_type;
    const bool isGuard = type >= LeaderSkillType::FIRE_GUARD && type <= LeaderSkillType::DARK_GUARD;
    // The guards are numbered in the order of the attributes, so the distance from the fire guard
    // leads to the attribute the enemy must have for the guard to work.
    const int against = isGuard ? type - LeaderSkillType::FIRE_GUARD + Attribute::FIRE : Attribute::NONE;
    const auto led = fighter(), plain = fighter();
    led->leaderSkillData = std::make_shared<MLeaderSkillModelData>(row);
    Fight with({led}, {fighter(against)}), without({plain}, {fighter(against)});
    UnitState &unit = with.player(), &before = without.player();
    const auto attack = skill({.skill_type = ActiveSkillType::DAMAGE, .skill_power = 100});
    if (isGuard) {
        EXPECT_THAT(row.description, HasSubstr(attributeName(against)));
    }

    switch (type) {
    case LeaderSkillType::ATTACK_UP:
        return {percentBetween(before.attack(), unit.attack())};
    case LeaderSkillType::DEFENSE_UP:
        // Fighters come without defense, and a percentage of zero could not be seen.
        unit.questUnitData.defense = before.questUnitData.defense = STRENGTH;
        return {percentBetween(before.defense(), unit.defense())};
    case LeaderSkillType::SPEED_UP:
        return {percentBetween(before.speed() - 1, unit.speed() - 1)};
    case LeaderSkillType::CRITICAL_UP:
        // Critical is raised by points, so the difference counts and not the ratio.
        return {unit.critical() - before.critical()};
    case LeaderSkillType::HEAL_UP:
        // Healing 20 percent leaves room below the maximum; near it the cap would hide the
        // leader's raise.
        return {percentBetween(BattleActionUtil::getHealPoint(before, {.skill_power = 20}),
                               BattleActionUtil::getHealPoint(unit, {.skill_power = 20}))};
    case LeaderSkillType::SKILL_UP:
        // This leader must leave ordinary blows alone, so that is checked before the skill itself
        // is measured.
        EXPECT_EQ(blow(without, before, without.enemy()), blow(with, unit, with.enemy())) << "without a skill";
        return {percentBetween(blow(without, before, without.enemy(), attack.get()),
                               blow(with, unit, with.enemy(), attack.get()))};
    case LeaderSkillType::INVINCIBLE:
        return {static_cast<double>(turnsUnharmed(with, unit, with.enemy()))};
    case LeaderSkillType::NO_STUN:
    case LeaderSkillType::NO_PETRIFACTION:
    case LeaderSkillType::NO_SILENCE:
    case LeaderSkillType::NO_POISON:
        // The text names an ailment but no number, so there is nothing to return.
        EXPECT_TRUE(keepsOff(type, with));
        return {};
    case LeaderSkillType::GOLD_UP:
    case LeaderSkillType::ITEMDROP_UP:
        return {row.skill_power}; // the server's business, and measured there
    default:
        // The guards share one measurement, the enemy striking each of the two players. Any other
        // type that ends up here fails, so a new kind cannot slip through unmeasured.
        EXPECT_TRUE(isGuard || type == LeaderSkillType::GUARD) << "nobody measures this kind";
        return {percentBetween(blow(without, without.enemy(), before), blow(with, with.enemy(), unit))};
    }
}

// --- Active skills ---

const char* howOften(double percent) {
    // The limits belong to the lower word: 50 is still the first and 70 still the second.
    return percent <= 50 ? "ときどき" : percent <= 70 ? "高い確率で" : "たいてい";
}

// The ailments have no numbers, but names.
Numbers measuredEffect(Fight& fight, const MActiveSkillModelData& row, const std::string& text) {
    const std::map<int, const char*> ailments{{AdditionalEffectType::POISON, "毒"},
                                              {AdditionalEffectType::SILENCE, "沈黙"},
                                              {AdditionalEffectType::STUN, "気絶"},
                                              {AdditionalEffectType::PETRIFIED, "石"}};
    if (row.additional_effect_type == AdditionalEffectType::NONE) return {};
    EXPECT_THAT(text, HasSubstr(howOften(row.additional_effect_rate)));
    UnitState& enemy = fight.enemy();
    // Gives the enemy a defense to lose. The caller has to set it back to 0 before it measures
    // damage.
    enemy.questUnitData.defense = STRENGTH;
    // Codes from the lowering of attack upwards are changes of a status, in the order of statusOf.
    // Those below are ailments and make this negative.
    const int which = row.additional_effect_type - AdditionalEffectType::ATTACK_DOWN;
    const double before = which >= 0 ? statusOf(enemy, which) : 0;
    // The lowest draw, so that the effect also lands at a small rate.
    fight.random.next = {0};
    AdditionalEffectUtil::executeAdditionalEffect(*fight.battle, fight.player(), enemy, row);
    if (which < 0) {
        EXPECT_TRUE(enemy.abnormalStatusData);
        EXPECT_THAT(text, HasSubstr(ailments.at(row.additional_effect_type)));
        return {};
    }
    // Taken before the turns are counted, because the counting lets the effect run out.
    const double percent = percentBetween(before, statusOf(enemy, which));
    return {percent, static_cast<double>(turnsOf(fight, enemy, [&] { return statusOf(enemy, which) < before; }))};
}

Numbers measured(const MActiveSkillModelData& row, int level) {
    const bool isForSome = row.target_attribute != Attribute::ALL;
    // A skill for one attribute would pass over a caster of another, and there would be nothing to
    // measure.
    const auto caster = fighter(isForSome ? row.target_attribute : Attribute::NONE);
    caster->activeSkillData1 = std::make_shared<MActiveSkillModelData>(row);
    // The fight raises the skill by this level when it is made. So the row must come in at its
    // base power, or the level would count twice.
    caster->userUnitData.active_skill_1_level = level;
    caster->defense = STRENGTH;
    Fight fight({caster}, {fighter()});
    UnitState& unit = fight.player();
    const MActiveSkillModelData used = *unit.activeSkill(1);
    const std::string text = BattleUnitUtil::replaceDescription(used);
    if (isForSome) {
        EXPECT_THAT(text, HasSubstr(attributeName(row.target_attribute)));
    }

    const int type = row.skill_type;
    if (type == ActiveSkillType::DAMAGE) {
        // The effect comes first, as it needs the enemy's defense; then that is removed, so that
        // the damage in relation to the attack is the power of the skill itself.
        Numbers numbers = measuredEffect(fight, used, text);
        fight.enemy().questUnitData.defense = 0;
        numbers.push_back(std::round(100.0 * blow(fight, unit, fight.enemy(), &used) / unit.attack()));
        return numbers;
    }
    if (type == ActiveSkillType::HEAL || type == ActiveSkillType::REVIVE)
        return {std::round(100.0 * BattleActionUtil::getHealPoint(unit, used) / unit.maxHitPoint())};

    const int which = type - ActiveSkillType::ATTACK_UP;
    const bool isRaise = type != ActiveSkillType::INVICIBLE;
    const double before = isRaise ? statusOf(unit, which) : 0;
    fight.random.next = {0};
    // The caster is the target whatever the row says. Whom the text promises to reach is compared
    // with the row's target in the test below.
    battles::act(*fight.battle, unit, {1, &unit});
    const double after = isRaise ? statusOf(unit, which) : 0;
    endTurn(*fight.battle, unit); // the one that gave it does not count
    if (!isRaise) return {static_cast<double>(turnsUnharmed(fight, unit, fight.enemy()))};
    // The change is computed from values stored earlier, so counting the turns, which ends the
    // effect, cannot spoil it.
    return {type == ActiveSkillType::CRITICAL_UP ? after - before : percentBetween(before, after),
            static_cast<double>(turnsOf(fight, unit, [&] { return statusOf(unit, which) > before; }))};
}

} // namespace

TEST(SkillTexts, OfLeadersAreTrue) {
    for (const auto& row : sample::masterRows<MLeaderSkillModelData>())
        EXPECT_EQ(numbersIn(row.description), sorted(measured(row))) << row.name;
}

TEST(SkillTexts, OfForceSkillsAreTrueAtEveryLevel) {
    const std::map<int, const char*> targets{{TargetType::ME, "自分"},
                                             {TargetType::PLAYER, "味方一人"},
                                             {TargetType::PLAYER_ALL, "味方全員"},
                                             {TargetType::ENEMY, "敵一体"},
                                             {TargetType::ENEMY_ALL, "敵全体"}};
    for (const auto& row : sample::masterRows<MActiveSkillModelData>()) {
        SCOPED_TRACE(row.name);
        EXPECT_THAT(row.description, HasSubstr(targets.at(row.target)));
        // Level 5 is among them because effects may gain a turn there.
        for (const int level : {1, 5, 10}) {
            const auto levelled = BattleUnitUtil::setSkillLevelEffectToActiveSkill(level, row);
            // Two ways to the same skill meet here: the text comes from raising the row directly,
            // the measurement from a fight that raises it on its own.
            EXPECT_EQ(numbersIn(BattleUnitUtil::replaceDescription(levelled)), sorted(measured(row, level))) << level;
        }
    }
}

TEST(SkillTexts, OfSpecialAbilitiesAreTrue) {
    for (const auto& row : sample::masterRows<MPassiveSkillModelData>()) {
        SCOPED_TRACE(row.name);
        const auto expert = fighter();
        expert->passiveSkillData = std::make_shared<MPassiveSkillModelData>(row);
        Fight fight({expert}, {fighter()});
        // Struck before the enemy is of the type the ability is meant for, so this is the blow
        // without it.
        const double plain = blow(fight, fight.player(), fight.enemy());
        // Stops here if the row brought no killer, since the next line reads it.
        ASSERT_TRUE(fight.player().killer);
        const int kind = fight.enemy().questUnitData.masterUnitData.def_unit_type = fight.player().killer->unitType;
        EXPECT_THAT(row.description, HasSubstr(nameOf(&MUnitTypeModelData::mst_unit_type_id, kind)));
        // The text gives a factor and not a percentage: 15000 / 10000 is 1.5. It must be the only
        // number there.
        EXPECT_EQ(numbersIn(row.description), Numbers{blow(fight, fight.player(), fight.enemy()) / plain});
    }
}
