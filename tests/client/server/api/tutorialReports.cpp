/*
 * Runs tutorial progress requests against a test server that is told beforehand how to fail, and
 * checks both what the player sees and which step the server has stored. The fixture starts a new
 * player, so the server has one whose step can be read back. Troubles are queued by endpoint name
 * before the request that is to meet them; frames then run by hand until the awaited dialog, page
 * or callback is there.
 */
#include "client/server/api/tutorial/ChangeTutorialAPI.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/Footer.h"
#include "tests/client/server/Player.h"

namespace {

class TutorialReports : public PlayerTest {
protected:
    TutorialReports() { ask<StartAPI>(std::nullopt); }
    [[nodiscard]] int stepOnTheServer() {
        return world.with([](auto& game) {
            // Later players overwrite earlier ones, and without any player the result is 0.
            int step = 0;
            for (const auto& [id, player] : game.realm.players) step = player->tutorial_id;
            return step; // of the newest
        });
    }
};

TEST_F(TutorialReports, FailUnheardWhenNobodyWaits) {
    DialogController::addDialog<CommonAlertDialog>({.body = "チュートリアル"});
    hand.until(isAtRest, "the dialog");
    // Two failures are queued, as two reports follow.
    world.next("chg_tutorial_status", {.line = Trouble::Line::Lost});
    world.next("chg_tutorial_status", {.status = 500});
    for (const int step : {19, 20}) EXPECT_TRUE(send<ChangeTutorialStatusAPI>(step, nullptr, true));
    hand.untilIdle();
    EXPECT_TRUE(hand.shows("チュートリアル"));

    // Sent without the third argument, a report that succeeds ends the open dialog, which the two
    // above left alone.
    EXPECT_TRUE(send<ChangeTutorialStatusAPI>(21));
    hand.until([] { return !DialogController::currentDialog(); }, "the end of the dialog");
    EXPECT_EQ(stepOnTheServer(), 21);
}

TEST_F(TutorialReports, ThatNobodyWaitsForLeaveTheQuestionOfAnother) {
    bool isAnswered = false, isReported = false;
    world.next("chg_tutorial_status", {.line = Trouble::Line::Lost});
    send<ChangeTutorialStatusAPI>(19, [&](const Value&) { isAnswered = true; });
    hand.until([&] { return hand.shows("リトライ") && isAtRest(); }, "the question");
    send<ChangeTutorialStatusAPI>(
        20, [&](const Value&) { isReported = true; }, true);
    hand.until([&] { return isReported; }, "the report");
    // The question about step 19 is still open. Had the report of step 20 unlocked the footer on
    // its end, the player could tap past that question.
    EXPECT_FALSE(Footer::instance().touchable());
    tapSoon("リトライ");
    hand.until([&] { return isAnswered; }, "the answer");
    EXPECT_TRUE(Footer::instance().touchable());
}

TEST_F(TutorialReports, LeadToTheTitleWhenTheyAreRefused) {
    world.next("chg_tutorial_data", {.status = 500, .message = "いまは選べません。"});
    EXPECT_TRUE(send<ChangeTutorialDataAPI>(6, nullptr, "", 2));
    const auto before = PageController::currentPage();
    tapSoon("タイトルへ");
    hand.until([&] { return PageController::currentPage() != before && isAtRest(); }, "the title");
    EXPECT_EQ(stepOnTheServer(), 0);
}

} // namespace
