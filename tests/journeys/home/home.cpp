#include "client/base/ApplicationConfig.h"
#include "client/database/model/device.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/common/Footer.h"
#include "client/ui/common/Header.h"
#include "client/ui/core/DialogController.h"
#include "tests/support/Journey.h"
#include "tests/support/differences.h"

using sample::Trouble;

namespace {

// Everything at once that can have happened before an arrival, in its order, each thing once.
class Arrival : public Journey, public testing::WithParamInterface<bool> {};

TEST_P(Arrival, TellsAllAndNeverLocks) {
    start();
    become("hajime");
    TUserTutorialModel::update({}, {{"clearDialogIsOpend", 0}});
    goHome();
    waitFor("チュートリアルを突破しました！");
    EXPECT_FALSE(Header::instance().visible() || Footer::instance().visible());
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
class Rewards : public PicturedJourney {};
AT_BOTH_WIDTHS(Rewards);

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
    waitFor("チュートリアル突破・ゴルド");
    goBack();

    waitFor("ホーム");
    tap("myPage_icon_present");
    picture("presents");
    // The first time worked, the server has forgotten the request, and says so.
    loseNextAnswer("receive_present");
    world.next("receive_present", {.status = 500, .error_no = ErrorCode::PRESENT_NOT_FOUND, .message = "もうない。"});
    const double x = stage.width() / 2 + 200;
    hand.drag({x, 400}, {x, 130}, 20); // it is the oldest
    tap("親方のおこづかい");
    tap("リトライ");
    waitFor("もうない。");
    tap("OK");
    rest();
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 35'000);
    expectSameAsServer();

    ApplicationConfig::instance().maxFriendPoint = UserStatusData::instance().friendPoint() + 199;
    tap("まとめて受け取る");
    waitFor("受け取りました。");
    picture("received");
    tap("OK");
    rest();
    expectSameAsServer();
    tap("旅人のお礼"); // 200 friend points, one too many
    waitFor("絆ポイントがいっぱいです。");
    tap("OK");
    rest();
    ApplicationConfig::instance().maxFriendPoint = 9999;
    tap("旅人のお礼");
    tap("OK");
    picture("no-presents");
    EXPECT_TRUE(hand.shows("プレゼントはありません。"));
    expectSameAsServer();
}

TEST_F(Journey, PresentsOutliveAKilledGame) {
    goHome("kayoi");
    tap("閉じる");
    tap("myPage_icon_present");
    expectSameAsServer();
    loseNextAnswer("receive_present");
    tap("まとめて受け取る");
    waitFor("リトライ");
    EXPECT_FALSE(differences(playerOnServer(), 0, {}).empty()) << "the server has given them";
    killAndStartAgain();
    goHome();
    rest();
    expectSameAsServer();
}

} // namespace
