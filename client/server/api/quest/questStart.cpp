/*
 * Asks the server who may come along, then starts the chosen quest and books the start on the
 * device. The static readers playersIn and questIn turn an answer into data for the caller and
 * write nothing themselves. When a start succeeds, okStatusProcess first writes the quest's status
 * and the companion to the tables, then takes the stamina from UserStatusData. ChosenQuest decides
 * at each step whether the normal or the event side is meant.
 */
#include "client/server/api/quest/questStart.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/LocalDB.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/DateUtil.h"
#include "client/utils/amounts.h"

namespace {

// Inserts only where no row exists yet, so a quest that was cleared before keeps that status
// instead of falling back to challenged.
void markChallenged(const ChosenQuest& quest) {
    constexpr int CHALLENGED = TUserQuestClearStatusModel::STATUS_CHALLENGED;
    if (quest.normal()) {
        if (!TUserQuestClearStatusModel::findone({{"mst_quest_id", quest.id()}}))
            TUserQuestClearStatusModel::insert({.mst_quest_id = quest.id(), .status = CHALLENGED});
    } else if (!TUserEventQuestClearStatusModel::findone({{"mst_event_quest_id", quest.id()}})) {
        TUserEventQuestClearStatusModel::insert({.mst_event_quest_id = quest.id(), .status = CHALLENGED});
    }
}

} // namespace

GetAccompanyListAPI::GetAccompanyListAPI(int requestCount, Callback completeCallback)
    : AuthenticateAPIBase({.file = "get_accompany_list",
                           .urlVariables = {{"list_num", requestCount}},
                           .completeCallback = std::move(completeCallback)}) {}

std::vector<TUserFriendListModelData> GetAccompanyListAPI::playersIn(const stage::Value& answer) {
    std::vector<TUserFriendListModelData> players;
    for (const stage::Value& player : answer["data"].items())
        players.push_back(TUserFriendListModel::toModelData(TUserFriendListModel::parseData(player)));
    return players;
}

// The master row is copied into an object of its own, so the result does not depend on how long
// `chosen` lives. An event quest leaves the normal row null.
std::shared_ptr<QuestData> StartQuestAPI::questIn(const stage::Value& answer, const ChosenQuest& chosen) {
    auto quest = std::make_shared<QuestData>();
    if (chosen.normal()) {
        quest->setInitialData(QuestData::QUEST_TYPE_NORMAL, std::make_shared<MQuestModelData>(*chosen.normal()));
    } else {
        quest->setInitialData(QuestData::QUEST_TYPE_EVENT, nullptr,
                              std::make_shared<MEventQuestModelData>(*chosen.event()));
    }
    quest->parseJSONObject(answer["data"], QuestRows::stored());
    return quest;
}

// The base is built before the members, so the fields are read from `masterQuestData` before it is
// moved into _masterQuestData.
StartQuestAPI::StartQuestAPI(ChosenQuest masterQuestData, int accompanyUserId, int userDeckId,
                             Callback completeCallback)
    : UpdateRequestAPIBase({.file = "start_quest",
                            .urlVariables = {{"type", masterQuestData.normal() ? TYPE_NORMAL_QUEST : TYPE_EVENT_QUEST},
                                             {"quest_id", masterQuestData.id()},
                                             {"accompany_user_id", accompanyUserId},
                                             {"deck_id", userDeckId}},
                            .completeCallback = std::move(completeCallback),
                            .hasCheckDateChanged = true}),
      _masterQuestData(std::move(masterQuestData)) {}

void StartQuestAPI::okStatusProcess() {
    const std::int64_t time = answer()["current_time"].toInt64();
    // An answer without a time falls back to the device's clock.
    const std::int64_t now = time > 0 ? time : static_cast<std::int64_t>(DateUtil::currentTime());
    // One transaction, so the status and the companion are stored together or not at all.
    LocalDB::transaction([&] {
        markChallenged(_masterQuestData);
        TUserAccompanyCacheModel::insert(
            {.user_id = sent("accompany_user_id").toInt32(), .created = std::to_string(now)});
    });
    UserStatusData& player = UserStatusData::instance();
    player.setStamina(boundedRest(player.stamina(), _masterQuestData.row().stamina_cost));
    // The time stamp marks where recovery began. With 50 of 50 and a cost of 8, 42 are left and it
    // starts now. If it is already running it stays, or the time waited so far would be lost. A
    // player still at or above the maximum after paying, say 52 of 50, starts nothing.
    if (player.stamina() < player.maxStamina() && player.staminaTimeStamp() <= 0) player.setStaminaTimeStamp(now);
}

// False leaves the refusal to the general handling; the cases named here show their own dialog.
bool StartQuestAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::STAMINA_SHOTAGE:
        return showShortage();
    case ErrorCode::EVENT_QUEST_ALREADY_FINISHED:
    case ErrorCode::QUEST_REQUIREMENT_NOT_MET:
    case ErrorCode::QUEST_MIDDLE_DATA_NOT_FOUND:
        return showMessage();
    default:
        return false;
    }
}
