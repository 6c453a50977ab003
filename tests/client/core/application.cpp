/*
 * Drives the running application from outside, by notices from the system, key presses, links and
 * errors thrown at it, and checks what the player would see and hear. Handlers write words into a
 * shared log, which is emptied at each look, so an expectation covers only what has happened since
 * the last one. Time passes only as frames are asked for, which makes pauses and clock values
 * exact. The error tests build on the same fixture: they break something, go back to the title
 * through the popup and then count the entries in the error log.
 */
#include "client/base/ApplicationController.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DateUtil.h"
#include "stage/system/System.h"
#include "tests/support/GameTest.h"

namespace {

class ApplicationTest : public GameTest {
protected:
    ApplicationTest() { start(); }

    // Queues the notice and runs one turn, so its handlers have finished when this returns. For
    // keys the code says which one.
    void notice(stage::Notice::Kind kind, int code = 0) {
        stage::Notice it{kind};
        it.code = code;
        stage.put(it);
        stage.turn();
    }
    void hide() { notice(stage::Notice::Kind::Hidden); }
    void show() { notice(stage::Notice::Kind::Shown); }
    // Hands over the log and leaves it empty, so that a second call shows only what is new.
    [[nodiscard]] std::string take() { return std::exchange(_log, ""); }

    std::string _log;
};

TEST_F(ApplicationTest, IsSilentAndStillWhileHidden) {
    VantorCommonAssetManager& assets = VantorCommonAssetManager::instance();
    const auto effect = assets.playSE("commonSE_1"), voice = assets.playVoice("commonSE_2");
    ASSERT_TRUE(effect && voice);
    const auto paused = ApplicationController::addDeactivateFunc([this] { _log += "pause "; });
    ApplicationController::addActivateFunc([this] { _log += "resume "; });
    MainGpuSprite::instance()->on<stage::FrameEvent>([this] { _log += "frame "; });

    DateUtil::setCurrentTime(1'000'000);
    hide();
    EXPECT_EQ(take(), "pause ");
    EXPECT_FALSE(GameSound::isBGMPlaying() || effect->isPlaying() || voice->isPlaying());
    // 1800 seconds pass while hidden. No frame may reach the sprites, yet the clock has to count
    // them.
    hand.frames(3, 600);
    // Asked for while hidden, this music must not take the place of the one that was interrupted:
    // bgm_1 is back after the return.
    assets.playBGM("bgm_2");
    EXPECT_FALSE(assets.playSE("commonSE_1"));
    EXPECT_EQ(take(), "");

    show();
    EXPECT_EQ(take(), "resume ");
    EXPECT_TRUE(GameSound::isBGMPlaying());
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_1");
    hand.frames(1, 1);
    EXPECT_EQ(take(), "frame ");
    // 1'000'000 + 3 * 600 + 1.
    EXPECT_DOUBLE_EQ(DateUtil::currentTime(), 1'001'801) << "it has gone on all the while";

    // The handle from adding removes just this function, so hiding again writes nothing.
    ApplicationController::removeDeactivateFunc(paused);
    assets.stopBGM();
    hide();
    EXPECT_EQ(take(), "");
    show();
    EXPECT_TRUE(GameSound::isBGMPlaying()) << "also what was stopped before is remembered";
}

// Else the clock runs ahead of the server's, and stamina is credited that the player does not have.
TEST_F(ApplicationTest, TimeAwayCountsOnceWhenAnAnswerComesMeanwhile) {
    DateUtil::setCurrentTime(1'000'000);
    hide();
    hand.frames(1, 600);
    // An answer sets the clock during the absence. Of the time away only the 60 seconds after it
    // may still be added, and then the last one: 1'000'661. Adding the whole absence on return
    // would give 1'001'261.
    DateUtil::setCurrentTime(1'000'600);
    hand.frames(1, 60);
    show();
    hand.frames(1, 1);
    EXPECT_DOUBLE_EQ(DateUtil::currentTime(), 1'000'661);
}

// Makes a page or a dialog with a handler of its own for the back key. Given no function, it has
// an empty handler, which the test uses for a dialog that does not react.
template <class Base> struct WithBackKey final : Base {
    static constexpr std::string_view NAME = "OptionPage";
    struct Parameter {
        std::function<void()> back;
    };
    explicit WithBackKey(const std::shared_ptr<Parameter>& parameter) {
        this->_onTriggeredDeviceBackKey = parameter->back;
    }
};

TEST_F(ApplicationTest, BackKeyReachesWhatLiesOnTop) {
    const auto says = [this](const char* word) { return [this, word] { _log += word; }; };
    // Waits first and presses then, so the pause is the time since the press before.
    const auto press = [&](double pause = 1) {
        hand.frames(1, pause);
        hand.key(stage::BACK_KEY);
        return take();
    };
    EXPECT_EQ(press(), ""); // the title takes no notice

    PageController::addPage<WithBackKey<PageBase>>({says("page")});
    // Lets the page finish its entrance before the key is tried.
    hand.frames(30);
    EXPECT_EQ(press(), "page");
    EXPECT_EQ(press(0.15), "") << "too soon";
    // 0.25 seconds after the press that worked, but only 0.1 after the refused one. A refused
    // press does not start the wait again.
    EXPECT_EQ(press(0.1), "page") << "counted from the last one that was let through";

    DialogController::addDialog<WithBackKey<DialogBase>>({says("dialog")});
    EXPECT_EQ(press(), "dialog");
    DialogController::addDialog<WithBackKey<DialogBase>>({});
    EXPECT_EQ(press(), "") << "a dialog keeps the key to itself";

    // This handler goes before pages and dialogs, even before the dialog that swallows the key.
    ApplicationController::setOnTriggeredDeviceBackKey(says("news"));
    EXPECT_EQ(press(), "news");
    // The plus turns both lambdas into plain function pointers, without which the list would have
    // no common type. Each view alone has to block the key, so both are hidden after each round.
    for (const auto show : {+[] { LoadingView::instance().show(); }, +[] { ConnectingView::instance().show(); }}) {
        show();
        EXPECT_EQ(press(), "");
        LoadingView::instance().hide();
        ConnectingView::instance().hide();
    }
    ApplicationController::setDeviceBackKeyEnabled(false);
    EXPECT_EQ(press(), "");
    ApplicationController::setDeviceBackKeyEnabled(true);

    // A full second, so that the silence below comes from the other key and not from presses in
    // quick succession.
    hand.frames(1, 1);
    notice(stage::Notice::Kind::KeyDown, 'a');
    notice(stage::Notice::Kind::KeyDown, stage::BACK_KEY);
    EXPECT_EQ(take(), "") << "another key is held";
    notice(stage::Notice::Kind::KeyUp, 'a');
    notice(stage::Notice::Kind::KeyDown, stage::BACK_KEY);
    hand.frames(1, 1);
    notice(stage::Notice::Kind::KeyDown, stage::BACK_KEY); // the repeat of a held key
    EXPECT_EQ(take(), "news");
}

TEST_F(ApplicationTest, LinksOpenTheRedirectPage) {
    const stage::System::Record record;
    // The number is the wall clock in whole hours, so the address changes once an hour.
    const std::string page = Settings::instance().redirectPage + "?" + std::to_string(stage.clock().wall() / 3'600'000);
    // Only the reason openUrl with the bare link opens the page. In the second case a link with a
    // query comes first, and nothing opens although the bare one follows.
    const struct {
        const char* reason;
        std::vector<std::string> arguments;
        std::vector<std::string> opened;
    } cases[] = {{"openUrl", {"x", "velmora://exec"}, {page}},
                 {"openUrl", {"velmora://exec?type=start", "velmora://exec"}, {}},
                 {"openUrl", {"velmora://other"}, {}},
                 {"standard", {"velmora://exec"}, {}}};
    // The record keeps adding up, so the expected list grows along with it. A case that opens
    // nothing must leave it unchanged.
    std::vector<std::string> opened;
    for (const auto& it : cases) {
        stage::Invoked event;
        event.reason = it.reason;
        event.arguments = it.arguments;
        stage.dispatch(event);
        opened.insert(opened.end(), it.opened.begin(), it.opened.end());
        EXPECT_EQ(record.links, opened);
    }
}

class UncaughtError : public ApplicationTest {
protected:
    static constexpr const char* MESSAGE = "エラーが発生しました。アプリを再起動して下さい。";

    // Goes the player's way out: waits for the popup, taps its button and waits until the title
    // shows without it. Afterwards no dialog, loading view or page change may be left and the
    // title must be the only page.
    void backToTheTitle() {
        hand.until([this] { return hand.shows(MESSAGE); }, "the popup");
        hand.frames(30);
        hand.tap("タイトルへ");
        hand.until([this] { return hand.shows("画面をタッチしてください") && !hand.shows(MESSAGE); }, "the title");
        EXPECT_FALSE(DialogController::currentDialog());
        EXPECT_FALSE(LoadingView::instance().isShowing() || PageController::isExecuting());
        EXPECT_EQ(PageController::getStack().size(), 1U);
        // Something that still failed on each frame would bring the popup back within these.
        hand.frames(10);
        EXPECT_FALSE(hand.shows(MESSAGE));
    }
    [[nodiscard]] int logged(std::string_view words) const {
        const std::string log = errorLog();
        int count = 0;
        // Moves on by one character after each hit, so overlapping ones count too.
        for (std::size_t at = log.find(words); at != log.npos; at = log.find(words, at + 1)) ++count;
        return count;
    }
};

// A page that fails wherever it is told to.
struct FailingPage final : PageBase {
    static constexpr std::string_view NAME = "OptionPage";
    enum class Where { Creation, EveryFrame, Hiding };
    struct Parameter {
        Where where;
    };
    explicit FailingPage(const std::shared_ptr<Parameter>& parameter) : _where(parameter->where) {}

    void createContents() override {
        if (_where == Where::Creation) throw std::runtime_error("broken");
        if (_where == Where::EveryFrame) on<stage::FrameEvent>([] { throw std::runtime_error("broken"); });
        PageBase::createContents();
    }
    // Does not call back, so a page change that waits for this page stays open until the error
    // handling ends it.
    void startHideAnimation(Callback) override {
        if (_where == Where::Hiding) on<stage::FrameEvent>([] { throw std::runtime_error("broken"); }); // it never ends
    }
    Where _where;
};

TEST_F(UncaughtError, LeadsBackToATitleThatWorks) {
    using Where = FailingPage::Where;
    for (const Where where : {Where::Creation, Where::EveryFrame, Where::Hiding}) {
        SCOPED_TRACE(static_cast<int>(where));
        // Delivered like a real touch, so an exception from the creation goes to the application's
        // handling and not to the test.
        stage::deliver(stage::Delivery::Touch, [&] { PageController::addPage<FailingPage>({where}); });
        hand.frames(60);
        // The page has to be left before its hiding can fail.
        if (where == Where::Hiding) PageController::addPage("TitlePage");
        backToTheTitle();
        // The page that throws on each frame has done so many times by now, but one entry is
        // enough.
        EXPECT_EQ(logged("broken"), 1);
        // Empties the log, so that the next round can expect exactly one again.
        forgetErrors();
    }
}

TEST_F(UncaughtError, EndsWhateverItHasInterrupted) {
    struct Dialog final : DialogBase {
        void startHideAnimation(Callback) override {} // never ends
    };
    DialogController::addDialog<Dialog>();
    DialogController::closeDialog();
    // Closing has begun and cannot finish by itself. This makes sure that there really is
    // something to interrupt.
    ASSERT_TRUE(DialogController::isExecuting());
    MainGpuSprite& root = *MainGpuSprite::instance();
    const auto scene = VantorCommonAssetManager::instance().createQuadImage();
    scene->setTouchable(true);
    root.addChildAtByPriority(scene, DisplayPriorityKey::HIGH);
    // With time stopped and touches off, the popup could neither move nor be tapped. That the way
    // back works at all shows that both are undone.
    root.setTimeScale(0);
    root.setTouchable(false);
    ConnectingView::instance().show();
    // A number is no std::exception, so it takes a handler for everything to catch it. Three of
    // them in a row must lead to one popup and one entry in the log.
    for (int i = 0; i < 3; ++i) stage::deliver(stage::Delivery::Timer, [] { throw 5; });
    backToTheTitle();
    EXPECT_FALSE(scene->isOnStage() || ConnectingView::instance().isShowing());
    EXPECT_EQ(root.timeScale(), 1);
    EXPECT_EQ(logged("1002.001\n"), 1);
    forgetErrors();
}

} // namespace
