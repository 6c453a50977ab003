/*
 * Ends or extends a running quest. A clear stores its results in one transaction, then compares
 * the player before and after to report a new rank, and last reacts to cleared missions and to the
 * unlocking of unions. Giving up and continuing only build their requests here; their base classes
 * do the bookkeeping.
 */
#include "client/server/api/quest/questEnd.h"

#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"

using stage::Value;

// The ids are copied, as the quest data may be gone when the answer comes. A kind of quest without
// a master record gets 0, which okStatusProcess takes as nothing to mark as cleared.
ClearQuestAPI::ClearQuestAPI(const QuestData& questData, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "clear_quest",
                            .urlVariables = {{"skill_level_up_unit_ids", Value::list({questData.flashedUnitIds.begin(),
                                                                                      questData.flashedUnitIds.end()})},
                                             {"quest_token", questData.questToken}},
                            .completeCallback = std::move(completeCallback)}),
      _questId(questData.questMasterData ? questData.questMasterData->mst_quest_id : 0),
      _eventQuestId(questData.eventQuestMasterData ? questData.eventQuestMasterData->mst_event_quest_id : 0) {}

void ClearQuestAPI::okStatusProcess() {
    UserStatusData& player = UserStatusData::instance();
    // This has to be a copy taken before the transaction: parseData changes the player, and the
    // old rank and limits are needed afterwards.
    const TUserStatusModelData before = player.modelData();
    LocalDB::transaction([&] {
        TUserQuestResumeDataModel::clear();
        if (_questId != 0) TUserQuestClearStatusModel::addClearStatus(_questId);
        if (_eventQuestId != 0) TUserEventQuestClearStatusModel::addClearStatus(_eventQuestId);
        storeGifts(data()["units"]["user_units"], data()["evolution_items"]);
        for (const Value& unit : data()["skill_level_up_units"].items()) TUserUnitModel::replace(unit);
        // Last, since the header follows at once, and would not follow back if a write before it failed.
        if (const Value& userStatus = data()["user_status"]; userStatus.isMap()) player.parseData(userStatus);
    });

    // From rank 9 to 10, "rankup_data" gets 9 as "pre_rank" along with the old limits, since the
    // player holds only the new values by now. At an unchanged rank nothing is sent or added.
    if (player.rank() > before.rank) {
        AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_TUTORIAL_ACHIEVEMENT_LV, "", 0, "",
                                                   player.rank());
        addToData("rankup_data", {{"pre_rank", before.rank},
                                  {"pre_max_stamina", before.max_stamina},
                                  {"pre_max_friend_count", before.max_friend}});
    }
    // A cleared mission makes the home page data outdated, so the time of its last fetch goes back
    // to 0.
    if (data()["mission_clear_flg"].toInt32() == 1) GetMyPageDataAPI::lastGetDataTime() = 0;
    UnionStatusData& unions = UnionStatusData::instance();
    // An event quest leaves _questId at 0, which must not match a required id of 0. The status
    // changes only while unions are locked, so clearing the same quest again cannot reset a player
    // who has joined one.
    if (unions.isLocked() && _questId != 0 && _questId == ApplicationConfig::instance().unionUnlockRequiredQuestId)
        unions.setStatus(UnionStatusData::STATUS_NOT_JOINED);
}

GiveUpQuestAPI::GiveUpQuestAPI(const std::string& questToken, int battleNumber, Callback completeCallback)
    : GiveUpAPIBase({.file = "giveup_quest",
                     .urlVariables = {{"battle_num", battleNumber}, {"quest_token", questToken}},
                     .completeCallback = std::move(completeCallback)}) {}

RetryQuestAPI::RetryQuestAPI(const std::string& questToken, int retryCount, Callback completeCallback)
    : RetryAPIBase({.file = "retry_quest",
                    .urlVariables = {{"quest_token", questToken}, {"retry_num", retryCount}},
                    .completeCallback = std::move(completeCallback)}) {}
