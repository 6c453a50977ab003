// A quest as it is set up: from the deck in use, the master rows and the answer of the server.
#include "client/database/model/quests.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "stage/Stage.h"
#include "stage/data/Value.h"
#include "tests/support/StoreTest.h"

#include <set>

using stage::parseJson;

namespace {

class Quests : public StoreTest {
protected:
    // One unit, 22, with the rows that a party member is joined from: its client data, leader
    // skill 1 and active skill 13. What it lacks, such as a second active skill, must come out
    // empty.
    Quests() {
        MUnitModel::insert({.mst_unit_id = 22, .name = "カイル", .def_leader_skill = 1, .def_active_skill_1 = 13});
        MUnitClientDataModel::insert({.mst_unit_client_data_id = 5, .mst_unit_id = 22, .width = 90});
        MLeaderSkillModel::insert({.mst_leader_skill_id = 1, .skill_power = 10});
        MActiveSkillModel::insert({.mst_active_skill_id = 13, .cool_time = 3});
        MActiveSkillClientDataModel::insert({.mst_active_skill_client_data_id = 6, .mst_active_skill_id = 13});
    }
};

} // namespace

TEST_F(Quests, TakeTheirPartyAndScenesFromTheStore) {
    const stage::Stage chance({.display = stage::Settings::Display::None,
                               .byHand = true,
                               .cacheFolder = folder, // for the log: unit 502 is missing
                               .randomSeed = 1});
    TUserUnitModel::insert({.user_unit_id = 501, .mst_unit_id = 22, .hp = 300, .attack = 50, .bonus_hp = 20});
    // Deck 2 carries primary_flg and is the one in use, so the unit 999 of this deck must not turn
    // up in position 1.
    TUserDeckModel::insert({.user_deck_id = 1, .position_1 = 999});
    TUserDeckModel::insert({.user_deck_id = 2, .position_2 = 501, .position_3 = 502, .primary_flg = 1});
    MQuestBGModel::insert({{.units_at_on = 3}, 11});
    MUnionBattleBGModel::insert({{.units_at_on = 2}, 7});
    MFileClientDataModel::insert({.mst_file_client_data_id = 257, .file_name = "voice_257"});
    auto row = std::make_shared<MQuestModelData>();
    row->mst_quest_bg_id = 11;
    // One id is drawn from this list at each set-up: 257 leads to voice_257, 0 to no narration.
    row->narration_ids = "257,0";

    std::set<std::string> narrations;
    QuestData quest;
    // Fifty draws from a fixed seed bring up both. The same quest is used again, so a draw of 0
    // must also clear the name left by the last one.
    for (int i = 0; i < 50; ++i) {
        quest.setInitialData(QuestData::QUEST_TYPE_NORMAL, row);
        narrations.insert(quest.narrationFileName);
    }
    EXPECT_EQ(narrations, (std::set<std::string>{"", "voice_257"}));
    EXPECT_EQ(quest.questBGMasterData->units_at_on, 3);
    ASSERT_TRUE(quest.position2UnitData);
    // Position 3 names unit 502, which has no row: that place stays empty and the rest of the
    // party stands.
    EXPECT_FALSE(quest.position1UnitData || quest.position3UnitData || quest.position4UnitData);
    const QuestUnitData& unit = *quest.position2UnitData;
    // 300 of its own and a bonus of 20.
    EXPECT_EQ(unit.hitPoint, 320);
    EXPECT_EQ(unit.maxHitPoint, 320);
    EXPECT_EQ(unit.masterUnitClientData.width, 90);
    EXPECT_EQ(unit.leaderSkillData->skill_power, 10);
    EXPECT_EQ(unit.activeSkillData1->cool_time, 3);
    EXPECT_TRUE(unit.activeSkillClientData1);
    EXPECT_FALSE(unit.activeSkillData2 || unit.activeSkillClientData2 || unit.passiveSkillData || unit.dropItem);

    QuestData attack;
    // A union battle is set up without a quest row; 7 is the key of its background, and the party
    // still comes from the deck.
    attack.setInitialData(QuestData::QUEST_TYPE_UNION, nullptr, nullptr, 7);
    EXPECT_EQ(attack.unionBattleBGMasterData->units_at_on, 2);
    EXPECT_TRUE(attack.position2UnitData);
}

TEST_F(Quests, TakeTheirEnemiesFromTheAnswer) {
    QuestData quest;
    quest.parseJSONObject(parseJson(R"({"quest_token": "abc", "skill_level_up_unit_ids": ["12", 7], "enemy_data": [
        {"position_1_id": "0", "position_2_id": "22", "position_2_hp": "150", "position_2_active_skill_1_level": 4,
         "position_2_drop_items": [{"item_type": "1", "item_num": "30"}, {"item_type": 4, "item_id": "129", "item_num": 2},
                                   {"item_type": 2, "item_id": 1, "item_num": 1}, {"item_type": 1, "item_num": 5}]},
        {"position_4_id": 22, "position_4_drop_items": []}]})"),
                          QuestRows::stored());
    EXPECT_EQ(quest.questToken, "abc");
    EXPECT_EQ(quest.skillLevelUpUnitIds, (std::vector{12, 7}));
    ASSERT_EQ(quest.battleDataList.size(), 2);
    const auto first = quest.battleDataList[0]->units(), second = quest.battleDataList[1]->units();
    // An id of "0" and an id that is missing both leave the place empty.
    EXPECT_FALSE(first[0] || first[2] || first[3] || second[0]);
    EXPECT_EQ(first[1]->hitPoint, 150);
    EXPECT_EQ(first[1]->userUnitData.active_skill_1_level, 4);
    // Items of type 1 are gold and are added up: 30 and 5.
    EXPECT_EQ(first[1]->dropItem->gold, 35);
    ASSERT_EQ(first[1]->dropItem->items.size(), 2);
    // 129 comes first in the answer but stands second here, so the list does not keep the order of
    // the answer.
    EXPECT_EQ(first[1]->dropItem->items[1].item_id, 129);
    // An empty list of drops gives no dropItem at all, not an empty one.
    EXPECT_FALSE(second[3]->dropItem);

    quest.parseJSONObjectForUnion(
        parseJson(
            R"({"union_battle_token": "def", "enemy_data": {"position_3": {"mst_unit_id": 22, "speed": 8, "bonus_speed": "2"}}})"),
        QuestRows::stored());
    // Here enemy_data is one object and not a list, which makes one battle. The same quest is
    // parsed again, so the two battles and two skill ids of the first answer must go.
    ASSERT_EQ(quest.battleDataList.size(), 1);
    EXPECT_TRUE(quest.skillLevelUpUnitIds.empty());
    // 8 and the bonus of 2, which comes as a text.
    EXPECT_EQ(quest.battleDataList[0]->position3UnitData->speed, 10);

    const auto lent =
        QuestUnitData::createAccompanyUnit({.leader_unit_mst_id = 22, .leader_unit_hp = 9}, true, QuestRows::stored());
    EXPECT_TRUE(lent->isAccompanyUnit && lent->isFriendUnit);
    EXPECT_EQ(lent->hitPoint, 9);
    // -2.5 is cut towards zero; rounding down would give -3.
    EXPECT_EQ(AdditionalEffectData::createInstance(4, 3.9, -2.5, 6).skillPower, -2);
}
