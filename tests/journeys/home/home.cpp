/*
 * Plays the home page and what hangs on it: the arrival with its dialogs, the header and footer,
 * the news, new contents that come in the middle of a request, missions and presents. Tests
 * prepare the sample player or queue a trouble, touch their way through the pages and then compare
 * the client's data with the server's. What an account is to have from the start must be set
 * before it comes home, because the client loads it then. The tests built on pictures run once for
 * each width of the stage.
 */
#include "client/base/ApplicationConfig.h"
#include "client/database/model/device.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/ItemType.h"
#include "sample/server/rules.h"
#include "stage/data/files.h"
#include "tests/support/Steps.h"
#include "tests/support/differences.h"

#include <random>

using sample::Trouble;

namespace {

// Everything at once that can have happened before an arrival, in its order, each thing once.
class Arrival : public Journey, public testing::WithParamInterface<bool> {};

// Several things are due at once and must come one after the other: the congratulation, the news,
// then the free page. With the parameter set, a lost answer comes in between and may neither
// swallow the news nor leave the bars locked.
TEST_P(Arrival, TellsAllAndNeverLocks) {
    start();
    become("hajime");
    TUserTutorialModel::update({}, {{"clearDialogIsOpend", 0}});
    goHome();
    waitFor("チュートリアルを突破しました！");
    EXPECT_FALSE(Header::instance().visible() || Footer::instance().visible());
    // Forgets the last fetch while the congratulation is still open, so a new one is due once it
    // closes. A time above 0 further down proves that it took place.
    GetMyPageDataAPI::lastGetDataTime() = 0;
    if (GetParam()) loseNextAnswer("get_mypage_data");
    rest();
    goBack();
    if (GetParam()) tap("リトライ");
    waitFor("鈴蘭まつり、はじまりました！");
    EXPECT_FALSE(hand.shows("冬至の鐘")) << "it is over";
    EXPECT_GT(GetMyPageDataAPI::lastGetDataTime(), 0);
    EXPECT_EQ(TUserTutorialModel::findone()->clearDialogIsOpend, 1);
    goBack();

    // Once told, nothing may be told again. Each round waits for both bars, finds no dialog and no
    // news, and leaves for the presents and back.
    for (int visit = 0; visit < 2; ++visit) {
        hand.until([] { return Header::instance().touchable() && Footer::instance().touchable(); }, "the end of it");
        rest();
        EXPECT_FALSE(DialogController::currentDialog() || hand.shows("閉じる"));
        tap("myPage_icon_present");
        waitFor("まとめて受け取る");
        goBack();
        waitFor("ホーム");
    }
}
INSTANTIATE_TEST_SUITE_P(LineIsLost, Arrival, testing::Bool());

TEST_F(Journey, ANewDayLeadsBackToTheTitle) {
    goHome("kayoi");
    tap("閉じる");
    rest();
    // Moves the clock on by 86400 seconds. The client must learn this from an answer, which is why
    // a present is received before going back.
    world.moveClock(24 * 3600);
    tap("myPage_icon_present");
    waitFor("まとめて受け取る");
    tap("鐘つき大会 参加賞"); // the answer tells the time
    tap("OK");
    rest();
    goBack();
    waitFor("日付が変わりました。タイトルへ戻ります。");
    tap("OK");
    waitFor("画面をタッチしてください");
}

class Home : public StepsOf<PicturedJourney> {};
AT_BOTH_WIDTHS(Home);

TEST_P(Home, TheBarsLeadAwayAndEachMenuBack) {
    goHome("hajime");
    closeNews();
    // The header is laid out on 960 units in the middle of the stage, and x counts from its left
    // edge. On a stage 960 wide 470 stays 470; on one 1136 wide it becomes 568 - 480 + 470 = 558.
    const auto touchHeader = [&](double x) {
        rest();
        hand.tap({stage.width() / 2 - 480 + x, 16});
        rest();
    };
    constexpr double STAMINA = 470, GOLD = 760, ORBS = 900;
    touchHeader(GOLD);
    // The gold panel has no page of its own, so a touch there must leave the home page open.
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
    for (const double panel : {STAMINA, ORBS}) {
        touchHeader(panel);
        waitFor("AP回復");
        // If this second touch opened the page again, a single step back would not be enough to
        // reach the home page.
        touchHeader(panel); // only from the home page
        back();
        EXPECT_TRUE(PageController::isCurrent("MyPage"));
    }

    taps({"footerCommon_icon_union"});
    // The dialog must name the quest that opens the unions, and the name is taken from the master
    // table so that the test follows a change of it.
    EXPECT_TRUE(showsPart(MQuestModel::findone({{"mst_quest_id", 34}}).value().name)) << "what opens the unions";
    picture("unions-locked");
    taps({"OK"});
    EXPECT_TRUE(PageController::isCurrent("MyPage") && !DialogController::currentDialog());

    for (const auto& [tab, page] :
         {std::pair{"unit", "UnitMenuPage"}, {"friend", "FriendMenuPage"}, {"other", "OtherMenuPage"}}) {
        taps({"footerCommon_icon_" + std::string(tab)});
        EXPECT_TRUE(PageController::isCurrent(page)) << page;
        back();
        EXPECT_TRUE(PageController::isCurrent("MyPage")) << page;
    }
}

// A picture that cannot be fetched must not hold up the news, and an empty list must say that it
// is empty.
TEST_P(Home, NewsGoWithoutAPictureAndSaySoWhenThereAreNone) {
    start();
    become("hajime");
    tap("画面をタッチしてください");
    waitFor("ログインボーナス");
    world.fail("news/news_lily_festival.png", Trouble{.status = 503});
    back(); // as good as its button
    waitFor("鈴蘭まつり、はじまりました！");
    rest();
    EXPECT_FALSE(DialogController::currentDialog()) << "nobody is asked about a picture";
    forgetErrors();
    taps({"閉じる"});
    // Clears the client's own table, so the news button has nothing left to show.
    MNewsModel::delAll();
    taps({"myPage_icon_news"});
    EXPECT_TRUE(hand.shows("お知らせはありません。"));
    picture("no-news");
}

// The server has new packs just when the presents are asked for. The download must run over the
// open page, survive a broken line, and then finish the request that set it off without another
// touch.
TEST_P(Home, NewContentsComeOverTheOpenPageAndItsRequestGoesOn) {
    world.changePlayer("hajime", [](sample::Player& player, auto&) {
        for (int item = 1; item <= 9; ++item)
            sample::addPresent(player, {ItemType::EVOLUTION_ITEM, item, item, "粒の詰めあわせ"});
    });
    world.addPack("old.zip", sample::zip({{"old", {0}}})); // who has no contents yet is never called out of date
    // The clock moves on before the later packs are added, so that they are newer than what the
    // client has when it comes home.
    world.moveClock(60);
    goHome("hajime");
    closeNews();
    taps({"myPage_icon_present"});
    stage::Bytes large(1'000'000);
    // A fixed seed gives the same million bytes at each run, so a failure can be repeated. The
    // stored file is compared with them at the end.
    std::ranges::generate(large, std::minstd_rand(1));
    world.moveClock(60);
    world.addPack("1-small.zip", sample::zip({{"small", {1, 2, 3}}}));
    world.addPack("2-large.zip", sample::zip({{"large", large}}));
    // Only the second pack is cut. The first is already in, so the question must come at 2/2 and
    // the retry has just one pack to fetch.
    world.next("2-large.zip", {.line = Trouble::Line::Cut});
    tap("まとめて受け取る");
    waitFor("ダウンロード失敗");
    hand.frames(10); // the bar fills for the first pack
    EXPECT_TRUE(hand.shows("2/2"));
    world.next("2-large.zip", {.delay = 1000}); // time for a picture
    tap("リトライ");
    hand.frames(15);
    pictureNow("update");
    // The presents arrive with no second touch on their button: the request was held back by the
    // update, not dropped.
    waitFor("受け取りました。");
    EXPECT_TRUE(showsPart("ほか")) << "more kinds than the dialog has lines";
    picture("received-many");
    taps({"OK"});
    EXPECT_TRUE(hand.shows("プレゼントはありません。") && !hand.shows("データをダウンロードしています"));
    // The first try broke off in the middle, so the file must be compared as a whole and not just
    // found.
    EXPECT_TRUE(stage::files::read(folder.path + "/cache/contents/large") == large);
    expectSameAsServer();
    forgetErrors();
}

// With pictures of every page on the way.
class Rewards : public StepsOf<PicturedJourney> {};
AT_BOTH_WIDTHS(Rewards);

// Takes rewards through lost, refused and emptied answers and a full purse. After each of them the
// client must hold what the server holds.
TEST_P(Rewards, AreReceivedOnceAndNeverLost) {
    start();
    become("hajime");
    TUserTutorialModel::update({}, {{"clearDialogIsOpend", 0}});
    goHome();
    picture("tutorial-cleared");
    hand.tap("OK");
    picture("news");
    tap("閉じる");
    picture("home");

    tap("myPage_icon_mission");
    picture("missions");
    const int gold = UserStatusData::instance().gold(), orbs = UserStatusData::instance().giftOrb();
    for (const char* const mission : {"チュートリアル突破・オーブ", "チュートリアル突破・ゴルド"}) {
        tap(mission);
        picture("mission");
        // The server books the reward although its answer is lost, so the retry must not add it
        // again: both missions together give 30'000 gold and 5 orbs.
        loseNextAnswer("receive_mission_bonus");
        tap("受け取る");
        tap("リトライ");
        waitFor("受け取りました。");
        tap("OK");
        rest();
    }
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 30'000);
    EXPECT_EQ(UserStatusData::instance().giftOrb(), orbs + 5);
    expectSameAsServer();
    tap("達成済み");
    taps({"チュートリアル突破・ゴルド"});
    // A mission from the list of finished ones can be looked at but not received again.
    EXPECT_FALSE(hand.shows("受け取る"));
    taps({"戻る"});
    EXPECT_FALSE(hand.shows("戻る"));
    goBack();

    waitFor("ホーム");
    tap("myPage_icon_present");
    picture("presents");
    // The first time worked, the server has forgotten the request, and says so.
    loseNextAnswer("receive_present");
    // Queued behind the lost answer, so it meets the retry. The client then has to find out by
    // itself that the present had arrived.
    world.next("receive_present", {.status = 500, .error_no = ErrorCode::PRESENT_NOT_FOUND, .message = "もうない。"});
    const double x = stage.width() / 2 + 200;
    hand.drag({x, 400}, {x, 130}, 20); // it is the oldest
    tap("親方のおこづかい");
    tap("リトライ");
    waitFor("もうない。");
    tap("OK");
    rest();
    // 30'000 from the missions and 5'000 from this present, in spite of the error shown.
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 35'000);
    expectSameAsServer();

    // The answer keeps its form but loses its data, so the client cannot tell what it received. It
    // must say so and still end up equal to the server.
    world.next("receive_present", {.rewrite = [](stage::Value answer) {
                   answer.set("data", stage::Value::map());
                   return answer;
               }});
    tap("鐘楼からの贈り物");
    waitFor("プレゼントを受け取れませんでした。");
    tap("OK");
    rest();
    expectSameAsServer();

    // With p points the limit becomes p + 199, so a present of 200 would end at p + 200 and must
    // stay in the box.
    ApplicationConfig::instance().maxFriendPoint = UserStatusData::instance().friendPoint() + 199;
    tap("まとめて受け取る");
    waitFor("受け取りました。");
    // The dialog for the others must also tell why one present was left behind.
    EXPECT_TRUE(hand.shows("絆ポイントがいっぱいです。"));
    picture("received");
    tap("OK");
    rest();
    expectSameAsServer();
    tap("旅人のお礼"); // 200 friend points, one too many
    waitFor("絆ポイントがいっぱいです。");
    tap("OK");
    rest();
    // The present that was refused twice is received as soon as there is room, and the box is
    // empty after it.
    ApplicationConfig::instance().maxFriendPoint = 9999;
    tap("旅人のお礼");
    tap("OK");
    picture("no-presents");
    EXPECT_TRUE(hand.shows("プレゼントはありません。"));
    expectSameAsServer();
}

// With a full unit box, receiving the lot gives what fits and adds a word about the rest. A single
// unit present that finds no room gets a refusal of its own.
TEST_F(Journey, WhatFindsNoRoomIsLeftWithAWord) {
    goHome("tamekomi");
    tap("閉じる");
    tap("myPage_icon_present");
    tap("まとめて受け取る");
    waitFor("受け取りました。");
    EXPECT_TRUE(hand.shows("ユニットBOXがいっぱいです。"));
    tap("OK");
    rest();
    tap("迷子のお届け");
    waitFor("ユニットBOXがいっぱいなので、受け取れませんでした。");
}

// The game ends between the server's booking and the client's knowledge of it. The new start must
// bring the two together.
TEST_F(Journey, PresentsOutliveAKilledGame) {
    goHome("kayoi");
    tap("閉じる");
    tap("myPage_icon_present");
    expectSameAsServer();
    loseNextAnswer("receive_present");
    tap("まとめて受け取る");
    waitFor("リトライ");
    // Makes sure that the test has reached the state it is about: without a difference here, the
    // comparison at the end would prove nothing.
    EXPECT_FALSE(differences(playerOnServer(), 0, {}).empty()) << "the server has given them";
    killAndStartAgain();
    goHome();
    rest();
    expectSameAsServer();
}

} // namespace
