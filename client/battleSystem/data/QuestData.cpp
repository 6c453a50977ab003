/*
 * Turns the server's answers and the master rows into the records of a quest. Both parse methods
 * hand the values of each enemy to QuestUnitData::createInstance, which joins them with the rows
 * that QuestRows gives, and put the result into a place of a wave. The unit that another player
 * lends is made the same way and then marked. An enemy whose master row is missing leaves its
 * place empty and the rest of the wave is still built. Parsing replaces the waves and the list of
 * skill level-ups, and leaves the party as it was.
 */
#include "client/battleSystem/data/QuestData.h"

#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/data/columns.h"
#include "client/framework/modelstore/convert.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"
#include "stage/base/numbers.h"

using stage::Value;

namespace {

// Index 0 stands for the server's position 1, and so on. The order ties the numbers in the keys to
// the members, so it must not change.
constexpr std::array POSITIONS = {&QuestParty::position1UnitData, &QuestParty::position2UnitData,
                                  &QuestParty::position3UnitData, &QuestParty::position4UnitData};

constexpr std::size_t MOST_PIECES = 99; // of one enemy. Each is shown; what is won is told by the clear

// The server sends a list, or one text with commas.
std::vector<int> toIds(const Value& value) {
    // Both forms are read without asking which one came: "3,5" gives 3 and 5 through its text, a
    // list gives its ids through its items.
    std::vector<int> ids = columnIds(value.text());
    for (const Value& id : value.items()) ids.push_back(id.toInt32());
    return ids;
}

} // namespace

AdditionalEffectData AdditionalEffectData::createInstance(double type, double duration, double power,
                                                          double targetAttribute) {
    return {stage::toInt32(type), stage::toInt32(duration), stage::toInt32(power), stage::toInt32(targetAttribute)};
}

std::shared_ptr<QuestDropItemData> QuestDropItemData::createInstance(const Value& dropItems) {
    const auto items = dropItems.items();
    // A record therefore means that the list had entries, not that something was won: entries of
    // other types alone give a record with no gold and no pieces.
    if (items.empty()) return nullptr;
    const auto drop = std::make_shared<QuestDropItemData>();
    for (const Value& item : items) {
        const int type = item["item_type"].toInt32(), count = item["item_num"].toInt32();
        // Gold is kept as one amount, so several gold entries add up.
        if (type == ItemType::GOLD) drop->gold = boundedSum(drop->gold, count);
        // The limit counts the pieces of the whole list, not of one entry: 60 pieces of one entry
        // and 60 of the next give 60 and 39. A count of zero or less adds nothing.
        if (type == ItemType::UNIT || type == ItemType::EVOLUTION_ITEM)
            for (int i = 0; i < count && drop->items.size() < MOST_PIECES; ++i)
                drop->items.push_back({type, item["item_id"].toInt32()});
    }
    return drop;
}

std::shared_ptr<QuestUnitData> QuestUnitData::createInstance(const TUserUnitModelData& userUnit,
                                                             const QuestRows& rows) {
    // The master row is the only one that a unit cannot do without. Callers have to test for null.
    const auto row = rows.unit(userUnit.mst_unit_id);
    if (!row) {
        rows.reportMissing("unit " + std::to_string(userUnit.mst_unit_id));
        return nullptr;
    }
    const auto made = std::make_shared<QuestUnitData>();
    made->userUnitData = userUnit;
    made->masterUnitData = *row;
    // Without this row the unit is still made, and its client data keeps the defaults.
    if (const auto display = rows.unitClientData(userUnit.mst_unit_id)) made->masterUnitClientData = *display;
    const MUnitModelData& master = made->masterUnitData;
    // The skills come from the master row, not from the user's unit. An id without a row leaves a
    // null pointer, so each has to be tested before use.
    made->leaderSkillData = rows.leaderSkill(master.def_leader_skill);
    made->activeSkillData1 = rows.activeSkill(master.def_active_skill_1);
    made->activeSkillData2 = rows.activeSkill(master.def_active_skill_2);
    made->activeSkillClientData1 = rows.activeSkillClientData(master.def_active_skill_1);
    made->activeSkillClientData2 = rows.activeSkillClientData(master.def_active_skill_2);
    made->passiveSkillData = rows.passiveSkill(master.def_passive_skill);
    // A new unit starts at full health. Enemies made in parseJSONObject name no bonus, so for them
    // the bonus columns keep their defaults.
    made->hitPoint = made->maxHitPoint = boundedSum(userUnit.hp, userUnit.bonus_hp);
    made->attack = boundedSum(userUnit.attack, userUnit.bonus_attack);
    made->defense = boundedSum(userUnit.defense, userUnit.bonus_defense);
    made->speed = boundedSum(userUnit.speed, userUnit.bonus_speed);
    return made;
}

// The two flags are separate because not every lender is a friend. The pause dialog, for one,
// tells them apart when it shows the lent leader skill.
std::shared_ptr<QuestUnitData> QuestUnitData::createAccompanyUnit(const LeaderUnit& unit, bool isFriend,
                                                                  const QuestRows& rows) {
    const auto made = createInstance(unit.leaderUnit(), rows);
    if (!made) return nullptr;
    made->isAccompanyUnit = true;
    made->isFriendUnit = isFriend;
    return made;
}

void QuestData::parseJSONObject(const Value& data, const QuestRows& rows) {
    questToken = data["quest_token"].toText();
    skillLevelUpUnitIds = toIds(data["skill_level_up_unit_ids"]);
    // Waves are appended below, so those of an earlier answer have to go first.
    battleDataList.clear();
    for (const Value& enemies : data["enemy_data"].items()) {
        // The wave enters the list before its places are read, so one without any usable enemy
        // still counts and the later waves keep their index.
        const auto wave = battleDataList.emplace_back(std::make_shared<QuestBattleData>());
        for (std::size_t place = 0; place < POSITIONS.size(); ++place) {
            // The columns of all places lie side by side in one map: for place 0 the name "hp"
            // reads "position_1_hp".
            const auto member = [&, prefix = "position_" + std::to_string(place + 1) + "_"](const char* name) {
                return enemies[prefix + name];
            };
            // An id that reads as zero or less marks an empty place.
            if (member("id").toInt32() <= 0) continue;
            const auto unit =
                QuestUnitData::createInstance({.mst_unit_id = member("id").toInt32(),
                                               .hp = member("hp").toInt32(),
                                               .attack = member("attack").toInt32(),
                                               .defense = member("defense").toInt32(),
                                               .speed = member("speed").toInt32(),
                                               .active_skill_1_level = member("active_skill_1_level").toInt32(),
                                               .active_skill_2_level = member("active_skill_2_level").toInt32()},
                                              rows);
            // The missing row has been reported by createInstance. The drop is set through the
            // pointer, so null must not get past here.
            if (!unit) continue;
            unit->dropItem = QuestDropItemData::createInstance(member("drop_items"));
            (*wave).*POSITIONS[place] = unit;
        }
    }
}

// Here each enemy is a map of its own, there is only one wave, and no drops are read.
void QuestData::parseJSONObjectForUnion(const Value& data, const QuestRows& rows) {
    unionBattleToken = data["union_battle_token"].toText();
    // This answer is not asked for such ids, so those of an earlier quest must not stay.
    skillLevelUpUnitIds.clear();
    const auto wave = std::make_shared<QuestBattleData>();
    for (std::size_t place = 0; place < POSITIONS.size(); ++place) {
        const Value& enemy = data["enemy_data"]["position_" + std::to_string(place + 1)];
        // A place that holds no map stays empty.
        if (!enemy.isMap()) continue;
        TUserUnitModelData unit;
        convert(enemy, unit); // its members have the names of the columns
        (*wave).*POSITIONS[place] = QuestUnitData::createInstance(unit, rows);
    }
    // Assigning replaces earlier waves, so no clearing is needed.
    battleDataList = {wave};
}
