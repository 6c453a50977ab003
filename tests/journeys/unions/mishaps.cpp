// The union's flows on a bad line, on a new device, and at their limits.
#include "client/ui/page/union/bbs/UnionBBS.h"
#include "tests/journeys/unions/Unions.h"

namespace {

using sample::Realm;

// Carries a flow through lost answers. lose loses one answer and presses retry, and confirm then
// checks that the flow ends with the same message and page as on a good line.
class Mishaps : public Unions {
protected:
    // The last of the taps sends the request.
    void lose(const std::string& endpoint, std::initializer_list<std::string_view> texts) {
        SCOPED_TRACE(endpoint);
        // Set before the first tap, so the loss is already waiting when the last tap sends the
        // request.
        loseNextAnswer(endpoint);
        for (const std::string_view text : texts) tap(text);
        taps({"リトライ"});
    }
    void confirm(std::string_view result, std::string_view page) {
        waitFor(result);
        taps({"OK"});
        // The message is added to a failure, since many flows end on the same page.
        EXPECT_TRUE(isOn(page)) << result;
    }
};

TEST_F(Mishaps, ANewcomersFlowsEndAsIfNothingHadBeenLost) {
    arrive("kayoi");
    lose("set_union_invitation", {"勧誘依頼", "この条件で設定する"});
    confirm("加入したいユニオン方針を設定しました。", "UnionInvitationRequest");
    back();
    // Gives the unions time to send invitations after the wish was set, so the list has something
    // to show.
    pass(10);
    lose("get_union_member_invitation_list", {"勧誘ユニオン一覧"});
    EXPECT_TRUE(isOn("InvitationUnionList"));
    back();
    // search does its own tapping and sends the request itself, so the loss and the retry are
    // written out around it.
    loseNextAnswer("search_union");
    search("夜ふかし");
    taps({"リトライ"});
    lose("create_union_member_apply", {"申請する", "はい"});
    confirm("申請が完了しました", "UnionNotJoinedTopPage");
    search("鈴");
    // The same endpoint serves both kinds of union. The first took an application and left the
    // player outside, while this one lets the player in at once, hence the different pages.
    lose("create_union_member_apply", {"加入する", "はい"});
    confirm("加入が完了しました", "UnionJoinedTopPage");

    taps({"掲示板"});
    fill("chatInput", "一度だけ");
    lose("exec_union_chat", {"送信"});
    EXPECT_EQ(seen<InputTextDisplayArea>().at(0)->text(), "");
    // The retry must not post the line twice. The ASSERT also guards the next line, which
    // dereferences what find returns.
    ASSERT_EQ(std::ranges::count(messages(), "一度だけ", &BBSBalloonData::body), 1);
    const std::string own = (*std::ranges::find(messages(), "一度だけ", &BBSBalloonData::body))->chatId;
    lose("delete_union_chat", {"delete-" + own, "はい"});
    confirm("投稿を削除しました。", "UnionJoinedTopPage");
    EXPECT_FALSE(hand.shows("一度だけ"));
    lose("receive_union_attack_charisma_items", {"助っ人", "受け取る"});
    taps({"OK"});
    EXPECT_TRUE(hand.shows("受取済み"));
    expectSameAsServer();

    taps({"closeBoard", "ユニオンメンバー"});
    reach("脱退-2");
    // The button was pressed by reach, so the yes alone is left to send the request.
    lose("secession_union", {"はい"});
    EXPECT_TRUE(isOn("MyPage"));
}

TEST_F(Mishaps, AndSoDoAMasters) {
    // Noon of the next day keeps the expulsion below and its cancellation on one date.
    world.setClock(sample::startOfDay(world.with([](auto& game) { return game.now(); })) + sample::DAY + 43200);
    arrive("otori");
    lose("get_union_status", {"ユニオンステータス"});
    lose("chg_union", {"設定", "OK"});
    confirm("ユニオン設定を変更しました。", "UnionJoinedTopPage");
    lose("get_union_member_request_list", {"ユニオン加入希望者"});
    lose("put_union_member_request", {"承認", "はい"});
    confirm("ユニオン加入を承認しました。", "UnionJoinedTopPage");
    // This answer is lost while the page opens through reach, and its retry is the first tap of
    // the next step.
    loseNextAnswer("search_union_member");
    reach("ユニオンメンバー勧誘");
    // Two losses meet here. The first tap retries the search for members, and the retry inside
    // lose belongs to the invitation.
    lose("exec_union_member_invitation", {"リトライ", "勧誘", "はい"});
    confirm("勧誘が完了しました。", "UnionJoinedTopPage");
    lose("get_union_member_list", {"ユニオンメンバー"});
    lose("delete_union_member", {"除名-168", "はい"});
    confirm("除名が完了しました", "UnionJoinedTopPage");
    lose("cancel_delete_union_member", {"ユニオンメンバー", "取消-168", "はい"});
    confirm("取消が完了しました", "UnionJoinedTopPage");

    // A poll that fails over a unit's detail must not leave the board hidden.
    taps({"掲示板"});
    hold("leader-" + messages().front()->chatId);
    waitFor("voice");
    loseNextAnswer("get_union_chat");
    // Polls at once, so the failure comes while the detail is still open over the board.
    poller().activate();
    taps({"リトライ"});
    waitFor("voice");
    // A touch beside the detail closes it, and the board must then be visible again.
    hand.tap(stage::Point{900, 300});
    rest();
    EXPECT_EQ(seen<UnionBBS>().size(), 1U);

    taps({"closeBoard", "ユニオンステータス", "マスター交代"});
    reach("交代-168");
    lose("chg_union_leader", {"はい"});
    confirm("マスターを交代しました", "UnionJoinedTopPage");
    EXPECT_FALSE(hand.shows("ユニオン加入希望者"));
}

TEST_F(Mishaps, TheLastOfManyApplicantsCanBePressed) {
    onServer([](Realm& realm, auto now) {
        // Seventeen players, 133 to 149, leave their unions and apply to union 7, which makes the
        // list longer than the page.
        for (int id = 133; id < 150; ++id) {
            realm.players.change(id).union_id = 0;
            realm.of<sample::Membership>(id).applications = {{7, now}};
        }
        realm.players.change(149).status.rank = 99;
    });
    arrive("otori");
    taps({"ユニオン加入希望者"});
    reach("承認-149");
    tap("はい");
    confirm("ユニオン加入を承認しました。", "UnionJoinedTopPage");
}

TEST_F(Mishaps, AnAccountThatWasTakenOverHearsTheScenesOnceWithItsNameAsTyped) {
    // The name looks like broken markup. It must appear letter for letter and not be taken as
    // formatting.
    const std::string name = "<font size = '512' '>大";
    world.changePlayer("kayoi", [&](sample::Player& player, auto&) { player.status.name = name; });
    start();
    taps({"画面をタッチしてください", "同意する", "以前のデータを"});
    const auto fields = seen<InputTextDisplayArea>();
    fields.at(0)->setText("kayoi@kane.example");
    fields.at(1)->setText("dingdong");
    taps({"ログイン", "OK"});
    waitFor("ログインボーナス");
    tap("OK");
    waitFor("ホーム");
    closeNews();
    // The first scene has four rows, and the name may appear in the second alone, as rows are
    // counted from 0. The number returned proves that no row was skipped or repeated.
    EXPECT_EQ(listen([&](int row) { EXPECT_EQ(showsPart(name + "さん"), row == 1); }), 4);
    tap("unionTutorialButton");
    EXPECT_EQ(listen(), 7);

    // After a restart the scenes must not come again, so the union page opens with no player for
    // them.
    killAndStartAgain();
    goHome();
    closeNews();
    taps({"footerCommon_icon_union"});
    EXPECT_TRUE(isOn("UnionNotJoinedTopPage") && seen<ScenarioPlayer>().empty());
}

} // namespace
