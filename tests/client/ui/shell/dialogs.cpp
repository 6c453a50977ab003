/*
 * Checks how dialogs are answered, by button, by back key or by being swept away, and where the
 * answers lead. The fixture registers bare pages for the shop and the unit sale, opens a dialog in
 * place of the current one and gathers what callbacks report in one string. A dialog with a
 * callback for an answer leaves closing to its owner, while one without closes itself; many checks
 * rest on this. The later tests follow dialogs out to the title, a page, the store or a mail,
 * which is recorded instead of opened.
 */
#include "client/base/CommonConstant.h"
#include "client/database/model/player.h"
#include "client/server/core/RequestScreen.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/BadVersionAlertDialog.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/shell/supportMail.h"
#include "stage/loop/Touch.h"
#include "stage/system/System.h"
#include "tests/support/KitTest.h"

namespace {

template <const char* PAGE> struct Other final : PageBase { static constexpr std::string_view NAME = PAGE; };
constexpr char SHOP[] = "ShopPage", SALE[] = "UnitSellPage";

class Dialogs : public KitTest {
protected:
    Dialogs() {
        // Registered under the names of the real pages, so a dialog that leads to one of them
        // opens a bare page.
        Pages::replace(SHOP, [] { return PageController::entry<Other<SHOP>>(); });
        Pages::replace(SALE, [] { return PageController::entry<Other<SALE>>(); });
    }
    template <class Dialog> void open(typename Dialog::Parameter parameter = {}) {
        // Without the stack flag the new dialog replaces the open one, so rows in a table can
        // follow each other without closing first.
        DialogController::addDialog<Dialog>(std::move(parameter), {.stackFlag = false});
        hand.frames(30);
    }
    void tap(std::string_view label) {
        hand.tap(label);
        // Gives a closing dialog time to leave before isOpen is asked.
        hand.frames(60);
    }
    void back() {
        hand.frames(10);
        hand.key(stage::BACK_KEY);
        hand.frames(60);
    }
    [[nodiscard]] static bool isOpen() { return DialogController::currentDialog() != nullptr; }

    std::string told;
};

TEST_F(Dialogs, AnswersReachTheirCallbacksOrClose) {
    // Makes a callback that owns a copy of its word, so it still works after the opener has
    // returned.
    const auto tell = [this](const std::string& what) { return [this, what] { told += what; }; };
    const std::function<void()> question = [&] {
        open<CommonConfirmDialog>({.body = "?", .yesCallback = tell("yes")});
    };
    const std::function<void()> answered = [&] {
        open<CommonConfirmDialog>({.body = "?", .yesCallback = tell("yes"), .noCallback = tell("no")});
    };
    const std::function<void()> message = [&] { open<CommonAlertDialog>({.body = "!"}); };
    const std::function<void()> heard = [&] { open<CommonAlertDialog>({.body = "!", .callback = tell("ok")}); };
    const std::function<void()> plain = [&] {
        open<CommonPopupDialog>(
            {.buttonLabels = {"a", "b", "c", "d"}, .callback = [this](int index) { told += std::to_string(index); }});
    };
    const struct {
        const char* what;
        // The rows refer to the openers above, which therefore have to be named objects that
        // outlive the table.
        const std::function<void()>& open;
        const char* answer; // none: the back key
        std::string told;
        // An answer with a callback leaves the dialog open for its owner to close; one without
        // closes it. The back key counts as no, or as OK on a message, and does nothing where the
        // dialog has plain buttons.
        bool isOpen;
    } CASES[] = {
        {"yes", question, "はい", "yes", true},
        {"no", question, "いいえ", "", false},
        {"back", question, nullptr, "", false},
        {"no, heard", answered, "いいえ", "no", true},
        {"back, heard", answered, nullptr, "no", true},
        {"ok", message, "OK", "", false},
        {"ok by the back key", message, nullptr, "", false},
        {"ok, heard", heard, "OK", "ok", true},
        {"the third", plain, "c", "2", true},
        {"no back", plain, nullptr, "", true},
    };
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.what);
        told.clear();
        it.open();
        if (it.answer) {
            tap(it.answer);
        } else {
            back();
        }
        EXPECT_EQ(told, it.told);
        EXPECT_EQ(isOpen(), it.isOpen);
        if (!it.told.empty()) {
            // After its answer the dialog still stands there, but its buttons can't be tapped and
            // the back key adds nothing, so no callback runs twice.
            EXPECT_THROW(hand.tap(it.answer ? it.answer : "はい"), std::exception) << "before its owner has closed it";
            back();
            EXPECT_EQ(told, it.told);
        }
    }
    plain();
    // Of four labels the first three get buttons.
    EXPECT_FALSE(hand.shows("d"));
}

TEST_F(Dialogs, AFingerThatRestsOnYesGivesNoSecondAnswer) {
    // The upper left corner of the dialog is at 240, 132, which puts the middle of the yes button
    // at 468, 436.
    const stage::Point yes{568 - 328 + 144 + 84, 320 - 188 + 272 + 32};
    // Each happens between press and lift. Undisturbed, the lift says yes; the back key has said
    // no before the lift; a closed dialog or a new page leaves nothing to answer. Over all four
    // rounds that makes one yes and one no.
    const std::function<void()> interruptions[] = {
        [] {},
        [this] { hand.key(stage::BACK_KEY); },
        [] { DialogController::closeDialog(); },
        [] { PageController::addPage(SHOP); },
    };
    for (const auto& interrupt : interruptions) {
        open<CommonConfirmDialog>(
            {.body = "?", .yesCallback = [this] { told += "yes "; }, .noCallback = [this] { told += "no "; }});
        hand.press(yes);
        interrupt();
        hand.lift();
        // A second tap on the same spot, while the dialog may still be on its way out, has to find
        // nothing to answer.
        hand.tap(yes);
        hand.frames(60);
    }
    EXPECT_EQ(told, "yes no ");
}

// A finger that taps on answers no question that comes up under it. Messages and the back key count at once.
TEST_F(Dialogs, AreNotAnsweredInHaste) {
    const stage::Point yes{568 - 328 + 144 + 84, 320 - 188 + 272 + 32}, ok{yes.x + 100, yes.y};
    const struct {
        // A question nobody asked for needs a longer rest before it takes a tap, between 14 and 16
        // frames instead of 6 to 8.
        bool comesUnasked;
        int haste, pause; // frames from tap to tap: too few, and enough
    } CASES[] = {{false, 6, 8}, {true, 14, 16}};
    const auto close = [&] {
        DialogController::closeDialog();
        hand.frames(60);
    };
    for (const auto& it : CASES) {
        told.clear();
        const auto ask = [&] {
            DialogController::addDialog<CommonConfirmDialog>({.body = "?",
                                                              .yesCallback = [this] { told += "yes"; },
                                                              .noCallback = [this] { told += "no"; },
                                                              .comesUnasked = it.comesUnasked},
                                                             {.stackFlag = false});
        };
        // This tap comes before the question and already counts as the last one, from which the
        // rest is measured.
        hand.tap(yes);
        ask();
        // Every tap that comes too early starts the rest anew. Twenty taps 6 frames apart take 120
        // frames, far more than the 8 that suffice, and still give no answer.
        for (int taps = 0; taps < 20; ++taps) hand.frames(it.haste), hand.tap(yes);
        EXPECT_EQ(told, "");
        hand.frames(it.pause);
        hand.tap(yes);
        EXPECT_EQ(told, "yes");
        close();
        ask();
        // One frame is enough for the back key, which is under no such rest.
        hand.frames(1);
        hand.key(stage::BACK_KEY);
        EXPECT_EQ(told, "yesno");
        close();
    }

    constexpr int MESSAGES = 8;
    int left = MESSAGES, frames = 0;
    // Every message opens the next from its own callback until eight have been shown, and the
    // ninth call closes the last. It has to be a std::function, because it refers to itself.
    const std::function<void()> next = [&] {
        left-- > 0
            ? DialogController::addDialog<CommonAlertDialog>({.body = "!", .callback = next}, {.stackFlag = false})
            : DialogController::closeDialog();
    };
    // The limit of 1000 frames ends the loop if a message can't be closed.
    for (next(); isOpen() && frames < 1000; frames += 8) hand.tap(ok), hand.frames(8);
    EXPECT_LE(frames, MESSAGES * 17) << "hardly more than they take to come and go";
}

TEST_F(Dialogs, DownloadsGoOnWhenTheirQuestionIsSweptAway) {
    // The question is answered, replaced by another dialog, or swept away by a new page. In all
    // three cases both downloads must be told to go on, once each and in the order they asked.
    const std::function<void()> ends[] = {
        [this] { hand.tap("リトライ"); },
        [this] { open<CommonAlertDialog>({.body = "!"}); },
        [] { PageController::addPage(SHOP); },
    };
    for (const auto& end : ends) {
        told.clear();
        for (const char* const file : {"a", "b"})
            CommonDownloadErrorDialog::ask(GameError("lost", 0), [this, file] { told += file; });
        hand.frames(30);
        // This one is stacked, so the question stays beneath it and must keep waiting when the
        // upper one closes.
        DialogController::addDialog<CommonAlertDialog>({.body = "above"});
        hand.frames(30);
        tap("OK");
        EXPECT_EQ(told, "") << "beneath another it still waits";
        end();
        hand.frames(60);
        EXPECT_EQ(told, "ab");
    }
    // Going to the title gives the downloads up, so the callback must not run there.
    CommonDownloadErrorDialog::ask(GameError("lost", 0), [] { FAIL() << "its page has gone"; });
    hand.frames(30);
    tap("タイトルへ");
    EXPECT_FALSE(isOpen());
}

TEST_F(Dialogs, AFailedRequestIsSentAgainOrLeadsToTheTitle) {
    for (const char* const answer : {"リトライ", "タイトルへ"}) {
        RequestScreen::askForRetry([this] { told += "again"; }, true);
        hand.frames(30);
        EXPECT_FALSE(Header::instance().touchable() || Footer::instance().touchable());
        // The back key must not answer here: the tap after it still finds its button. The bars,
        // locked while the question stands, come free with either answer, but only the retry sends
        // again.
        back();
        tap(answer);
        EXPECT_TRUE(Header::instance().touchable());
        EXPECT_TRUE(Footer::instance().touchable());
    }
    EXPECT_EQ(told, "again");
    EXPECT_FALSE(isOpen());
}

TEST_F(Dialogs, AnOldVersionLeadsToTheStore) {
    // Records the links that are opened, so the test can read the store's address afterwards.
    const stage::System::Record system;
    open<BadVersionAlertDialog>();
    EXPECT_FALSE(Header::instance().touchable());
    hand.tap(stage::Point{568, 320 - 200 + 340});
    hand.frames(60);
    EXPECT_EQ(system.links, std::vector{CommonConstant::storeURL()});
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(Header::instance().touchable());
}

TEST_F(Dialogs, WhatIsMissingLeadsToWhereItIs) {
    // Sets the stock the shortages are measured against, among it room for 100 units.
    UserStatusData::instance().parseData({{"orb", 1}, {"gift_orb", 2}, {"stamina", 4}, {"max_unit", 100}});
    using Shortage = CommonShortageAlertDialog;
    open<Shortage>({.type = Shortage::TYPE_GOLD_SHORTAGE, .required = 50});
    tap("OK");
    EXPECT_FALSE(isOpen());

    open<Shortage>({.type = Shortage::TYPE_ORB_SHORTAGE, .required = 50});
    EXPECT_TRUE(hand.shows("必要オーブ：       50個")) << hand.tree();
    tap("キャンセル");
    EXPECT_FALSE(isOpen());
    open<Shortage>({.type = Shortage::TYPE_ORB_SHORTAGE, .required = 50});
    tap("購入");
    EXPECT_TRUE(PageController::isCurrent(SHOP));
    // In the shop there is nowhere further to lead, so the same shortage offers a plain OK in
    // place of buying.
    open<Shortage>({.type = Shortage::TYPE_ORB_SHORTAGE, .required = 50}); // the shop itself offers orbs
    tap("OK");
    EXPECT_FALSE(isOpen());

    open<Shortage>(
        {.type = Shortage::TYPE_STAMINA_SHORTAGE, .callback = [this](int index) { told += std::to_string(index); }});
    // The back key reports button 1 and recovery button 0, which together give 10. Neither closes
    // the dialog; the next one opened takes its place.
    back();
    open<Shortage>(
        {.type = Shortage::TYPE_STAMINA_SHORTAGE, .callback = [this](int index) { told += std::to_string(index); }});
    tap("回復する");
    EXPECT_EQ(told, "10");

    // 105 units in a box for 100 make the 5 that the dialog names.
    for (int id = 1; id <= 105; ++id) TUserUnitModel::insert({.user_unit_id = id});
    open<UnitBoxOverAlertDialog>();
    EXPECT_TRUE(hand.shows("5体オーバーしています。"));
    tap("売却する");
    EXPECT_TRUE(PageController::isCurrent(SALE));
}

TEST_F(Dialogs, MailsCarryWhatTheDeskNeedsAndNoSecrets) {
    const stage::System::Record system;
    // The ids and tokens carry a marker that would stand out in a mail; the device fields are what
    // the desk may see.
    TUserBasicModel::insert({.unique_id = "secret",
                             .sha1_id = "secret",
                             .session_id = "secret",
                             .device_type = 2,
                             .device_info = "Lamp",
                             .os_version = "7",
                             .migration_token = "secret"});
    // The name holds characters that have a meaning in a link. Unless they are encoded, the &
    // would end the body and the # the whole address.
    UserStatusData::instance().parseData({{"name", "A&B?#%"}, {"user_customer_id", "123"}});
    // Placeholders on the list are filled in, like the 2 for the device type. Those of the ids and
    // tokens are treated like the unknown {other} and stay as written, braces and all.
    open<SupportSendConfirmDialog>(
        {"件名&", "{name} {user_customer_id} {device_type}\n{unique_id}{sha1_id}{session_id}{migration_token}{other}"});
    tap("OK");
    open<PurchaseAlertDialog>({.message = "!", .receipt = "r&1"});
    tap("お問い合わせ");
    // Stops the test here if a mail is missing, since the lines below index into the list.
    ASSERT_EQ(system.links.size(), 2u);
    EXPECT_EQ(system.links[0], "mailto:support@vantor.example?subject=%E4%BB%B6%E5%90%8D%26&body="
                               "A%26B%3F%23%25%20123%202%0D%0A"
                               "%7Bunique_id%7D%7Bsha1_id%7D%7Bsession_id%7D%7Bmigration_token%7D%7Bother%7D");
    // The receipt closes the mail, encoded like the rest: r&1 becomes r%261, followed by a line
    // break.
    EXPECT_TRUE(system.links[1].ends_with("r%261%0D%0A"));
    EXPECT_NE(system.links[1].find("Lamp%2C%207"), std::string::npos);
}

} // namespace
