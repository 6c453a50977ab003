// Quests of the sample world, set up without a store and fought without a window.
#pragma once

#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/rules/AdditionalEffectUtil.h"
#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/BattleActionUtil.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/database/data/information.h"
#include "sample/world/Growth.h"
#include "sample/world/Tables.h"
#include "sample/world/Waves.h"

#include <functional>
#include <map>

namespace battles {

// Answers the lookups of `QuestRows` from the tables of the sample world, which are read into maps
// by id when the object is made. An unknown id gives null, or an empty string for a file name.
// Rows are handed out as shared pointers, so a change to one is seen by everyone who holds it.
class WorldRows final : public QuestRows {
public:
    template <class Row> using Table = std::map<int, std::shared_ptr<Row>>;

    std::shared_ptr<MUnitModelData> unit(int id) const override { return find(_units, id); }
    std::shared_ptr<MUnitClientDataModelData> unitClientData(int unitId) const override {
        return find(_unitClientData, unitId);
    }
    std::shared_ptr<MLeaderSkillModelData> leaderSkill(int id) const override { return find(_leaderSkills, id); }
    std::shared_ptr<MActiveSkillModelData> activeSkill(int id) const override { return find(_activeSkills, id); }
    std::shared_ptr<MActiveSkillClientDataModelData> activeSkillClientData(int skillId) const override {
        return find(_activeSkillClientData, skillId);
    }
    std::shared_ptr<MPassiveSkillModelData> passiveSkill(int id) const override { return find(_passiveSkills, id); }
    std::string fileName(int id) const override {
        const auto file = find(_files, id);
        return file ? file->file_name : std::string();
    }
    const Table<MUnitModelData>& units() const { return _units; }

private:
    // `key` says which field of the row is its id, so one function reads all tables. If an id came
    // twice, the later row would replace the earlier.
    template <class Row> static Table<Row> read(int Row::*key) {
        Table<Row> table;
        for (const Row& row : sample::masterRows<Row>()) table[row.*key] = std::make_shared<Row>(row);
        return table;
    }
    template <class Row> static std::shared_ptr<Row> find(const Table<Row>& table, int id) {
        const auto found = table.find(id);
        return found == table.end() ? nullptr : found->second;
    }

    Table<MUnitModelData> _units = read(&MUnitModelData::mst_unit_id);
    Table<MUnitClientDataModelData> _unitClientData = read(&MUnitClientDataModelData::mst_unit_id);
    Table<MLeaderSkillModelData> _leaderSkills = read(&MLeaderSkillModelData::mst_leader_skill_id);
    Table<MActiveSkillModelData> _activeSkills = read(&MActiveSkillModelData::mst_active_skill_id);
    Table<MActiveSkillClientDataModelData> _activeSkillClientData =
        read(&MActiveSkillClientDataModelData::mst_active_skill_id);
    Table<MPassiveSkillModelData> _passiveSkills = read(&MPassiveSkillModelData::mst_passive_skill_id);
    Table<MFileClientDataModelData> _files = read(&MFileClientDataModelData::mst_file_client_data_id);
};

inline const WorldRows& rows() {
    // Read once, at the first call, and shared by all quests after that, since building the tables
    // copies each row.
    static const WorldRows all;
    return all;
}

// The same id serves as the user's unit and as the master unit, so two units of one kind in a
// party also share their `user_unit_id`. The id must exist in the sample world, because its row is
// dereferenced to work out the stats.
inline std::shared_ptr<QuestUnitData> unitAt(int id, int level) {
    const sample::Stats stats = sample::statsAt(*rows().unit(id), level);
    return QuestUnitData::createInstance({.user_unit_id = id,
                                          .mst_unit_id = id,
                                          .level = level,
                                          .hp = stats.hp,
                                          .attack = stats.attack,
                                          .defense = stats.defense,
                                          .speed = stats.speed,
                                          .active_skill_1_level = 1,
                                          .active_skill_2_level = 1},
                                         rows());
}

// In `questOf`, a helper whose unit is 0 means that there is none.
struct UnitAt {
    int unit = 0, level = 1;
};

inline std::vector<std::shared_ptr<QuestUnitData>> unitsAt(const std::vector<UnitAt>& them) {
    std::vector<std::shared_ptr<QuestUnitData>> units;
    for (const UnitAt& one : them) units.push_back(unitAt(one.unit, one.level));
    return units;
}

// Takes at most four units, one for each position, in their order. With fewer, the remaining
// positions keep what they had.
inline void place(QuestParty& party, const std::vector<std::shared_ptr<QuestUnitData>>& units) {
    std::shared_ptr<QuestUnitData>* const places[] = {&party.position1UnitData, &party.position2UnitData,
                                                      &party.position3UnitData, &party.position4UnitData};
    for (std::size_t i = 0; i < units.size(); ++i) *places[i] = units[i];
}

// What a player has in hand when the server has answered.
inline std::shared_ptr<QuestData> questOf(int id, const std::vector<UnitAt>& party, UnitAt helper, Random& random) {
    // The map is made at the first call and kept, so quests with the same id share one master row.
    // `at` throws for an id that the sample world lacks.
    static const auto quests = [] {
        std::map<int, std::shared_ptr<MQuestModelData>> all;
        for (const auto& row : sample::masterRows<MQuestModelData>())
            all[row.mst_quest_id] = std::make_shared<MQuestModelData>(row);
        return all;
    }();
    const auto quest = std::make_shared<QuestData>();
    quest->questType = QuestData::QUEST_TYPE_NORMAL;
    quest->questMasterData = quests.at(id);
    place(*quest, unitsAt(party));
    if (helper.unit > 0) {
        quest->friendUnitData = unitAt(helper.unit, helper.level);
        quest->friendUnitData->isAccompanyUnit = quest->friendUnitData->isFriendUnit = true;
    }
    // The enemies go through the same parsing as an answer of the server. They are drawn from
    // `random`, so a generator with the same seed gives the same enemies.
    quest->parseJSONObject(
        stage::Value{{"quest_token", "a token"},
                     {"enemy_data", sample::enemyData(sample::questWaves().at(id), [&] { return random.real(); })}},
        rows());
    return quest;
}

// Carries out one command from start to end. The plan fixes the targets, then `judgeFlash` runs
// once before the first target is hit and `afterEffects` once after the last. A plan without
// targets still goes through both.
inline void act(Battle& battle, UnitState& unit, Command command) {
    const Plan action = plan(battle, unit, command);
    judgeFlash(battle, action);
    for (std::size_t i = 0; i < action.targets.size(); ++i) land(battle, action, i);
    afterEffects(battle, action);
}

// Gives the commands of the player's units. Without one they choose by themselves.
using Player = std::function<Command(Battle& battle, UnitState& unit)>;

// One whole turn, for a battle that neither side has won yet, which `fightOn` checks before each
// call. A friend who joins becomes the acting unit: the leader skills play first, then the entry
// command is carried out. The unit is returned so that its turns can be counted.
inline UnitState& takeTurn(Battle& battle, const Player& player = nullptr) {
    const bool joins = whatComesNext(battle, FriendCall::StandsBy) == Next::FriendJoins;
    UnitState& unit = joins ? joinFriend(battle) : nextActor(battle);
    if (joins) {
        playLeaderSkillEffects(battle);
        act(battle, unit, entryCommand(battle));
    } else {
        // The status step comes first, as it may change whether the unit can act. A unit that
        // can't act gives no command, but its turn still ends below.
        statusStep(battle, unit);
        if (AdditionalEffectUtil::judgeCanAction(unit))
            act(battle, unit, player && unit.isPlayerSide ? player(battle, unit) : choose(battle, unit));
    }
    endTurn(battle, unit);
    return unit;
}

struct Outcome {
    bool won = false;
    int turns = 0;        // of both sides
    double turnsEach = 0; // of those of the player's units that stand at the end
};

// A wave that has started, to its end.
inline Outcome fightOn(Battle& battle, int longest = 5000, const Player& player = nullptr) {
    Outcome outcome;
    std::map<const UnitState*, int> turns;
    // The limit keeps a battle that neither side can decide from running forever. Such a battle
    // counts as not won.
    while (outcome.turns < longest) {
        const Next next = whatComesNext(battle, FriendCall::StandsBy);
        outcome.won = next == Next::Won;
        if (outcome.won || next == Next::Lost) break;
        // The address of the returned unit is the key, so units of the same kind are counted
        // apart.
        ++turns[&takeTurn(battle, player)];
        ++outcome.turns;
    }
    const auto standing = BattleUnitUtil::getPlayerSideSurviveUnits(battle);
    // Adds up an average: if two units stand at the end after 4 and 6 turns, 4/2 + 6/2 gives 5. If
    // nobody stands, the loop doesn't run, and the result stays 0 without a division by zero.
    for (const UnitState* unit : standing)
        outcome.turnsEach += static_cast<double>(turns[unit]) / static_cast<double>(standing.size());
    return outcome;
}

// Healing comes before `endWave` and goes to the survivors. After the last wave there is no next
// one to heal for, so it is left out.
inline void closeWave(Battle& battle) {
    if (!isLastWave(battle))
        for (UnitState* unit : BattleUnitUtil::getPlayerSideSurviveUnits(battle)) healBetweenWaves(*unit);
    endWave(battle);
}

// Both sides choose by themselves here. A wave that is not won is not closed either, so nobody is
// healed after it.
inline Outcome fightWave(Battle& battle) {
    startWave(battle);
    const Outcome outcome = fightOn(battle);
    if (outcome.won) closeWave(battle);
    return outcome;
}

// True when all waves from the current one on are won.
inline bool fightQuest(Battle& battle) {
    // Waves count from 0, so a quest of three waves is over when `wave` reaches 3. The first wave
    // that is not won ends the quest, and a battle already past its last wave gives true at once.
    while (battle.wave < static_cast<int>(battle.quest->battleDataList.size()))
        if (!fightWave(battle).won) return false;
    return true;
}

} // namespace battles
