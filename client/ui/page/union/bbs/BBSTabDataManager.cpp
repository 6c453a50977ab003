/*
 * Merges each answer of the server into one list of balloons per tab type. The users are stored
 * first, so that the chats added next can look up their authors; then deleted messages leave the
 * member tab, and at last the combined tab is rebuilt from the others. It shares its balloon
 * objects with them, and its front gives the id from which the next fetch goes on.
 */
#include "client/ui/page/union/bbs/BBSTabDataManager.h"

#include "stage/data/Value.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

using stage::Value;

namespace {

// Newest first, but rewards that wait before those that were taken.
void sortTab(BBSTabData& tab) {
    // Number 5 with received 1 and number 3 with received 0 stand as 3, 5 in the friend tab, but
    // as 5, 3 in the combined one.
    const bool waitingFirst = tab.tabType == BBSTabData::TAB_TYPE_FRIEND;
    std::ranges::stable_sort(tab.balloonDataList, [waitingFirst](const auto& a, const auto& b) {
        return waitingFirst && a->received != b->received ? a->received < b->received : a->number > b->number;
    });
}

void removeDeleted(BBSTabData& tab, const Value& deleted) {
    std::unordered_set<std::string> ids;
    for (const Value& id : deleted.items()) ids.insert(id.toText());
    std::erase_if(tab.balloonDataList, [&](const auto& balloon) { return ids.contains(balloon->chatId); });
}

} // namespace

BBSTabData& BBSTabDataManager::getTabData(int tabType) {
    return _tabs.try_emplace(tabType, tabType).first->second;
}

void BBSTabDataManager::generateTabData(const Value& jsonData) {
    const Value& data = jsonData["data"];
    for (const Value& user : data["users"].items()) {
        if (user["user_id"].toInt32() <= 0) continue;
        UserData& known = _users[user["user_id"].toInt32()];
        // The unit is written into the object that earlier balloons already share, so they get the
        // new leader too; a new pointer would reach only later balloons.
        known.userName = user["name"].toText();
        *known.leaderUnitData = BBSBalloonData::unitOf(user["leader_unit_data"]);
    }
    for (int type = BBSTabData::TAB_TYPE_MEMBER; type <= BBSTabData::TAB_TYPE_FRIEND; ++type)
        addChats(getTabData(type), data[std::to_string(type)]["chats"]);
    removeDeleted(getTabData(BBSTabData::TAB_TYPE_MEMBER), data["1"]["deleted"]);
    rebuildAllTab();
}

void BBSTabDataManager::addChats(BBSTabData& tab, const Value& chats) {
    if (chats.items().empty()) return;
    // The keys view the ids inside the balloons. That holds because a balloon entered here as new
    // is also pushed to the list, which keeps it alive.
    std::unordered_map<std::string_view, BBSBalloonData*> held;
    for (const auto& balloon : tab.balloonDataList) held.emplace(balloon->chatId, balloon.get());
    for (const Value& chat : chats.items()) {
        const auto balloon = BBSBalloonData::generate(chat);
        if (balloon->chatId.empty()) continue; // nothing could be fetched after it, or done with it
        if (const auto [entry, isNew] = held.emplace(balloon->chatId, balloon.get()); !isNew) {
            entry->second->received = std::max(entry->second->received, balloon->received); // taken stays taken
            continue;
        }
        if (const auto user = _users.find(balloon->userId); user != _users.end()) {
            balloon->name = user->second.userName;
            balloon->leaderUnitData = user->second.leaderUnitData;
        }
        tab.balloonDataList.push_back(balloon);
    }
    sortTab(tab);
}

void BBSTabDataManager::rebuildAllTab() {
    BBSTabData& all = getTabData(BBSTabData::TAB_TYPE_ALL);
    BBSBalloonList& list = all.balloonDataList;
    list.clear();
    for (const auto& [type, tab] : _tabs)
        if (&tab != &all) list.insert(list.end(), tab.balloonDataList.begin(), tab.balloonDataList.end());
    sortTab(all);
    // An empty list leaves the id as it was, so deleting the last message does not start the
    // fetches over from "0".
    if (!list.empty()) _lastChatId = list.front()->chatId;
}

void BBSTabDataManager::updateReceiveFlag(const std::string& chatId, int received) {
    BBSTabData& rewards = getTabData(BBSTabData::TAB_TYPE_FRIEND);
    rewards.updateReceiveFlag(chatId, received);
    sortTab(rewards);
    rebuildAllTab();
}

void BBSTabDataManager::initializeScrollPosData(int tabType) {
    for (auto& [type, tab] : _tabs)
        if (type != tabType) tab.lastScrollHeight = tab.lastScrollContainerPositionY = 0;
}

// The tabs themselves stay in the map, so references from getTabData remain valid and just show
// empty lists.
void BBSTabDataManager::clear() {
    for (auto& [type, tab] : _tabs) tab.balloonDataList.clear();
    initializeScrollPosData();
    _users.clear();
    _lastChatId = "0";
}
