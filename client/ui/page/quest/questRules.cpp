/*
 * Works out from the quest, event and clear status tables what the map, the event menu and the
 * quest lists offer. Each listing reads the player's progress once into a QuestProgress, which
 * then tells for each quest whether it is unlocked and which mark it bears. The list functions
 * join this with the schedule, the running campaign and the present stamina cost. Nothing is kept
 * between calls, so a list shows the state of the moment it was made and has to be built again
 * after a change.
 */
#include "client/ui/page/quest/questRules.h"

#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/units.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"

#include <algorithm>
#include <cstdlib>

namespace {

using Status = TUserQuestClearStatusModel;

// The order of the groups in attributeSort, with 3 ahead of 2. Candidates whose attribute is not
// in this table drop out of the result.
constexpr int ATTRIBUTE_ORDER[] = {1, 3, 2, 4, 5};
// About eleven and a half days.
constexpr int ANNOUNCED_WITHIN = 1000000; // seconds

template <class Quest> std::vector<int> idsOf(const std::vector<Quest>& quests) {
    std::vector<int> ids;
    for (const Quest& quest : quests) ids.push_back(ChosenQuest{quest}.id());
    return ids;
}

// Works on its own copy and writes the present cost into stamina_cost, where the rows read it. If
// staminaCostNow gives no value, the cost of the record stays.
template <class Quest> ChosenQuest atTodaysCost(Quest quest) {
    quest.stamina_cost = ChosenQuest{quest}.staminaCostNow().value_or(quest.stamina_cost);
    return {std::move(quest)};
}

// Only the first entry of the JSON list counts: an orb entry with item_num 3 gives 3, and any
// other item type gives 0.
int firstClearOrbs(const MQuestListModelData& area) {
    try {
        const stage::Value first = stage::parseJson(area.first_clear_items)[0];
        return first["item_type"].toInt32() == ItemType::ORB ? first["item_num"].toInt32() : 0;
    } catch (const stage::DataError&) {
        return 0; // an area without a reward may have no list at all
    }
}

std::optional<ListedEvent> nextMaterialEvent(const std::vector<MEventQuestListModelData>& events) {
    std::optional<ListedEvent> next;
    for (const MEventQuestListModelData& event : events) {
        if (event.type != MEventQuestListModel::TYPE_REGULAR_MATERIAL_EVENT) continue;
        const int seconds = DateUtil::getStartSessionRemainingSeconds(event);
        // The limit starts at ANNOUNCED_WITHIN and shrinks with each find. Starts in 500000 and
        // then 200000 seconds leave the second; one in exactly 1000000 is too far off, and one
        // already begun has no seconds left. Of two equal starts the first in the list stays.
        if (seconds > 0 && seconds < (next ? next->remainingSeconds : ANNOUNCED_WITHIN))
            next = ListedEvent{.event = event, .isOpen = false, .remainingSeconds = seconds};
    }
    return next;
}

} // namespace

// These rows hold the quest id as text, hence the conversion. A quest without a row is simply
// absent from the map, which markOf takes as not played.
QuestProgress QuestProgress::ofQuests() {
    QuestProgress progress;
    for (const auto& row : TUserQuestClearStatusModel::find())
        progress.statuses[std::atoi(row.mst_quest_id.c_str())] = row.status;
    return progress;
}

// Event quests get a progress of their own, since their ids come from another table and could
// equal those of normal quests.
QuestProgress QuestProgress::ofEventQuests() {
    QuestProgress progress;
    for (const auto& row : TUserEventQuestClearStatusModel::find())
        progress.statuses[std::atoi(row.mst_event_quest_id.c_str())] = row.status;
    return progress;
}

// An id of 0 or less means that nothing is required. Otherwise the required quest must be cleared;
// having tried it is not enough.
bool QuestProgress::unlocks(const MQuestModelData& quest) const {
    return quest.required_quest_id <= 0 || markOf(quest.required_quest_id) == QuestMark::Clear;
}

// No row and STATUS_NONE both count as new, STATUS_CHALLENGED gives no mark, and every other
// status counts as cleared.
QuestMark QuestProgress::markOf(int questId) const {
    const auto found = statuses.find(questId);
    if (found == statuses.end() || found->second == Status::STATUS_NONE) return QuestMark::New;
    return found->second == Status::STATUS_CHALLENGED ? QuestMark::None : QuestMark::Clear;
}

QuestMark QuestProgress::markOfAll(const std::vector<int>& questIds) const {
    const auto count = [&](QuestMark mark) {
        return std::ranges::count(questIds, mark, [this](int id) { return markOf(id); });
    };
    // The empty case needs its own test, because with all counts at 0 the next line would answer
    // Clear. Cleared and new quests together give New, but one that is begun among them turns the
    // answer to None.
    if (questIds.empty() || count(QuestMark::None) > 0) return QuestMark::None;
    return count(QuestMark::New) > 0 ? QuestMark::New : QuestMark::Clear;
}

std::vector<std::optional<ListedArea>> listAreas(int difficulty) {
    const QuestProgress progress = QuestProgress::ofQuests();
    std::vector<std::optional<ListedArea>> places;
    for (const MQuestListModelData& area : MQuestListModel::find({{"difficulty", difficulty}})) {
        // The entry is added before any test, so that a locked area still takes up its index and
        // the later ones keep their places.
        std::optional<ListedArea>& place = places.emplace_back();
        const auto quests = MQuestModel::find({{"mst_quest_list_id", area.mst_quest_list_id}}, "quest_no");
        // The quests are sorted by quest_no, so the one with the lowest number decides whether the
        // area is open. The test for empty must come first, as front() needs an element.
        if (quests.empty() || !progress.unlocks(quests.front())) continue;
        place = ListedArea{.area = area, .mark = progress.markOfAll(idsOf(quests))};
        place->campaign = runningCampaignOf(area);
    }
    return places;
}

std::vector<ListedEvent> listEvents() {
    const QuestProgress progress = QuestProgress::ofEventQuests();
    const auto events = MEventQuestListModel::find({}, "event_list_no");
    std::vector<ListedEvent> listed;
    bool hasMaterialEvent = false;
    for (const MEventQuestListModelData& event : events) {
        const int seconds = DateUtil::getEndSessionRemainingSeconds(event);
        if (seconds <= 0) continue;
        const auto quests = MEventQuestModel::find({{"mst_event_quest_list_id", event.mst_event_quest_list_id}});
        listed.push_back({.event = event,
                          .remainingSeconds = seconds,
                          .mark = progress.markOfAll(idsOf(quests)),
                          .campaign = runningCampaignOf(event)});
        if (event.type == MEventQuestListModel::TYPE_REGULAR_MATERIAL_EVENT) hasMaterialEvent = true;
    }
    // An open material event makes the preview needless. Otherwise the next one is searched among
    // all events, not just the listed ones, and goes to the top with isOpen false.
    if (hasMaterialEvent) return listed;
    if (const auto next = nextMaterialEvent(events)) listed.insert(listed.begin(), *next);
    return listed;
}

std::vector<ListedQuest> listQuests(const MQuestListModelData& area) {
    constexpr int NORMAL = MQuestModel::QUEST_TYPE_NORMAL;
    const QuestProgress progress = QuestProgress::ofQuests();
    auto quests = MQuestModel::find({{"mst_quest_list_id", area.mst_quest_list_id}}, "quest_no DESC");
    // The orbs for the first clear are shown at the normal quest with the highest number, which is
    // the first found in this descending order. Without a normal quest the first of all takes
    // them. If the area has no quests, rewarding equals end(), but the loop below does not run and
    // so never dereferences it.
    auto rewarding = std::ranges::find(quests, NORMAL, &AnyQuest::type);
    if (rewarding == quests.end()) rewarding = quests.begin();

    std::vector<ListedQuest> listed;
    for (const MQuestModelData& quest : quests) {
        const QuestMark mark = progress.markOf(quest.mst_quest_id);
        const bool isCleared = mark == QuestMark::Clear;
        // Locked quests are left out, and so are cleared ones of a type other than normal. Cleared
        // normal quests stay in the list.
        if (!progress.unlocks(quest) || (isCleared && quest.type != NORMAL)) continue;
        // The addresses are compared, so the loop must go over the vector by reference; a copy
        // would never match. A cleared quest shows no orbs.
        listed.push_back({atTodaysCost(quest), mark, !isCleared && &quest == &*rewarding ? firstClearOrbs(area) : 0});
    }
    return listed;
}

// Unlike in an area, all quests of the event are listed, whether cleared or not, and orbs stays 0.
std::vector<ListedQuest> listQuests(const MEventQuestListModelData& event) {
    const QuestProgress progress = QuestProgress::ofEventQuests();
    std::vector<ListedQuest> listed;
    for (const MEventQuestModelData& quest :
         MEventQuestModel::find({{"mst_event_quest_list_id", event.mst_event_quest_list_id}}, "quest_no DESC"))
        listed.push_back({atTodaysCost(quest), progress.markOf(quest.mst_event_quest_id)});
    return listed;
}

// Within a group the candidates keep their order: attributes 2, 1, 3, 1 come out as 1, 1, 3, 2. A
// candidate whose leader is not in the unit table is dropped. An attribute that nobody has yields
// an empty group and adds nothing.
Candidates attributeSort(const Candidates& candidates) {
    std::map<int, Candidates> groups;
    for (const TUserFriendListModelData& candidate : candidates)
        if (const auto leader = MUnitModel::findone({{"mst_unit_id", candidate.leader_unit_mst_id}}))
            groups[leader->def_attribute].push_back(candidate);
    Candidates sorted;
    for (const int attribute : ATTRIBUTE_ORDER)
        sorted.insert(sorted.end(), groups[attribute].begin(), groups[attribute].end());
    return sorted;
}
