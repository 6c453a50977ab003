/*
 * Checks what becomes of requests when the server, the line or the player gets in the way: they
 * are answered once, tried again or given up on the way to the title, and nothing is paid twice.
 * Tests queue troubles for an endpoint or intercept the traffic, send requests and run frames by
 * hand until the awaited state is there. Results are then compared between the client's status
 * objects, the rows stored on the device and the test server's own realm. Updates carry a one-time
 * token that the answer to the one before has brought, so many tests send a further update to see
 * whether the chain still holds.
 */
#include "client/base/CommonConstant.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/api/shop/shop.h"
#include "client/server/core/codes.h"
#include "client/server/core/renewSession.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/utils/DateUtil.h"
#include "stage/system/System.h"
#include "tests/client/server/Player.h"

#include <atomic>
#include <thread>

namespace {

class RequestsTest : public PlayerTest {
protected:
    RequestsTest() { signUp(); }

    // Needs a mission note on the device, which signing up has brought.
    [[nodiscard]] static int firstMission() { return TUserMissionNoteModel::findone()->user_mission_note_id; }
};

TEST_F(RequestsTest, NewPlayersRegisterAndComeBack) {
    EXPECT_EQ(UserStatusData::instance().name(), "カノン");
    EXPECT_EQ(TUserUnitModel::find().size(), 4U);
    // A copy, as the start below writes a new session into the stored row.
    const TUserBasicModelData known = user();
    EXPECT_GE(known.unique_id.size(), 16U);
    EXPECT_EQ(known.app_version, "1002.001");
    EXPECT_EQ(known.device_info, "desktop");
    EXPECT_GT(known.current_mst_timestamp, 0);

    ask<StartAPI>(known);
    EXPECT_NE(user().session_id, known.session_id);
    EXPECT_EQ(user().unique_id, known.unique_id);
    const Value data = ask<GetAppDataAPI>()["data"];
    EXPECT_EQ(data["mst_unit"]["up"].size(), 0U) << "only what has changed comes again";
    // The units came a second time and replaced their rows; had they been added, there would be 8.
    EXPECT_EQ(TUserUnitModel::find().size(), 4U);
}

TEST_F(RequestsTest, EveryFailureLeavesByTouch) {
    using Line = Trouble::Line;
    // A failure ends either at the title, with the callback left uncalled, or with the answer
    // after another attempt.
    enum End { Title, Answered };
    constexpr const char *TO_TITLE = "タイトルへ", *AGAIN = "リトライ";
    // The texts are what the dialog shows and which of its buttons is tapped. Failures that offer
    // both buttons appear twice, once for each way out. The row for 602 has no texts because that
    // request is repeated without asking.
    const struct {
        Trouble trouble;
        const char *shown, *tapped;
        End end;
    } cases[] = {
        {{.status = 401}, "通信エラー", TO_TITLE, Title},
        {{.status = 500, .message = "残念です。"}, "残念です。", TO_TITLE, Title},
        {{.status = 777}, "エラーが発生しました。", TO_TITLE, Title},
        {{.status = 503}, "現在、メンテナンス中です。", TO_TITLE, Title},
        {{.status = 408}, "通信エラー", AGAIN, Answered},
        {{.status = 408}, "通信エラー", TO_TITLE, Title},
        {{.line = Line::Garbled}, "通信内容の認識に失敗しました。", TO_TITLE, Title},
        {{.line = Line::Foreign}, "通信内容の認識に失敗しました。", TO_TITLE, Title},
        {{.line = Line::Lost}, "通信環境を確認し", AGAIN, Answered},
        {{.line = Line::Cut}, "通信環境を確認し", AGAIN, Answered},
        {{.line = Line::Lost}, "通信環境を確認し", TO_TITLE, Title},
        {{.status = 602}, "", "", Answered},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(std::to_string(it.trouble.status) + " " + it.shown);
        // The case before may have ended at the title, and that page would satisfy the wait below
        // at once.
        PageController::openAlone("SplashPage");
        hand.until(isAtRest, "a page");
        bool isAnswered = false;
        world.next("get_mypage_data", it.trouble);
        EXPECT_TRUE(send<GetMyPageDataAPI>([&](const Value&) { isAnswered = true; }));
        EXPECT_TRUE(ConnectingView::instance().isShowing());
        // An empty text means that no dialog is to be waited for.
        if (*it.tapped) {
            hand.until([&] { return hand.shows(it.shown); }, it.shown);
            tapSoon(it.tapped);
        }
        hand.until([&] { return it.end == Title ? PageController::isCurrent("TitlePage") && isAtRest() : isAnswered; },
                   "the way out");
        EXPECT_EQ(isAnswered, it.end == Answered);
        // Leaves time for a second dialog or a late unlocking to show itself.
        hand.frames(20);
        EXPECT_EQ(DialogController::currentDialog(), nullptr);
        EXPECT_TRUE(Header::instance().touchable() && Footer::instance().touchable() && stage.root()->touchable());
        // The same kind must be accepted again; a request that was given up but still counted as
        // under way would block it.
        ask<GetMyPageDataAPI>();
    }
}

// The page may wait for what was given up.
TEST_F(RequestsTest, AWayOutThatIsSweptAwayIsTakenAllTheSame) {
    const auto page = PageController::currentPage();
    world.next("get_mypage_data", {.status = 500});
    send<GetMyPageDataAPI>();
    hand.until([&] { return hand.shows("タイトルへ") && isAtRest(); }, "the way out");
    // Without stacking, the new dialog sweeps the error dialog away before its button was tapped.
    // The title must be reached all the same.
    DialogController::addDialog<CommonAlertDialog>({.body = "お知らせ"}, {.stackFlag = false});
    tapSoon("OK");
    hand.until([&] { return PageController::currentPage() != page && isAtRest(); }, "the title");
    hand.frames(20);
    EXPECT_FALSE(PageController::isExecuting() || DialogController::currentDialog());
}

TEST_F(RequestsTest, NothingIsSpentTwiceAndNothingIsLost) {
    const int mission = firstMission(), before = UserStatusData::instance().giftOrb();
    const std::string token = UpdateRequestAPIBase::oneTimeToken();
    int answers = 0;
    // The first attempt is answered with 408, the second is carried out but its answer gets lost,
    // and the third goes through. The server therefore sees the same work again and has to
    // recognise it by the token.
    world.next("receive_mission_bonus", {.status = 408});
    world.next("receive_mission_bonus", {.line = Trouble::Line::Lost});
    EXPECT_TRUE(send<ReceiveMissionBonusAPI>(mission, [&](const Value&) { ++answers; }));
    tapSoon("リトライ");
    tapSoon("リトライ");
    hand.until([&] { return answers > 0; }, "the reward");
    EXPECT_EQ(answers, 1);
    // One reward is 5. If the repeated attempt had counted as well, this would be 10.
    EXPECT_EQ(UserStatusData::instance().giftOrb(), before + 5);
    EXPECT_EQ(TUserStatusModel::findone()->gift_orb, before + 5);
    EXPECT_NE(UpdateRequestAPIBase::oneTimeToken(), token);
    // Fetches the server's own figure, to rule out that only the client counted correctly.
    ask<GetAppDataAPI>();
    EXPECT_EQ(UserStatusData::instance().giftOrb(), before + 5);

    // A failure, too, brings the next token.
    const std::string next = UpdateRequestAPIBase::oneTimeToken();
    // The reward has been received already, so the server refuses and the dialog has to be
    // confirmed.
    EXPECT_TRUE(send<ReceiveMissionBonusAPI>(mission));
    tapSoon("OK");
    EXPECT_NE(UpdateRequestAPIBase::oneTimeToken(), next);
    EXPECT_FALSE(UpdateRequestAPIBase::oneTimeToken().empty());
}

TEST_F(RequestsTest, GiftsAreAddedAndOrbsPaidTheBoughtOnesFirst) {
    const auto item = [](int id, int number) { return Value{{"mst_evolution_item_id", id}, {"add_num", number}}; };
    const auto held = [](int id) { return TUserEvolutionItemModel::findone({{"mst_evolution_item_id", id}})->num; };
    // Gifts add to what is held: item 3 gets 2 and then 5, which makes 7. Item 4 is missing from
    // the second call and keeps its 1.
    storeGifts(Value::list({Value{{"user_unit_id", 900}, {"level", 3}}}), Value::list({item(3, 2), item(4, 1)}));
    storeGifts({}, Value::list({item(3, 5)}));
    EXPECT_EQ(held(3), 7);
    EXPECT_EQ(held(4), 1);
    EXPECT_EQ(TUserUnitModel::findone({{"user_unit_id", 900}})->level, 3);

    UserStatusData& status = UserStatusData::instance();
    // Of the 5 to be paid, the 3 bought ones go first and the remaining 2 come from the 10 given
    // ones, which leaves 0 and 8.
    status.setOrb(3);
    status.setGiftOrb(10);
    status.payOrbs(5);
    EXPECT_EQ(status.orb(), 0);
    EXPECT_EQ(TUserStatusModel::findone()->gift_orb, 8);
}

TEST_F(RequestsTest, WithoutANetworkThereIsAWayOn) {
    // With the server stopped, requests find nobody to talk to at all, unlike with a queued
    // trouble.
    world.stop();
    bool isAnswered = false;
    EXPECT_TRUE(send<GetMyPageDataAPI>([&](const Value&) { isAnswered = true; }));
    tapSoon("リトライ");
    // Right after the tap the first question is still on the screen and would pass for the second
    // one. So the wait is first for movement, then for rest.
    hand.until([&] { return !isAtRest(); }, "the second attempt");
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the second failure");
    world.start();
    tapSoon("リトライ");
    hand.until([&] { return isAnswered; }, "the answer");
}

TEST_F(RequestsTest, OneOfAKindAtATime) {
    int answers = 0;
    // Inside its callback a request still holds its kind, so the same kind is turned away while
    // another is accepted. The exception then checks that the kind is released even if the
    // callback does not return normally.
    EXPECT_TRUE(send<GetMyPageDataAPI>([&](const Value&) {
        ++answers;
        EXPECT_FALSE(send<GetMyPageDataAPI>()) << "its own answer is still being handled";
        EXPECT_TRUE(send<ReceiveMissionBonusAPI>(firstMission()));
        throw std::runtime_error("a page broke");
    }));
    // Turned away because the first is under way. Its callback is dropped too, so the count stays
    // at 1.
    EXPECT_FALSE(send<GetMyPageDataAPI>([&](const Value&) { ++answers; }));
    tapSoon("タイトルへ"); // of the error's own dialog
    hand.until(isAtRest, "the title");
    forgetErrors();
    EXPECT_EQ(answers, 1);
    // Would be refused if the exception had left the kind occupied.
    ask<GetMyPageDataAPI>();

    // A retry waits for one that was sent meanwhile.
    world.next("get_mypage_data", {.status = 408});
    EXPECT_TRUE(send<GetMyPageDataAPI>([&](const Value&) { ++answers; }));
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the question");
    hand.frames(20);
    // The first request rests at its question and leaves its kind free, so this one is accepted.
    // Its delay keeps it under way while the retry is tapped.
    world.next("get_mypage_data", {.delay = 100});
    EXPECT_TRUE(send<GetMyPageDataAPI>([&](const Value&) { ++answers; }));
    // The view of the second request covers the question, and the tap has to get through.
    ConnectingView::instance().hide();
    hand.tap("リトライ");
    // One answer from above, one from the request sent meanwhile and one from the retry make 3.
    hand.until([&] { return answers == 3; }, "both answers");
}

// Receives the first mission's reward, or the first present.
class TurnsTest : public RequestsTest {
protected:
    // Yields whether the request was accepted. Anything but MISSION is treated as a present.
    bool receive(const std::string& what, bool isAsync = false) {
        struct Receive final : UpdateRequestAPIBase {
            explicit Receive(Request request) : UpdateRequestAPIBase(std::move(request)) {}
            // One error number gets a popup with its own button. For the others this yields false
            // and leaves them to the usual handling.
            bool ngStatusProcess() override {
                return errorNo() == ErrorCode::UNION_RESTRICT_JOINED_TIME &&
                       showErrorPopup({.buttonLabel = "OK", .aboveAll = false});
            }
        };
        return send<Receive>(APIBase::Request{
            .file = what,
            .urlVariables = what == MISSION
                                ? Value{{"user_mission_note_id", firstMission()}}
                                : Value{{"user_present_id", TUserPresentBoxModel::findone()->user_present_id}},
            .completeCallback = [this, what](const Value&) { received.push_back(what); },
            .isAsync = isAsync,
            .endCallback = [this] { ++ended; }});
    }
    // The count is the total since the test began and not since the last call. It must be met
    // exactly, so one end too many lets the wait fail.
    void untilEnded(int count) {
        hand.until([&] { return ended == count && isAtRest(); }, "the end of the requests");
    }

    static constexpr const char *MISSION = "receive_mission_bonus", *PRESENT = "receive_present";
    // Holds the names in the order of their answers; requests that were dropped do not appear.
    std::vector<std::string> received;
    // Counts answered and dropped requests alike, which is how a test knows that none is left
    // hanging.
    int ended = 0;
};

TEST_F(TurnsTest, AnUpdateFollowsTheOneBeforeWithTheNextToken) {
    // The mission is first sent back for newer data, which it fetches without asking, and then
    // loses its answer, which brings up the question.
    for (const Trouble& trouble : {Trouble{.status = 602}, Trouble{.line = Trouble::Line::Lost}})
        world.next(MISSION, trouble);
    EXPECT_TRUE(receive(MISSION, true));
    // Accepted, but it has to wait: its token comes with the answer to the mission.
    EXPECT_TRUE(receive(PRESENT));
    EXPECT_FALSE(ConnectingView::instance().isShowing()) << "not before it goes out";
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the question");
    // Both calls are made, as the first yields false. The waiting present occupies its kind just
    // as the mission does.
    EXPECT_FALSE(receive(MISSION) || receive(PRESENT)) << "a second of a kind is dropped";
    hand.frames(20);
    EXPECT_TRUE(received.empty() && ended == 0);
    tapSoon("リトライ");
    untilEnded(2);
    // The order shows that the present did not overtake the mission while that was at its
    // question.
    EXPECT_THAT(received, testing::ElementsAre(MISSION, PRESENT));
}

TEST_F(TurnsTest, ThoseThatWaitAreDroppedOnTheWayToTheTitle) {
    // Two are accepted in each round, so the totals waited for are 2, 4 and 6.
    int sent = 0;
    for (const int status : {408, 500, 503}) {
        SCOPED_TRACE(status);
        world.next(MISSION, {.status = status});
        sent += receive(MISSION);
        sent += receive(PRESENT);
        tapSoon("タイトルへ");
        untilEnded(sent);
        hand.frames(20);
        hand.untilIdle();
        // Both requests ended without an answer: the mission was given up, and the present behind
        // it was dropped with it.
        EXPECT_TRUE(received.empty());
    }
    EXPECT_EQ(sent, 6);
}

// The server has done the work, and only its answer brings the token that the next one needs.
TEST_F(TurnsTest, AnUpdateWhoseQuestionIsSweptAwayTriesAgainByItself) {
    world.next(MISSION, {.line = Trouble::Line::Lost});
    world.next(PRESENT, {.line = Trouble::Line::Lost});
    receive(MISSION);
    receive(PRESENT);
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the first question");
    // Sweeps the first question away. The mission must not end here, or the present would go out
    // without a valid token; it repeats itself and is answered.
    DialogController::addDialog<CommonAlertDialog>({}, {.stackFlag = false});
    hand.until([&] { return ended == 1 && hand.shows("リトライ") && isAtRest(); }, "the second question");
    // The second question is swept away by a page instead of a dialog, and the present has to come
    // through in the same way.
    PageController::addPage<MaintenancePage>({.title = "別のページ"});
    untilEnded(2);
    EXPECT_THAT(received, testing::ElementsAre(MISSION, PRESENT));
}

// The player taps "はい" in every frame, from the first question until all has come to rest.
TEST_F(RequestsTest, AConfirmationIsPaidOnceWhateverFails) {
    // Uses the same endpoint as the request for the page's data, but in the background, so that it
    // can fail while a payment is on its way.
    struct Poll final : AuthenticateAPIBase {
        Poll() : AuthenticateAPIBase({.file = GetMyPageDataAPI::FILE, .isAsync = true}) {}
    };
    // Counted by the server when it does the work, so a payment whose answer was lost is included.
    // It is read through world.with because the server changes it.
    int paid = 0;
    world.with([&](sample::GameServer& game) {
        game.add({.endpoints = {{"exec_pay", sample::Base::Update, {}, [&](sample::Call&) { return Value(++paid); }}}});
    });
    const auto tapYes = [&] {
        // In many of the frames the button cannot be reached, and tapping it then throws. That is
        // expected here.
        try {
            hand.tap("はい");
        } catch (const std::runtime_error&) { // it is covered, leaving or gone
        }
    };
    // The late one fails after the plain one if both are sent together, which decides whose
    // question comes first.
    const Trouble lost{.line = Trouble::Line::Lost}, slow{.delay = 150}, lostLate{.line = lost.line, .delay = 150};
    const struct {
        const char* name;
        Trouble payment;
        std::optional<Trouble> poll;
    } cases[] = {{"its answer is lost", lost, {}},
                 {"a poll fails before it", lostLate, lost},
                 {"a poll fails after it", lost, lostLate},
                 {"only a poll fails", slow, lost},
                 {"a poll fails while the data is renewed", {.status = StatusCode::MASTER_DATA_VERSION_UP}, lost}};
    for (const auto& it : cases) {
        SCOPED_TRACE(it.name);
        int answers = 0;
        // Closes a dialog after the answer. That has to be the confirmation, even if the question
        // of a failed poll has been on the screen meanwhile.
        const auto pay = [&] {
            send<Change>("exec_pay", Value(), [&](const Value&) {
                ++answers;
                DialogController::closeDialog();
            });
        };
        DialogController::addDialog<CommonConfirmDialog>({.body = "支払いますか", .yesCallback = pay});
        // Queued before the tap, because the tap already sends the payment.
        world.next("exec_pay", it.payment);
        tapSoon("はい");
        if (it.poll) {
            world.next("get_mypage_data", *it.poll);
            EXPECT_TRUE(send<Poll>());
        }
        tapSoon("リトライ");
        // Gives the confirmation 60 chances to be tapped again while questions close, answers
        // arrive and the dialog leaves.
        for (int frame = 0; frame < 60; ++frame) {
            tapYes();
            hand.untilIdle();
            hand.frames(1);
        }
        EXPECT_EQ(answers, 1);
        // Sets the count back to 0 for the next case while reading it.
        EXPECT_EQ(world.with([&](auto&) { return std::exchange(paid, 0); }), 1);
        // A dialog left over would take the taps of the next case, so the test stops here.
        ASSERT_EQ(DialogController::currentDialog(), nullptr);
        EXPECT_TRUE(Footer::instance().touchable());
    }
}

TEST_F(RequestsTest, AnAnswerClosesItsOwnDialogAlsoWhenAFileFailsMeanwhile) {
    int answers = 0, retries = 0;
    const auto receive = [&] {
        send<ReceiveMissionBonusAPI>(firstMission(), [&](const Value&) {
            ++answers;
            DialogController::closeDialog();
        });
    };
    DialogController::addDialog<CommonConfirmDialog>({.body = "受け取りますか", .yesCallback = receive});
    // The delay leaves time for the question about the file to open above the confirmation before
    // the answer comes.
    world.next("receive_mission_bonus", {.delay = 150});
    tapSoon("はい");
    CommonDownloadErrorDialog::ask(GameError("no file", 1), [&] { ++retries; });
    tapSoon("リトライ");
    // The retry can be counted only if the answer did not close the file's question instead of its
    // own dialog.
    hand.until([&] { return retries == 1 && isAtRest(); }, "the file");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(DialogController::currentDialog(), nullptr);
}

TEST_F(TurnsTest, AnErrorWithAButtonOfItsOwnLeadsBackToTheDialogBelow) {
    DialogController::addDialog<CommonAlertDialog>({.body = "支援", .buttonLabel = "祈り"});
    // This error number is the one for which Receive shows its own popup.
    world.next(MISSION, {.status = 500, .error_no = ErrorCode::UNION_RESTRICT_JOINED_TIME, .message = "まだです。"});
    receive(MISSION);
    receive(PRESENT);
    hand.until([&] { return hand.shows("まだです。"); }, "the popup");
    // The popup locks the footer. Going back to the dialog below has to undo that, as checked
    // after the tap.
    EXPECT_FALSE(Footer::instance().touchable());
    tapSoon("OK");
    hand.until([&] { return hand.shows("支援"); }, "the dialog below");
    EXPECT_TRUE(Footer::instance().touchable());
    untilEnded(2);
    // The mission was refused for good, but nobody left for the title. So the present behind it
    // goes out and is answered.
    EXPECT_THAT(received, testing::ElementsAre(PRESENT));
}

TEST_F(RequestsTest, APollerAsksOneQuestionAtATime) {
    struct Poll final : AuthenticateAPIBase {
        Poll() : AuthenticateAPIBase({.file = GetMyPageDataAPI::FILE, .isAsync = true}) {}
    };
    world.next("get_mypage_data", {.line = Trouble::Line::Lost});
    EXPECT_TRUE(send<Poll>());
    hand.until([&] { return hand.shows("リトライ"); }, "the question");
    // While the question is open the poll still occupies its kind, so a further one does not pile
    // up a second question.
    EXPECT_FALSE(send<Poll>());
    int fetched = 0;
    // Unlike the poll, these are not dropped while the kind is occupied. They wait, and both are
    // called once the retry has succeeded.
    for (int i = 0; i < 2; ++i) refreshMyPageData([&] { ++fetched; });
    tapSoon("リトライ");
    hand.until([&] { return fetched == 2; }, "the fetches that waited");
    EXPECT_EQ(DialogController::currentDialog(), nullptr);
}

// It had locked out whoever has paid. The player's next request finds out what has become of the token.
TEST_F(RequestsTest, ACleanUpOfReceiptsFailsUnseen) {
    using Line = Trouble::Line;
    int paid = 0, rounds = 0;
    // Adds an update endpoint that does nothing but count how often it was carried out.
    world.with([&](sample::GameServer& game) {
        game.add({.endpoints = {{"exec_pay", sample::Base::Update, {}, [&](sample::Call&) { return Value(++paid); }}}});
    });
    const auto page = PageController::currentPage();
    const std::string day = DateUtil::startDate();
    for (const Trouble& trouble :
         {Trouble{.status = 401}, Trouble{.status = 408}, Trouble{.status = 500}, Trouble{.status = 503},
          Trouble{.line = Line::Garbled}, Trouble{.line = Line::Lost}, Trouble{.line = Line::Cut}}) {
        SCOPED_TRACE(std::to_string(trouble.status) + "/" + std::to_string(int(trouble.line)));
        int ends = 0;
        world.next("exec_payment", trouble);
        // It has to end once and without a dialog whatever the trouble was, also where the answer
        // with the next token is gone.
        send<ExecutePaymentAPI>(
            "a receipt", [&](const Value&) { ++ends; }, false);
        hand.until([&] { return ends == 1 && isAtRest(); }, "the end");
        ask<Change>("exec_pay", Value());
        // The total grows by exactly 1 in each round. A payment that was refused for its token
        // would leave it behind, and one that was repeated would push it ahead.
        EXPECT_EQ(world.with([&](auto&) { return paid; }), ++rounds);
        EXPECT_FALSE(DialogController::currentDialog());
    }
    // None of the failures led to the title or began the game anew.
    EXPECT_EQ(PageController::currentPage(), page);
    EXPECT_EQ(DateUtil::startDate(), day);
}

// The server knows a session of which nobody here has heard. Several requests find out at once, and one new session has
// to serve them all: a second would end the first, with a payment on its way in it.
TEST_F(RequestsTest, ASessionWhoseAnswerWasLostIsRenewedOnce) {
    int answers = 0;
    const auto count = [&](const Value&) { ++answers; };
    world.with([](sample::GameServer& game) {
        for (const char* const name : {"get_one", "get_other"})
            game.add({.endpoints = {{name, sample::Base::Session, {}, [](sample::Call&) { return Value(); }}}});
    });
    // With this answer the next token is lost, and so the following update finds out that its
    // session no longer holds.
    world.next("exec_payment", {.line = Trouble::Line::Lost});
    send<ExecutePaymentAPI>("a receipt", count, false);
    hand.until([&] { return answers == 1; }, "the loss of the token");
    // Atomic, as the interceptor may run beside the test that reads it.
    std::atomic<int> starts = 0;
    world.intercept([&](const std::string& kind, const sample::Fields&) {
        // The count goes up for starts alone, since the comparison of the name comes first. The
        // first start loses its answer and later ones come through. The delay makes the requests
        // overlap.
        return Trouble{.line = kind == "start" && ++starts == 1 ? Trouble::Line::Lost : Trouble::Line::Whole,
                       .delay = 50};
    });
    send<ReceiveMissionBonusAPI>(firstMission(), count);
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the question");
    // These come while the question about the renewal is open, and have to wait for its outcome
    // instead of starting sessions of their own.
    for (const char* const kind : {"get_one", "get_other"}) send<Ask<AuthenticateAPIBase>>(kind, Value(), count);
    hand.frames(20);
    tapSoon("リトライ");
    // One for the payment, one for the mission and two for the others make 4.
    hand.until([&] { return answers == 4; }, "all answers");
    // The lost start and its retry. If each request had renewed the session for itself, there
    // would be more.
    EXPECT_EQ(starts, 2);
}

// Whoever has left for the title starts from there by a touch, and is asked nothing about a session of the last game.
TEST_F(RequestsTest, NoSessionIsRenewedForAGameThatWasLeft) {
    world.next("exec_payment", {.line = Trouble::Line::Lost});
    bool isOver = false;
    send<ExecutePaymentAPI>(
        "a receipt", [&](const Value&) { isOver = true; }, false);
    hand.until([&] { return isOver; }, "the loss of the token");
    std::atomic<int> starts = 0;
    // No start ever succeeds here, so any further attempt would count and bring up another
    // question.
    world.intercept([&](const std::string& kind, const sample::Fields&) {
        starts += kind == "start";
        return Trouble{.line = kind == "start" ? Trouble::Line::Lost : Trouble::Line::Whole};
    });
    send<ReceiveMissionBonusAPI>(firstMission());
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the question");
    // Joins the wait for the new session. It must be dropped with the game and must not try a
    // renewal after the title is reached.
    send<GetMyPageDataAPI>();
    hand.frames(20);
    tapSoon("タイトルへ");
    hand.until([] { return PageController::isCurrent("TitlePage") && isAtRest(); }, "the title");
    // Leaves time for a request that was not dropped to try a start of its own.
    hand.frames(30);
    hand.untilIdle();
    EXPECT_EQ(starts, 1);
    EXPECT_FALSE(DialogController::currentDialog());
}

TEST_F(RequestsTest, WhatFreshDataHoldsAlreadyIsNotTakenOffAgain) {
    // Makes sure that there are orbs to pay with.
    ask<ReceiveMissionBonusAPI>(firstMission());
    const int orbs = UserStatusData::instance().allOrbs();
    bool isDone = false;
    // The server does the work at once and holds back just the answer, so that newer data can
    // overtake it.
    world.next("exec_item_box_extend", {.late = 400});
    send<ExecuteItemBoxExtendAPI>([&](const Value&) { isDone = true; });
    // Looks into the server's realm, since the client has not been told yet that the orbs were
    // taken.
    const auto isPaid = [&, id = UserStatusData::instance().userId()](sample::GameServer& game) {
        return game.realm.players.get(id).status.gift_orb < orbs;
    };
    while (!world.with(isPaid)) std::this_thread::yield(); // a frame would wait for the answer
    ask<GetAppDataAPI>();
    // Proves the order: the fresh data, which has the payment in it, came before the answer to the
    // payment.
    EXPECT_FALSE(isDone);
    hand.until([&] { return isDone; }, "the answer");
    // One orb is gone. If the late answer had taken it off again, there would be 2 less.
    EXPECT_EQ(UserStatusData::instance().allOrbs(), orbs - 1);
}

// The player gave up, and began anew before it came.
TEST_F(RequestsTest, AnswersToAnEarlierGameChangeNothing) {
    // The answer is held back long enough for the new game to begin first.
    world.next("receive_mission_bonus", {.late = 300});
    EXPECT_TRUE(send<ReceiveMissionBonusAPI>(firstMission(), [](const Value&) { FAIL(); }));
    bool hasBegun = false;
    send<StartAPI>(
        user(), [&](const Value&) { hasBegun = true; }, nullptr, StartAPI::Place::Title);
    hand.until([&] { return hasBegun; }, "the new game");
    // Read after the new start. The late answer brings a token of the old session, which would
    // make the next update fail if it replaced this one.
    const std::string token = UpdateRequestAPIBase::oneTimeToken();
    hand.untilIdle();
    EXPECT_EQ(UpdateRequestAPIBase::oneTimeToken(), token);
    EXPECT_TRUE(isAtRest() && !DialogController::currentDialog());
}

TEST_F(RequestsTest, EndpointsSteerWhatFollows) {
    struct Probe final : AuthenticateAPIBase {
        explicit Probe(Callback done)
            : AuthenticateAPIBase({.file = "get_mypage_data", .completeCallback = std::move(done), .isAsync = true}) {}
        // Runs before the callback, which therefore finds the added member in the answer. Making
        // way frees the kind early, so that the callback can send the same request again.
        void okStatusProcess() override {
            addToData("added", 7);
            makeWay();
        }
        // One number updates the data and repeats the request, another shows the server's message.
        // Any other yields false and gets the usual handling.
        bool ngStatusProcess() override {
            if (errorNo() == ErrorCode::CAMPAIGN_CODE_EXPIRED) return updateAndRetry();
            return errorNo() == ErrorCode::CAMPAIGN_CODE_SPENT && showMessage();
        }
    };
    int answers = 0;
    // Counts an answer only if it holds what the endpoint has added.
    const auto count = [&](const Value& answer) { answers += answer["data"]["added"].toInt32() == 7; };
    world.next("get_mypage_data", {.error_no = ErrorCode::CAMPAIGN_CODE_EXPIRED});
    // The object is kept so that it can be told to retry after it has been answered. The first
    // attempt is refused and repeated, its callback sends a second request, and together they give
    // 2.
    const auto first = stage::make<Probe>([&](const Value& answer) {
        count(answer);
        EXPECT_TRUE(send<Probe>(count));
    });
    first->send();
    hand.until([&] { return answers == 2; }, "both answers");
    first->retry(); // it has been answered
    hand.frames(20);
    hand.untilIdle();
    EXPECT_EQ(answers, 2);

    // The answer is there before the dialog whose button asked for it has gone.
    DialogController::addDialog<CommonAlertDialog>();
    hand.frames(20);
    DialogController::closeDialog();
    world.next("get_mypage_data", {.error_no = ErrorCode::CAMPAIGN_CODE_SPENT, .message = "使用済みです。"});
    EXPECT_TRUE(send<Probe>(count));
    hand.until([&] { return hand.shows("使用済みです。"); }, "the server's words");
    tapSoon("OK");
    hand.frames(20);
    EXPECT_EQ(DialogController::currentDialog(), nullptr);
}

TEST_F(RequestsTest, AnEndpointMayWaitAndTryAgainByItself) {
    struct Patient final : AuthenticateAPIBase {
        Patient(Callback done, std::function<void()> ended)
            : AuthenticateAPIBase({.file = "get_mypage_data",
                                   .completeCallback = std::move(done),
                                   .isAsync = true,
                                   .endCallback = std::move(ended)}) {}
        // The request stays under way while it waits, and no dialog is shown for it. Other
        // failures are handled as usual.
        bool ngStatusProcess() override { return errorNo() == 9001 && retryAfter(3000); }
    };
    // Names what happens during the wait and how many answers come in the end. Leaving for the
    // title is the case in which the request ends without one.
    const struct {
        const char* name;
        std::function<void()> happens;
        int answers;
    } cases[] = {
        {"nothing", [] {}, 1},
        {"another session", [] { renewSession(AuthenticateAPIBase::sessionId(), [] {}); }, 1},
        {"newer data",
         [&] {
             // The new row makes the device's master data outdated, so the repeated attempt has to
             // fetch it first and still be answered.
             world.putMasterRow("mst_news", {{"mst_news_id", 9000}, {"title", "新しい"}});
         },
         1},
        {"the way to the title", [] { PageController::openAlone("TitlePage"); }, 0},
    };
    for (const auto& meanwhile : cases) {
        SCOPED_TRACE(meanwhile.name);
        int answers = 0, ends = 0;
        const auto ask = [&] { return send<Patient>([&](const Value&) { ++answers; }, [&] { ++ends; }); };
        world.next("get_mypage_data", {.error_no = 9001});
        EXPECT_TRUE(ask());
        hand.untilIdle();
        hand.frames(60);
        // Turned away because the waiting request keeps its kind. Its callbacks must not be called
        // either, which the counts below would show.
        EXPECT_FALSE(ask()) << "it is under way";
        EXPECT_EQ(answers + ends, 0);
        meanwhile.happens();
        // The end comes once in each case, also where the answer does not.
        hand.until([&] { return ends == 1 && isAtRest(); }, "the end");
        EXPECT_EQ(answers, meanwhile.answers);
        EXPECT_FALSE(DialogController::currentDialog());
    }
}

TEST_F(RequestsTest, SomeAreNotSentAtAll) {
    struct Dated final : AuthenticateAPIBase {
        Dated() : AuthenticateAPIBase({.file = "get_mypage_data", .hasCheckDateChanged = true}) {}
    };
    // On the day of the start the check lets the request through.
    EXPECT_TRUE(send<Dated>());
    hand.until(isAtRest, "the answer");
    // 86400 seconds are one day, so the date has changed whatever the time is.
    DateUtil::setCurrentTime(DateUtil::currentTime() + 86400);
    EXPECT_FALSE(send<Dated>());
    // The request was held back before anything went out, so nothing may be left showing that a
    // connection is open.
    EXPECT_FALSE(ConnectingView::instance().isShowing());
    hand.until([&] { return hand.shows("日付が変わりました。"); }, "the news");
    tapSoon("OK");
    hand.until([] { return PageController::isCurrent("TitlePage") && isAtRest(); }, "the title");

    // Without the user's row there is no session to send along.
    TUserBasicModel::delAll();
    EXPECT_FALSE(send<GetMyPageDataAPI>()) << "nobody is known here";
}

TEST_F(RequestsTest, AnOldVersionLeadsToTheStore) {
    // Notes the links that are opened while it exists, so it has to be there before the tap.
    const stage::System::Record record;
    world.next("get_mypage_data", {.status = 600});
    send<GetMyPageDataAPI>();
    hand.until([&] { return hand.shows("GooglePlay") && isAtRest(); }, "the news");
    // The dialog must stay until it is tapped, and not give way to the title by itself.
    hand.frames(20);
    hand.tap(stage::Point{568, 475});
    hand.until([] { return PageController::isCurrent("TitlePage") && isAtRest(); }, "the title");
    // Exactly one link was opened, although the title was reached by the same tap.
    EXPECT_EQ(record.links, std::vector{CommonConstant::storeURL()});
}

} // namespace
