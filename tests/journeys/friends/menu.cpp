/*
 * Plays the part of the game behind the menu: help, support, settings, account, campaigns, legal
 * texts and outgoing links. Most tests log in with arrive(), find their way by the words on the
 * screen and then compare the page stack, shown texts and client tables with what they expect, in
 * some cases also with the server's record. Lost answers, double taps and restarts are mixed in on
 * purpose, so many final checks hold just when a repeated action counted once. The platform in
 * Settings is shared by the whole process, so a test that changes it has to set it back to
 * "Linux".
 */
#include "client/base/Settings.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/page/other/optionControls.h"
#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "stage/data/files.h"
#include "stage/http/requests.h"
#include "stage/system/System.h"
#include "tests/journeys/friends/Social.h"

#include <malloc.h>

#include <filesystem>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Menu : public Social {
protected:
    // Leaves the resulting dialog open, so the caller has to confirm its words before the next
    // call. The answer to be lost is named after the code is typed and before it is sent. The
    // double tap must count as a single sending.
    void redeem(std::string_view entry, std::string_view code, const std::string& losing = "") {
        tap(entry);
        type(code);
        if (!losing.empty()) loseNextAnswer(losing);
        tapTwice("送信");
        if (!losing.empty()) tap("リトライ");
    }
    // Drags until the list gives no more, and expects its last line inside its window.
    void readToTheEnd() {
        VerticalScrollView& list = *seen<VerticalScrollView>().front();
        // The finger goes down ten units above the lower edge of the visible window, so the press
        // lands on the list itself. From there it is pulled far beyond the top, further than the
        // window is high.
        const stage::Point top = list.toGlobal({200, 0}), bottom{top.x, top.y + list.clip()->height - 10};
        for (double before = 1; std::exchange(before, list.currentScrollContainerPosition()) != before;) {
            hand.drag(bottom, {top.x, top.y - 2000}, 2);
            hand.frames(40);
        }
        // Measured in the list's own coordinates: a list that stops scrolling too early leaves the
        // lower edge of its last text below the height of the clip.
        EXPECT_LE(seen<HTMLTextField>(list).back()->bounds(&list).bottom(), list.clip()->height);
    }
};

TEST_F(Menu, EachEntryLeadsToItsPageAndBack) {
    // The whole stack is compared after going back, not just its top, so a page that is left
    // behind or lost underneath is noticed too.
    const auto visit = [this](const char* entry, const char* page) {
        const Names before = stack();
        taps({entry});
        EXPECT_EQ(stack().back(), page);
        back();
        EXPECT_EQ(stack(), before) << page;
    };
    arrive("kayoi");
    taps({"footerCommon_icon_other"});
    visit("ヘルプ", "HelpCategoryListPage");
    visit("サポート", "SupportMenuPage");
    // The purchase page lies one level deeper, so this page stays on the stack that visit() takes
    // as its starting point.
    taps({"その他"});
    visit("購入情報", "PurchaseInformationPage");
}

TEST_F(Menu, WhatIsCancelledOrUnchangedAsksTheServerNothing) {
    arrive("kayoi");
    rest();
    // Set up after rest(), when the requests of the arrival are through and can't use up this
    // answer. The cancelled or unchanged dialogs below should give it no taker.
    world.next("", {.status = 500});
    const auto expectClosed = [this] { EXPECT_FALSE(DialogController::currentDialog()) << hand.tree(); };
    taps({"footerCommon_icon_other", "プレイヤー情報", "名前変更", "OK"});
    expectClosed();
    // A new name that is typed and then left with the back key must be dropped: the old one is
    // still shown afterwards.
    tap("名前変更");
    type("べつの名前");
    back();
    expectClosed();
    EXPECT_TRUE(hand.shows("かよい"));
    back();
    taps({"設定", "アカウント登録", "開始", "キャンセル"});
    expectClosed();
}

TEST_F(Menu, VolumesAndSwitchesAreTheSameAfterARestart) {
    arrive("kayoi");
    open("OtherMenuPage", "設定");
    std::vector<double> volumes;
    // The distances are chosen against a track of 240 units with the knob starting in its middle.
    // -500 runs past the left end and gives 0, 500 runs past the right end and gives 1, and 37
    // gives 0.5 + 37/240, about 0.654. After the restart volumes[i] is compared with slider i, so
    // the order here has to follow the numeric values of the kinds.
    for (const auto& [kind, way] :
         {std::pair{GameSound::BGM, -500.0}, {GameSound::SE, 37.0}, {GameSound::VOICE, 500.0}}) {
        const stage::Point knob = middleOf(*seen<SoundVolumeSettingSlider>().at(kind)->children().back());
        hand.press(knob);
        hand.move({knob.x + way, knob.y});
        volumes.push_back(GameSound::volume(kind)); // with the finger still down
        hand.lift();
    }
    EXPECT_THAT(volumes, ElementsAre(0, testing::DoubleNear(0.5 + 37 / 240.0, 1e-9), 1));

    // Looks the buttons up anew at each call, since the restart below builds the page again and
    // pointers kept from before would dangle.
    const auto switches = [] {
        const auto found = seen<PushNotificationButton>();
        return std::pair(found.at(0)->isSelected(), found.at(1)->isSelected());
    };
    tap("プッシュ通知");
    // The double tap counts once and leaves the second switch off. The first one is then tapped,
    // but stays selected while its answer is missing, hence (true, false). After the retry the
    // stored list reads "2,1", in the order in which they were switched off. One more tap brings
    // just the second back: (false, true).
    tapTwice("ユニオンバトル開始前");
    rest();
    loseNextAnswer("chg_push_notification");
    hand.tap(middleOf(*seen<PushNotificationButton>().at(0)->childAt(2))); // on the mark
    waitFor("リトライ");
    EXPECT_EQ(switches(), std::pair(true, false));
    tap("リトライ");
    rest(), rest();
    EXPECT_EQ(TUserBasicModel::findone()->ignore_push_notification_flgs, "2,1");
    tap("ユニオンバトル開始前");
    rest();
    EXPECT_EQ(switches(), std::pair(false, true));

    // From here on the values have to come from what was stored, not from the memory of the client
    // that set them.
    comeBack();
    open("OtherMenuPage", "設定");
    for (std::size_t i = 0; i < volumes.size(); ++i)
        EXPECT_DOUBLE_EQ(seen<SoundVolumeSettingSlider>().at(i)->currentPositionRatio(), volumes[i]);
    tap("プッシュ通知");
    rest();
    EXPECT_EQ(switches(), std::pair(false, true));
}

TEST_F(Menu, ARegisteredAccountMovesToANewInstallation) {
    const std::string mail = "new.home@kane.example", password = "Himitsu42";
    arrive("kayoi");
    open("OtherMenuPage", "設定");
    tap("アカウント登録");
    tap("開始");
    type(mail, 0);
    // Too short on purpose: the form has to refuse it and empty itself, which is why the mail is
    // typed a second time as well.
    type("short", 1);
    tap("登録");
    confirm("パスワードが短すぎます。");
    EXPECT_EQ(seen<InputTextDisplayArea>().at(0)->text(), "");
    type(mail, 0);
    type(password, 1);
    EXPECT_FALSE(hand.shows(password));
    // The registration is sent twice this way, and the second sending must still end in the
    // registered state and not in a complaint about the account.
    loseNextAnswer("put_user_mail_pass");
    tap("登録");
    tap("リトライ");
    // One dot for each of the nine characters of the password. The dialog shows the mail openly
    // but the password in no place.
    waitFor("パスワード：●●●●●●●●●");
    EXPECT_TRUE(hand.shows(mail));
    EXPECT_FALSE(hand.shows(password));
    back();
    EXPECT_FALSE(DialogController::currentDialog());
    EXPECT_EQ(TUserBasicModel::findone()->mail, mail);
    // Searches the raw bytes of each regular file, whatever its type, because the password could
    // end up in a database or a log as easily as in a settings file.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path)) {
        if (!file.is_regular_file()) continue;
        const stage::Bytes bytes = stage::files::read(file.path());
        EXPECT_EQ(std::string(bytes.begin(), bytes.end()).find(password), std::string::npos) << file.path();
    }

    // Without these files the next start finds no player and begins as on a new device, with the
    // title, the terms and the offer to take over earlier data. They have to go before the
    // restart, as the new client reads them when it starts.
    for (const auto& file : std::filesystem::directory_iterator(folder.path))
        if (file.path().filename() != "cache") std::filesystem::remove_all(file.path());
    killAndStartAgain();
    tap("画面をタッチしてください");
    tap("同意する");
    tap("以前のデータを");
    type(mail, 0);
    type(password, 1);
    tap("ログイン");
    confirm("復帰ログインが完了しました。");
    // The login is confirmed before the player's tables are filled. The friend list serves as the
    // sign that they have arrived, which works because this player has friends.
    hand.until([] { return !TUserFriendListModel::find().empty(); }, "the player's data");
    rest();
    EXPECT_EQ(playerOnServer().status.name, "かよい");
}

TEST_F(Menu, CodesBringPresentsOrTheServersWords) {
    arrive("kayoi");
    // Three codes succeed below: SUZURAN, HAJIME and DINGDONG2020. Each may add one present, so
    // the end expects this number plus 3, although every one of them is sent with a double tap and
    // two lose their first answer.
    const std::size_t presents = TUserPresentBoxModel::find().size();
    open("OtherMenuPage", "キャンペーン");
    EXPECT_FALSE(hand.shows("冬至の合言葉")); // it is over
    EXPECT_FALSE(hand.shows("鐘楼だより"));   // it has no entry of its own
    tap("鈴蘭まつりの合言葉");
    tap("送信");
    confirm("有効なコードが入力されていません。");
    back();
    redeem("鈴蘭まつりの合言葉", "SUZURAN", "set_serial_code");
    confirm("プレゼントはプレゼントBOXに贈られました！");
    redeem("おさそいの鐘", HAJIME, "set_invitation");
    confirm("プレゼントはプレゼントBOXに贈られました！");
    // An invitation can be accepted once, so its entry has to vanish from the page.
    EXPECT_FALSE(hand.shows("おさそいの鐘"));

    // The order matters: SUZURAN counts as used just because it was redeemed above. After each
    // refusal the campaign page must still be usable.
    for (const auto& [code, words] : {std::pair{"WRONG", "コードが正しくありません。"},
                                      {"SUZURAN", "このコードは、もう使用済みです。"},
                                      {"YUZUYU", "このキャンペーンは、いま開催されていません。"}}) {
        redeem("キャンペーンコード", code);
        confirm(words);
        EXPECT_TRUE(hand.shows("キャンペーンはこちら！"));
    }
    // No answer is named as lost in the next call, so nobody taps the retry button. The client has
    // to fetch the new data and bring the code to its end by itself.
    world.next("set_serial_code", {.error_no = 3801, .message = "古いデータです。"}); // new data helps
    redeem("キャンペーンコード", "DINGDONG2020");
    confirm("プレゼントはプレゼントBOXに贈られました！");

    EXPECT_EQ(stack(), (Names{"OtherMenuPage", "CampaignPage"}));
    open("MyPage");
    EXPECT_EQ(TUserPresentBoxModel::find().size(), presents + 3);
    expectSameAsServer();
}

TEST_F(Menu, EveryTextCanBeReadToItsLastLine) {
    arrive("kayoi");
    std::string head;
    for (const MHelpModelData& entry : MHelpModel::find()) {
        SCOPED_TRACE(entry.sub_title);
        // The entries come grouped by head. The first of a group is shown as soon as its category
        // opens, and the others are tapped on that page. This needs rows with the same head to lie
        // side by side: a head that came up again later would reopen the category at its first
        // entry.
        if (std::exchange(head, entry.head) != entry.head) {
            open("HelpCategoryListPage", head);
        } else {
            tap(entry.sub_title);
            rest();
        }
        EXPECT_EQ(seen<HTMLTextField>(*PageController::currentPage()).at(0)->text(), entry.description);
        readToTheEnd();
    }
    // The two settlement rows share their entry and differ in the platform, which decides the
    // file. Rows without a platform run as "Linux", and there the android text is expected.
    const struct {
        const char *entry, *file, *platform = "Linux";
    } texts[] = {{"利用規約", "termsOfService"},
                 {"プライバシーポリシー", "privacyPolicy"},
                 {"特定商取引法に基づく表記", "actOnSCTSignage"},
                 {"資金決済法に基づく表示", "actOnSettlementSignage_android"},
                 {"資金決済法に基づく表示", "actOnSettlementSignage_ios", "iPhone OS"}};
    for (const auto& it : texts) {
        SCOPED_TRACE(it.file);
        Settings::instance().platform = it.platform;
        open("OtherPage", it.entry);
        std::string shown;
        // A long text is spread over several fields, cut at line ends. Each part gets its line end
        // back, so "a\nb" in two fields becomes "a\nb\n", the file plus one more line end.
        for (const auto* const chunk : seen<HTMLTextField>(*PageController::currentPage()))
            shown += chunk->text() + "\n";
        const stage::Bytes file =
            stage::files::read(SOURCE_FOLDER "/assets/text/ja_JP/" + std::string(it.file) + ".txt");
        EXPECT_EQ(shown, std::string(file.begin(), file.end()) + "\n");
        readToTheEnd();
        tap("OK");
        EXPECT_EQ(stack(), Names{"OtherPage"});
    }
    Settings::instance().platform = "Linux";

    // Begins with the UTF-8 byte order mark, which must not reach the screen. The downloaded file
    // has to win over the one among the assets that the loop above has just read.
    const std::string downloaded = "\xEF\xBB\xBF新しい方針";
    stage::files::write(folder.path + "/cache/contents/text/ja_JP/privacyPolicy.txt",
                        stage::Bytes(downloaded.begin(), downloaded.end()));
    open("PrivacyPolicyPage");
    EXPECT_EQ(seen<HTMLTextField>(*PageController::currentPage()).at(0)->text(), "新しい方針");
}

TEST_F(Menu, LinksCarryThePlayersId) {
    // The link itself may hold just printable ASCII without blanks, so Japanese text and line
    // breaks must arrive escaped. Without a question mark, find() gives npos, npos + 1 wraps to 0,
    // and the whole link is taken as fields.
    const auto decoded = [](const std::string& link) {
        EXPECT_TRUE(std::ranges::all_of(link, [](unsigned char it) { return it > ' ' && it < 127; })) << link;
        return sample::Fields(link.substr(link.find('?') + 1));
    };
    // Has to exist before the first link is tapped, since it collects what the client opens
    // outside.
    const stage::System::Record outside;
    arrive("kayoi");
    open("FriendMenuPage", "フレンド招待");
    EXPECT_FALSE(hand.shows("レビューで招待"));
    tap("ウェブで招待");
    tap("メールで招待");
    open("SupportMenuPage", "購入について");
    // ElementsAre below wants exactly four links, so the double tap may open one mail, not two.
    tapTwice("OK");
    Settings::instance().platform = "iPhone OS";
    open("FriendInvitePage", "レビューで招待");
    Settings::instance().platform = "Linux";

    ASSERT_THAT(outside.links, ElementsAre(testing::StartsWith("https://share.vantor.example/share?text="),
                                           testing::StartsWith("mailto:?"), testing::StartsWith("mailto:support@"),
                                           "https://store.vantor.example/ios"));
    EXPECT_THAT(decoded(outside.links[0])["text"], HasSubstr("ID「300015838」を入力して"));
    EXPECT_THAT(decoded(outside.links[1])["body"], HasSubstr("ID「300015838」を入力して"));
    EXPECT_EQ(decoded(outside.links[2])["subject"], "【ヴェルモラ】購入のお問い合わせ");
    EXPECT_THAT(decoded(outside.links[2])["body"], HasSubstr("ID：300015838\r\n名前：かよい"));
}

TEST_F(Menu, NothingLocksAtAnyFrameOfASwap) {
    constexpr int SWAP_FRAMES = 36;
    // Going back from a campaign dialog closes the dialog and leaves CampaignPage in place. From
    // the help and settings entries it leads to the menu they were opened from.
    const struct {
        const char *menu, *entry, *first, *second, *shownBySecond, *pageAfterBack;
    } pages[] = {
        {"HelpCategoryListPage", "クエスト", "相性", "コンティニュー", "コンティニュー", "HelpCategoryListPage"},
        {"OtherMenuPage", "設定", "アカウント登録", "プッシュ通知", "プッシュ通知", "OtherMenuPage"},
        {"OtherMenuPage", "キャンペーン", "キャンペーンコード", "おさそいの鐘", "おさそいの鐘", "CampaignPage"},
    };
    arrive("kayoi");
    for (const auto& page : pages) {
        // Covers frames 0 to 35 after the first tap. With three pages and three kinds of
        // interruption that makes 3 * 36 * 3 = 324 interrupted swaps in one client.
        for (int frame = 0; frame < SWAP_FRAMES; ++frame) {
            SCOPED_TRACE(std::string(page.entry) + " at frame " + std::to_string(frame));
            // Opens the entry afresh each time, so that one interruption doesn't start from the
            // remains of another. At frame 0 the interruption follows the tap with no frame
            // between them.
            const auto interrupt = [&](const std::function<void()>& how) {
                open(page.menu, page.entry);
                hand.tap(page.first);
                hand.frames(frame);
                how();
                rest();
                EXPECT_FALSE(PageController::isExecuting());
            };
            interrupt([&] { hand.tap(page.second); });
            // Just one board may be left, and it must be the second. The product of both alphas is
            // 1 when neither the board nor its parent was stopped halfway through a fade, and x
            // shows that it wasn't left outside on the left.
            const auto boards = seen<TitledBoard>();
            ASSERT_EQ(boards.size(), 1U);
            EXPECT_EQ(seen<stage::TextField>(*boards[0]).at(0)->text(), page.shownBySecond);
            EXPECT_EQ(boards[0]->alpha() * boards[0]->parent()->alpha(), 1);
            EXPECT_GE(boards[0]->toGlobal({}).x, 0);
            interrupt([&] { goBack(); });
            EXPECT_EQ(stack().back(), page.pageAfterBack);
            interrupt([&] { hand.tap(middleOf(Footer::instance().friendButton())); });
            EXPECT_EQ(stack(), Names{"FriendMenuPage"});
        }
    }
    open("PresentBoxPage");
    EXPECT_TRUE(NavigatorUnit::instance().isOnStage() && NavigatorUnit::instance().alpha() == 1);
}

// SOAK=50 for more rounds.
TEST_F(Menu, RoundsThroughAllPagesLeaveMemoryAsItWas) {
    // Ends each time on the same page, so the bytes in use that malloc reports are taken in the
    // same state and can be compared.
    const auto round = [this] {
        for (const char* const page :
             {"FriendInvitePage", "FriendSearchPage", "FriendRequestPage", "SupportMenuPage", "TermsOfServicePage",
              "PrivacyPolicyPage", "ActOnSettlementSignagePage", "ActOnSCTSignagePage", "PurchaseInformationPage"})
            open(page);
        open("FriendListPage", "すみれ");
        open("HelpCategoryListPage", "クエスト");
        open("ProfilePage", "名前変更");
        open("CampaignPage", "おさそいの鐘");
        open("OptionPage", "アカウント登録");
        tap("開始");
        open("FriendMenuPage");
        return mallinfo2().uordblks;
    };
    arrive("kayoi");
    // Not measured: what is loaded or created once and then kept belongs to this round. The second
    // round gives the number to compare with.
    round();
    const std::size_t first = round();
    const char* const soak = std::getenv("SOAK");
    std::size_t last = 0;
    for (int i = soak ? std::atoi(soak) : 3; i > 0; --i) last = round();
    // The difference is unsigned and wraps when memory has shrunk. The cast turns it back: 900
    // after 1000 is recorded as -100.
    RecordProperty("grown", std::to_string(static_cast<std::int64_t>(last - first)));
    // The allowance covers all rounds together. With the usual 3 rounds that is about 21 KiB for
    // each, with 50 about 1.3 KiB, so a longer run finds smaller leaks.
    EXPECT_LE(last, first + 64 * 1024);
}

} // namespace
