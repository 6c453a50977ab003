/*
 * Supplies the tutorial with fixed data in place of a server: rows for the local database, two
 * battles, and the answers that would follow them. The attribute in TutorialProgress selects a
 * companion, on which the units, the deck, the first battle and several answers depend, so it must
 * be chosen first. Units and deck are stored before a battle is built, because the party is read
 * from them. The status rows and the canned answers repeat the same numbers and must be changed
 * together.
 */
#include "client/tutorial/TutorialData.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/ItemType.h"

#include <algorithm>

using stage::Value;

namespace {

// MATERIAL does double duty: it is the master id of all the materials and also the row id of the
// first one.
constexpr int MATERIAL = TutorialData::MATERIAL_IDS[0], FIRST_FRIEND = 21, SECOND_FRIEND = 81, GIANT = 120;
constexpr const char* TOKEN = "00000000000000000000000000000000"; // never sent

struct Stats {
    int hp, attack, defense, speed;
};

// The unit id is used as both master id and row id, so later writes find the same row.
struct Companion {
    int unitId;
    std::array<int, 2> beasts; // before and behind the recruit in the first battle; the player keeps them
    Stats strengthened;
};
// By attribute, from 1.
constexpr std::array<Companion, 3> COMPANIONS = {{
    {21, {123, 125}, {1453, 403, 413, 479}},
    {27, {121, 123}, {1468, 481, 410, 325}},
    {24, {125, 121}, {1524, 408, 483, 269}},
}};

// Attribute 2 gives index 1, the companion with unit 27. Anything outside 1 to 3 makes at() throw,
// so ask hasCompanion() first.
const Companion& companion() {
    return COMPANIONS.at(static_cast<std::size_t>(TutorialProgress::row().attribute_id - 1));
}

void setStats(TUserUnitModelData& unit, const Stats& stats) {
    unit.hp = stats.hp;
    unit.attack = stats.attack;
    unit.defense = stats.defense;
    unit.speed = stats.speed;
}

// Leaves the stats at their defaults; the callers fill them in.
TUserUnitModelData novice(int masterId) {
    TUserUnitModelData unit;
    unit.mst_unit_id = masterId;
    unit.level = unit.charisma = unit.active_skill_1_level = unit.active_skill_2_level = 1;
    return unit;
}

// For a unit whose numbers play no part.
TUserUnitModelData allOnes(int masterId) {
    TUserUnitModelData unit = novice(masterId);
    setStats(unit, {1, 1, 1, 1});
    unit.bonus_hp = unit.bonus_attack = unit.bonus_defense = unit.bonus_speed = 1;
    return unit;
}

// Makes the unit a row of user 1, the same user that writeDeck names.
TUserUnitModelData owned(TUserUnitModelData unit, int id, int exp) {
    unit.user_unit_id = id;
    unit.user_id = unit.skill_level_up_bonus_rate = 1;
    unit.exp = exp;
    unit.created = "2014-10-02 00:00:0";
    return unit;
}

// Takes the starting stats from the master row. That row must exist, as value() throws without it.
void writeFighter(int id) {
    const MUnitModelData master = MUnitModel::findone({{"mst_unit_id", id}}).value();
    TUserUnitModelData unit = owned(novice(id), id, master.def_exp);
    unit.charisma = master.def_charisma;
    setStats(unit, {master.def_hp, master.def_attack, master.def_defense, master.def_speed});
    TUserUnitModel::replace(unit);
}

// Row id and master id are separate here because several materials share one master.
void writeExtra(int id, int masterId) {
    TUserUnitModel::replace(owned(allOnes(masterId), id, 1));
}

// Carries the row id that writeFighter gave the companion, so storing it replaces the level 1 row.
// The strengthening answer uses the same record, which keeps the answer and the database alike.
TUserUnitModelData strengthened() {
    constexpr int LEVEL = 3, EXP = 1600;
    const Companion& chosen = companion();
    TUserUnitModelData unit = owned(novice(chosen.unitId), chosen.unitId, EXP);
    unit.level = LEVEL;
    setStats(unit, chosen.strengthened);
    return unit;
}

// Both decks have key 1, so the later one replaces the earlier. A `second` of 0 leaves that place
// empty.
void writeDeck(int second) {
    TUserDeckModel::replace(TUserDeckModelData{.user_deck_id = 1,
                                               .user_id = 1,
                                               .user_deck_no = 1,
                                               .position_1 = companion().unitId,
                                               .position_2 = second,
                                               .primary_flg = 1});
}

struct Status {
    int exp, rank, maxFriendCount, gold;
};

void writeStatus(const Status& canned) {
    constexpr int STAMINA = 31, MAX_UNITS = 7;
    UserStatusData& status = UserStatusData::instance();
    LocalDB::transaction([&] {
        // Experience goes before rank, because whatever shows the rank shows the experience with
        // it.
        status.setExp(canned.exp);
        status.setRank(canned.rank);
        status.setMaxStamina(STAMINA);
        status.setMaxFriendCount(canned.maxFriendCount);
        status.setMaxUnitCount(MAX_UNITS);
        status.setStamina(STAMINA);
        status.setGold(canned.gold);
        status.setOrb(0); // last: it stores what the others have not
    });
}

// Both quests have the id 1 and differ only in background, boss and music.
MQuestModelData questRow(int background, int boss, int music) {
    MQuestModelData quest;
    quest.mst_quest_id = quest.mst_quest_list_id = quest.quest_no = quest.type = 1;
    quest.mst_quest_bg_id = background;
    quest.name = "森の奥へ";
    quest.stamina_cost = 6;
    quest.boss_unit_id = boss;
    quest.bgm_id = music;
    quest.boss_bgm_id = 140;
    quest.narration_ids = "257";
    return quest;
}

Value unitItem(int id) {
    return {{"item_type", ItemType::UNIT}, {"item_id", id}, {"item_num", 1}};
}

struct Enemy {
    int id;
    Stats stats;
    bool dropsItself = true;
};

// Puts all enemies into a single wave, with places counted from 1: the second enemy's hp is stored
// as position_2_hp.
Value questStart(std::initializer_list<Enemy> enemies) {
    Value wave;
    int position = 0;
    for (const Enemy& enemy : enemies) {
        const std::string prefix = "position_" + std::to_string(++position) + "_";
        const Value fields = {{"id", enemy.id},
                              {"level", 1},
                              {"hp", enemy.stats.hp},
                              {"attack", enemy.stats.attack},
                              {"defense", enemy.stats.defense},
                              {"speed", enemy.stats.speed},
                              {"active_skill_1_level", 1},
                              {"active_skill_2_level", 1},
                              {"drop_items", enemy.dropsItself ? Value::list({unitItem(enemy.id)}) : Value::list()}};
        for (const auto& [name, value] : fields.members()) wave.set(prefix + name, value);
    }
    return {{"quest_token", TOKEN}, {"enemy_data", Value::list({wave})}};
}

// The party comes from the stored deck.
std::shared_ptr<QuestData> makeQuest(const MQuestModelData& row, const Value& start, const TUserUnitModelData& lent,
                                     bool isFriend) {
    auto quest = std::make_shared<QuestData>();
    quest->setInitialData(QuestData::QUEST_TYPE_NORMAL, std::make_shared<MQuestModelData>(row));
    quest->parseJSONObject(start, QuestRows::stored());
    quest->friendUnitData = QuestUnitData::createInstance(lent, QuestRows::stored());
    // The lent unit may be missing, so the flags are set only when there is one.
    if (quest->friendUnitData) {
        quest->friendUnitData->isAccompanyUnit = true;
        quest->friendUnitData->isFriendUnit = isFriend;
    }
    return quest;
}

// The envelope of a successful answer, so that canned data can be read like a real one.
Value answerWith(Value data) {
    return {{"status", 200}, {"token", TOKEN}, {"data", std::move(data)}};
}

// One number stands for both earlier limits, which works because they are equal each time: 30
// before the first battle and 31 before the second. After the second, the status has 31 stamina
// still, but 32 friends.
Value questEnd(int gold, int exp, int limitsBefore, Value units, Value clearItems) {
    return answerWith({{"gold", gold},
                       {"exp", exp},
                       {"units", std::move(units)},
                       {"evolution_items", Value::list()},
                       {"clear_items", std::move(clearItems)},
                       {"charisma_items", Value::list()},
                       {"rankup_data", {{"pre_max_stamina", limitsBefore}, {"pre_max_friend_count", limitsBefore}}}});
}

} // namespace

bool TutorialData::hasCompanion() {
    const int attributeId = TutorialProgress::row().attribute_id;
    return attributeId >= 1 && attributeId <= std::ssize(COMPANIONS);
}
int TutorialData::companionId() {
    return companion().unitId;
}

std::shared_ptr<QuestData> TutorialData::setUpBattle1() {
    // setUserUnitData1 opens a transaction of its own inside this one, so transactions must be
    // able to nest.
    LocalDB::transaction([] {
        setUserUnitData1();
        setBeforeDeckData();
    });
    return makeQuest(getMasterQuestData(), getBattleEnemyData1(), getFriendData(), true);
}

// Adds one unit only. The other units and the deck must still be there from the earlier steps.
std::shared_ptr<QuestData> TutorialData::setUpBattle2() {
    setUserUnitData2();
    return makeQuest(getMasterQuestData2(), getBattleEnemyData2(), getFriendData2(), false);
}

// Starts from an empty table. The row ids of the companion, the beasts, the recruit and the
// materials must all differ, or one replace would overwrite another.
void TutorialData::setUserUnitData1() {
    LocalDB::transaction([] {
        TUserUnitModel::delAll();
        writeFighter(companionId());
        for (const int beast : companion().beasts) writeExtra(beast, beast);
        writeFighter(RECRUIT_ID);
        for (const int id : MATERIAL_IDS) writeExtra(id, MATERIAL);
    });
}
void TutorialData::setUserUnitData2() {
    writeExtra(SECOND_FRIEND, SECOND_FRIEND);
}
// Needs no delete first, since the row id is the one already stored.
void TutorialData::updateUserUnitData() {
    TUserUnitModel::replace(strengthened());
}
void TutorialData::delMaterials() {
    for (const int id : MATERIAL_IDS) TUserUnitModel::del({{"user_unit_id", id}});
}

// The companion fights alone at first; the recruit takes the second place in the later deck.
void TutorialData::setBeforeDeckData() {
    writeDeck(0);
}
void TutorialData::setAfterDeckData() {
    writeDeck(RECRUIT_ID);
}

void TutorialData::setUserStatusData() {
    // Experience and gold are those of the first clear answer.
    writeStatus({.exp = 50, .rank = 2, .maxFriendCount = 31, .gold = 3200});
}
void TutorialData::setUserStatusData2() {
    // The experience is the 50 from before plus the 170 of the second clear answer.
    writeStatus({.exp = 220, .rank = 3, .maxFriendCount = 32, .gold = 1700});
}

// The player's status is left as it is.
void TutorialData::delTutorialData() {
    LocalDB::transaction([] {
        TUserDeckModel::delAll();
        TUserUnitModel::delAll();
    });
}

MQuestModelData TutorialData::getMasterQuestData() {
    return questRow(1, 136, 124);
}
MQuestModelData TutorialData::getMasterQuestData2() {
    return questRow(4, GIANT, 130);
}

TUserUnitModelData TutorialData::getFriendData() {
    return allOnes(FIRST_FRIEND);
}
TUserUnitModelData TutorialData::getFriendData2() {
    return allOnes(SECOND_FRIEND);
}

Value TutorialData::getBattleEnemyData1() {
    constexpr Stats BEAST = {321, 1, 1, 100}, RECRUIT = {300, 50, 50, 100};
    const auto& beasts = companion().beasts;
    // The recruit stands in the middle: for attribute 1 the wave is 123, the recruit, 125. Each of
    // the three drops itself.
    return questStart({{beasts[0], BEAST}, {RECRUIT_ID, RECRUIT}, {beasts[1], BEAST}});
}
Value TutorialData::getBattleEnemyData2() {
    // Drops nothing, in keeping with the second clear answer, which lists no units.
    return questStart({{GIANT, {10000, 1355, 1370, 1359}, false}});
}

Value TutorialData::getClearQuestAPIData() {
    // Lists the beasts by rising id whatever their places in battle: for attribute 3, 125 and 121
    // become 121 and 125. std::minmax returns references here, which stay valid because COMPANIONS
    // is static.
    const auto beasts = std::minmax(companion().beasts[0], companion().beasts[1]);
    Value spoils = Value::list();
    // Five units in all: the two materials are the reward for clearing, listed again as clear
    // items, and the other three are what the enemies dropped.
    for (const int id : {MATERIAL, MATERIAL, beasts.first, beasts.second, RECRUIT_ID})
        spoils.add({{"user_unit_id", id}, {"mst_unit_id", id}});
    return questEnd(3200, 50, 30, {{"user_units", spoils}, {"new_units", Value::list({RECRUIT_ID})}},
                    Value::list({unitItem(MATERIAL), unitItem(MATERIAL)}));
}
Value TutorialData::getClearQuestAPIData2() {
    return questEnd(1700, 170, 31, Value::map(), Value::list());
}

Value TutorialData::getStrengthenAPIDummyData() {
    Value unit;
    const TUserUnitModelData row = strengthened();
    // Copies every field under its model name, so a field added to the row appears in the answer
    // too.
    eachField(row, [&](std::string_view name, const auto& field) { unit.set(name, field); });
    return answerWith({{"user_unit", unit}, {"great_success_flg", 1}});
}
