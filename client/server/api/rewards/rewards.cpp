/*
 * Stores what the server hands out for presents and missions. RewardAPIBase does the shared part:
 * it takes over the player's status and passes units and items to storeGifts. Each subclass wraps
 * that in a transaction of its own and also settles the source, so a gift and its present or
 * mission change together. Known refusals end in the base with a message, a fresh fetch and then
 * the error callback.
 */
#include "client/server/api/rewards/rewards.h"

#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"

using stage::Value;

// Units arrive as whole rows and replace what is there, but items are added: 3 held and an add_num
// of 2 make 5. The same entries must therefore not pass through here twice. The subclasses call
// this within their own transaction, so transactions are nested here.
void storeGifts(const Value& userUnits, const Value& evolutionItems) {
    LocalDB::transaction([&] {
        for (const Value& unit : userUnits.items()) TUserUnitModel::replace(unit);
        for (const Value& item : evolutionItems.items())
            TUserEvolutionItemModel::add(item["mst_evolution_item_id"].toInt32(), item["add_num"].toInt32());
    });
}

RewardAPIBase::RewardAPIBase(Request request, std::function<void()> errorCallback)
    : UpdateRequestAPIBase(std::move(request)), _errorCallback(std::move(errorCallback)) {}

void RewardAPIBase::okStatusProcess() {
    if (const Value& status = data()["user_status"]; !status.isNone()) UserStatusData::instance().parseData(status);
    storeGifts(data()["user_units"], data()["evolution_items"]);
}

bool RewardAPIBase::ngStatusProcess() {
    if (errorNo() != ErrorCode::PRESENT_NOT_FOUND && errorNo() != ErrorCode::PRESENT_NOT_RECEIVED &&
        errorNo() != ErrorCode::MISSION_NOTE_REWARD_ALREADY_RECEIVED)
        return false;
    // Sent again, it may have been refused because the first time was a success whose answer was lost. Then everything
    // has to be fetched, or what was won would stay unseen until the next start.
    const auto refresh = isResent() ? refreshAppData : refreshMyPageData;
    // The callback is copied into the closure, so it does not depend on the request still existing
    // when the player closes the dialog. It may be empty, since both refresh functions test it
    // before the call.
    return showMessage([=, done = _errorCallback] {
        RequestScreen::closeDialog();
        refresh(done);
    });
}

std::set<int> ReceivePresentAPI::receivedIn(const stage::Value& answer) {
    std::set<int> ids;
    for (const stage::Value& id : answer["data"]["received_ids"].items()) ids.insert(id.toInt32());
    return ids;
}

ReceivePresentAPI::ReceivePresentAPI(const std::vector<int>& userPresentIds, Callback completeCallback,
                                     std::function<void()> errorCallback)
    : RewardAPIBase({.file = "receive_present",
                     .urlVariables = {{"user_present_id", Value::list({userPresentIds.begin(), userPresentIds.end()})}},
                     .completeCallback = std::move(completeCallback)},
                    std::move(errorCallback)) {}

// Deletes the presents the server names as received, not those asked for: with 4, 5 and 6 sent and
// 4 and 6 received, 5 stays in the box.
void ReceivePresentAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        RewardAPIBase::okStatusProcess();
        TUserPresentBoxModel::del({{"user_present_id", data()["received_ids"]}});
    });
}

ReceiveMissionBonusAPI::ReceiveMissionBonusAPI(int userMissionNoteId, Callback completeCallback,
                                               std::function<void()> errorCallback)
    : RewardAPIBase({.file = "receive_mission_bonus",
                     .urlVariables = {{"user_mission_note_id", userMissionNoteId}},
                     .completeCallback = std::move(completeCallback)},
                    std::move(errorCallback)) {}

// The note is found by the id that was sent, so the answer need not repeat it. The row stays and
// is only marked as received.
void ReceiveMissionBonusAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        RewardAPIBase::okStatusProcess();
        TUserMissionNoteModel::update({{"user_mission_note_id", sent("user_mission_note_id")}}, {{"received", 1}});
    });
}
