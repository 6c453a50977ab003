/*
 * Walks the ways into a union and out of it: joining, being invited, applying, founding, leaving
 * and being expelled. Each journey taps through the client like a player and checks the page, the
 * texts and the client's own data. In between, the server is changed behind the client's back, or
 * its next answer is refused, emptied or lost. Most changes to a player are made before the login,
 * since the client reads them there. The last tests leave the tapping to a random player in each
 * of three positions.
 */
#include "client/base/ApplicationController.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/commonButtons.h"
#include "tests/journeys/unions/Unions.h"
#include "tests/support/RandomPlayer.h"

namespace {

// As on a device to which the account was moved: its row stands before that of the terms of service.
void forgetTutorial() {
    // Must be written after the account is taken on and before home is reached. The mark for the
    // first union talk is not set, so that talk is still due.
    TUserTutorialModel::replace(
        TUserTutorialModelData{.current_scene_no = 97, .completed = 1, .clearDialogIsOpend = 1});
}

TEST_F(Unions, ANewcomerIsLedInJoinsTalksAndMovesOn) {
    start();
    become("kayoi");
    forgetTutorial();
    goHome();
    closeNews();
    EXPECT_EQ(listen(), 4);
    tap("unionTutorialButton");
    // Exactly one entry is lit at a time: lit-2 in row 2, and from row 4 to the last lit-4 stays.
    EXPECT_EQ(listen([&](int row) {
                  for (int entry = 1; entry <= 4; ++entry)
                      EXPECT_EQ(hand.shows("lit-" + std::to_string(entry)), entry == std::min(row, 4)) << row;
              }),
              7);
    taps({"ユニオン結成（ランク15以上）"});
    // Founding is closed to her, so the journey goes on by way of the search.
    EXPECT_TRUE(hand.shows("ユニオン設立制限"));
    tap("OK");
    search("鈴");
    taps({"詳細"});
    EXPECT_TRUE(showsPart("はじめての方も歓迎"));
    back();
    taps({"加入する", "はい", "OK"});
    EXPECT_EQ(listen(), 11);
    // Joining has to clear the way behind her; otherwise the back key would lead to pages for
    // those without a union.
    EXPECT_EQ(PageController::getStack().size(), 1U);
    EXPECT_FALSE(hand.shows("ユニオン加入希望者"));

    const std::size_t before = messages().size();
    pass(10);
    ASSERT_GT(messages().size(), std::size_t{8});
    EXPECT_LE(messages().size(), before + 1);
    EXPECT_TRUE(hand.shows(messages().front()->name + ":" + messages().front()->body)) << "the greeting";

    taps({"掲示板", "chatInput"});
    hand.type("よろしく www.");
    back();
    taps({"送信"});
    EXPECT_TRUE(hand.shows("よろしく ***"));
    // Both ids are copied now, since the answer that comes during the wait pushes her post from
    // the front.
    const std::string own = messages().front()->chatId, others = messages().at(1)->chatId;
    EXPECT_FALSE(hand.shows("delete-" + others));
    pass(10);
    EXPECT_NE(messages().front()->chatId, own) << "the answer";
    taps({"delete-" + own, "はい", "OK"});
    EXPECT_FALSE(hand.shows("よろしく ***"));
    const int gold = UserStatusData::instance().gold();
    taps({"助っ人", "受け取る", "OK"});
    EXPECT_TRUE(hand.shows("受取済み"));
    EXPECT_EQ(UserStatusData::instance().gold(), gold + 500);
    // The gift was added on the client; this makes sure that the server came to the same sum.
    expectSameAsServer();

    taps({"closeBoard", "ユニオンメンバー"});
    reach("脱退-2");
    taps({"はい"});
    // Leaving ends the chat bar and frees the defending unit on the client at once, with no new
    // login.
    EXPECT_TRUE(isOn("MyPage") && !hand.shows("unionChatBar"));
    EXPECT_EQ(UnionDefenseDeckData::instance().position1UnitId, 0);
    tap("footerCommon_icon_union");
    search("パン");
    taps({"加入する", "はい", "OK", "掲示板"});
    EXPECT_EQ(messages().back()->body, "食パン、一斤あまっています");
    // The store outlives the change of union, so no post of the former union's member 101 may turn
    // up on the new board.
    for (const auto& post : messages()) EXPECT_NE(post->userId, 101);

    killAndStartAgain();
    forgetTutorial(); // the server knows of it
    goHome();
    closeNews();
    taps({"footerCommon_icon_union"});
    EXPECT_TRUE(isOn("UnionJoinedTopPage") && seen<ScenarioPlayer>().empty());
}

TEST_F(Unions, SheIsInvitedRefusedByTheFullOneAndAcceptedMeanwhile) {
    arrive("kayoi");
    taps({"nextBanner"});
    EXPECT_EQ(seen<HorizontalSlideView>().at(0)->currentPage(), 1);
    search("どこにもない");
    EXPECT_TRUE(hand.shows("該当するユニオンがありません。"));
    back();
    back();
    back();
    EXPECT_TRUE(isOn("MyPage"));
    taps({"footerCommon_icon_union", "勧誘ユニオン一覧"});
    EXPECT_TRUE(hand.shows("現在、勧誘依頼はありません。"));
    back();
    emptyNext("get_union_member_invitation_list");
    taps({"勧誘ユニオン一覧"});
    EXPECT_TRUE(isOn("InvitationUnionList"));
    back();
    taps({"勧誘依頼", "この条件で設定する", "OK"});
    back();
    pass(10);
    taps({"勧誘ユニオン一覧"});
    EXPECT_TRUE(hand.shows("加入する") && hand.shows("申請する"));
    back();
    search("ひるね");
    taps({"加入する", "はい"});
    EXPECT_TRUE(hand.shows("このユニオンは満員です。"));
    taps({"OK", "footerCommon_icon_union"});

    search("鉄");
    // A refusal whose message must reach the dialog, and which leaves her on the result page to
    // try again.
    refuseNext("create_union_member_apply", 204);
    taps({"申請する", "はい"});
    EXPECT_TRUE(hand.shows("ユニオン申請/加入エラー") && hand.shows("だめです。"));
    taps({"OK"});
    EXPECT_TRUE(isOn("UnionSearchResultPage"));
    taps({"申請する", "はい", "OK"});
    // However slowly this runs, the master has not answered yet.
    onServer(
        [](auto& realm, auto now) { realm.template of<sample::Membership>(2).applications.at(0).time = now + 3600; });
    search("鉄");
    EXPECT_FALSE(seen<CommonButtonS>().back()->enabled());
    back();
    pass(3630);
    taps({"検索する"});
    // The client has not heard of the acceptance yet; it is the refused search that tells it and
    // leads her into the union.
    EXPECT_TRUE(hand.shows("すでにユニオンに加入しています。"));
    taps({"OK"});
    waitFor("ユニオンメニュー");
    EXPECT_EQ(UnionStatusData::instance().name, "鉄とスープ");
}

TEST_F(Unions, AFounderGetsThroughEveryRefusalAndALostAnswer) {
    goHome("tamekomi");
    closeNews();
    taps({"footerCommon_icon_union", "ユニオン結成（ランク15以上）", "結成する"});
    EXPECT_TRUE(hand.shows("ユニオン名が入力されていません"));
    tap("OK");
    fill("unionName", "鈴の音隊");
    taps({"結成する", "戻る"});
    EXPECT_TRUE(isOn("UnionFoundationPage"));
    taps({"結成する", "OK"});
    EXPECT_TRUE(hand.shows("そのユニオン名は、すでに使われています。"));
    tap("OK");
    fill("unionName", "蔵.com");
    refuseNext("create_union", 204);
    taps({"select-加入制限", "結成する", "OK"});
    EXPECT_TRUE(hand.shows("ユニオン結成エラー"));
    EXPECT_EQ(UnionStatusData::instance().status(), UnionStatusData::STATUS_NOT_JOINED);
    // The server founds the union but its answer is lost. The retry has to end in success, and not
    // in the complaint that the name is already used.
    loseNextAnswer("create_union");
    taps({"OK", "結成する", "OK", "リトライ"});
    waitFor("ユニオン結成完了");
    EXPECT_EQ(UnionDefenseDeckData::instance().position2UnitId, playerOnServer().defense_2);

    // The scene is heard, but the server's record of it is refused, so it has to play once more on
    // the next visit to the page.
    refuseNext("chg_gvg_tutorial_status");
    tap("OK");
    EXPECT_EQ(listen(), 11);
    taps({"OK", "ユニオンステータス"}); // nothing covers the alert, or the menu
    EXPECT_TRUE(hand.shows("蔵***"));
    back();
    EXPECT_EQ(listen(), 11) << "it was not recorded";
    taps({"ユニオン加入希望者"});
    EXPECT_TRUE(hand.shows("現在、加入申請はありません。"));
    back();
    emptyNext("get_union_member_request_list");
    taps({"ユニオン加入希望者"});
    EXPECT_TRUE(isOn("UnionJoiningApplicantPage"));
    back();
    pass(3600);
    taps({"ユニオン加入希望者"});
    // Three applicants have gathered in the hour, with two buttons each.
    EXPECT_EQ(seen<CommonButtonS>().size(), 2U * 3);
}

TEST_F(Unions, AFounderWhoseGameWasClosedHearsHerSceneAllTheSame) {
    goHome("tamekomi");
    closeNews();
    taps({"footerCommon_icon_union", "ユニオン結成（ランク15以上）"});
    fill("unionName", "蔵");
    loseNextAnswer("create_union");
    taps({"結成する", "OK"});
    waitFor("リトライ");
    // The client is closed before it ever hears that the union exists. After the restart only the
    // server's data can tell it that the founder's scene is still due.
    killAndStartAgain();
    goHome();
    closeNews();
    taps({"footerCommon_icon_union"});
    EXPECT_TRUE(showsPart("ユニオン結成、おめでとう"));
}

TEST_F(Unions, AnApplicantHearsOfTheAnswerAtHome) {
    arrive("kayoi");
    search("鉄");
    taps({"申請する", "はい", "OK"});
    onServer(
        [](auto& realm, auto now) { realm.template of<sample::Membership>(2).applications.at(0).time = now + 600; });
    const auto visitHome = [this] {
        taps({"footerCommon_icon_union", "footerCommon_icon_home"});
        EXPECT_TRUE(isOn("MyPage"));
        return UnionStatusData::instance().status();
    };
    EXPECT_EQ(visitHome(), UnionStatusData::STATUS_NOT_JOINED);
    pass(660);
    // pass() lets the stage run for eleven seconds at most, so for the client hardly any time has
    // gone by. Setting back the time of its last fetch makes home ask again.
    GetMyPageDataAPI::lastGetDataTime() -= 3600; // as after an hour
    EXPECT_EQ(visitHome(), UnionStatusData::STATUS_MEMBER);
}

TEST_F(Unions, AnExpelledMemberIsToldAndHisUnitsAreFreeAtOnce) {
    onServer([](auto& realm, auto now) { sample::join(realm, 2, 1, now); });
    arrive("kayoi");
    EXPECT_GT(UnionDefenseDeckData::instance().position1UnitId, 0);
    // She still holds the old data, with a unit in the first position, until she moves to another
    // page.
    onServer([](auto& realm, auto now) { sample::leave(realm, 2, now, sample::Chat::EXPELLED); });
    taps({"footerCommon_icon_home", "footerCommon_icon_union"});
    EXPECT_EQ(UnionDefenseDeckData::instance().position1UnitId, 0);
    EXPECT_TRUE(hand.shows("ユニオンに加入していません"));
    taps({"footerCommon_icon_union"});
    EXPECT_TRUE(isOn("UnionNotJoinedTopPage"));
}

TEST_F(Unions, AnErrorInASceneOrOnTheBoardLeavesNothingBehind) {
    const auto failAndComeBack = [&] {
        // The error meets the poller's own request, not one caused by a tap, so it strikes
        // whatever happens to be open: first a scene, later the board.
        refuseNext("get_union_chat", 404);
        pass(10);
        tap("タイトルへ");
        waitFor("画面をタッチしてください");
        rest();
        // An observer left over would go on polling from the title page.
        EXPECT_EQ(poller().observerCount(), 0U);
        EXPECT_TRUE(seen<ScenarioPlayer>().empty() && !hand.shows("unionChatBar") && !hand.shows("blackBackground"));
        goHome();
        taps({"footerCommon_icon_union"});
        EXPECT_TRUE(hand.shows("unionChatBar"));
    };
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 0; });
    start();
    become("otori");
    forgetTutorial();
    goHome();
    closeNews();
    tap(ScenarioPlayer::SKIP_BUTTON_NAME); // nobody has asked for this talk
    taps({"unionTutorialButton"});
    EXPECT_TRUE(isOn("UnionJoinedTopPage")) << "a member is led to the own union";
    // The row is read, changed in one field and written back whole, so the others stay as
    // forgetTutorial() left them.
    auto row = TUserTutorialModel::findone().value();
    row.unionTutorialFirstCompleted = 1;
    TUserTutorialModel::replace(row);
    failAndComeBack();
    // The interrupted scene was not counted as heard and plays from its beginning.
    EXPECT_EQ(listen(), 11);
    taps({"掲示板"});
    failAndComeBack();
    back();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
}

void visitUnion() {
    // Asked anew at each visit, since a random player may join or leave on the way. Any status
    // above that of a member counts as one too.
    const bool isMember = UnionStatusData::instance().status() >= UnionStatusData::STATUS_MEMBER;
    PageController::addPage(isMember ? "UnionJoinedTopPage" : "UnionNotJoinedTopPage");
}

TEST_F(RandomPlayer, AsAMaster) {
    play({.account = "otori", .visit = visitUnion, .words = {"closeBoard", "戻る"}});
}

TEST_F(RandomPlayer, AsAMember) {
    // Sets the union's id and the tutorial flag to 1 in one go, so this player starts as a member
    // with no scene in the way.
    world.changePlayer("kayoi",
                       [](sample::Player& player, auto&) { player.union_id = player.status.unionTutorialFlg = 1; });
    play({.account = "kayoi", .visit = visitUnion, .words = {"closeBoard", "戻る"}});
}

TEST_F(RandomPlayer, WithoutAUnion) {
    world.changePlayer("tamekomi", [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 1; });
    play({.account = "tamekomi",
          .visit = visitUnion,
          .words = {"closeBoard", "戻る"},
          .ways = {"ユニオン検索 検索する 詳細", "勧誘依頼", "ユニオン結成 =鐘つき =よろしく。 結成する OK"}});
}

} // namespace
