// What the map, the events and their lists offer. Nothing here needs a display.
#pragma once

#include "client/database/data/friends.h"
#include "client/server/api/quest/ChosenQuest.h"

#include <map>
#include <optional>
#include <vector>

enum class QuestMark { New, None, Clear };

// How far the player has come with one kind of quest.
struct QuestProgress {
    [[nodiscard]] static QuestProgress ofQuests();
    [[nodiscard]] static QuestProgress ofEventQuests();

    [[nodiscard]] bool unlocks(const MQuestModelData& quest) const;
    [[nodiscard]] QuestMark markOf(int questId) const;
    // Of an area or an event: new until all are cleared, but not while one is begun and not cleared.
    [[nodiscard]] QuestMark markOfAll(const std::vector<int>& questIds) const;

    std::map<int, int> statuses; // by the id of a quest that has been played
};

struct ListedArea {
    MQuestListModelData area;
    QuestMark mark = QuestMark::New;
    std::optional<Campaign> campaign; // that runs now
};
// By their places on the map; none where an area is locked or has no quests.
[[nodiscard]] std::vector<std::optional<ListedArea>> listAreas(int difficulty);

struct ListedEvent {
    MEventQuestListModelData event;
    bool isOpen = true;
    int remainingSeconds = 0; // until it ends, or else until it begins
    QuestMark mark = QuestMark::None;
    std::optional<Campaign> campaign;
};
// The open events, and before them the next material event while none of those is open.
[[nodiscard]] std::vector<ListedEvent> listEvents();

struct ListedQuest {
    ChosenQuest quest; // a fresh record, with the cost of this moment
    QuestMark mark = QuestMark::New;
    int orbs = 0; // for its first clear
};
// The highest number first.
[[nodiscard]] std::vector<ListedQuest> listQuests(const MQuestListModelData& area);
[[nodiscard]] std::vector<ListedQuest> listQuests(const MEventQuestListModelData& event);

// Grouped by their leaders' attributes: fire, water, tree, light, dark. Who has none of these is left out.
using Candidates = std::vector<TUserFriendListModelData>;
[[nodiscard]] Candidates attributeSort(const Candidates& candidates);
[[nodiscard]] inline bool isFriend(const TUserFriendListModelData& candidate) {
    return candidate.user_friend_list_id > 0;
}
