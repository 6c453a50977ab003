// Thousands of seeded battles between units of the sample world: whether each ends, whether nothing leaves its bounds,
// and whether the fights are fair and long enough to be any.
#include "client/battleSystem/rules/constants.h"
#include "tests/support/battles.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <climits>

namespace {

using battles::UnitAt;

// GoogleTest builds a new fixture for each test, so each starts from seed 1 and draws the same
// numbers whichever tests ran before it.
class Balance : public testing::Test {
protected:
    SeededRandom random{1};
    BattleWatcher nobody;

    // Of one rarity, or of any.
    std::vector<UnitAt> someParty(int size, int rarity = 0) {
        std::vector<int> candidates;
        for (const auto& [id, unit] : battles::rows().units())
            if (rarity == 0 || unit->def_rarity == rarity) candidates.push_back(id);
        std::vector<UnitAt> party(static_cast<std::size_t>(size));
        for (UnitAt& one : party) {
            // Drawn anew for each place, so a party may hold the same unit twice.
            one.unit = random.oneOf(candidates);
            // A fixed level where the rarity is given, so that two such parties are alike in
            // strength; otherwise any level that the unit can reach.
            one.level = rarity > 0 ? 5 : random.whole(1, battles::rows().unit(one.unit)->max_level);
        }
        return party;
    }

    // The ends of int overflow on the next addition or negation (-INT_MIN does not fit an int),
    // and 0 is there for divisions.
    static constexpr std::array HOSTILE{INT_MAX, INT_MIN, -1, 0};

    // About one number in six is as no sound server would send it.
    template <class Row> Row spoiled(Row row) {
        // Goes through the row's fields by itself, so a new number in a row is spoiled too.
        // Strings and other types stay as they are; a bool becomes true for anything but 0.
        eachField(row, [this]<class Field>(std::string_view, Field& field) {
            if constexpr (std::is_arithmetic_v<Field>)
                if (random.whole(1, 6) == 1) field = random.oneOf(HOSTILE);
        });
        return row;
    }
    template <class Row> void spoil(std::shared_ptr<Row>& row) {
        // A new row instead of a change in place: whoever else holds the old one keeps its sound
        // numbers.
        if (row) row = std::make_shared<Row>(spoiled(*row));
    }
    std::vector<std::shared_ptr<QuestUnitData>> spoiledParty() {
        std::vector<std::shared_ptr<QuestUnitData>> party;
        for (const auto& sound : battles::unitsAt(someParty(4))) {
            TUserUnitModelData owned = spoiled(sound->userUnitData);
            // The instance is made by looking up rows with this id, so it has to stay real; the
            // rows' numbers are spoiled afterwards.
            owned.mst_unit_id = sound->userUnitData.mst_unit_id;
            // Refers to the unit itself and not to the vector's pointer, so it stays valid when
            // the party grows.
            QuestUnitData& unit = *party.emplace_back(QuestUnitData::createInstance(owned, battles::rows()));
            unit.masterUnitData = spoiled(unit.masterUnitData);
            unit.masterUnitClientData = spoiled(unit.masterUnitClientData);
            spoil(unit.activeSkillData1);
            spoil(unit.activeSkillData2);
            spoil(unit.leaderSkillData);
            spoil(unit.passiveSkillData);
        }
        return party;
    }
};

// One quest with a single wave.
std::shared_ptr<QuestData> questBetween(const std::vector<UnitAt>& party, const std::vector<UnitAt>& enemies) {
    const auto quest = std::make_shared<QuestData>();
    battles::place(*quest, battles::unitsAt(party));
    battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()), battles::unitsAt(enemies));
    return quest;
}

// Changes the records behind the party's pointers, so it has to run before a battle is made from
// them. Free places hold null.
void takeSkillsAway(const QuestParty& party) {
    for (const auto& unit : party.units())
        if (unit) {
            unit->activeSkillData1 = unit->activeSkillData2 = nullptr;
            unit->leaderSkillData = nullptr;
            unit->passiveSkillData = nullptr;
        }
}

// Two healers of equal strength may outheal each other for ever. No rule ends that; the player can retire.
bool heals(const Battle& battle, int side) {
    return std::ranges::any_of(BattleUnitUtil::getUnitsByFilter(battle, side, 1), [](const UnitState* unit) {
        return std::ranges::any_of(
            unit->activeSkills, [](const auto& skill) { return skill && skill->skill_type == ActiveSkillType::HEAL; });
    });
}

// ASSERT leaves this function and not the test that calls it: the failure is recorded, but the
// battle goes on.
void expectWithinBounds(const Battle& battle) {
    for (const auto& unit : battle.units) {
        const QuestUnitData& record = unit->questUnitData;
        ASSERT_TRUE(record.hitPoint >= 0 && record.hitPoint <= record.maxHitPoint);
        ASSERT_TRUE(unit->coolTime >= 0 && unit->coolTime < 1.01) << unit->coolTime;
        ASSERT_TRUE(unit->speed() >= 1 && unit->speed() < 10) << unit->speed();
        ASSERT_TRUE(record.activeSkill1CoolTime >= 0 && record.activeSkill2CoolTime >= 0);
        ASSERT_LE(unit->statusChangeData.size(), 7U);
        // Whoever falls must lose all effects at once.
        ASSERT_TRUE(unit->isAlive() || (!unit->abnormalStatusData && unit->statusChangeData.empty()));
    }
}

} // namespace

TEST_F(Balance, EveryBattleEnds) {
    constexpr int BATTLES = 10'000, LONGEST = 1'000;
    int won = 0, longest = 0, stalemates = 0;
    std::int64_t turns = 0;
    for (int i = 0; i < BATTLES; ++i) {
        const auto party = someParty(random.whole(1, 4)); // not as arguments: compilers differ in their order
        const auto quest = questBetween(party, someParty(random.whole(1, 4)));
        Battle battle({quest}, i % 2 ? BattleRules::QUEST : BattleRules::UNION_ATTACK, random, nobody);
        battle.enemySkillRate = random.whole(0, 100);
        startWave(battle);
        battles::Outcome outcome;
        // Fought in slices of ten turns, so that the bounds are checked on the way and not just at
        // the end. A slice of fewer turns means that the battle is over: 23 turns come as 10, 10
        // and 3.
        do {
            outcome = battles::fightOn(battle, 10);
            turns += outcome.turns;
            longest = std::max(longest, battle.turnCount);
            // Has to come before the assertion on the length, which would otherwise fail for two
            // healing sides that cannot finish each other.
            if (battle.turnCount >= LONGEST && heals(battle, 1) && heals(battle, -1)) {
                ++stalemates;
                break;
            }
            ASSERT_LT(battle.turnCount, LONGEST) << "battle " << i << " does not end";
            expectWithinBounds(battle);
        } while (outcome.turns == 10);
        won += outcome.won;
    }
    // Of 10,000 battles; more would mean that healing outweighs damage too often.
    EXPECT_LE(stalemates, 3);
    std::printf("random parties: %d battles, %.1f %% won, %.1f turns, at most %d\n", BATTLES, 100.0 * won / BATTLES,
                static_cast<double>(turns) / BATTLES, longest);
}

// An overflow is found by the sanitizers.
TEST_F(Balance, HostileNumbersLeaveEveryTurnPlayable) {
    for (int i = 0; i < 3'000; ++i) {
        const auto quest = std::make_shared<QuestData>();
        battles::place(*quest, spoiledParty());
        battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()), spoiledParty());
        // The friend's numbers are spoiled like the rest; the other three units of that party are
        // dropped.
        quest->friendUnitData = spoiledParty().front();
        quest->friendUnitData->isAccompanyUnit = quest->friendUnitData->isFriendUnit = true;
        Battle battle({quest}, i % 2 ? BattleRules::QUEST : BattleRules::UNION_ATTACK, random, nobody);
        battle.enemySkillRate = 100;
        startWave(battle);
        // A limit and not an expected end: with such numbers a battle may go on for ever, so
        // neither length nor winner is checked.
        battles::fightOn(battle, 60);
        for (const UnitState* unit : BattleUnitUtil::getSurviveUnits(battle))
            ASSERT_TRUE(unit->hitPoint() <= unit->maxHitPoint() && unit->speed() >= 1) << "battle " << i;
    }
}

TEST_F(Balance, EqualPartiesWinAboutHalf) {
    constexpr int BATTLES = 5'000;
    int won = 0;
    for (int i = 0; i < BATTLES; ++i) {
        // Drawn for each battle but shared by both sides; with the fixed level and no skills,
        // little but chance and the order of turns is left to decide.
        const int rarity = random.whole(1, 5);
        const auto party = someParty(4, rarity);
        const auto quest = questBetween(party, someParty(4, rarity));
        takeSkillsAway(*quest);
        takeSkillsAway(*quest->battleDataList[0]);
        Battle battle({quest}, BattleRules::QUEST, random, nobody);
        won += battles::fightWave(battle).won;
    }
    std::printf("equal parties without skills: %.1f %% won\n", 100.0 * won / BATTLES);
    // Chance alone scatters the share by about 0.007 (the root of 0.25 / 5,000), so 0.06 leaves
    // room for a small advantage of one side: 44 to 56 % pass.
    EXPECT_NEAR(static_cast<double>(won) / BATTLES, 0.5, 0.06);
}

// Every quest with the party that it is made for.
TEST_F(Balance, WavesTakeThreeToEightTurns) {
    constexpr int FIGHTS = 100;
    constexpr double SCATTER = 0.1; // of so many fights
    struct Land {
        int fought = 0, won = 0;
        // Starts above any wave that passes, so the first average replaces it.
        double shortest = 99, longest = 0; // turns of each unit in a wave
    };
    std::map<int, Land> lands;
    const auto parties = sample::parties();
    for (const auto& row : sample::masterRows<MQuestModelData>()) {
        SCOPED_TRACE(row.name);
        const sample::Party& party = parties.at(row.mst_quest_list_id);
        std::vector<UnitAt> members;
        for (const sample::Fighter& one : party.units) members.push_back({one.unit, one.level});
        Land& land = lands[row.mst_quest_list_id];
        const std::size_t waves = sample::questWaves().at(row.mst_quest_id).waves.size();
        // Sums by wave, over the fights that won this wave.
        std::vector<double> turns(waves), fought(waves);
        int won = 0;
        for (int i = 0; i < FIGHTS; ++i) {
            const auto quest =
                battles::questOf(row.mst_quest_id, members, {party.helper.unit, party.helper.level}, random);
            Battle battle({quest}, BattleRules::QUEST, random, nobody);
            bool wins = true;
            // A lost wave ends the fight, so later waves do not count it.
            for (std::size_t wave = 0; wins && wave < waves; ++wave) {
                const battles::Outcome outcome = battles::fightWave(battle);
                wins = outcome.won;
                // A lost wave adds neither turns nor a fight, or short defeats would pull the
                // average down. If 90 of 100 fights win a wave with 450 turns in all, the average
                // is 5.
                turns[wave] += wins ? outcome.turnsEach : 0;
                fought[wave] += wins;
            }
            won += wins;
        }
        // Whole numbers: 200 / 3 gives 66 fights.
        EXPECT_GE(won, FIGHTS * 2 / 3);
        for (std::size_t wave = 0; wave < waves; ++wave) {
            // A wave that nobody won gives 0 / 0, which is not a number: the comparison below then
            // fails, as it should, while min and max keep the land's old values.
            const double each = turns[wave] / fought[wave];
            EXPECT_TRUE(each > 3 - SCATTER && each < 8 + SCATTER) << each << " turns in wave " << wave + 1;
            land.shortest = std::min(land.shortest, each);
            land.longest = std::max(land.longest, each);
        }
        land.fought += FIGHTS;
        land.won += won;
    }
    std::printf("quest list   won   turns of each unit in a wave\n");
    // The map puts the lists in order of their ids; the share is cut off, so 299 of 300 prints as
    // 99 %.
    for (const auto& [id, land] : lands)
        std::printf("%10d  %3d %%  %.1f to %.1f\n", id, 100 * land.won / land.fought, land.shortest, land.longest);
}
