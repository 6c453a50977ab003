// The tutorial on a bad line.
#include "client/ui/shell/DialogController.h"
#include "tests/journeys/tutorial/FirstDay.h"

#include <atomic>
#include <filesystem>

using sample::Trouble;
using testing::ElementsAre;

namespace {

// Answers the tutorial's requests with trouble and checks where the player is stopped and with
// what rows the tutorial ends. The intercept callback notes the latest step in lastStep and spoils
// whatever lies above letThroughUpTo; the test raises that limit to the step at which the player
// was asked, and then answers the question. So each stop is met once, and the list of stops can be
// compared with the awaited one. The last two tests spoil the content files instead of the
// requests.
class BadLine : public FirstDay {
protected:
    // Every request of the tutorial meets this trouble, unless it is let through.
    void spoilAll(const Trouble& trouble) {
        world.intercept([this, trouble](const std::string& endpoint, const sample::Fields& fields) {
            const bool isStep = fields.has("tutorial_id");
            // Requests without a step pass, and so does get_app_data until step 43 has been
            // reported; only the one that follows the last step is counted as a stop.
            if (!isStep && (endpoint != "get_app_data" || lastStep < 43)) return Trouble();
            lastStep = isStep ? fields.integer("tutorial_id") : APP_DATA;
            // Step 5 is spoiled while the limit is 0. Once the player was asked there the limit is
            // 5, so the repeated 5 passes and 6 is the next to fail.
            return lastStep <= letThroughUpTo ? Trouble() : trouble;
        });
    }
    // Answers the steps at which the player was asked.
    std::vector<int> playAndAnswer(const char* question, const std::function<void()>& answer) {
        std::vector<int> asked;
        // Bounds the loop when a question comes back for ever; 20 leaves room above the eleven
        // stops that are awaited.
        while (asked.size() < 20) {
            newcomer.playUntil([&] { return hand.shows(question) || !newcomer.isInTutorial(); }, question);
            if (!hand.shows(question)) break;
            // The limit must be raised before the answer is given, because the answer sends the
            // request again.
            letThroughUpTo = asked.emplace_back(lastStep);
            answer();
        }
        passBonuses();
        return asked;
    }

    // One above the last step, so that get_app_data takes its place in the same order and the
    // comparison with the limit works for it too.
    static constexpr int APP_DATA = 44;
    // At the ends of pages. The steps inside the talks are not waited for.
    const std::vector<int> awaited{5, 6, 7, 18, 25, 32, 33, 41, 42, 43, APP_DATA};
    // Shared by the intercept callback and the body of the test, which need not run on the same
    // thread.
    std::atomic<int> lastStep = 0, letThroughUpTo = 0;
};

TEST_F(BadLine, LostAnswersStopOnlyAtTheEndsOfPages) {
    signUp();
    spoilAll({.line = Trouble::Line::Lost});
    const auto retry = [&] {
        tap("リトライ");
        // The old question has to be gone before the next look, or playAndAnswer would take it for
        // a new one and note the same step twice.
        hand.until([&] { return !hand.shows("リトライ"); }, "the end of the question");
    };
    EXPECT_EQ(playAndAnswer("リトライ", retry), awaited);
    EXPECT_THAT(ownedUnits(), ElementsAre(21, 44, 123, 125));
}

TEST_F(BadLine, ARefusalLeadsToAClearTitleAndOnFromThere) {
    signUp();
    spoilAll({.status = 500});
    const auto byTheTitle = [&] {
        tap("タイトルへ");
        waitFor(TITLE);
        // The title must have settled before the check, as covers and cursors of the abandoned
        // page may still be leaving.
        rest();
        expectNoGuidance();
        tap(TITLE);
        hand.until([&] { return newcomer.isInTutorial(); }, "the tutorial");
    };
    EXPECT_EQ(playAndAnswer("タイトルへ", byTheTitle), awaited);
    EXPECT_THAT(party(), ElementsAre(21, 44));
}

class OldData : public BadLine, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Status, OldData, testing::Values(601, 602), testing::PrintToStringParamName());

TEST_P(OldData, IsRenewedAndTheCannedRowsStay) {
    signUp();
    world.intercept([this, status = GetParam()](const std::string& endpoint, const sample::Fields& fields) {
        // Fetching the master data lifts the limit to the refused step. Step 42 is refused, the
        // fetch sets the limit to 42, and 42 passes when it is sent again.
        if (endpoint == "get_master_data") letThroughUpTo = lastStep.load();
        if (fields.has("tutorial_id")) lastStep = fields.integer("tutorial_id");
        return fields.has("tutorial_id") && lastStep > letThroughUpTo ? Trouble{.status = status} : Trouble();
    });
    newcomer.playUntilPage("TutorialProloguePage2");
    EXPECT_EQ(letThroughUpTo, 42);
    EXPECT_THAT(ownedUnits(), ElementsAre(21, 44, 81, 123, 125));
    EXPECT_THAT(party(), ElementsAre(21, 44));
    EXPECT_EQ(UserStatusData::instance().rank(), 3);
    playToTheEnd();
}

// Whatever has covered the screen by then, the question stands above it.
TEST_F(BadLine, EveryFileIsAskedForAgain) {
    signUp();
    const std::filesystem::path contents = SOURCE_FOLDER "/build/content";
    // Two failures for each regular file, so that the first retry can fail as well. Folders fail
    // the inner condition at once and get none.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(contents))
        for (int time = 0; time < 2 && entry.is_regular_file(); ++time)
            world.next(entry.path().lexically_relative(contents), {.status = 500});
    int questions = 0;
    while (questions < 1000) {
        newcomer.playUntil([&] { return hand.shows("リトライ") || !newcomer.isInTutorial(); }, "a question");
        if (!newcomer.isInTutorial()) break;
        rest();
        if (!hand.shows("リトライ")) continue; // it was the one before, still leaving
        hand.tap("リトライ");
        ++questions;
    }
    // Guards against a run in which the failures were never met and the loop ended without
    // questions.
    EXPECT_GT(questions, 100);
    EXPECT_THAT(party(), ElementsAre(21, 44));
    forgetErrors();
}

TEST_F(BadLine, NoFileIsNeeded) {
    constexpr const char* CURSOR = "cursorTap"; // this newcomer taps only where it points
    signUp();
    const std::filesystem::path contents = SOURCE_FOLDER "/build/content";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(contents))
        for (int times = 0; times < 3 && entry.is_regular_file() && entry.path().stem() != CURSOR; ++times)
            world.next(entry.path().lexically_relative(contents), {.status = 404});
    // A question ends the wait too, so that an unwanted one fails the next line at once instead of
    // holding up the newcomer.
    newcomer.playUntil([&] { return hand.shows("リトライ") || !newcomer.isInTutorial(); }, "the end of the tutorial");
    EXPECT_FALSE(hand.shows("リトライ"));
    passBonuses();
    EXPECT_THAT(party(), ElementsAre(21, 44));
    // The missing files must have left errors behind, though none of them became a question for
    // the player.
    EXPECT_NE(forgetErrors(), "");
}

} // namespace
