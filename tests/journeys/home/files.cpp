// A file cannot be fetched. Where another try may help, the player is asked, and the page waits for it; a file that
// never comes shuts none.
#include "stage/data/files.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "tests/support/Steps.h"

#include <optional>

using sample::Trouble;

namespace {

// Each button of the home page with a file that the page behind it needs. Removing the file first
// forces a download on the way there.
constexpr const char* BUTTONS_AND_FILES[][2] = {{"footerCommon_icon_shop", "sound/voice/navi_voice_3.mp3"},
                                                {"footerCommon_icon_gacha", "gacha/gacha_banner_001.png"},
                                                {"myPage_icon_event", "ui/page/questPage/bgQuest_001.png"}};

// Takes files out of the cache and follows the question that comes when they cannot be fetched
// again. Tests end either with the file in place or with a page that does without it.
class LostFile : public Steps {
protected:
    // The pretended space is not part of the fixture and would stay for the next test, so it is
    // taken back here, also when a test fails halfway.
    ~LostFile() override { stage::files::pretendFreeSpace({}); }
    [[nodiscard]] std::string stored(const std::string& file) const { return folder.path + "/cache/contents/" + file; }
    void remove(const std::string& file) const { stage::files::remove(stored(file)); }
    // Looks up the first unit of the primary deck, then its master row, and builds the file name
    // from that. The client's tables must be loaded and the first position filled.
    [[nodiscard]] static std::string figureOfLeader() {
        const auto leader = TUserUnitModel::findone({{"user_unit_id", TUserDeckModel::primary()->position_1}});
        return "unit/" + MUnitModel::findone({{"mst_unit_id", leader->mst_unit_id}})->mst_unit_file_id + ".skel";
    }
    // Having left the home page is not enough: the footer must also take a touch, as it cannot
    // while something lies over the page.
    void untilOpen() {
        const auto isOpen = [this] {
            return !PageController::isCurrent("MyPage") && hand.canTap("footerCommon_icon_home");
        };
        hand.until(isOpen, "the page");
        EXPECT_FALSE(DialogController::currentDialog());
    }
    void untilQuestion() {
        waitFor("ダウンロード失敗");
        rest();
    }
    // With the line still dead, then with it back.
    void retryTwice() {
        untilQuestion();
        // The way back must not close this question, since the page behind it still waits for the
        // file. The next line needs its button.
        goBack();
        hand.tap("リトライ");
        // Without this wait the next check could find the old question and pass before the second
        // try has failed.
        hand.until([this] { return !hand.shows("リトライ"); }, "the next try");
        untilQuestion();
        world.setLineDead(false);
        hand.tap("リトライ");
    }
};

// With a dead line the question must come back after each try. Once the line is there, the page
// opens and the file is stored again.
TEST_F(LostFile, IsAskedForUntilTheLineIsBack) {
    goHome("kayoi");
    closeNews();
    for (const auto& [button, file] : BUTTONS_AND_FILES) {
        SCOPED_TRACE(file);
        remove(file);
        world.setLineDead(true);
        tap(button);
        retryTwice();
        untilOpen();
        EXPECT_TRUE(stage::files::exists(stored(file)));
        tap("footerCommon_icon_home");
        untilPage("MyPage");
    }

    openQuest(1, 11);
    chooseHelper();
    // The figure, the cut-in, a sound and the background are different kinds of files that a
    // battle needs.
    for (const std::string& file : {figureOfLeader(), std::string("animation/battle/cutin.skel"),
                                    std::string("sound/se/questSE_14.mp3"), std::string("bg/bg_001_1.atf")})
        remove(file);
    tap("進軍する");
    untilPage("BattlePage");
    // The line dies only when the battle page is there, so the touch that starts the quest still
    // gets its answer.
    world.setLineDead(true);
    retryTwice();
    goOnUntil([this] { return hand.canTap("command 0"); }, "a command");
    EXPECT_TRUE(stage::files::exists(stored(figureOfLeader())));
    forgetErrors();
}

struct Loss {
    std::optional<Trouble> trouble; // none: the disk is full
    // True where another try may help. Otherwise the page must open without a word.
    bool isAskedFor;
};
class FileLostForGood : public LostFile, public testing::WithParamInterface<Loss> {
protected:
    // Unlike a single queued trouble this one stays, so retries fail too, until the same call with
    // an empty trouble lifts it. For the full disk the trouble is empty from the start and the
    // lack of space does the work.
    void lose(const std::string& file) {
        remove(file);
        world.fail(file, GetParam().trouble);
    }
    // Answers one question at most. After that the page must open although the file has not come.
    void answer() {
        if (!GetParam().isAskedFor) return;
        untilQuestion();
        hand.tap("リトライ");
    }
};

// The counterpart to the test above: here the file never comes, and each page must open all the
// same, as must the way from the title to the home page and a battle.
TEST_P(FileLostForGood, ClosesNoPage) {
    goHome("kayoi");
    closeNews();
    if (!GetParam().trouble) stage::files::pretendFreeSpace(0);
    for (const auto& [button, file] : BUTTONS_AND_FILES) {
        SCOPED_TRACE(file);
        lose(file);
        tap(button);
        answer();
        untilOpen();
        tap("footerCommon_icon_home");
        untilPage("MyPage");
        world.fail(file, {});
    }

    lose(figureOfLeader());
    killAndStartAgain();
    tap("画面をタッチしてください");
    answer();
    waitFor("ホーム");
    closeNews();
    EXPECT_TRUE(PageController::isCurrent("MyPage") && !DialogController::currentDialog());
    // Gives the space back for the way to the battle, so that only the battle itself meets the
    // full disk.
    stage::files::pretendFreeSpace({});
    openQuest(1, 11);
    chooseHelper();
    if (!GetParam().trouble) stage::files::pretendFreeSpace(0);
    tap("進軍する");
    // A battle may ask about several files, so retry is touched whenever it is there. Only the
    // second part of the comma decides when to stop.
    goOnUntil([this] { return tryToTap("リトライ"), hand.canTap("command 0"); }, "a command");
    forgetErrors();
}
// A missing file and a garbled one are not asked about. A server error, a cut or dead line and a
// full disk are.
INSTANTIATE_TEST_SUITE_P(Way, FileLostForGood,
                         testing::Values(Loss{Trouble{.status = 404}, false}, Loss{Trouble{.status = 500}, true},
                                         Loss{Trouble{.line = Trouble::Line::Garbled}, false},
                                         Loss{Trouble{.line = Trouble::Line::Cut}, true},
                                         Loss{Trouble{.line = Trouble::Line::Dead}, true}, Loss{std::nullopt, true}));

} // namespace
