// Whole quests: interrupted and resumed, with friends, unions and the tutorial's script.
#include "client/battleSystem/data/QuestFiles.h"
#include "stage/data/serial.h"
#include "tests/client/battleSystem/rules/Fight.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

using battles::UnitAt;
using testing::ElementsAre;
using Units = BattleUnitUtil::Units;

namespace {

// How a quest ends that goes on from here, to the last byte of its record.
stage::Bytes endOf(Battle& battle) {
    // The fight has to come first, as it changes the record that is written next.
    const bool won = battles::fightQuest(battle);
    stage::Bytes end = stage::serial::write(*battle.quest);
    // Not part of the quest's record, so they are added by hand; each is small enough for one
    // byte.
    for (const int it : {static_cast<int>(won), battle.wave, battle.friendPosition})
        end.push_back(static_cast<std::uint8_t>(it));
    return end;
}

// Changes the record that it is given and hands the same one back. An attribute of 0 means "not
// given" and becomes all.
std::shared_ptr<QuestUnitData> leading(std::shared_ptr<QuestUnitData> record, MLeaderSkillModelData row) {
    if (row.target_attribute == 0) row.target_attribute = Attribute::ALL;
    record->leaderSkillData = std::make_shared<MLeaderSkillModelData>(std::move(row));
    return record;
}

// Round numbers, so that a bonus in percent can be read off directly: 15 % more attack is 115.
std::shared_ptr<QuestUnitData> plain(int speed = 100) {
    return unit(Attribute::FIRE, 1000, 100, 100, speed);
}

} // namespace

// With a boss, a friend who may be needed or not, and skills that rise.
TEST(Quests, GoOnInAnotherProcessToTheSameEnd) {
    // What a resumed quest starts from, taken after the first wave, and the end that it has to
    // reach.
    struct Saved {
        std::uint64_t seed;
        int wave, friendPosition;
        stage::Bytes quest, end;
    };
    BattleWatcher nobody;
    std::vector<Saved> saved;
    std::array<int, 2> won{}, joined{};
    for (std::uint64_t seed = 1; seed <= 40; ++seed) {
        SeededRandom random(seed);
        const auto quest = battles::questOf(264, {{51, 52}, {46, 50}, {52, 52}, {54, 35}}, {82, 40}, random);
        quest->skillLevelUpUnitIds = {51, 52};
        Battle battle({quest}, BattleRules::QUEST, random, nobody);
        // A party that loses at once leaves nothing to resume, so this seed is passed over.
        if (!battles::fightWave(battle).won) continue;
        // Written before the battle goes on, since endOf changes the same quest, wave and friend's
        // place.
        saved.push_back({seed, battle.wave, battle.friendPosition, stage::serial::write(*quest), {}});
        // The other process can only start a sequence from its seed, so this one starts over at
        // the same point. It is assigned in place because the battle was given this very object.
        random = SeededRandom(seed);
        saved.back().end = endOf(battle);
        // A bool as index: 0 counts the battles that stopped before wave 3, 1 those that reached
        // it. The next line does the same for a friend who stayed away or joined.
        ++won[battle.wave == 3];
        ++joined[saved.back().friendPosition > 0];
        EXPECT_FALSE(quest->flashedUnitIds.empty());
    }
    // All four kinds have to occur among the seeds, or the comparison below would leave a case
    // out.
    for (const auto& both : {won, joined}) EXPECT_THAT(both, testing::Each(testing::Gt(0)));

    const pid_t child = fork();
    if (child == 0) {
        int others = 0;
        for (const Saved& it : saved) {
            // Built from the bytes alone, so whatever the record fails to store shows up as
            // another end.
            const auto quest = std::make_shared<QuestData>(stage::serial::read<QuestData>(it.quest));
            SeededRandom random(it.seed);
            Battle battle({quest, it.wave, 0, it.friendPosition}, BattleRules::QUEST, random, nobody);
            others += endOf(battle) != it.end;
        }
        // _exit skips the exit handlers and the output buffers copied from the parent, so nothing
        // is reported twice. The count fits an exit code, as there are at most 40 battles.
        _exit(others);
    }
    // If fork or waitpid fails, -1 stays and fails the test; a child killed by a signal leaves a
    // status other than 0 as well.
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << "some ended otherwise";
}

TEST(Quests, FriendsTakeTheLowestFreePlace) {
    const auto leader = leading(plain(), {.skill_type = LeaderSkillType::ATTACK_UP, .skill_power = 15});
    const auto helper = leading(plain(), {.skill_type = LeaderSkillType::DEFENSE_UP, .skill_power = 20});
    for (const bool isFriend : {true, false}) {
        Fight fight({leader, plain(), plain(), plain()}, {plain()});
        // A copy for each round, because the fight changes the friend's record and its flag.
        fight.quest->friendUnitData = std::make_shared<QuestUnitData>(*helper);
        fight.quest->friendUnitData->isFriendUnit = isFriend;
        // Four living units fill all places; one has to fall before a friend can join.
        EXPECT_FALSE(BattleActionUtil::checkCanPlace(*fight.battle));
        fight.at(2).setDamage(1000);
        UnitState& joined = joinFriend(*fight.battle);
        EXPECT_EQ(joined.position, 3);
        // A unit whose place was taken has position 0 and no longer counts among the dead of its
        // side.
        EXPECT_EQ(fight.at(2).position, 0);
        EXPECT_TRUE(BattleUnitUtil::getDeadUnits(*fight.battle, 1).empty()) << "its place is taken";
        // A friend's first turn is sure to be critical; the end of that turn brings the usual 10
        // back.
        EXPECT_EQ(joined.critical(), 100);
        endTurn(*fight.battle, joined);
        EXPECT_EQ(joined.critical(), 10);
        // 100 and the leader's 15 %. The friend's own 20 % on defense reaches the party only if it
        // is a real friend and not a stranger.
        EXPECT_DOUBLE_EQ(joined.attack(), 115);
        EXPECT_DOUBLE_EQ(fight.player().defense(), isFriend ? 120 : 100);

        // It has fallen, and so has the leader: at its place nobody leads any more, and a defeat brings both back.
        for (const std::size_t index : {0, 1, 3, 5}) fight.at(index).setDamage(1000);
        // 5 is the friend, behind the enemy at 4, and 2 fell earlier, so the player's whole side
        // is down. Four units return to four places; the one whose place the friend took stays
        // out.
        continueWave(*fight.battle);
        EXPECT_EQ(BattleUnitUtil::getPlayerSideSurviveUnits(*fight.battle).size(), 4);
        EXPECT_FALSE(fight.at(2).isAlive());
    }

    // The leader has fallen: whoever takes its place leads, and only once.
    Fight fight({leader, plain()}, {plain()});
    fight.quest->friendUnitData = std::make_shared<QuestUnitData>(*helper);
    fight.quest->friendUnitData->isFriendUnit = true;
    fight.player().setDamage(1000);
    const UnitState& joined = joinFriend(*fight.battle);
    EXPECT_EQ(joined.position, 1);
    // The fallen leader's 15 % are gone, and the friend does not lead yet; that begins when the
    // party is made ready.
    EXPECT_EQ(joined.attack(), 100);
    readyParty(*fight.battle);
    // 100 and 20 % once; taken twice, the bonus would give 140 or more.
    EXPECT_DOUBLE_EQ(joined.defense(), 120);
}

TEST(Quests, OfTwoLeadersShieldsTheLongerHolds) {
    // A duration of 0 has no end, so it outlasts 3 although it is the smaller number; a plain
    // maximum would choose wrongly.
    constexpr int ENDLESS = 0;
    for (const auto& [first, second, held] :
         {std::array{3, 2, 3}, {2, 3, 3}, {ENDLESS, 3, ENDLESS}, {3, ENDLESS, ENDLESS}}) {
        Fight fight({plain()}, {plain()});
        fight.player().leaderSkillData = {{LeaderSkillType::INVINCIBLE, first}, {LeaderSkillType::INVINCIBLE, second}};
        BattleActionUtil::playLeaderSkillEffect(fight.player());
        // value() throws if no shield was set, which fails the test as well.
        EXPECT_EQ(fight.player().abnormalStatusData.value().duration, held) << first << " and " << second;
    }
}

TEST(Quests, UnionsCorrectBothSides) {
    const auto quest = std::make_shared<QuestData>();
    quest->questType = QuestData::QUEST_TYPE_UNION;
    quest->yellCorrection = 0.1;
    quest->enemyPrayCorrection = 0.15;
    const auto member = unit(0, 1234, 333, 100, 100);
    // Hurt on purpose, so that the current hit points can be told from the most it had.
    member->hitPoint = 1000;
    battles::place(*quest, {member});
    battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()),
                   {leading(unit(0, 100, 333, 100, 100), {.skill_type = LeaderSkillType::INVINCIBLE, .duration = 1})});
    quest->friendUnitData = unit(0, 2000, 1, 1, 1);
    SeededRandom random(1);
    BattleWatcher nobody;
    Battle battle({quest}, BattleRules::UNION_ATTACK, random, nobody);
    startWave(battle);
    // The 10 % are taken from the 1000 hit points that are left, and the result is the new maximum
    // too; 1234 would have given 1357. The attack of 333 becomes 366.3, cut off to 366.
    EXPECT_THAT((std::array{member->hitPoint, member->maxHitPoint, member->attack}), ElementsAre(1100, 1100, 366));
    UnitState& enemy = *BattleUnitUtil::getEnemySideUnitFromPosition(battle, 1);
    // Not 115: in floating point 100 times 1.15 falls just short of it, and the rest is cut off.
    EXPECT_EQ(enemy.maxHitPoint(), 114);
    EXPECT_TRUE(enemy.hasAbnormalStatus(AbnormalStatusType::INVINCIBLE));
    // The shield lasts one turn of the enemy's own, so it ends here.
    endTurn(battle, enemy);
    EXPECT_FALSE(enemy.abnormalStatusData);
    // A friend who joins later gets the same 10 %: 2000 becomes 2200.
    EXPECT_EQ(joinFriend(battle).maxHitPoint(), 2200);
}

TEST(Quests, SkillsRestAndReachWhomTheyAreMeantFor) {
    // An enemy waits from the start of the wave, the player's unit after the use.
    const auto caster = plain();
    caster->activeSkillData1 = skill({.cool_time = 3, .skill_type = ActiveSkillType::DAMAGE, .skill_power = 1});
    // A copy, so that the enemy's rest is counted apart from the player's.
    Fight fight({caster}, {std::make_shared<QuestUnitData>(*caster)});
    // The enemy uses its skill whenever it has rested, which leaves no chance in the expected
    // course.
    fight.battle->enemySkillRate = 100;
    std::array<std::string, 2> uses;
    for (int turn = 0; turn < 16; ++turn) {
        UnitState& actor = nextActor(*fight.battle);
        statusStep(*fight.battle, actor);
        // Index 0 collects the enemy's turns, 1 the player's. 0 is written for a blow and 1 for
        // the first skill.
        uses[actor.isPlayerSide] += std::to_string(plan(*fight.battle, actor, choose(*fight.battle, actor)).skill);
        endTurn(*fight.battle, actor);
    }
    // With equal speed each side has eight of the 16 turns. The rest of 3 gives the enemy three
    // blows before its first skill, while the player begins with the skill and then waits three
    // turns.
    EXPECT_THAT(uses, ElementsAre("00010001", "10001000"));

    // Targets, by places of the own side and the other's.
    struct Case {
        MActiveSkillModelData row;
        std::vector<int> allies, foes;
    };
    const Case cases[] = {
        {{.skill_type = ActiveSkillType::DAMAGE, .target = TargetType::ENEMY_ALL}, {}, {1, 2}},
        {{.skill_type = ActiveSkillType::DAMAGE, .skill_motion_type = MotionType::BREATH}, {}, {1, 2}},
        {{.skill_type = ActiveSkillType::DAMAGE}, {}, {2}},
        {{.skill_type = ActiveSkillType::HEAL, .target = TargetType::ME}, {1}, {}},
        {{.skill_type = ActiveSkillType::HEAL, .target = TargetType::PLAYER}, {2}, {}},
        {{.skill_type = ActiveSkillType::REVIVE, .target = TargetType::PLAYER}, {3}, {}},
        {{.skill_type = ActiveSkillType::REVIVE, .target = TargetType::PLAYER_ALL}, {1, 2}, {}},
        {{.skill_type = ActiveSkillType::DAMAGE, .target = TargetType::ALL}, {}, {2}}, // cannot be played: an attack
    };
    for (const Case& it : cases) {
        // The row's place in the table; this needs the loop to go by reference, as a copy has no
        // place in it.
        SCOPED_TRACE(&it - cases);
        const auto record = plain();
        record->activeSkillData1 = skill(it.row);
        Fight some({record, plain(), plain()}, {plain(), plain()});
        // Place 2 keeps 400 of 1000 hit points and place 3 falls, so healing and reviving each
        // have one unit to choose. Index 4 is the second enemy, behind the party's three.
        some.at(1).setDamage(600);
        some.at(2).setDamage(1000);
        some.at(4).setDamage(1);
        // The enemy that was aimed at last is chosen again, so a single attack goes to place 2 and
        // not to the first one.
        BattleUnitUtil::setTargettingHistory(*some.battle, some.at(4));
        const auto& row = some.player().activeSkill(1);
        const Plan action = plan(*some.battle, some.player(),
                                 {1, &BattleUnitUtil::getAutoSelectTarget(*some.battle, some.player(), &*row)});
        // Places count from 1 on both sides, so the targets are parted by side before they are
        // compared.
        std::vector<int> allies, foes;
        for (const auto& target : action.targets)
            (target.unit->isPlayerSide ? allies : foes).push_back(target.unit->position);
        EXPECT_EQ(allies, it.allies);
        EXPECT_EQ(foes, it.foes);
    }
}

TEST(Quests, TutorialsTakeTheSameCourseForEverybody) {
    const auto answer = [](int id, int hitPoint) {
        // One wave as a server would send it. Giant 120 stands alone, since an id of 0 leaves the
        // second place free.
        return stage::Value{{"position_1_id", id},      {"position_1_hp", hitPoint},
                            {"position_1_speed", 1359}, {"position_2_id", id == 120 ? 0 : 44},
                            {"position_2_hp", 300},     {"position_2_speed", 1359}};
    };
    SeededRandom random(3);
    BattleWatcher nobody;
    const auto start = [&](stage::Value wave, const std::vector<UnitAt>& party, const BattleRules& rules) {
        const auto quest = std::make_shared<QuestData>();
        battles::place(*quest, battles::unitsAt(party));
        quest->friendUnitData = battles::unitAt(81, 1);
        quest->parseJSONObject({{"enemy_data", stage::Value::list({std::move(wave)})}}, battles::rows());
        auto battle = std::make_unique<Battle>(BattleStart{quest}, rules, random, nobody);
        startWave(*battle);
        return battle;
    };

    const auto first = start(answer(123, 321), {{24, 1}}, BattleRules::TUTORIAL_1);
    // The same unit has both turns; the enemy's comes after them. The number of the turn also
    // serves as the skill's number.
    for (const int turn : {0, 1}) {
        UnitState& actor = nextActor(*first);
        EXPECT_EQ(actor.questUnitData.masterUnitData.mst_unit_id, 24);
        UnitState* beast = BattleUnitUtil::getEnemySideUnitFromPosition(*first, 1);
        battles::act(*first, actor, {turn, beast}); // a blow, then a skill
        // 321 loses 107, a third, to the blow and all the rest to the skill.
        EXPECT_EQ(beast->hitPoint(), turn == 0 ? 214 : 0);
        endTurn(*first, actor);
    }
    EXPECT_FALSE(nextActor(*first).isPlayerSide);

    const auto second = start(answer(120, 10000), {{21, 1}, {44, 1}}, BattleRules::TUTORIAL_2);
    UnitState& giant = *BattleUnitUtil::getEnemySideUnitFromPosition(*second, 1);
    // The giant has to hit the second unit and spare the first.
    battles::act(*second, giant, choose(*second, giant));
    EXPECT_LT(second->units[1]->hitPoint(), second->units[1]->maxHitPoint());
    EXPECT_EQ(second->units[0]->hitPoint(), second->units[0]->maxHitPoint());
    battles::act(*second, *second->units[0], {0, &giant});
    // A blow takes a single point of 10,000, so the giant is still standing for the dragon that
    // joins.
    EXPECT_EQ(giant.hitPoint(), 9999);
    UnitState& dragon = joinFriend(*second);
    battles::act(*second, dragon, entryCommand(*second));
    // The command of its entry is enough to take all 9,999 that are left.
    EXPECT_EQ(giant.hitPoint(), 0);
}

TEST(Quests, WhatIsUnknownIsLeftOut) {
    // Passes each request on to the sample rows and just keeps a note of what was reported
    // missing.
    struct Rows final : QuestRows {
        const QuestRows& known = battles::rows();
        // mutable, because the report comes through a const method.
        mutable std::string missing;
        std::shared_ptr<MUnitModelData> unit(int id) const override { return known.unit(id); }
        std::shared_ptr<MUnitClientDataModelData> unitClientData(int id) const override {
            return known.unitClientData(id);
        }
        std::shared_ptr<MLeaderSkillModelData> leaderSkill(int id) const override { return known.leaderSkill(id); }
        std::shared_ptr<MActiveSkillModelData> activeSkill(int id) const override { return known.activeSkill(id); }
        std::shared_ptr<MActiveSkillClientDataModelData> activeSkillClientData(int id) const override {
            return known.activeSkillClientData(id);
        }
        std::shared_ptr<MPassiveSkillModelData> passiveSkill(int id) const override { return known.passiveSkill(id); }
        std::string fileName(int id) const override { return known.fileName(id); }
        void reportMissing(const std::string& what) const override { missing += what; }
    } rows;
    QuestData quest;
    quest.position1UnitData = battles::unitAt(22, 1);
    // A unit alone is not enough: the quest has no wave yet.
    EXPECT_FALSE(quest.canStart());
    quest.parseJSONObject(stage::parseJson(R"({"skill_level_up_unit_ids": "12,7", "enemy_data": [
        {"position_1_id": "9999"}, {"position_1_id": "9999", "position_2_id": "82"}]})"),
                          rows);
    EXPECT_TRUE(quest.canStart());
    // One report for each place that names the unknown unit, joined without a gap.
    EXPECT_EQ(rows.missing, "unit 9999unit 9999");
    EXPECT_THAT(quest.skillLevelUpUnitIds, ElementsAre(12, 7));
    // The unknown unit leaves its place empty, while unit 82 beside it is kept.
    EXPECT_FALSE(quest.battleDataList[1]->position1UnitData);

    quest.friendUnitData = battles::unitAt(82, 1);
    const QuestFiles files(quest, 1, rows);
    // Unit 22, the friend and the second wave's enemy. The last two are both unit 82, so the list
    // of names below has two entries and not three.
    EXPECT_EQ(files.getAllUnitData().size(), 3);
    EXPECT_THAT(files.getUniqueMasterUnitIdList(), ElementsAre("unit_0022_0021_03", "unit_0082_0081_06"));
    // In the order in which they are first met, not sorted.
    EXPECT_THAT(files.getUniqueSkillIdList(), ElementsAre(1, 13, 26, 17));
    EXPECT_EQ(files.getUniqueSkillEffectNameList()[0], "skillEffect_64");
    EXPECT_EQ(files.getUniqueUnitVoiceNameList().size(), 16);
    EXPECT_THAT(files.getUniqueSoundEffectNameList(), testing::Contains("questSE_16"));
}
