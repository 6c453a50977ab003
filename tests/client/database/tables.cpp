// What single tables do by themselves.
#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/database/model/scenarios.h"
#include "client/utils/DateUtil.h"
#include "tests/support/StoreTest.h"

#include <gmock/gmock.h>

using stage::Value;
using testing::ElementsAre;

namespace {

class Tables : public StoreTest {
protected:
    // Collects each marked deck and not just the first, so that two primary decks at once would be
    // noticed.
    static std::vector<int> primaryDecks() {
        std::vector<int> ids;
        for (const auto& deck : TUserDeckModel::find({{"primary_flg", 1}})) ids.push_back(deck.user_deck_id);
        return ids;
    }
    // Decks of the server, which always takes the last one for the primary deck.
    static Value decks(std::initializer_list<int> ids) {
        Value list = Value::list();
        for (const int id : ids)
            list.add({{"user_deck_id", std::to_string(id)},
                      {"user_deck_no", id % 10},
                      {"primary_flg", id == *(ids.end() - 1)}});
        return list;
    }
};

} // namespace

TEST_F(Tables, TheDeckInUseIsTheDevicesChoice) {
    TUserDeckModel::customDataUpdate(decks({11, 12, 13}));
    EXPECT_THAT(primaryDecks(), ElementsAre(11)); // the first number, as there was none before
    TUserDeckModel::setPrimaryFlagById(12);
    EXPECT_THAT(primaryDecks(), ElementsAre(12));
    // Deck 12 is still among the new ones, so the choice holds, although the server marks 14.
    TUserDeckModel::customDataUpdate(decks({13, 12, 14}));
    EXPECT_THAT(primaryDecks(), ElementsAre(12));
    // The chosen deck 12 is gone. Of the numbers 5, 3 and 1, deck 21 has number 1 and takes over,
    // not because it is the one the server marked.
    TUserDeckModel::customDataUpdate(decks({25, 23, 21}));
    EXPECT_THAT(primaryDecks(), ElementsAre(21));
    // An unknown id must not take the mark away from the deck that has it.
    TUserDeckModel::setPrimaryFlagById(99);
    EXPECT_THAT(primaryDecks(), ElementsAre(21));
    // Neither number 5 nor number 3 is the first, so no deck is marked, not even 23, which the
    // server had chosen.
    TUserDeckModel::customDataUpdate(decks({25, 23}));
    EXPECT_THAT(primaryDecks(), ElementsAre());
    // Now that no deck is marked, the same unknown id leads to a fallback: 23, the lower of the
    // two in id and in number.
    TUserDeckModel::setPrimaryFlagById(99);
    EXPECT_THAT(primaryDecks(), ElementsAre(23));
    TUserDeckModel::customDataUpdate(nullptr);
    EXPECT_TRUE(TUserDeckModel::find().empty());
    // There is no deck left to fall back on, and the call must still come through without an
    // error.
    TUserDeckModel::setPrimaryFlagById(1);
}

TEST_F(Tables, AClearedQuestHasOneRow) {
    TUserQuestClearStatusModel::insert({.mst_quest_id = 105, .status = TUserQuestClearStatusModel::STATUS_CHALLENGED});
    // 105 already has a row as challenged, which must turn into cleared. 106 is cleared twice and
    // must stay one row. That makes two rows in each table, as the event table started empty.
    for (const int id : {105, 106, 106}) {
        TUserQuestClearStatusModel::addClearStatus(id);
        TUserEventQuestClearStatusModel::addClearStatus(id);
    }
    EXPECT_EQ(TUserQuestClearStatusModel::find().size(), 2);
    EXPECT_EQ(TUserQuestClearStatusModel::find({{"status", TUserQuestClearStatusModel::STATUS_CLEARED}}).size(), 2);
    EXPECT_EQ(TUserEventQuestClearStatusModel::find({{"status", 2}}).size(), 2);
}

TEST_F(Tables, SettingsFillInWhatIsMissing) {
    using Settings = TUserGameSettingModelData;
    EXPECT_EQ(TUserGameSettingModel::getValue(&Settings::se_volume), 0.5);
    TUserGameSettingModel::setValue(&Settings::bgm_volume, 0);
    restart();
    EXPECT_EQ(TUserGameSettingModel::getValue(&Settings::bgm_volume), 0); // silence is a choice
    // A stored null reads as the default: voice_volume comes back as 0.5, while se_volume keeps
    // the 0.7 that was set.
    TUserGameSettingModel::update({}, {{"voice_volume", nullptr}, {"se_volume", 0.7}, {"unit_list_sort_type", ""}});
    EXPECT_EQ(TUserGameSettingModel::getValue(&Settings::unit_list_sort_type), "level");
    const auto rows = TUserGameSettingModel::find();
    // Setting single values and restarting have worked on one and the same row, with id 1.
    ASSERT_EQ(rows.size(), 1);
    EXPECT_THAT(std::tie(rows[0].user_game_setting_id, rows[0].bgm_volume, rows[0].se_volume, rows[0].voice_volume),
                testing::FieldsAre(1, 0, 0.7, 0.5));
}

TEST_F(Tables, AnAccountTakenOverComesBeforeTheRowOfTheTerms) {
    TUserTutorialModel::replace({.user_tutorial_id = 1, .termsOfServiceCompleted = 1});
    TUserTutorialModel::insert({.completed = 1, .clearDialogIsOpend = 1});
    auto first = TUserTutorialModel::findone().value();
    EXPECT_EQ(first.completed, 1);
    // Writing the row back must hit the same one, so its key has to survive the reading. A lost
    // key would leave three rows or change the wrong one.
    first.unionSelfCreated = 1;
    TUserTutorialModel::replace(first);
    EXPECT_EQ(TUserTutorialModel::find().size(), 2);
    EXPECT_EQ(TUserTutorialModel::findone()->unionSelfCreated, 1);
}

TEST_F(Tables, PlayersOfTheServerBecomeFriends) {
    // Some numbers come as text and some as numbers, and both forms have to end up as integers in
    // the record.
    const Value unit{{"mst_unit_id", "22"}, {"level", 30}, {"bonus_speed", 4}, {"active_skill_2_level", 5}};
    const Value player{{"user_friend_list_id", 9},
                       {"user_id", "77"},
                       {"name", "むぎ"},
                       {"user_unit_id", 8},
                       {"leader_unit_data", unit},
                       {"accompany_unit_data", unit},
                       {"favorite", 1},
                       {"last_login", 4000000000},
                       {"applied", 3},
                       {"created", "1398913200"}};
    const auto found = TUserFriendListModel::toModelData(TUserFriendListModel::parseData(player));
    // The 9 and the 8 sent for the list id and the unit are dropped here, while parseDataForUnion
    // keeps the 8 below.
    EXPECT_EQ(found.user_friend_list_id, 0); // no friend yet
    EXPECT_EQ(found.user_unit_id, 0);
    EXPECT_EQ(found.leader_unit_mst_id, 22);
    EXPECT_EQ(found.leader_unit_active_skill_2_level, 5);
    // Larger than a signed 32-bit number can hold, so the field must be read as 64 bits.
    EXPECT_EQ(found.last_login, 4000000000);
    // 1398913200 is 03:00 in UTC on that day, and the text shows 12:00: the time is written nine
    // hours ahead.
    EXPECT_EQ(found.created, "2014-05-01 12:00:00");
    EXPECT_EQ(TUserFriendListModel::parseDataForUnion(player)["user_unit_id"].toInt32(), 8);
    EXPECT_EQ(TUnionMemberModel::parseData(player).applied, 3);
    TUserFriendListModel::replace(TUserFriendListModel::parseData(player));
    // The list id of 0 counts as not given, so the table hands out its first key, 1.
    EXPECT_EQ(TUserFriendListModel::findone()->user_friend_list_id, 1);

    // Seconds are converted just when they come as text, as above. The same 1398913200 as a number
    // gives the zero date, and a finished date passes through unchanged.
    for (const auto& [created, shown] :
         std::vector<std::pair<Value, std::string>>{{"2015-06-10 10:00:00", "2015-06-10 10:00:00"},
                                                    {"", "0000-00-00 00:00:00"},
                                                    {1398913200, "0000-00-00 00:00:00"}})
        EXPECT_EQ(TUserFriendListModel::parseData({{"created", created}})["created"].text(), shown);
}

TEST_F(Tables, FriendsWhoCameAlongLatelyAreNotOffered) {
    EXPECT_TRUE(TUserFriendListModel::getFriendAccompanyList().empty());
    for (int id = 1; id <= 9; ++id) {
        TUserFriendListModelData player;
        player.user_id = id;
        // A higher id means a later login, so the expected order from 9 downwards is that of the
        // latest login first.
        player.last_login = 100 + id;
        TUserFriendListModel::insert(player);
    }
    // The server writes dates, a quest start writes seconds. The sixth quest back, with friend 9, counts no more.
    const std::int64_t noon = DateUtil::getUnixTimeFromDateString("2015-06-10 12:00:00");
    TUserAccompanyCacheModel::insert({.user_id = 9, .created = "2015-06-10 11:00:00"});
    TUserAccompanyCacheModel::insert({.user_id = 5, .created = "0000-00-00 00:00:00"}); // the oldest of all
    // These times are seconds written as text, 12:00:08 and 12:00:06. Compared as plain text,
    // "1433..." would sort before "2015-..." and the older 11:00 of friend 9 would wrongly count
    // as later.
    for (const int id : {8, 6}) TUserAccompanyCacheModel::insert({.user_id = id, .created = std::to_string(noon + id)});
    for (const int id : {7, 7, 8}) TUserAccompanyCacheModel::insert({.user_id = id, .created = "2015-06-10 13:00:00"});
    std::vector<int> offered;
    for (const auto& player : TUserFriendListModel::getFriendAccompanyList()) offered.push_back(player.user_id);
    // The five latest rows are 7, 7 and 8 at 13:00, then 8 and 6 just after noon. Repeated friends
    // use up places, so friend 9 comes sixth and is offered again. Six friends remain, and the
    // list ends after five, without friend 1.
    EXPECT_THAT(offered, ElementsAre(9, 5, 4, 3, 2));
}

TEST_F(Tables, BuiltInScenesFillAnEmptyTable) {
    // The second pass finds full tables and must not add the scenes again.
    for (int time = 0; time < 2; ++time) {
        MTutorialScenarioModel::insertDefaultData();
        MUnionTutorialScenarioModel::insertDefaultData();
        EXPECT_EQ(MTutorialScenarioModel::find().size(), 91);
        EXPECT_EQ(MUnionTutorialScenarioModel::find().size(), 33);
    }
    for (int scene = 1; scene <= 34; ++scene) {
        const auto rows = MTutorialScenarioModel::find({{"target_id", scene}, {"disabled", 0}});
        ASSERT_FALSE(rows.empty()) << scene;
        // The rows of a scene come back in playing order and are numbered from 1 without a gap.
        for (std::size_t i = 0; i < rows.size(); ++i) EXPECT_EQ(rows[i].display_order, i + 1);
        if (scene >= 3 && scene <= 5) {
            EXPECT_EQ(rows[0].voice_id, scene + 1);
        }
    }
    // Picks one row and checks columns from its start to its end, so a built-in list that has
    // slipped by a column would be noticed.
    const auto row = MTutorialScenarioModel::findone({{"target_id", 1}, {"display_order", 2}}).value();
    EXPECT_THAT(std::tie(row.first_chara_id, row.third_chara_id, row.third_chara_direction, row.third_chara_animation,
                         row.second_line_text),
                testing::FieldsAre(0, 2, 0, "worry", "落ちてきやがった！"));
    const auto founders = MUnionTutorialScenarioModel::find({{"target_id", 3}}),
               members = MUnionTutorialScenarioModel::find({{"target_id", 4}});
    ASSERT_EQ(founders.size(), 11);
    ASSERT_EQ(members.size(), 11);
    // Scenes 3 and 4 differ in their opening line and share the ten lines after it.
    EXPECT_NE(founders[0].fist_line_text, members[0].fist_line_text);
    for (std::size_t i = 1; i < 11; ++i) EXPECT_EQ(founders[i].fist_line_text, members[i].fist_line_text);
    EXPECT_EQ(MUnionTutorialScenarioModel::find({{"first_chara_id", 0}, {"second_chara_id", 1}}).size(), 33);
}
