/*
 * Tests how the client takes over new contents and master data from the sample server, and what
 * its store holds after a download or import has failed. A typical case scripts the server through
 * world with packs, rows, clock shifts or troubled answers, sends a request, lets hand run frames
 * and tap through dialogs, and then reads the models. Troubles are queued before the request that
 * is to meet them. Some cases feed TableImport directly and wait until its slices have run.
 */
#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/information.h"
#include "client/filesystem/GameSound.h"
#include "client/framework/modelstore/ARDatabase.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/TableImport.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/bonuses.h"
#include "tests/client/server/Player.h"

namespace {

class UpdatesTest : public PlayerTest {
protected:
    UpdatesTest() { signUp(); }

    static Value news(int id, const std::string& title) { return {{"mst_news_id", id}, {"title", title}}; }
    static std::string title(int id) {
        const auto row = MNewsModel::findone({{"mst_news_id", id}});
        return row ? row->title : "";
    }
};

TEST_F(UpdatesTest, OldDataIsRenewedOverThePageForAllWhoNeedIt) {
    const TUserBasicModelData before = user();
    stage::Bytes noise(5000);
    std::ranges::generate(noise, std::mt19937(1));
    world.addPack("packs/new.zip", sample::zip({{"item/new.txt", noise}}));
    world.putMasterRow("mst_news", news(9000, "新しい"));
    // Two troubles for one pack: the first try is cut off, the second arrives garbled, and the
    // third goes through. The loop below taps retry once for each of the two.
    world.next("packs/new.zip", {.line = Trouble::Line::Cut});
    world.next("packs/new.zip", {.line = Trouble::Line::Garbled});
    int answers = 0;
    const auto count = [&](const Value&) { ++answers; };
    EXPECT_TRUE(send<GetMyPageDataAPI>(count));
    const int mission = TUserMissionNoteModel::findone()->user_mission_note_id;
    // The second request goes out while the first is still held up by the download. Both share one
    // counter, which has to stay at 0 through both failures and reach 2 afterwards, so neither
    // request is lost or answered early.
    EXPECT_TRUE(send<Change>("receive_mission_bonus", Value{{"user_mission_note_id", mission}}, count));
    for (int attempt = 0; attempt < 2; ++attempt) {
        hand.until([&] { return hand.shows("ダウンロード失敗"); }, "a failure");
        EXPECT_EQ(user().current_contents_timestamp, before.current_contents_timestamp);
        EXPECT_TRUE(hand.shows("1/1") && answers == 0);
        tapSoon("リトライ");
    }
    hand.until([&] { return answers == 2; }, "both answers");
    EXPECT_EQ(title(9000), "新しい");
    EXPECT_TRUE(stage::files::exists(contents + "/item/new.txt"));
    EXPECT_GT(user().current_contents_timestamp, before.current_contents_timestamp);
    EXPECT_FALSE(hand.shows("1/1"));
    EXPECT_TRUE(stage.root()->touchable());
    forgetErrors();
}

TEST_F(UpdatesTest, AFailureThatLeadsAwayEndsTheDownload) {
    struct Poll final : AuthenticateAPIBase {
        Poll()
            : AuthenticateAPIBase(
                  {.file = "chg_tutorial_status", .urlVariables = {{"tutorial_id", 43}}, .isAsync = true}) {}
    };
    // The status also serves as the content of the file: cut to a byte, 503 becomes 247 and 500
    // becomes 244. The last check can thus tell this round's pack from the one before.
    for (const int status : {503, 500}) {
        SCOPED_TRACE(status);
        world.addPack("packs/new.zip", sample::zip({{"item/new", stage::Bytes(5000, std::uint8_t(status))}}));
        world.next("packs/new.zip", {.line = Trouble::Line::Cut});
        world.next("get_mypage_data", {.status = 601});
        send<GetMyPageDataAPI>([](const Value&) { FAIL() << "it was given up"; });
        hand.until([&] { return hand.shows("ダウンロード失敗") && isAtRest(); }, "the download");
        world.next("chg_tutorial_status", {.status = status});
        send<Poll>();
        hand.until([&] { return hand.shows("タイトルへ") && !hand.shows("ダウンロード失敗"); }, "the way out");
        EXPECT_FALSE(hand.shows("1/1"));
        tapSoon("タイトルへ");
        hand.until([] { return PageController::isCurrent("TitlePage") && isAtRest(); }, "the title");
        hand.frames(30);
        EXPECT_EQ(DialogController::currentDialog(), nullptr);
        world.next("get_mypage_data", {.status = 601});
        ask<GetMyPageDataAPI>();
        EXPECT_EQ(stage::files::read(contents + "/item/new").at(0), std::uint8_t(status));
    }
    forgetErrors();
}

TEST_F(UpdatesTest, AServerThatIsNeverSatisfiedLetsThePlayerGo) {
    for (int i = 0; i < 10; ++i) world.next("get_mypage_data", {.status = 602});
    send<GetMyPageDataAPI>();
    tapSoon("タイトルへ");
    hand.until(isAtRest, "the title");
    world.next("get_app_data", {.status = 601});
    send<GetAppDataAPI>();
    tapSoon("タイトルへ");
}

// The store has no room for all that is new.
TEST_F(UpdatesTest, AFailedImportLeavesNoTableHalfWritten) {
    ARSQLite& store = *ARDatabase::connection();
    const auto number = [&](std::string_view pragma) {
        ARStatement statement = store.prepare(pragma);
        statement.step();
        std::int64_t value = 0;
        statement.read(value);
        return value;
    };
    const TUserBasicModelData before = user();
    const std::size_t known = MNewsModel::find().size();
    // 200 titles of 3000 bytes are 600,000 bytes. The 20 pages allowed beyond the present size
    // hold 81,920 bytes if a page has 4096, so the import runs out of room before it is through.
    for (int i = 0; i < 200; ++i) world.putMasterRow("mst_news", news(9000 + i, std::string(3000, 'x')));
    number("PRAGMA max_page_count = " + std::to_string(number("PRAGMA page_count") + 20));
    bool isDone = false;
    EXPECT_TRUE(send<GetAppDataAPI>([&](const Value&) { isDone = true; }));
    tapSoon("タイトルへ");
    EXPECT_EQ(MNewsModel::find().size(), known);
    EXPECT_EQ(TUserStatusModel::findone()->user_id, UserStatusData::instance().userId());
    // The old timestamp must stay with the old rows. If it moved on, the next request might no
    // longer bring the 200 rows, and the count at the end would fall short.
    EXPECT_EQ(user().current_mst_timestamp, before.current_mst_timestamp);
    EXPECT_FALSE(isDone);
    forgetErrors();

    number("PRAGMA max_page_count = 1000000");
    hand.until([] { return PageController::isCurrent("TitlePage") && !PageController::isExecuting(); }, "the title");
    ask<GetAppDataAPI>();
    EXPECT_EQ(MNewsModel::find().size(), known + 200);
}

// What changes after it has been set right must come, also to those who are away until its wrong time has passed.
TEST_F(UpdatesTest, AServerClockThatWasAheadKeepsNothingAway) {
    for (const int away : {0, 7200}) {
        // The client takes data while the clock stands at T+3600, and the row is then changed at
        // T. With 0 the server's time still lies before that stamp. With 7200 it is past it, so
        // comparing the stamp with the present time no longer shows that anything was wrong.
        world.moveClock(3600);
        ask<GetAppDataAPI>();
        world.moveClock(-3600);
        world.putMasterRow("mst_news", news(9000 + away, "新しい"));
        world.moveClock(away);
        hand.frames(1, away);
        ask<StartAPI>(user());
        ask<GetAppDataAPI>();
        EXPECT_EQ(title(9000 + away), "新しい") << away;
    }
}

TEST_F(UpdatesTest, WhoBeginsWithoutMasterDataKeepsNoneOfTheOld) {
    // This row goes into the client's store alone, and known is counted with it. After a fetch
    // from timestamp 0 it has to be gone, which leaves one row fewer.
    MNewsModel::replace(news(9000, "alt"));
    const std::size_t known = MNewsModel::find().size();
    TUserBasicModel::update({}, {{"current_mst_timestamp", 0}});
    ask<GetAppDataAPI>();
    EXPECT_EQ(MNewsModel::find().size(), known - 1);
    EXPECT_EQ(title(9000), "");
}

TEST_F(UpdatesTest, TablesTakeChangesOrAllRows) {
    MNewsModel::delAll();
    for (const int id : {1, 2, 3}) MNewsModel::replace(news(id, "alt"));
    // The same data goes through the master and the user tables. The callbacks refer to the local
    // done, so the helper waits for both before it returns.
    const auto run = [&](const Value& data) {
        int done = 0;
        TableImport::run(data, TableImport::masterTables(), [&] { ++done; });
        TableImport::run(data, TableImport::userTables(), [&] { ++done; });
        hand.until([&] { return done == 2; }, "the end");
    };
    const Value other{{"user_id", 5},
                      {"name", "セラ"},
                      {"created", "1700000000"},
                      {"leader_unit_data", Value{{"mst_unit_id", 53}, {"bonus_hp", 9}}}};
    // Rows in down go before rows in up come: 1 and 2 are removed, given as 1.5 and as text, and
    // then 2 returns as neu. The joined titles are therefore empty, neu and alt. The extra field
    // odd does no harm.
    run({{"mst_news", Value{{"down", Value::list({1.5, "2"})}, {"up", Value::list({news(2, "neu")})}}},
         {"user_friend_list", Value::list({other})},
         {"user_unit", Value::list({Value{{"user_unit_id", "8"}, {"level", 3.0}, {"odd", 1}}})}});
    EXPECT_EQ(title(1) + title(2) + title(3), "neualt");
    EXPECT_EQ(TUserFriendListModel::findone()->leader_unit_mst_id, 53);
    // 1700000000 seconds are 2023-11-14 22:13:20 in UTC; the store keeps the time nine hours ahead
    // of that, as text.
    EXPECT_EQ(TUserFriendListModel::findone()->created, "2023-11-15 07:13:20");
    EXPECT_EQ(TUserUnitModel::findone()->level, 3);
    EXPECT_TRUE(TUserDeckModel::find().empty()) << "without a member a player's table ends empty";
    // Null leaves a master table as it is, with rows 2 and 3. The user tables follow another rule:
    // user_unit is not in this data, so its row goes.
    run({{"mst_news", nullptr}});
    EXPECT_EQ(MNewsModel::find().size(), 2U);
    EXPECT_TRUE(TUserUnitModel::find().empty());

    // mst_news removes row 2 and adds row 4 before it meets the 5 that is no object. Both steps
    // have to be undone together, while the finished mst_tips keeps its row: a failure takes back
    // one table, not the whole import.
    const Value broken{{"mst_tips", Value{{"up", Value::list({Value{{"mst_tips_id", 9}}})}}},
                       {"mst_news", Value{{"down", Value::list({2})}, {"up", Value::list({news(4, "x"), 5})}}}};
    std::string error; // of whichever slice reaches the row
    stage::setErrorHandler([&](const stage::UncaughtError& it) { error = it.message; });
    stage::deliver(stage::Delivery::Start,
                   [&] { TableImport::run(broken, TableImport::masterTables(), [] { ADD_FAILURE(); }); });
    hand.until([&] { return !error.empty(); }, "the failure");
    stage::setErrorHandler(nullptr);
    EXPECT_EQ(error, "a row of mst_news is no object");
    EXPECT_EQ(title(2) + title(4), "neu");
    EXPECT_TRUE(MTipsModel::findone({{"mst_tips_id", 9}})) << "what was complete stays";
}

// The game goes on meanwhile, and writes.
TEST_F(UpdatesTest, ALongImportIsCutIntoSlices) {
    Value rows = Value::list();
    for (int i = 1; i <= 40'000; ++i) rows.add(news(i, "ニュース"));
    bool isDone = false;
    TableImport::run({{"mst_news", Value{{"up", rows}}}}, TableImport::masterTables(), [&] { isDone = true; });
    EXPECT_FALSE(isDone);
    UserStatusData::instance().setMedal(77);
    hand.until([&] { return isDone; }, "the end");
    EXPECT_EQ(MNewsModel::find().size(), 40'000U);
    EXPECT_EQ(TUserStatusModel::findone()->medal, 77);
}

TEST_F(UpdatesTest, WhatIsSavedDuringAnImportSurvivesItsFailure) {
    const std::size_t known = MNewsModel::find().size();
    Value rows = Value::list();
    for (int i = 1; i <= 40'000; ++i) rows.add(news(i, "ニュース"));
    // The faulty row comes last, behind 40,000 good ones, so the saves below fall between the
    // start of the import and its failure.
    rows.add("no row");
    const std::function<void(int)> saves[] = {
        [](int round) { TUserQuestResumeDataModel::save({1}, round); }, // in a transaction, and without one
        [](int round) { TUserQuestResumeDataModel::updateRetryCount(round); }};
    int round = 0, errors = 0;
    stage::setErrorHandler([&](const stage::UncaughtError&) { ++errors; });
    for (const auto& save : saves) {
        TableImport::run({{"mst_news", Value{{"up", rows}}}}, TableImport::masterTables(), [] { ADD_FAILURE(); });
        save(++round);
        // Eighths have an exact binary form: 0.125 and 0.25 can come back from the store
        // unchanged, and the check can compare for equality.
        GameSound::setVolume(GameSound::BGM, round / 8.0);
        hand.until([&] { return errors == round; }, "the failure");
        EXPECT_EQ(MNewsModel::find().size(), known);
        EXPECT_EQ(TUserGameSettingModel::findone()->bgm_volume, round / 8.0);
    }
    stage::setErrorHandler(nullptr);
    EXPECT_EQ(TUserQuestResumeDataModel::load().value().current_battle_index, 1);
    EXPECT_EQ(TUserQuestResumeDataModel::load().value().retry_count, 2);
}

TEST_F(UpdatesTest, HomeDataChangesOnlyWhatItBrings) {
    const std::int64_t fetched = GetMyPageDataAPI::lastGetDataTime();
    EXPECT_GT(fetched, 0);
    world.moveClock(5000);
    const std::size_t units = TUserUnitModel::find().size();
    TUserPresentBoxModel::delAll();
    UnionStatusData::instance().setLeaderUserId(5);
    UnionDefenseDeckData::instance().position1UnitId = 3;
    // The first answer comes without its data member and has to leave the union and the fetch time
    // alone. The next is complete: it refills the emptied present box and resets the union, but
    // keeps the number of units.
    world.next("get_mypage_data", {.rewrite = [](const Value& answer) { return without("data", answer); }});
    ask<GetMyPageDataAPI>();
    EXPECT_EQ(UnionStatusData::instance().status(), UnionStatusData::STATUS_MEMBER) << "it says nothing of a union";
    EXPECT_EQ(GetMyPageDataAPI::lastGetDataTime(), fetched);
    ask<GetMyPageDataAPI>();
    EXPECT_EQ(TUserUnitModel::find().size(), units);
    EXPECT_GT(TUserPresentBoxModel::find().size(), 0U);
    EXPECT_LE(UnionStatusData::instance().status(), UnionStatusData::STATUS_NOT_JOINED);
    EXPECT_EQ(UnionDefenseDeckData::instance().position1UnitId, 0);
    EXPECT_GE(GetMyPageDataAPI::lastGetDataTime(), fetched + 5000);
}

TEST_F(UpdatesTest, BonusesWaitToBeShown) {
    LoginBonusData& login = LoginBonusData::instance();
    const auto item = [](int type, int number) { return Value{{"item_type", type}, {"item_num", number}}; };
    login.isReceived = true;
    // The item of type 2 gives no line in the text, while the other two keep their order. The 10
    // of type 3 also becomes the friend points of the login.
    login.parseData({{"in_a_row_days", 5}, {"in_a_row", Value::list({item(1, 300), item(3, 10), item(2, 1)})}});
    EXPECT_EQ(login.displayString, "連続ログイン5日目！\n\n・ゴルド300Gゲット！\n・絆ポイント10Pゲット！\n");
    EXPECT_EQ(login.loginBonusFriendPoint, 10);
    EXPECT_FALSE(login.isReceived);

    // What others gave for the player's unit, without the points of the login. Those count once.
    login.isReceived = AccompanyBonusData::instance().isReceived = true;
    UserStatusData::instance().isInitialData = false;
    const auto earn = [&](int points) {
        world.with([&](auto& game) {
            game.change(
                [&] { game.realm.players.change(UserStatusData::instance().userId()).status.friend_point += points; });
        });
        ask<GetAppDataAPI>();
    };
    earn(30);
    EXPECT_EQ(AccompanyBonusData::instance().friendPoint, 30);
    EXPECT_FALSE(AccompanyBonusData::instance().isReceived);
}

} // namespace
