// The records of one quest: its setup, its waves, its units with their drops. They are what the interrupted quest
// stores, so their names and types are a stored format.
#pragma once

#include "client/database/data/friends.h"
#include "client/database/data/player.h"
#include "client/database/data/quests.h"
#include "client/database/data/skills.h"
#include "client/database/data/units.h"
#include "stage/base/Bytes.h"

#include <array>
#include <memory>
#include <vector>

class QuestRows;
namespace stage {
class Value;
}

// An effect on a unit: an entry of a leader skill, a status change or an abnormal state. What `skillType` means differs
// with the use.
struct AdditionalEffectData {
    int skillType = 0, duration = 0, skillPower = 0, targetAttribute = 0;

    [[nodiscard]] static AdditionalEffectData createInstance(double type, double duration, double power,
                                                             double targetAttribute); // cut toward zero
};
FIELDS(AdditionalEffectData, skillType, duration, skillPower, targetAttribute)
ALIAS(AdditionalEffectData, "battleSystem.data.AdditionalEffectData")

struct DroppedItem {
    int item_type = 0, item_id = 0;
};
FIELDS(DroppedItem, item_type, item_id)

struct QuestDropItemData {
    int gold = 0;
    std::vector<DroppedItem> items; // one entry for each piece

    // From a list of {item_type, item_id, item_num}; none when that is empty.
    [[nodiscard]] static std::shared_ptr<QuestDropItemData> createInstance(const stage::Value& dropItems);
};
FIELDS(QuestDropItemData, gold, items)
ALIAS(QuestDropItemData, "battleSystem.data.QuestDropItemData")

struct QuestUnitData {
    TUserUnitModelData userUnitData; // enemies and lent units have one made for the purpose
    MUnitModelData masterUnitData;
    MUnitClientDataModelData masterUnitClientData;
    std::shared_ptr<MLeaderSkillModelData> leaderSkillData;
    std::shared_ptr<MActiveSkillModelData> activeSkillData1, activeSkillData2;
    std::shared_ptr<MActiveSkillClientDataModelData> activeSkillClientData1, activeSkillClientData2;
    std::shared_ptr<MPassiveSkillModelData> passiveSkillData;
    std::shared_ptr<QuestDropItemData> dropItem;
    int hitPoint = 0, maxHitPoint = 0, attack = 0, defense = 0, speed = 0;
    int critical = 10;                                      // percent
    int activeSkill1CoolTime = 0, activeSkill2CoolTime = 0; // own turns until the skill is ready
    bool isAccompanyUnit = false, isFriendUnit = false;

    // A fresh unit with everything that its master row names; none when there is no such row.
    [[nodiscard]] static std::shared_ptr<QuestUnitData> createInstance(const TUserUnitModelData& userUnit,
                                                                       const QuestRows& rows);
    // The unit that another player lends.
    [[nodiscard]] static std::shared_ptr<QuestUnitData> createAccompanyUnit(const LeaderUnit& unit, bool isFriend,
                                                                            const QuestRows& rows);
};
FIELDS(QuestUnitData, userUnitData, masterUnitData, masterUnitClientData, leaderSkillData, activeSkillData1,
       activeSkillData2, activeSkillClientData1, activeSkillClientData2, passiveSkillData, dropItem, hitPoint,
       maxHitPoint, attack, defense, speed, critical, activeSkill1CoolTime, activeSkill2CoolTime, isAccompanyUnit,
       isFriendUnit)
ALIAS(QuestUnitData, "battleSystem.data.QuestUnitData")

// Four places, any of them empty. The first is the leader's.
struct QuestParty {
    std::shared_ptr<QuestUnitData> position1UnitData, position2UnitData, position3UnitData, position4UnitData;

    [[nodiscard]] std::array<std::shared_ptr<QuestUnitData>, 4> units() const {
        return {position1UnitData, position2UnitData, position3UnitData, position4UnitData};
    }
};

// One wave of enemies.
struct QuestBattleData : QuestParty {};
FIELDS(QuestBattleData, position1UnitData, position2UnitData, position3UnitData, position4UnitData)
ALIAS(QuestBattleData, "battleSystem.data.QuestBattleData")

struct QuestData : QuestParty {
    static constexpr int QUEST_TYPE_NORMAL = 1, QUEST_TYPE_EVENT = 2, QUEST_TYPE_UNION = 3;
    static constexpr int BATTLE_DIFFICULTY_NORMAL = 1, BATTLE_DIFFICULTY_HARD = 2, BATTLE_DIFFICULTY_EXPERT = 3;

    int questType = 0;
    std::string questToken, unionBattleToken;
    bool isResumeQuest = false;
    // Only those of the quest's type; a union attack has no master row but its background.
    std::shared_ptr<MQuestModelData> questMasterData;
    std::shared_ptr<MEventQuestModelData> eventQuestMasterData;
    std::shared_ptr<MQuestBGModelData> questBGMasterData;
    std::shared_ptr<MEventQuestBGModelData> eventQuestBGMasterData;
    std::shared_ptr<MUnionBattleBGModelData> unionBattleBGMasterData;
    std::shared_ptr<QuestUnitData> friendUnitData;             // the accompanying unit, a friend's or not
    std::shared_ptr<TUserFriendListModelData> friendApplyData; // the player who lends it
    std::vector<std::shared_ptr<QuestBattleData>> battleDataList;
    std::vector<int> skillLevelUpUnitIds; // owned units whose skill may rise in this battle
    std::vector<int> flashedUnitIds;      // those whose skill has risen, each once, in order
    std::string narrationFileName;
    int battleDifficulty = 0, unionBattleBgId = 0;
    double yellCorrection = 0, enemyPrayCorrection = 0; // fractions: 0.125 is 12.5 %

    // From the store: the background, one of the quest's narrations and the deck in use. For a union attack the
    // configuration names the background's row.
    void setInitialData(int type, std::shared_ptr<MQuestModelData> quest = nullptr,
                        std::shared_ptr<MEventQuestModelData> eventQuest = nullptr, int unionBackground = 0);
    // The answers that start a quest and a union attack: tokens and waves of enemies.
    void parseJSONObject(const stage::Value& data, const QuestRows& rows);
    void parseJSONObjectForUnion(const stage::Value& data, const QuestRows& rows);
    // Whether there is anything to fight, and somebody to lead.
    [[nodiscard]] bool canStart() const { return position1UnitData && !battleDataList.empty(); }
};
FIELDS(QuestData, questType, questToken, unionBattleToken, isResumeQuest, questMasterData, eventQuestMasterData,
       questBGMasterData, eventQuestBGMasterData, unionBattleBGMasterData, position1UnitData, position2UnitData,
       position3UnitData, position4UnitData, friendUnitData, friendApplyData, battleDataList, skillLevelUpUnitIds,
       flashedUnitIds, narrationFileName, battleDifficulty, unionBattleBgId, yellCorrection, enemyPrayCorrection)
ALIAS(QuestData, "battleSystem.data.QuestData")

// The form in which an interrupted quest is stored. None is read from damaged bytes; those can only be cleared.
[[nodiscard]] stage::Bytes writeQuest(const QuestData& quest);
[[nodiscard]] std::shared_ptr<QuestData> readQuest(const stage::Bytes& bytes);
