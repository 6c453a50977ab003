// The rules of the fight, one by one, on units made for the purpose.
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/battleSystem/rules/DropItemType.h"
#include "tests/client/battleSystem/rules/Fight.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using Effect = AdditionalEffectData;

// Each case starts from the same pair, an attack of 407 against a defense of 310, with attributes
// that leave each other alone. Half the defense is taken off, so the plain blow is 407 - 155 =
// 252. The factors multiply what is left and the fraction is cut at the very end: critical on
// plant with a draw of 0.5 is 252 * 1.05 * 1.5 * 1.3 = 515.97, hence 515.
TEST(Rules, DamageFollowsTheTable) {
    struct Case {
        const char* what;
        int damage;
        // Changes the fresh units before the blow. The default leaves both as they are, so a case
        // tells only how it differs from the plain one.
        std::function<void(UnitState& attacker, UnitState& target)> given = [](auto&, auto&) {};
        bool critical = false;
        // In percent of the attack, taken before the defense comes off: 407 * 1.5 - 155 = 455.5.
        // Zero means a blow without a skill.
        double skillPower = 0;
        int skillAttribute = 0;
        // Handed out in the order they are drawn. The first spreads the ordinary damage, 0.5
        // adding 5 percent, and the second does the same for the minimum damage.
        std::vector<double> draws = {0};
    };
    const auto leader = [](int type, int power) { return Effect{type, 0, power, Attribute::ALL}; };
    const auto attribute = [](int value) {
        return [value](auto&, auto& target) { target.questUnitData.masterUnitData.def_attribute = value; };
    };
    const Effect invincible{AbnormalStatusType::INVINCIBLE, 3};
    const Case cases[] = {
        {"plain", 252},
        {"half of the first spread", 264, {[](auto&, auto&) {}}, false, 0, 0, {0.5, 0}},
        {"critical", 378, {[](auto&, auto&) {}}, true},
        {"on plant", 327, attribute(Attribute::PLANT)},
        {"on water", 176, attribute(Attribute::WATER)},
        {"critical on plant", 515, attribute(Attribute::PLANT), true, 0, 0, {0.5, 0}},
        {"fire skill on plant", 592, attribute(Attribute::PLANT), false, 150, Attribute::FIRE},
        {"neutral skill on plant", 455, attribute(Attribute::PLANT), false, 150, Attribute::NONE},
        {"killer", 378,
         [](auto& attacker, auto&) {
             // Works because the enemy is made to be of type 7 below: 252 * 1.5 = 378.
             attacker.killer = {7, 1.5};
         }},
        {"raised by leader and ally", 374,
         [&](auto& attacker, auto&) {
             // The percents of leader and ally are added before they are applied: 407 * 1.3 - 155
             // = 374.1. One after the other they would give 382.
             attacker.leaderSkillData = {leader(LeaderSkillType::ATTACK_UP, 10)};
             attacker.statusChangeData = {{StatusChangeType::ATTACK_UP, 3, 20}};
         }},
        {"weakened", 129,
         [](auto& attacker, auto&) {
             // Lowers the attack and not the finished damage: 407 * 0.7 - 155 = 129.9, where 30
             // percent off the damage would leave 176.
             attacker.statusChangeData = {{StatusChangeType::ATTACK_DOWN, 3, 30}};
         }},
        {"weakened, yet invincible", 252,
         [&](auto& attacker, auto&) {
             attacker.statusChangeData = {{StatusChangeType::ATTACK_DOWN, 3, 30}};
             // Invincibility on the attacker's side cancels the lowering, so the plain 252 is
             // back.
             attacker.abnormalStatusData = invincible;
         }},
        {"defense down", 329,
         [](auto&, auto& target) {
             // Half of 310 is 155, of which half again comes off the attack: 407 - 77.5 = 329.5.
             // Raised by 50 percent, as in the next case, the defense is 465 and leaves 174.5.
             target.statusChangeData = {{StatusChangeType::DEFENSE_DOWN, 3, 50}};
         }},
        {"defense up", 174,
         [](auto&, auto& target) {
             target.statusChangeData = {{StatusChangeType::DEFENSE_UP, 3, 50}};
         }},
        {"guarded against fire", 176,
         [&](auto&, auto& target) { target.leaderSkillData = {leader(LeaderSkillType::FIRE_GUARD, 30)}; }},
        {"guarded against water", 252,
         [&](auto&, auto& target) { target.leaderSkillData = {leader(LeaderSkillType::FIRE_GUARD + 2, 30)}; }},
        {"skill with a leader for it", 569,
         [&](auto& attacker, auto&) { attacker.leaderSkillData = {leader(LeaderSkillType::SKILL_UP, 25)}; }, false, 150,
         Attribute::FIRE},
        {"hard shell", 40, [](auto&, auto& target) { target.questUnitData.defense = 900; }},
        {"hard shell, critical", 40, [](auto&, auto& target) { target.questUnitData.defense = 900; }, true},
        {"hard shell, half of the second spread",
         42,
         [](auto&, auto& target) { target.questUnitData.defense = 900; },
         false,
         0,
         0,
         {0, 0.5}},
        {"guarded against all", 40,
         [&](auto&, auto& target) { target.leaderSkillData = {leader(LeaderSkillType::GUARD, 100)}; }},
        {"invincible", 0, [&](auto&, auto& target) { target.abnormalStatusData = invincible; }},
    };
    // A defense of 900 would take off 450, more than the attack, so the minimum applies: a tenth
    // of 407, cut to 40. A critical does not raise it and a guard of 100 percent does not go below
    // it; only invincibility brings the damage to 0. The leader for skills multiplies after the
    // defense: 455.5 * 1.25 = 569.4.
    for (const Case& it : cases) {
        SCOPED_TRACE(it.what);
        // A new fight for each case, so that no status is left over from the one before.
        Fight fight({unit(Attribute::FIRE, 1000, 407, 300, 400)}, {unit(Attribute::LIGHT, 1000, 300, 310, 300)});
        fight.enemy().questUnitData.masterUnitData.def_unit_type = 7;
        it.given(fight.player(), fight.enemy());
        // Set after the units are ready, right before the blow that is to use these draws.
        fight.random.next = it.draws;
        const auto row = skill({.attribute = it.skillAttribute, .skill_type = 1, .skill_power = it.skillPower});
        // The row exists for a plain blow too, but then null is passed, since it is the missing
        // skill that makes the blow an ordinary one.
        EXPECT_EQ(DamageCalculationUtil::calculateDamage(*fight.battle, fight.player(), fight.enemy(), it.critical,
                                                         it.skillPower > 0 ? row.get() : nullptr),
                  it.damage);
    }
}

TEST(Rules, SpeedDecidesWhoActs) {
    // The enemy has no hit points and takes no part. That leaves three to share out the gauges,
    // which is why they start in thirds.
    Fight fight({unit(0, 100, 1, 1, 100), unit(0, 100, 1, 1, 479), unit(0, 100, 1, 1, 330)}, {unit(0, 0, 1, 1, 1)});
    UnitState &r = fight.at(0), &p = fight.at(1), &q = fight.at(2);
    // A speed value of 479 gives 1 + 479 / 1500.
    EXPECT_NEAR(p.speed(), 1.3193, 5e-5);
    // The fastest starts with a full gauge and the others follow in steps by speed, not by their
    // place in the party: P is the second of the list.
    EXPECT_THAT((std::array{p.coolTime, q.coolTime, r.coolTime}),
                ElementsAre(1, testing::DoubleEq(2 / 3.0), testing::DoubleEq(1 / 3.0)));
    std::string turns;
    const auto name = [&](const UnitState& unit) { return &unit == &p ? 'P' : &unit == &q ? 'Q' : 'R'; };
    std::string shown;
    for (int i = 0; i < 12; ++i) {
        UnitState& actor = nextActor(*fight.battle);
        // Asked when the eighth actor is chosen but has not ended its turn, so the forecast begins
        // with the one acting now. Its five names must be turns eight to twelve of the real run,
        // and asking must not disturb the gauges.
        if (i == 7)
            for (const UnitState* next : BattleUnitUtil::getUnitActionOrderList(*fight.battle)) shown += name(*next);
        turns += name(actor);
        endTurn(*fight.battle, actor);
    }
    EXPECT_EQ(turns, "PQRPQPRQPRQP");
    EXPECT_EQ(shown, "QPRQP");

    // Two decimals decide whether a gauge is full, and then the draw.
    for (const auto& [gauge, drawn] : {std::pair{0.996, &q}, {0.994, &p}}) {
        // 0.996 rounds to 1.00, so Q is as full as P and the draw of 0.9 picks Q. 0.994 rounds to
        // 0.99, P alone is full and the draw makes no difference.
        p.coolTime = 1;
        q.coolTime = gauge;
        r.coolTime = 0;
        fight.random.next = {0.9};
        EXPECT_EQ(&nextActor(*fight.battle), drawn);
    }

    // Percents apply only to the part of the speed above 1: 1 + 0.3193 * 1.2 = 1.3832. With the 30
    // percent lowering that follows, 20 - 30 = -10 is left, and 1 + 0.3193 * 0.9 = 1.2874.
    p.leaderSkillData = {{LeaderSkillType::SPEED_UP, 0, 20, Attribute::ALL}};
    EXPECT_NEAR(p.speed(), 1.3832, 5e-5);
    p.statusChangeData = {{StatusChangeType::SPEED_DOWN, 3, 30}};
    EXPECT_NEAR(p.speed(), 1.2874, 5e-5);
    // Takes away the lowering but keeps the leader's raise.
    p.abnormalStatusData = {AbnormalStatusType::INVINCIBLE, 1};
    EXPECT_NEAR(p.speed(), 1.3832, 5e-5);
    // 250 percent off would make the part above 1 negative; it stops at zero.
    q.statusChangeData = {{StatusChangeType::SPEED_DOWN, 3, 250}};
    EXPECT_EQ(q.speed(), 1) << "nobody goes backwards";
}

TEST(Rules, SkillLevelsRaiseACopy) {
    // Level 1 adds nothing. Level 10 adds 30 percent, 200 to 260, and level 99 adds no more than
    // that, 100 to 130.
    for (const auto& [type, power, level, raised] :
         {std::tuple{1, 150, 2, 154}, {2, 200, 10, 260}, {4, 100, 6, 114}, {5, 100, 99, 130}, {6, 33, 1, 33}})
        EXPECT_EQ(BattleUnitUtil::setSkillLevelEffectToActiveSkill(
                      level, MActiveSkillModelData{.skill_type = type, .skill_power = static_cast<double>(power)})
                      ->skill_power,
                  raised);
    // For this type the level lengthens the effect instead: one more turn at level 5, none yet at
    // level 4.
    for (const auto& [level, turns] : {std::pair{4, 2}, {5, 3}})
        EXPECT_EQ(BattleUnitUtil::setSkillLevelEffectToActiveSkill(
                      level, MActiveSkillModelData{.skill_type = 8, .additional_effect_duration = 2})
                      ->additional_effect_duration,
                  turns);
    // No skill in, no skill out, so callers have to test the result before they use it.
    EXPECT_FALSE(BattleUnitUtil::setSkillLevelEffectToActiveSkill(5, {}));

    const auto record = unit(0, 100, 1, 1, 1);
    record->activeSkillData1 = skill({.skill_type = 1, .skill_power = 150});
    record->userUnitData.active_skill_1_level = 10;
    Fight fight({record}, {});
    startWave(*fight.battle);
    // Making the fight and starting the wave must not both raise the power: 150 * 1.3 is 195, and
    // a second raise would make it 253.
    EXPECT_EQ(fight.player().activeSkill(1)->skill_power, 195) << "once, however often it is made";
    // The record keeps its base power. If the raise were written back to it, the next fight made
    // from it would start too high.
    EXPECT_EQ(record->activeSkillData1->skill_power, 150);

    // The power is filled in only where a percent sign follows the placeholder. The duration needs
    // no such sign.
    EXPECT_EQ(BattleUnitUtil::replaceDescription(
                  MActiveSkillModelData{.description = "{skill_power}% {skill_power} {additional_effect_duration}",
                                        .skill_power = 154,
                                        .additional_effect_duration = 3}),
              "154% {skill_power} 3");
}

TEST(Rules, HealingAndPoisonAreCutToWholePoints) {
    // Percents of the maximum: half of 333 is 166.5 and cut to 166. The row with 29 is there
    // because 0.29 * 100 comes out just below 29 in floating point and must not be cut to 28.
    // Healing never exceeds the maximum, and the leader's 20 percent multiplies the amount, 300 to
    // 360.
    for (const auto& [most, power, leader, heal] : {std::tuple{1000, 30, 0, 300},
                                                    {333, 50, 0, 166},
                                                    {100, 29, 0, 29},
                                                    {1000, 150, 0, 1000},
                                                    {1000, 30, 20, 360}}) {
        Fight fight({unit(0, most, 1, 1, 1)}, {});
        fight.player().leaderSkillData = {{LeaderSkillType::HEAL_UP, 0, leader, Attribute::ALL}};
        EXPECT_EQ(BattleActionUtil::getHealPoint(fight.player(), {.skill_power = static_cast<double>(power)}), heal);
    }
    // Poison takes its percent of what is left, not of the maximum: 5.7 of 57 is cut to 5. At 1
    // point the cut leaves no damage, so a poison of 10 percent cannot kill.
    for (const auto& [left, damage] : {std::pair{57, 5}, {1, 0}}) {
        Fight fight({unit(0, 100, 1, 1, 1)}, {});
        fight.player().setHitPoint(left);
        fight.player().abnormalStatusData = {AbnormalStatusType::POISON, 2, 10};
        EXPECT_EQ(statusStep(*fight.battle, fight.player()), damage);
        EXPECT_EQ(fight.player().hitPoint(), left - damage);
    }
    // Half of what is missing comes back: of 200 with 99 left, 101 are missing, and 50 are added.
    // The fallen stay at 0.
    for (const auto& [left, most, after] : {std::tuple{99, 200, 149}, {100, 201, 150}, {0, 200, 0}}) {
        Fight fight({unit(0, most, 1, 1, 1)}, {});
        fight.player().setHitPoint(left);
        healBetweenWaves(fight.player());
        EXPECT_EQ(fight.player().hitPoint(), after);
    }
    // At 100 percent poison does kill, and it strikes before the action, so whether a unit can act
    // has to be asked after its status step.
    Fight fight({unit(0, 100, 1, 1, 1)}, {});
    fight.player().abnormalStatusData = {AbnormalStatusType::POISON, 2, 100};
    statusStep(*fight.battle, fight.player());
    EXPECT_FALSE(AdditionalEffectUtil::judgeCanAction(fight.player())) << "its own poison has felled it";
}

TEST(Rules, OfTwoEffectsTheStrongerStays) {
    Fight fight({unit(0, 100, 1, 1, 1)}, {unit(0, 100, 1, 1, 1)});
    UnitState &caster = fight.player(), &target = fight.enemy();
    // The raise already present has 20 percent and one turn left. An equal one renews it to 3
    // turns, a stronger one replaces it even for few turns, and a weaker one is dropped though it
    // would last 9.
    for (const auto& [power, turns, left] :
         {std::tuple{20, 3, Effect{1, 3, 20, 6}}, {30, 2, Effect{1, 2, 30, 6}}, {10, 9, Effect{1, 1, 20, 6}}}) {
        // Set anew for each case, with a raise of another kind in front that must stay out of the
        // contest.
        target.statusChangeData = {{StatusChangeType::DEFENSE_UP, 5, 5, 6}, {StatusChangeType::ATTACK_UP, 1, 20, 6}};
        BattleActionUtil::executeStatusChangeMagic(caster, target,
                                                   *skill({.skill_type = ActiveSkillType::ATTACK_UP,
                                                           .skill_power = static_cast<double>(power),
                                                           .duration = turns}));
        // Still two: the new raise takes the place of the old one instead of standing beside it.
        // The check below relies on this when it reads the last entry.
        ASSERT_EQ(target.statusChangeData.size(), 2);
        const Effect& change = target.statusChangeData.back();
        EXPECT_THAT((std::array{change.duration, change.skillPower}), ElementsAre(left.duration, left.skillPower));
    }

    struct Contest {
        int present, presentTurns, effect, turns, left, leftTurns;
    };
    using Has = AbnormalStatusType;
    using Gets = AdditionalEffectType;
    // Between different kinds the rank of the kind decides and the turns do not matter:
    // petrification with one turn left withstands a poison of nine. Within a kind the longer one
    // stays. An invincibility of 0 turns is kept as it is, and a cure removes poison but not
    // invincibility.
    for (const Contest& it : {Contest{Has::PETRIFIED, 1, Gets::POISON, 9, Has::PETRIFIED, 1},
                              {Has::POISON, 3, Gets::STUN, 1, Has::STUN, 1},
                              {Has::INVINCIBLE, 1, Gets::STUN, 3, Has::INVINCIBLE, 1},
                              {Has::SILENCE, 1, Gets::SILENCE, 3, Has::SILENCE, 3},
                              {Has::SILENCE, 3, Gets::SILENCE, 1, Has::SILENCE, 3},
                              {Has::INVINCIBLE, 0, Gets::INVINCIBLE, 2, Has::INVINCIBLE, 0},
                              {Has::INVINCIBLE, 2, Gets::CURE, 0, Has::INVINCIBLE, 2},
                              {Has::POISON, 2, Gets::CURE, 0, 0, 0}}) {
        target.abnormalStatusData = {it.present, it.presentTurns, 0, 0};
        AdditionalEffectUtil::executeAdditionalEffect(*fight.battle, caster, target,
                                                      *skill({.additional_effect_type = it.effect,
                                                              .additional_effect_rate = 100,
                                                              .additional_effect_duration = it.turns}));
        // No status at all reads as kind 0 with 0 turns, which is what the row for the cured
        // poison expects.
        const Effect left = target.abnormalStatusData.value_or(Effect());
        EXPECT_EQ(left.skillType, it.left) << it.present << " against effect " << it.effect;
        EXPECT_EQ(left.duration, it.leftTurns);
    }

    // Nothing may be left from the contests, or a status already there could keep the poison off
    // in place of the leader skill.
    target.abnormalStatusData.reset();
    target.leaderSkillData = {{LeaderSkillType::NO_POISON, 0, 0, 6}};
    const auto poison =
        skill({.additional_effect_type = Gets::POISON, .additional_effect_rate = 100, .additional_effect_duration = 3});
    AdditionalEffectUtil::executeAdditionalEffect(*fight.battle, caster, target, *poison);
    EXPECT_FALSE(target.abnormalStatusData);
}

// A raise lasts as long either way. Only the tutorial lets the caster's other effects run out meanwhile.
TEST(Rules, AnOwnRaiseOutlastsTheTurnThatGaveIt) {
    for (const BattleRules* const rules : {&BattleRules::QUEST, &BattleRules::TUTORIAL_1, &BattleRules::TUTORIAL_2}) {
        const auto record = unit(0, 100, 1, 1, 1);
        record->activeSkillData1 = skill(
            {.skill_type = ActiveSkillType::ATTACK_UP, .skill_power = 20, .target = TargetType::ME, .duration = 3});
        Fight fight({record}, {unit(0, 100, 1, 1, 1)}, *rules);
        UnitState& caster = fight.player();
        caster.statusChangeData = {{StatusChangeType::DEFENSE_UP, 5, 5, 6}};
        // Uses skill 1 on the caster itself. The new raise is appended, so it is the last entry
        // and the older defense raise stays the first.
        battles::act(*fight.battle, caster, {1, &caster});
        endTurn(*fight.battle, caster);
        ASSERT_EQ(caster.statusChangeData.size(), 2);
        EXPECT_EQ(caster.statusChangeData.back().duration, 3);
        // In a quest the turn that gave the raise costs the older effect nothing, 5 stays 5. In
        // the tutorials it drops to 4, while the new raise has its full 3 turns in both.
        EXPECT_EQ(caster.statusChangeData.front().duration, rules == &BattleRules::QUEST ? 5 : 4);
    }
}

TEST(Rules, DropsHaveTheirKinds) {
    const MUnitModelData rare{.def_rarity = 3, .material_type = 1};
    EXPECT_EQ(DropItemType::getDropItemTypeByItemData(4, 0, &rare), 12);
    // These go by the id alone, 13 and 14 giving neighbouring results, while the call above also
    // hands over the unit's row. The last pair has no kind and gives 0.
    EXPECT_EQ(DropItemType::getDropItemTypeByItemData(5, 13), 42);
    EXPECT_EQ(DropItemType::getDropItemTypeByItemData(5, 14), 43);
    EXPECT_EQ(DropItemType::getDropItemTypeByItemData(2, 1), 0);
}

// Speed, gauges, the rest after skills, attributes, poison and its end in one run.
TEST(Rules, AWholeWaveTakesItsCourse) {
    const auto record = unit(Attribute::FIRE, 1453, 403, 413, 479);
    record->activeSkillData1 = skill({.attribute = Attribute::FIRE,
                                      .cool_time = 2,
                                      .skill_type = 1,
                                      .skill_power = 150,
                                      .additional_effect_type = AdditionalEffectType::POISON,
                                      .additional_effect_rate = 100,
                                      .additional_effect_duration = 2,
                                      .additional_effect_power = 10});
    // The enemy is a little faster, 537 against 479, so it begins, and the two then take turns
    // until the end.
    Fight fight({record}, {unit(Attribute::PLANT, 2048, 424, 547, 537)});
    std::vector<int> left;
    int turns = 0;
    for (; fight.player().isAlive() && fight.enemy().isAlive(); ++turns) {
        const bool isEnemys = turns % 2 == 0;
        EXPECT_EQ(battles::takeTurn(*fight.battle).isPlayerSide, !isEnemys);
        // Read after each turn of the player, so a value also contains the poison the enemy
        // suffered at the start of its own turn before.
        if (!isEnemys) left.push_back(fight.enemy().hitPoint());
    }
    // The skill does (403 * 1.5 - 273.5) * 1.3 * 1.05 = 451 and a plain blow 176. So 2048 - 451 =
    // 1597, then 159 of poison and 176 make 1262, and 126 and 176 make 960. By then the poison is
    // over and the skill has rested, and the round begins again with 509.
    EXPECT_THAT(left, ElementsAre(1597, 1262, 960, 509, 283, 79, 0));
    EXPECT_EQ(turns, 14);
    // Seven blows of 159 each: 1453 - 1113 = 340. Half of the missing 1113, cut to 556, then
    // brings it to 896.
    EXPECT_EQ(fight.player().hitPoint(), 340);
    healBetweenWaves(fight.player());
    EXPECT_EQ(fight.player().hitPoint(), 896);
}
