// What the records of a quest take from the store, and how a quest is kept there.
#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/data/columns.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/units.h"
#include "client/error/ErrorLogger.h"
#include "client/utils/MathUtil.h"
#include "stage/data/serial.h"

namespace {

// The first row in which the column has this value.
template <class Model> std::shared_ptr<typename Model::ModelData> row(SqlText column, int id) {
    // Each call makes a new record, so two units with the same skill do not share one.
    auto found = Model::findone({{column, id}});
    return found ? std::make_shared<typename Model::ModelData>(std::move(*found)) : nullptr;
}

// Rows with client data are found by the id of the unit or skill they belong to. Nothing is kept
// between calls: a unit whose master row exists costs eight lookups.
class StoredRows final : public QuestRows {
public:
    std::shared_ptr<MUnitModelData> unit(int id) const override { return row<MUnitModel>("mst_unit_id", id); }
    std::shared_ptr<MUnitClientDataModelData> unitClientData(int unitId) const override {
        return row<MUnitClientDataModel>("mst_unit_id", unitId);
    }
    std::shared_ptr<MLeaderSkillModelData> leaderSkill(int id) const override {
        return row<MLeaderSkillModel>("mst_leader_skill_id", id);
    }
    std::shared_ptr<MActiveSkillModelData> activeSkill(int id) const override {
        return row<MActiveSkillModel>("mst_active_skill_id", id);
    }
    std::shared_ptr<MActiveSkillClientDataModelData> activeSkillClientData(int skillId) const override {
        return row<MActiveSkillClientDataModel>("mst_active_skill_id", skillId);
    }
    std::shared_ptr<MPassiveSkillModelData> passiveSkill(int id) const override {
        return row<MPassiveSkillModel>("mst_passive_skill_id", id);
    }
    // An empty text stands for a missing row, which QuestFiles relies on to leave the name out.
    std::string fileName(int id) const override {
        const auto file = row<MFileClientDataModel>("mst_file_client_data_id", id);
        return file ? file->file_name : std::string();
    }
    // The error is logged and not thrown, so the caller goes on without the row.
    void reportMissing(const std::string& what) const override {
        ErrorLogger::logError(GameError("a quest needs " + what + ", which is in no table", 0));
    }
};

// Draws one id from a comma-separated list, each call anew. With "4,0" the draw can fall on 0,
// which means no narration.
std::string drawNarration(const std::string& ids) {
    const std::vector<int> files = columnIds(ids);
    // Without an entry there is no index to draw; the upper bound below would be -1.
    if (files.empty()) return {};
    const int drawn = files[static_cast<std::size_t>(MathUtil::getRandomNumber(0, static_cast<int>(files.size()) - 1))];
    return drawn > 0 ? QuestRows::stored().fileName(drawn) : std::string();
}

} // namespace

const QuestRows& QuestRows::stored() {
    // Made at the first call and kept until the program ends, so objects such as QuestFiles may
    // hold the reference.
    static const StoredRows rows;
    return rows;
}

// Neither the waves nor the accompanying unit are touched here. A background whose branch is not
// taken keeps its earlier value.
void QuestData::setInitialData(int type, std::shared_ptr<MQuestModelData> quest,
                               std::shared_ptr<MEventQuestModelData> eventQuest, int unionBackground) {
    questType = type;
    questMasterData = std::move(quest);
    eventQuestMasterData = std::move(eventQuest);
    // The row that is handed in decides here, not the type. The parameters have been moved from,
    // so only the members may be read from now on.
    if (questMasterData) {
        questBGMasterData = row<MQuestBGModel>("mst_quest_bg_id", questMasterData->mst_quest_bg_id);
        narrationFileName = drawNarration(questMasterData->narration_ids);
    }
    if (eventQuestMasterData) {
        eventQuestBGMasterData =
            row<MEventQuestBGModel>("mst_event_quest_bg_id", eventQuestMasterData->mst_event_quest_bg_id);
        narrationFileName = drawNarration(eventQuestMasterData->narration_ids);
    }
    // A union attack hands in no quest row, so its background is found by the id from the
    // configuration.
    if (type == QUEST_TYPE_UNION)
        unionBattleBGMasterData = row<MUnionBattleBGModel>("mst_union_battle_bg_id", unionBackground);

    // Zero or less is an empty place and passes silently. A positive id without a row is reported,
    // and the place stays empty as well.
    const auto unitOf = [](int userUnitId) {
        if (userUnitId <= 0) return std::shared_ptr<QuestUnitData>();
        // Two steps: the player's own row gives the strengths, and createInstance finds the master
        // row through it. Either can be missing.
        if (const auto unit = row<TUserUnitModel>("user_unit_id", userUnitId))
            return QuestUnitData::createInstance(*unit, QuestRows::stored());
        QuestRows::stored().reportMissing("the player's unit " + std::to_string(userUnitId));
        return std::shared_ptr<QuestUnitData>();
    };
    // Without a deck in use a default record stands in. All four places are assigned in any case,
    // so no unit of an earlier deck remains; canStart() then tells whether there is a leader.
    const auto deck = TUserDeckModel::primary().value_or(TUserDeckModelData());
    position1UnitData = unitOf(deck.position_1);
    position2UnitData = unitOf(deck.position_2);
    position3UnitData = unitOf(deck.position_3);
    position4UnitData = unitOf(deck.position_4);
}

stage::Bytes writeQuest(const QuestData& quest) {
    return stage::serial::write(quest);
}

// Only a DataError becomes null; other exceptions pass through. The caller has to test the result
// before resuming.
std::shared_ptr<QuestData> readQuest(const stage::Bytes& bytes) {
    try {
        return std::make_shared<QuestData>(stage::serial::read<QuestData>(bytes));
    } catch (const stage::DataError&) {
        return nullptr;
    }
}
