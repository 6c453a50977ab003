/*
 * Plays through the friends' pages and the settings against a test server whose answers can be
 * lost, refused or rewritten. The journeys act by touch and then compare three things: the page
 * stack, the local friend tables as one line of text, and what the server holds. Restarting the
 * game through comeBack is the usual proof, because the tables must then agree with the server
 * again. Friendships runs one journey under two kinds of trouble, the Social tests take single
 * cases, and the last test wanders at random.
 */
#include "client/base/ApplicationConfig.h"
#include "client/filesystem/GameSound.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/friend/friendRows.h"
#include "client/ui/shell/Footer.h"
#include "stage/system/System.h"
#include "tests/journeys/friends/Social.h"
#include "tests/support/RandomPlayer.h"

namespace {

bool hasBadge() {
    return Footer::instance().friendButton().badgeVisible();
}

// The same way twice: on a good line with every deciding tap doubled, and with every answer lost once.
class Friendships : public Social, public testing::WithParamInterface<bool> {
protected:
    // Without the parameter the button is tapped twice at one spot. With it, the first answer is
    // lost and the request goes out again through "リトライ". Either way the outcome must be that of a
    // single decision. The loss must be set up before the tap that sends the request.
    void decide(std::string_view button, const std::string& endpoint) {
        if (!GetParam()) return tapTwice(button);
        rest();
        loseNextAnswer(endpoint);
        tap(button);
        tap("リトライ");
        // The question comes back until the answer is there, and is agreed to again and again.
        for (int frame = 0; button == "はい" && frame < 40; ++frame) {
            // Touches the place where "はい" lies instead of looking for the text, as the question
            // may not be there at each of the 40 frames.
            hand.tap({stage.width() / 2.0 - 100, 436});
            hand.frames(1);
        }
    }
    // Rows count from 0 at the top. The label is looked for inside that row alone, because other
    // rows can carry the same one. A missing row makes at() throw.
    void answer(std::size_t row, std::string_view label, const std::string& endpoint, std::string_view outcome) {
        rest();
        for (const auto* const field : seen<stage::TextField>(*seen<FriendRequestListItem>().at(row)))
            if (field->text() == label) hand.tap(middleOf(*field));
        decide("はい", endpoint);
        confirm(outcome);
    }
    void apply(std::string_view id) {
        open("FriendMenuPage", "フレンド検索");
        type(id);
        decide("検索する", "search_friend");
        decide("申請する", "create_friend_apply");
        confirm("フレンド申請が完了しました");
        EXPECT_EQ(stack(), (Names{"FriendMenuPage", "FriendSearchPage"}));
    }
};
// false doubles the taps, true loses the answers.
INSTANTIATE_TEST_SUITE_P(AnswersLost, Friendships, testing::Bool());

TEST_P(Friendships, AreMadeAndEndedHereAsOnTheServer) {
    arrive("kayoi");
    apply(MUGI);
    apply(GONTA);
    EXPECT_EQ(relations(), "friends すみれ 月見, requests くるみ 石ころ, applications むぎ ゴンタ");
    comeBack();
    // While the game was closed むぎ has accepted and moved to the friends, and ゴンタ has left the
    // applications without becoming one. That is why ゴンタ can be asked again below.
    EXPECT_EQ(relations(), "friends すみれ 月見 むぎ, requests くるみ 石ころ, applications");

    // The clock moves on so that the new application is later than the stored requests and stands
    // in row 0.
    world.moveClock(60);
    apply(GONTA);
    open("FriendMenuPage", "フレンド申請"); // the newest first
    answer(0, "撤回", "cancel_friend_apply", "撤回しました");
    // With the application withdrawn, くるみ is in row 0 and 石ころ in row 1. Deleting the second leaves
    // くるみ to be accepted.
    answer(1, "削除", "put_friend_request", "削除しました");
    EXPECT_EQ(stack(), (Names{"FriendMenuPage", "FriendRequestPage"}));
    EXPECT_TRUE(hasBadge());
    // Read before the acceptance, which removes the request. The new friend must carry this same
    // time.
    const std::string asked = TUserFriendRequestModel::findone()->created;
    answer(0, "承認", "put_friend_request", "承認しました");
    EXPECT_EQ(stack(), (Names{"FriendMenuPage", "FriendListPage"}));
    EXPECT_FALSE(hasBadge());
    EXPECT_EQ(TUserFriendListModel::find().back().created, asked);

    tap("すみれ");
    tap("削除");
    decide("はい", "delete_friend");
    confirm("削除しました");
    EXPECT_FALSE(hand.shows("すみれ"));
    // Four friends less すみれ make three: 月見, むぎ and くるみ.
    EXPECT_TRUE(hand.shows("3/"));
    back();
    EXPECT_EQ(stack(), Names{"FriendMenuPage"});
    const std::string local = relations();
    EXPECT_EQ(local, "friends 月見 むぎ くるみ, requests, applications");
    back();
    EXPECT_EQ(stack(), Names{"MyPage"});
    comeBack();
    // The tables fetched anew must equal those the game has kept by itself through all the steps.
    EXPECT_EQ(relations(), local);
}

TEST_F(Social, TwoPeopleSeeTheSameOfEachOther) {
    arrive("hajime");
    open("OtherMenuPage", "プレイヤー情報");
    tap("名前変更");
    // Fifteen characters, of which the first twelve are kept, up to "はこ". The "<b&" must be shown
    // as typed and not be read as markup.
    type("<b&あたらしい名前はここまで");
    tap("OK");
    tap("メッセージ変更");
    type("見てね www.kane");
    rest();
    loseNextAnswer("chg_profile");
    tap("OK");
    tap("リトライ");
    waitFor("見てね ***kane");
    rest();
    EXPECT_FALSE(DialogController::currentDialog());
    EXPECT_TRUE(hand.shows("<b&あたらしい名前はこ"));
    EXPECT_EQ(playerOnServer().status.comment, "見てね ***kane");
    search(KAYOI);
    tap("申請する");
    confirm("フレンド申請が完了しました");

    world.changePlayer("kayoi", [](sample::Player& player, auto&) { // but for the new one
        // With one request left, "承認" below can mean no other row.
        std::erase_if(player.requests, [](const sample::Relation& it) { return it.user_id != 1; });
    });
    comeBack("kayoi");
    EXPECT_TRUE(hasBadge());
    open("FriendMenuPage", "フレンド申請");
    tap("承認");
    tap("はい");
    confirm("承認しました");
    tap("<b&あたらしい名前はこ");
    waitFor("見てね ***kane");

    comeBack("hajime");
    EXPECT_EQ(relations(), "friends すみれ 月見 かよい, requests くるみ 石ころ, applications");
    open("FriendMenuPage", "フレンドリスト");
    tap("かよい");
    tap("削除");
    tap("はい");
    confirm("削除しました");
    comeBack("kayoi");
    // The friendship ended by one side is gone on the other as well. The requests are empty
    // because they were erased above.
    EXPECT_EQ(relations(), "friends すみれ 月見, requests, applications");
}

TEST_F(Social, RefusalsAreToldAndChangeNothing) {
    const auto searching = [this](std::string_view id) {
        open("FriendMenuPage", "フレンド検索");
        type(id);
    };
    const auto inBox = [this](std::string_view button) {
        open("FriendMenuPage", "フレンド申請");
        tap(button);
    };
    const auto coding = [this](std::string_view entry) {
        open("OtherMenuPage", "キャンペーン");
        tap(entry);
        type("ABC");
    };
    const auto registering = [this] {
        open("OtherMenuPage", "設定");
        tap("アカウント登録");
        tap("開始");
        type("a@b", 0);
        type("secret1", 1);
    };
    // Each row names an endpoint, the errors it may answer with, the way to the button that calls
    // it, and the page that must be on top after the refusal. prepare runs anew for each error,
    // since the page may have changed after the last one.
    const struct {
        const char* endpoint;
        std::vector<int> errors;
        std::function<void()> prepare;
        const char *button, *pageAfter;
    } cases[] = {
        {"search_friend", {3203, 3210, 3212, 3213}, [&] { searching(GONTA); }, "検索する", "FriendSearchPage"},
        {"create_friend_apply",
         {3201, 3202, 3203, 3204, 3205, 3206, 3207, 3211},
         [&] { search(GONTA); },
         "申請する",
         "FriendSearchPage"},
        {"put_friend_request", {3204, 3206, 3208}, [&] { inBox("承認"); }, "はい", "FriendRequestPage"},
        {"cancel_friend_apply", {3209}, [&] { inBox("撤回"); }, "はい", "FriendMenuPage"},
        {"chg_profile",
         {1012, 1013},
         [&] { open("ProfilePage", "名前変更"), type("べつの名前"); },
         "OK",
         "ProfilePage"},
        {"put_user_mail_pass", {6000, 6001, 6002}, registering, "登録", "OptionPage"},
        {"set_serial_code", {1013, 3802, 3803, 3804}, [&] { coding("キャンペーンコード"); }, "送信", "CampaignPage"},
        {"set_invitation", {3220, 3221, 3222}, [&] { coding("おさそいの鐘"); }, "送信", "CampaignPage"},
    };
    arrive("kayoi");
    // An application has to be open for the row that taps "撤回". It is made before the relations
    // are noted, so it belongs to the state that must not change.
    search(HAJIME);
    tap("申請する");
    confirm("フレンド申請が完了しました");
    const std::string before = relations();
    for (const auto& it : cases) {
        for (const int error : it.errors) {
            SCOPED_TRACE(std::string(it.endpoint) + " " + std::to_string(error));
            it.prepare();
            // The refusal waits for the next call of this endpoint, so it is set after prepare,
            // which may call the same endpoint on its way.
            world.next(it.endpoint, {.error_no = error, .message = "それはできません。"});
            tap(it.button);
            confirm("それはできません。");
            EXPECT_EQ(stack().back(), it.pageAfter);
            EXPECT_FALSE(DialogController::currentDialog());
            EXPECT_TRUE(PageController::currentPage()->touchable());
            EXPECT_EQ(relations(), before);
        }
    }
    expectSameAsServer();
}

// The status says success, but the answer lacks the message. The game must treat this as a failed
// connection and keep its old text.
TEST_F(Social, ASuccessWithoutTheNewMessageKeepsTheOldOne) {
    arrive("kayoi");
    open("ProfilePage", "メッセージ変更");
    type("こんにちは");
    world.next("chg_profile", {.status = 200});
    tap("OK");
    waitFor("通信エラー");
    EXPECT_EQ(UserStatusData::instance().comment(), "ユニオン、探しています。");
}

TEST_F(Social, TheSearchPageCopiesSpeaksAndFindsNobody) {
    // Stands in for the system outside the game from here to the end of the test, so the clipboard
    // can be read and made to refuse.
    stage::System::Record outside;
    arrive("kayoi");
    open("FriendMenuPage", "フレンド検索");
    tap("検索する");
    confirm("有効なIDが入力されていません。");
    // Without the letter and the dash ten digits remain, and the field keeps the first nine.
    type("0a1-23456789");
    EXPECT_EQ(seen<InputTextDisplayArea>().at(0)->text(), "012345678");
    const stage::Value withoutContents{{"status", 200}, {"data", stage::Value::list()}};
    // Set now, but used by the search further down, as copying an id asks the server nothing.
    world.next("search_friend", {.rewrite = [=](const stage::Value&) { return withoutContents; }});
    tap(KAYOI);
    confirm("コピーしました");
    EXPECT_EQ(outside.clipboard, KAYOI);
    // A clipboard that refuses is passed over in silence: no message, and no dialog left open.
    outside.refuses = true;
    tap(KAYOI);
    rest();
    EXPECT_FALSE(DialogController::currentDialog());
    tap("検索する");
    confirm("入力されたIDのユーザーは見つかりませんでした。");

    // The second touch must not lay another voice over the first, so one is playing after each.
    for (int touch = 0; touch < 2; ++touch) {
        hand.press({stage.width() / 2.0 - 240, 400});
        hand.move({600, 300});
        hand.lift();
        EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 1U);
    }
}

TEST_F(Social, AcceptingWhatIsNoLongerStoredFetchesTheFriendAtHome) {
    arrive("kayoi");
    open("FriendMenuPage", "フレンド申請");
    // The request is gone here but still known to the server. Accepting it succeeds there, yet no
    // local row is left to make a friend of, so the list stays at 2 until MyPage fetches the
    // third.
    TUserFriendRequestModel::delAll();
    tap("承認");
    tap("はい");
    confirm("承認しました");
    EXPECT_EQ(TUserFriendListModel::find().size(), 2U);
    open("MyPage");
    EXPECT_EQ(TUserFriendListModel::find().size(), 3U);
}

TEST_F(Social, WithoutInvitationsTheOtherEntriesStillLeadTheRightWay) {
    arrive("kayoi");
    // Hidden entries must not shift the others: each remaining one still has to open its own page,
    // and a double tap must open it once.
    ApplicationConfig::instance().invitationEnabled = false;
    open("FriendMenuPage");
    EXPECT_FALSE(hand.shows("フレンド招待"));
    tap("フレンド検索");
    EXPECT_EQ(stack().back(), "FriendSearchPage");
    open("OtherMenuPage");
    EXPECT_FALSE(hand.shows("キャンペーン"));
    tapTwice("ヘルプ");
    rest();
    EXPECT_EQ(stack(), (Names{"OtherMenuPage", "HelpCategoryListPage"}));
}

TEST_F(RandomPlayer, AmongFriendsAndSettings) {
    std::size_t round = 0;
    const auto visit = [&] {
        constexpr const char* PAGES[] = {"FriendRequestPage",    "OptionPage",     "CampaignPage",
                                         "ProfilePage",          "FriendListPage", "FriendSearchPage",
                                         "HelpCategoryListPage", "OtherMenuPage"};
        // The round goes through the eight pages in turn and begins again with FriendRequestPage
        // at the ninth visit. addPage lays each page on the stack, so going back leads through
        // pages visited before.
        PageController::addPage(PAGES[round++ % std::size(PAGES)]);
    };
    play({.account = "kayoi", .visit = visit, .words = {"はい", "キャンセル", "戻る"}, .minutes = 5});
}

} // namespace
