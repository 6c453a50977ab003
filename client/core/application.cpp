/*
 * Hands the stage one handler for uncaught errors and listeners for the system events. An error is
 * logged and then shown by the overlay or by a dialog, depending on how much of the game stands;
 * the button under it leaves the game, starts it up again or leads to the title. The back key runs
 * whichever function the controllers name. What must outlast one event lies in a state kept for
 * the run.
 */
#include "client/core/application.h"

#include "client/base/ApplicationController.h"
#include "client/base/CommonConstant.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/startUp.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/GameSound.h"
#include "client/language/getString.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "stage/Stage.h"
#include "stage/loop/Touch.h"
#include "stage/system/System.h"

#include <fmt/format.h>

namespace {

constexpr double BACK_KEY_PAUSE = 200; // milliseconds in which another press does nothing
constexpr std::string_view LINK = "velmora://exec", LINK_START = "velmora://exec?type=start";

struct State {
    bool isKeyDown = false;
    // Starts one pause in the past, so that a press at clock 0 already counts: 0 - (-200) is 200,
    // which is not below the pause.
    double lastBackKey = -BACK_KEY_PAUSE; // run clock
    std::weak_ptr<const bool> errorPopup; // lives as long as the dialog, also beneath others
};
State& state() {
    return runState<State>();
}

// The table may be what could not be loaded; short texts are their own keys.
std::string textOf(std::string_view key) {
    const std::string text = getString(key);
    return text.empty() ? std::string(key) : text;
}

// The error may have interrupted anything, also a scene over the page or a dialog that never ends. The title restores
// the rest.
void returnToTitle() {
    MainGpuSprite& root = *MainGpuSprite::instance();
    for (const int priority :
         {DisplayPriorityKey::MEDIUM_HIGH, DisplayPriorityKey::HIGH, DisplayPriorityKey::VERY_HIGH})
        root.getLayerByPriority(priority).removeChildren();
    PageController::reset();
}

void showError(const std::string& message) {
    const std::string body = textOf("エラーが発生しました。アプリを再起動して下さい。");
    MainSprite& overlay = MainSprite::instance();
    MainGpuSprite* const root = MainGpuSprite::instance();
    // Without a root there is nowhere to put a dialog, so the overlay carries the raw message as
    // well, and its button leaves the game.
    if (!root) { // the first error tells why
        if (!overlay.isNoticeShown())
            overlay.showNotice(body + "\n\n" + message, "閉じる", [] { stage::Stage::instance().leave(); });
        return;
    }
    // Until the shared assets are loaded, the overlay speaks instead of a dialog and its button
    // runs startUp from the beginning. A notice that is already up leads here too.
    if (overlay.isNoticeShown() || !VantorCommonAssetManager::instance().isInitLoaded()) {
        overlay.showNotice(body, textOf("タイトルへ"), startUp);
        return;
    }
    if (!state().errorPopup.expired()) return;
    root->setTouchable(true);
    if (DialogController::isExecuting()) DialogController::reset(); // it may never end, and the title follows anyway
    // Only the life of this object counts; its value is never read. The callback holds it, so the
    // weak pointer expires once the dialog has let go of the callback, and the next error may open
    // a popup.
    const auto popup = std::make_shared<const bool>();
    state().errorPopup = popup;
    DialogController::addDialog<CommonPopupDialog>(
        {.body = body, .buttonLabels = {textOf("タイトルへ")}, .callback = [popup](int) { returnToTitle(); }},
        {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}

void activate() {
    ApplicationController::setActive(true);
    stage::Stage::instance().setFrameRate(CommonConstant::DEFAULT_FRAME_RATE);
    MainSprite::instance().setViewPort();
    if (!MainGpuSprite::instance()) return; // too early for sound: the store may not be open yet
    MainGpuSprite::instance()->setViewPort();
    ApplicationController::callActivateFuncs();
    GameSound::restartBGM();
}

// The sound effects and voices stopped here do not come back in activate, which restarts the music
// alone.
void deactivate() {
    ApplicationController::setActive(false);
    stage::Stage::instance().setFrameRate(0);
    if (!MainGpuSprite::instance()) return;
    ApplicationController::callDeactivateFuncs();
    GameSound::stopBGM();
    GameSound::stopAllSEAndVoice();
}

void invoke(const stage::Invoked& event) {
    if (event.reason != "openUrl") return;
    const auto found =
        std::ranges::find_if(event.arguments, [](const auto& it) { return it == LINK || it == LINK_START; });
    if (found == event.arguments.end()) return;
    if (*found == LINK) {
        // Whole hours, so the address changes once an hour: 9,000,000 milliseconds are 2.5 hours
        // and give 2.
        const std::int64_t hours = stage::Stage::instance().clock().wall() / 3'600'000;
        stage::System::openLink(fmt::format("{}?{}", Settings::instance().redirectPage, hours));
    }
    stage::Stage::instance().loseContext();
}

void backKey() {
    const double now = stage::Stage::instance().clock().run();
    // Dropped presses do not move the mark: after one at 1000, a press at 1150 is dropped and one
    // at 1210 counts. A press that passes moves it even if the checks below then ignore it.
    if (now - state().lastBackKey < BACK_KEY_PAUSE) return;
    state().lastBackKey = now;
    if (!ApplicationController::deviceBackKeyEnabled() || LoadingView::instance().isShowing() ||
        ConnectingView::instance().isShowing() || InputTextManager::isTyping())
        return;
    std::function<void()> function = ApplicationController::onTriggeredDeviceBackKey(); // may replace itself
    if (!function) {
        // A current dialog that gives no function ends the search: the page beneath it is not
        // asked.
        if (const auto& dialog = DialogController::currentDialog()) {
            function = dialog->onTriggeredDeviceBackKey();
        } else if (const auto& page = PageController::currentPage()) {
            function = page->onTriggeredDeviceBackKey();
        }
    }
    if (function) function();
}

} // namespace

void setApplication() {
    stage::setErrorHandler([](const stage::UncaughtError& error) {
        ErrorLogger::logError(error);
        showError(error.message);
    });
    // The handler reaches objects of the run, so it is taken off when the run ends.
    Run::atEnd([] { stage::setErrorHandler(nullptr); });

    stage::Stage& stage = stage::Stage::instance();
    stage.on<stage::Activated>(activate);
    stage.on<stage::Deactivated>(deactivate);
    stage.on<stage::Invoked>(invoke);
    if (!CommonConstant::isAndroid()) return;
    ApplicationController::setDeviceBackKeyEnabled(true);
    // While a key is held, its repeats and other keys count for nothing.
    stage.on<stage::KeyDown>([](const stage::KeyDown& event) {
        if (!std::exchange(state().isKeyDown, true) && event.code == stage::BACK_KEY) backKey();
    });
    stage.on<stage::KeyUp>([] { state().isKeyDown = false; });
}
