/*
 * Plays the home page against the sample server: what an arrival tells, what a change of day does,
 * and how missions and presents are received. Answers are lost or replaced on purpose, and the
 * dialogs are then followed to their end. The reward tests compare the client's copy with the
 * player on the server after the steps that matter, so a reward given twice or dropped shows up as
 * a difference. Troubles are queued just before the touch that sends the request, since they
 * strike the next one to that endpoint.
 */
#include "client/base/ApplicationConfig.h"
#include "client/database/model/information.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/common/Footer.h"
#include "client/ui/common/Header.h"
#include "client/ui/core/DialogController.h"
#include "tests/journeys/Journey.h"

using sample::Trouble;

namespace {

// Everything at once that can have happened before an arrival, in its order, each thing once.
class Arrival : public Journey, public testing::WithParamInterface<bool> {};

// Runs with and without a lost answer. The congratulation comes first, then the news, and
// afterwards the header and footer must be free again.
TEST_P(Arrival, TellsAllAndNeverLocks) {
    start();
    become("hajime");
    // Sets the mark back so that the congratulation is due. Further down it must be 1 again, which
    // keeps it from coming twice.
    TUserTutorialModel::update({}, {{"clearDialogIsOpend", 0}});
    goHome();
    waitFor("チュートリアルを突破しました！");
    EXPECT_FALSE(Header::instance().visible() || Footer::instance().visible());
    // Zero makes the data count as never fetched. The later check for a time above 0 then proves
    // that the fetch was really done.
    GetMyPageDataAPI::lastGetDataTime() = 0;
    if (GetParam()) world.next("get_mypage_data", {.line = Trouble::Line::Lost});
    rest();
    goBack();
    if (GetParam()) tap("リトライ");
    waitFor("鈴蘭まつり、はじまりました！");
    EXPECT_FALSE(hand.shows("冬至の鐘")) << "it is over";
    EXPECT_GT(GetMyPageDataAPI::lastGetDataTime(), 0);
    EXPECT_EQ(TUserTutorialModel::findone()->clearDialogIsOpend, 1);
    goBack();

    // Coming home again must not repeat a dialog or the news. Two visits, so that the bars are
    // also tested after the page was left and opened again.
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

// The date changes while the game is open. The client hears of it through an answer, and the way
// back to the home page is where it tells the player.
TEST_F(Journey, ANewDayLeadsBackToTheTitle) {
    goHome("kayoi");
    tap("閉じる");
    rest();
    // 24 * 3600 seconds are one whole day, so the date changes at whatever hour the test runs.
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

// With pictures of every page on the way.
class Rewards : public Journey, public testing::WithParamInterface<int> {
protected:
    Rewards() : Journey(GetParam()) {}

    // Hides the picture of the base, so that no picture in these tests is taken during a movement.
    void picture(const std::string& name) {
        rest();
        Journey::picture(name);
    }
    void expectTheSameAsOnTheServer() {
        const TUserStatusModelData here = UserStatusData::instance().modelData();
        // The lambda returns the player by value, so the comparisons below work on a copy and not
        // inside the running server.
        const auto there = world.with([&](auto& game) { return *game.realm.players.find(here.user_id); });
        EXPECT_EQ(here.gold, there.status.gold);
        EXPECT_EQ(here.gift_orb, there.status.gift_orb);
        EXPECT_EQ(here.medal, there.status.medal);
        EXPECT_EQ(here.friend_point, there.status.friend_point);
        EXPECT_EQ(TUserUnitModel::find().size(), there.units.size());
        // The server keeps received presents and only marks them, so just those with a 0 are
        // counted. The client's table must hold exactly those.
        EXPECT_EQ(TUserPresentBoxModel::find().size(),
                  std::ranges::count(there.presents, 0, &TUserPresentBoxModelData::received));
        EXPECT_EQ(TUserMissionNoteModel::find({{"received", 0}}).size(),
                  std::ranges::count(there.missions, 0, &TUserMissionNoteModelData::received));
    }
};

// Loses answers on purpose and checks the sums afterwards. A retry must neither pay a second time
// nor leave the client without what the server has given.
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
        // The reward is booked at the first try, and the retry only fetches the answer. After both
        // missions the gain is 30'000 gold and 5 orbs, once each.
        world.next("receive_mission_bonus", {.line = Trouble::Line::Lost});
        tap("受け取る");
        tap("リトライ");
        waitFor("受け取りました。");
        tap("OK");
        rest();
    }
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 30'000);
    EXPECT_EQ(UserStatusData::instance().giftOrb(), orbs + 5);
    expectTheSameAsOnTheServer();
    tap("達成済み");
    waitFor("チュートリアル突破・ゴルド");
    goBack();

    waitFor("ホーム");
    tap("myPage_icon_present");
    picture("presents");
    // The first time worked, the server has forgotten the request, and says so.
    world.next("receive_present", {.line = Trouble::Line::Lost});
    // The two troubles are used up in order: the first touch loses its answer, the retry is told
    // that the present is gone.
    world.next("receive_present", {.status = 500, .error_no = ErrorCode::PRESENT_NOT_FOUND, .message = "もうない。"});
    const double x = stage.width() / 2 + 200;
    // Pulls the list up by 270 in 20 steps, as the oldest present is at its lower end.
    hand.drag({x, 400}, {x, 130}, 20); // it is the oldest
    tap("親方のおこづかい");
    tap("リトライ");
    waitFor("もうない。");
    tap("OK");
    rest();
    // Another 5'000 on top of the 30'000 from the missions. The present did arrive, so the client
    // must show its gold although the last answer was an error.
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 35'000);
    expectTheSameAsOnTheServer();

    // Leaves room for 199 points, so a present of 200 does not fit and has to stay in the box when
    // the others are received.
    ApplicationConfig::instance().maxFriendPoint = UserStatusData::instance().friendPoint() + 199;
    tap("まとめて受け取る");
    waitFor("受け取りました。");
    picture("received");
    tap("OK");
    rest();
    expectTheSameAsOnTheServer();
    tap("旅人のお礼"); // 200 friend points, one too many
    waitFor("絆ポイントがいっぱいです。");
    tap("OK");
    rest();
    // With room again the same present can be received, which shows that the refusal did not use
    // it up.
    ApplicationConfig::instance().maxFriendPoint = 9999;
    tap("旅人のお礼");
    tap("OK");
    picture("no-presents");
    EXPECT_TRUE(hand.shows("プレゼントはありません。"));
    expectTheSameAsOnTheServer();
}
INSTANTIATE_TEST_SUITE_P(Widths, Rewards, testing::Values(960, 1136));

} // namespace
