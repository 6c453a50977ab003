// What the map, the events and their lists offer, on a store of a few rows.
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/units.h"
#include "client/ui/page/quest/questRules.h"
#include "client/utils/DateUtil.h"
#include "tests/support/StoreTest.h"

namespace {

using enum QuestMark;

// Gives each test a store it fills itself, a player with the id 1 and a clock that stands on a
// known Saturday, because what is offered depends on the weekday.
class QuestRules : public StoreTest {
protected:
    QuestRules() {
        DateUtil::start({.timeChanged = [] {}, .userId = [] { return 1; }});
        setClock("2027-01-09 10:00:00"); // a Saturday
    }
    // Takes the callbacks away again so that no later test runs with those of this fixture.
    ~QuestRules() override { DateUtil::start({}); }
    static void setClock(const char* time) {
        DateUtil::setCurrentTime(static_cast<double>(DateUtil::getUnixTimeFromDateString(time)));
    }
    // The id carries the place: 12 is the second quest of list 1. A required id of 0 means that
    // the quest is open from the start, and type 2 makes a bonus stage.
    static void addQuest(int id, int required, int cost = 5, int type = 1) {
        MQuestModel::replace(stage::Value{{"mst_quest_id", id},
                                          {"mst_quest_list_id", id / 10},
                                          {"quest_no", id % 10},
                                          {"required_quest_id", required},
                                          {"stamina_cost", cost},
                                          {"type", type}});
    }
    // A schedule for one weekday, counted from Sunday as 0, so 6 is the Saturday on which the
    // clock stands.
    static Schedule on(int weekday) { return {.day_flg = 1, .day = weekday}; }
};

TEST_F(QuestRules, AnAreaIsNewUntilAllIsClearedButNotWhileAQuestIsBegun) {
    // Status 1 is begun and 2 is cleared, and the area holds quests 1 and 2. One cleared quest
    // leaves it new, a begun one takes the mark away, and quest 3 lies outside and does not
    // disturb the clear.
    const std::pair<std::map<int, int>, QuestMark> cases[] = {
        {{}, New}, {{{1, 2}}, New}, {{{1, 2}, {2, 1}}, None}, {{{1, 2}, {2, 2}, {3, 1}}, Clear}};
    for (const auto& [statuses, mark] : cases) EXPECT_EQ(QuestProgress{statuses}.markOfAll({1, 2}), mark);
    // An area without quests gets no mark, although it could be said that all of its quests are
    // cleared.
    EXPECT_EQ(QuestProgress().markOfAll({}), None);
}

TEST_F(QuestRules, AListHidesWhatIsLockedAndClearedBonusStages) {
    addQuest(11, 0, 1), addQuest(12, 11), addQuest(13, 12, 5, 2);
    MQuestListModelData area{.mst_quest_list_id = 1, .first_clear_items = R"([{"item_type":2,"item_num":3}])"};
    using Rows = std::vector<std::array<int, 3>>; // id, cost, orbs
    // Replaces the same campaign row on each call, so exactly one campaign runs and only its type
    // differs. Types 0 and 1 leave the costs alone, and type 2 multiplies them by 0.5.
    const auto rows = [&](int campaignType) {
        MQuestCampaignModel::replace(MQuestCampaignModelData{{on(6), campaignType, 0.5}, 1, 1});
        Rows all;
        for (const ListedQuest& it : listQuests(area))
            all.push_back({it.quest.id(), it.quest.row().stamina_cost, it.orbs});
        return all;
    };
    // Quest 12 is still locked. The orbs are not shown on 11 because they belong to the last
    // ordinary quest of the area.
    EXPECT_EQ(rows(1), (Rows{{11, 1, 0}}));
    TUserQuestClearStatusModel::addClearStatus(11);
    // The newest quest comes first. Its cost of 5 becomes 2 and the cost of 1 becomes 0, as
    // fractions are dropped, and the three orbs stand on quest 12.
    EXPECT_EQ(rows(2), (Rows{{12, 2, 3}, {11, 0, 0}}));
    // An empty text, an empty list, broken JSON and an orb behind another item must all show no
    // orbs and must not fail.
    for (const char* const none : {"", "[]", "{", R"([{"item_type":1,"item_num":9},{"item_type":2,"item_num":1}])"}) {
        const std::string reward = std::exchange(area.first_clear_items, none);
        EXPECT_EQ(rows(0)[0][2], 0) << none;
        area.first_clear_items = reward;
    }
    TUserQuestClearStatusModel::addClearStatus(12);
    // The area's reward is spent with quest 12, so no row shows orbs, and the bonus stage is
    // offered until it is cleared.
    EXPECT_EQ(rows(0), (Rows{{13, 5, 0}, {12, 5, 0}, {11, 1, 0}}));
    TUserQuestClearStatusModel::addClearStatus(13);
    EXPECT_EQ(rows(0).size(), 2U);
}

TEST_F(QuestRules, OnlyTheFirstCampaignCountsAndItsLastSecondOnlyOnTheMap) {
    for (int id = 1; id <= 4; ++id)
        MQuestListModel::replace(MQuestListModelData{.mst_quest_list_id = id, .difficulty = 1});
    addQuest(11, 0), addQuest(21, 0), addQuest(41, 11);
    // List 1 has a campaign today. List 2 has Sunday's row before Saturday's, and since only its
    // first row is looked at, it has none.
    MQuestCampaignModel::replace(MQuestCampaignModelData{{on(6), 1, 2}, 1, 1});
    MQuestCampaignModel::replace(MQuestCampaignModelData{{on(0), 1, 2}, 2, 2});
    MQuestCampaignModel::replace(MQuestCampaignModelData{{on(6), 1, 2}, 3, 2});
    MEventQuestCampaignModel::replace(MEventQuestCampaignModelData{{on(6), 1, 2}, 1, 1});
    const MEventQuestListModelData event{.mst_event_quest_list_id = 1};
    EXPECT_TRUE(runningCampaignOf(event));
    // In the day's last second the event's campaign is already over, while the map below still
    // shows the one of area 1.
    setClock("2027-01-09 23:59:59");
    EXPECT_FALSE(runningCampaignOf(event));
    const auto areas = listAreas(1);
    // All four areas keep their place in the result and those not offered are empty, so the index
    // still tells the area.
    ASSERT_EQ(areas.size(), 4U);
    EXPECT_TRUE(areas[0].value().campaign);
    EXPECT_FALSE(areas[1].value().campaign);
    EXPECT_FALSE(areas[2] || areas[3]) << "one has no quests, and one is locked";
}

TEST_F(QuestRules, TheNextMaterialEventIsAnnouncedWhileNoneIsOpen) {
    const auto add = [](int id, int number, int type, const Schedule& schedule) {
        MEventQuestListModel::replace(MEventQuestListModelData{schedule, id, number, type});
    };
    // Puts the order and the state into one list: -5 is event 5, announced but not yet open.
    const auto ids = [] {
        std::vector<int> all; // negative: announced
        for (const ListedEvent& it : listEvents())
            all.push_back(it.event.mst_event_quest_list_id * (it.isOpen ? 1 : -1));
        return all;
    };
    add(1, 1, 1, {.date_flg = 1, .start_date = "2027-01-21", .end_date = "2027-01-22"}); // too far off
    add(2, 2, 2, on(6));
    EXPECT_EQ(ids(), std::vector{2});
    // Monday comes before Tuesday, so events 4 and 5 are left, and of these 5 is taken for its
    // lower number, 4 against 5. It stands before event 2 although it is not open.
    add(3, 3, 1, on(2)), add(4, 5, 1, on(1)), add(5, 4, 1, on(1));
    EXPECT_EQ(ids(), (std::vector{-5, 2}));
    // Once a material event is open, nothing is announced any more.
    add(6, 0, 1, on(6));
    EXPECT_EQ(ids(), (std::vector{6, 2}));
}

TEST_F(QuestRules, CandidatesAreGroupedByAttribute) {
    for (int id = 1; id <= 6; ++id) MUnitModel::replace(stage::Value{{"mst_unit_id", id}, {"def_attribute", id}});
    Candidates candidates;
    // User ids count from 1 in this order. Unit 99 has no row and unit 6 has an attribute outside
    // the groups, so users 3 and 6 are left out.
    for (const int unit : {2, 1, 99, 5, 3, 6, 1}) {
        candidates.emplace_back().leader_unit_mst_id = unit;
        candidates.back().user_id = static_cast<int>(candidates.size());
    }
    std::vector<int> order;
    for (const auto& candidate : attributeSort(candidates)) order.push_back(candidate.user_id);
    // By unit this reads 1, 1, 3, 2, 5: attribute 3 goes before 2, and the two helpers with unit 1
    // keep the order in which they came.
    EXPECT_EQ(order, (std::vector{2, 7, 5, 1, 4}));
}

} // namespace
