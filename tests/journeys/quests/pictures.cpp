// Every screen of the road and of the results, for the eye: build/pictures/quest-*.png.
#include "client/database/model/quests.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/page/battleResult/BattleResultView.h"
#include "client/ui/page/battleResult/UnionBattleResultView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/journeys/quests/Road.h"
#include "tests/support/battles.h"

namespace {

using stage::Value;

// Runs each test once for every width that AT_BOTH_WIDTHS supplies, since the parameter goes
// straight to Road. The map and event tests walk there through the real pages. The result test
// feeds made-up answers to the result views, so no battle has to be won first.
class QuestScreens : public Road, public testing::WithParamInterface<int> {
protected:
    QuestScreens() : Road(GetParam()) {}

    // Stands a result view over the current page without a battle. The page is made invisible and
    // stays so, and the bars are hidden by the first call only, because the optional is filled
    // just once. The view's closing callback captures this fixture and raises closed.
    template <class View> void showResult(const Value& data, const QuestData& quest = {}) {
        if (!_hiddenBars) _hiddenBars.emplace();
        PageController::currentPage()->setVisible(false);
        MainGpuSprite::instance()->addChildAtByPriority(create<View>(ClearResult(data), quest, [this] { ++closed; }),
                                                        DisplayPriorityKey::MEDIUM_HIGH);
    }
    // Forty rounds of two frames and a wait for idleness, so at least eighty frames pass before
    // the picture. A moment in the middle of an animation is therefore taken with pictureNow
    // instead.
    void shoot(const std::string& name) { // also what is loaded only once the screen stands
        for (int i = 0; i < 40; ++i) hand.frames(2), hand.untilIdle();
        picture(name);
    }
    static Value item(int type, int id) { return {{"item_type", type}, {"item_id", id}, {"item_num", 1}}; }

    // Counts closing callbacks over the whole test and is never reset, so the expected number
    // rises by one with each view that ends.
    int closed = 0;

private:
    // Held until the fixture dies. It is optional so that the tests of the map and the events keep
    // their bars.
    std::optional<HiddenBars> _hiddenBars;
};
AT_BOTH_WIDTHS(QuestScreens);

TEST_P(QuestScreens, OfTheMap) {
    // The list holds cleared quests. Taking out 134 leaves area 13 uncleared, as its first-clear
    // reward is offered only until it has been earned.
    world.changePlayer("otori", [](sample::Player& player, auto&) {
        std::erase_if(player.quests, [](int id) { return id == 15 || id == 134; });
    });
    arrive("otori");
    // Changes the row in the client's own store, so it has to follow the arrival and come before
    // the list is opened. Item type 2 counts as orbs, and its number 10 is the x10 expected below.
    MQuestListModel::update({{"mst_quest_list_id", 13}},
                            {{"first_clear_items", R"([{"item_type": 2, "item_id": 0, "item_num": 10}])"}});
    tap("myPage_icon_quest");
    shoot("quest-map-3");
    tap("area-13");
    shoot("quest-list");
    EXPECT_TRUE(hand.shows("x10"));
    goBack();
    tap("previous-map");
    shoot("quest-map-2");
    tap("previous-map");
    shoot("quest-map-1");
    openQuest(1, 15);
    shoot("quest-strips");
    // The name is kept because the same entry is tapped after its picture has been taken.
    const std::string ofFriend = findHelper(true);
    shoot("quest-strips-friend");
    tap(ofFriend);
    shoot("quest-party-friend");
    goBack();
    chooseHelper(false);
    tap("next-deck");
    shoot("quest-party-stranger");
}

TEST_P(QuestScreens, OfTheEvents) {
    arrive("kayoi", FRIDAY_NOON);
    tap("myPage_icon_boss");
    waitFor("ボス襲来は現在開催しておりません。\nあと4時間後に開始します。");
    shoot("quest-boss-awaited");
    tap("OK");
    tap("myPage_icon_event");
    shoot("quest-events");
    tap("event-4");
    shoot("quest-event-list");
    goBack();
    rest();
    // Only the client's clock moves, by a day and six hours. The page is then opened anew so that
    // its list is built for the new time.
    DateUtil::advanceTime(sample::DAY + 6 * 3600);
    PageController::openAlone("EventQuestMainPage");
    shoot("quest-events-announced");
}

TEST_P(QuestScreens, OfTheResults) {
    arrive("otori");
    rest();
    Value units = Value::list(), items = Value::list();
    // Twelve units are more than the board lists one by one. The rest are summed up in a line,
    // which the test expects to name three.
    for (const auto& unit : TUserUnitModel::find({}, "user_unit_id DESC", 12))
        units.add(Value{{"user_unit_id", std::to_string(unit.user_unit_id)}});
    // The amounts run from 30 to 420, so both two and three digits are drawn.
    for (int id = 1; id <= 14; ++id) items.add(Value{{"mst_evolution_item_id", id}, {"add_num", 30 * id}});
    QuestData quest;
    quest.friendApplyData = std::make_shared<TUserFriendListModelData>(TUserFriendListModel::findone().value());
    // A long name that starts with an unclosed tag, so that the picture of the friend screen shows
    // how such text is drawn.
    quest.friendApplyData->name = "<b>ながいながい名前";
    quest.friendUnitData = battles::unitAt(23, 20);
    showResult<BattleResultView>({{"gold", "1234567"},
                                  {"exp", 98765},
                                  {"units", Value{{"user_units", units}}},
                                  {"evolution_items", items},
                                  {"clear_items", Value::list({item(1, 0), item(4, 129), item(5, 3), item(2, 0)})},
                                  {"charisma_items", Value::list({item(4, 22), item(5, 1)})},
                                  {"rankup_data", Value{{"pre_max_stamina", 30}, {"pre_max_friend_count", 30}}}},
                                 quest);
    waitFor("クリアボーナス");
    hand.untilIdle();
    // Twelve frames after the bonus appears its boxes are still worth a picture of their own,
    // which shoot would miss by running on.
    hand.frames(12);
    pictureNow("quest-result-boxes");
    shoot("quest-result-bonus");
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_21_2");
    EXPECT_FALSE(GameSound::isBGMPlaying()) << "the jingle has eleven seconds";
    hand.tap("result-board");
    hand.frames(75);
    pictureNow("quest-result-souls");
    hand.tap("result-board"); // in the middle of the reveals
    hand.frames(400);
    ASSERT_TRUE(hand.shows("戦利品"));
    EXPECT_TRUE(GameSound::isBGMPlaying());
    EXPECT_TRUE(hand.shows("ほかにユニット3体"));
    shoot("quest-result-full");
    tap("result-board");
    shoot("quest-result-rank");
    tap("result-board");
    shoot("quest-result-friend");
    tap("申請しない");
    rest();
    // The board has been tapped several times by now, yet the callback came once, after the friend
    // question was answered.
    EXPECT_EQ(closed, 1);

    // No gold, no experience and an empty map of units: the view has to stand and close with every
    // other key absent.
    showResult<BattleResultView>({{"units", Value::map()}});
    // Rests first so that the view is ready for the tap, then touches a point away from the board,
    // which must serve as well as the board itself.
    const auto tapBeside = [&] {
        rest();
        hand.tap({20, 620});
    };
    tapBeside();
    shoot("quest-result-empty");
    tapBeside();
    rest();
    EXPECT_EQ(closed, 2);

    showResult<UnionBattleResultView>({{"point", 1234567}, {"charisma_items", Value::list({item(2, 1), item(4, 22)})}},
                                      quest);
    shoot("quest-union-closed");
    EXPECT_TRUE(hand.shows("1,234,567"));
    hand.tap("result-board");
    // After 21 frames the second tap must still be ignored, so closed stays at 2. Only the tap
    // after the next picture ends the view.
    hand.frames(21);
    hand.tap("result-board"); // a frame too early
    shoot("quest-union-open");
    EXPECT_EQ(closed, 2);
    hand.tap("result-board");
    EXPECT_EQ(closed, 3);

    // Without a box to open, a single tap is enough to close the view.
    showResult<UnionBattleResultView>({{"charisma_items", Value::list({item(1, 0)})}}); // no box, and nobody else
    tapBeside();
    EXPECT_EQ(closed, 4);
    EXPECT_FALSE(hand.shows("result-board"));
}

} // namespace
