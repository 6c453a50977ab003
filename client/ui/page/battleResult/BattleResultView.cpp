/*
 * Leads through the boards of a won quest as a chain of callbacks: a step shows a window, waits
 * for it to be finished with, fades it out and starts the next. The bonuses come first, then the
 * spoils, the rank if there is a new one, and the friend request if there is somebody to ask;
 * hide() ends the chain. Just the bonus window is a child from the start, the others join in
 * fadeIn(). The music runs beside the chain on a timer of its own.
 */
#include "client/ui/page/battleResult/BattleResultView.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/language/getString.h"
#include "client/ui/page/battleResult/BattleClearBonusWindow.h"
#include "client/ui/page/battleResult/BattleResultFriendApplyDialog.h"
#include "client/ui/page/battleResult/BattleResultRankUpWindow.h"
#include "client/ui/page/battleResult/BattleResultWindow.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/SimpleTimer.h"
#include "stage/loop/Tween.h"

using stage::Tween;

namespace {

constexpr const char *JINGLE = "bgm_21_1", *LOOP = "bgm_21_2";
constexpr double JINGLE_LENGTH = 11000, BEFORE_OPENING = 333; // milliseconds
constexpr double FADE_IN_SECONDS = 0.333, FADE_OUT_SECONDS = 0.233;

void centre(stage::DisplayObject& window) {
    const stage::Point point = ViewPort::instance().centerPoint();
    window.setPosition(point.x, point.y);
}

} // namespace

// Of the quest data only the pointer to the friend is kept, so questData itself need not outlive
// the constructor.
BattleResultView::BattleResultView(ClearResult result, const QuestData& questData, Callback completeCallback)
    : _result(std::move(result)), _friendApplyData(questData.friendApplyData),
      _completeCallback(std::move(completeCallback)) {}

void BattleResultView::loadAssets() {
    _assetManager->enqueue("sound/bgm/bgm_21_1.mp3");
    _assetManager->enqueue("sound/bgm/bgm_21_2.mp3");
    UIContainerBase::loadAssets();
}

void BattleResultView::createContents() {
    addAnimated(VantorCommonAssetManager::instance().createQuadImage());
    _title = addAnimated(resultTitle(getString("クエスト報酬")));
    _clearBonusWindow = addChild(create<BattleClearBonusWindow>(_result));
    centre(*_clearBonusWindow);
    // The call is virtual, so a subclass can supply another window; it is made here and not in the
    // constructor, where an override would not yet take effect.
    _resultWindow = createBattleResultWindow();
    UIContainerBase::createContents();
}

std::shared_ptr<BattleResultWindow> BattleResultView::createBattleResultWindow() {
    return create<BattleResultWindow>(_result);
}

void BattleResultView::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation([this] { completeStartDisplayAnimationCallback(); });
    playSound();
}

void BattleResultView::playSound() {
    _assetManager->stopAllSEAndVoice();
    _assetManager->stopBGM();
    _assetManager->playSE(JINGLE);
    // Remembered without being heard: a return from the background must not bring back the battle's music.
    _assetManager->playBGM(LOOP);
    _assetManager->stopBGM();
    // Eleven seconds after the jingle has started the loop takes over, whichever board is showing
    // by then.
    SimpleTimer(
        [this] {
            _assetManager->playBGM(LOOP);
            silenceForLoop();
        },
        JINGLE_LENGTH, life());
}

void BattleResultView::silenceForLoop() {
    _assetManager->stopAllSEAndVoice();
}

void BattleResultView::completeStartDisplayAnimationCallback() {
    // The listener for touches is added when the opening animation has ended, so a touch during
    // the animation does not skip the bonuses.
    const auto opened = [this] { fadeOutOnTouch(_clearBonusWindow, [this] { showResultWindow(); }); };
    SimpleTimer([this, opened] { _clearBonusWindow->startOpenAnimation(opened); }, BEFORE_OPENING, life());
}

// Fades in the spoils, has the souls revealed, and only then waits for a touch. That touch chooses
// the next step: the rank window if the result holds a rank-up, otherwise the friend request.
void BattleResultView::showResultWindow() {
    const auto revealed = [this] {
        fadeOutOnTouch(_resultWindow, [this] { _result.rankUp ? showRankUpWindow() : showFriendApplyWindow(); });
    };
    fadeIn(_resultWindow, [this, revealed] { _resultWindow->startOpenAnimation(revealed); });
}

void BattleResultView::showRankUpWindow() {
    // The title is made transparent but stays a child. showFriendApplyWindow() does the same, for
    // the way that skips this step.
    _title->setAlpha(0);
    // No member holds this window, so the callbacks carry the shared pointer along.
    const Window window = create<BattleResultRankUpWindow>(*_result.rankUp);
    fadeIn(window, [this, window] { fadeOutOnTouch(window, [this] { showFriendApplyWindow(); }); });
}

void BattleResultView::showFriendApplyWindow() {
    if (!_friendApplyData) {
        hide();
        return;
    }
    _title->setAlpha(0);
    // Here the dialog's answer, not a touch, leads on. The lambda reads _friendApplyWindow when it
    // is called, so it may be made before the member is set on the next line.
    const auto answered = [this] { fadeOut(_friendApplyWindow, [this] { hide(); }); };
    _friendApplyWindow = create<BattleResultFriendApplyDialog>(*_friendApplyData, answered);
    _friendApplyWindow->setTouchable(false); // a quick answer would have it fade in and out at once
    fadeIn(_friendApplyWindow, [this] { _friendApplyWindow->setTouchable(true); });
}

void BattleResultView::hide() {
    Tween::start(*this, FADE_OUT_SECONDS, "easeOut").alpha(0).then([this] {
        // The callback leaves its member before it runs, which keeps it to a single call. It has
        // to come before dispose(), which clears the member.
        if (const Callback call = std::exchange(_completeCallback, nullptr)) call();
        dispose();
    });
}

void BattleResultView::fadeIn(const Window& window, Callback shown) {
    centre(*addChild(window));
    // Transparent before the tween starts, or the window would flash up at full strength. The
    // callback shown runs when the tween has ended.
    window->setAlpha(0);
    Tween::start(*window, FADE_IN_SECONDS, "easeOut").alpha(1).then(std::move(shown));
}

// The window stays until the view goes: its disposal would cut the jingle short.
void BattleResultView::fadeOut(const Window& window, Callback gone) {
    window->setTouchable(false);
    Tween::start(*window, FADE_OUT_SECONDS, "easeOut").alpha(0).scale(0).then([window, gone = std::move(gone)] {
        window->setVisible(false);
        gone();
    });
}

// Listens on the view, not on the window, and counts the end of a touch, not its beginning. The
// listener goes with the first such touch, so a second one cannot start the next step twice. It is
// removed last because window and gone live inside it.
void BattleResultView::fadeOutOnTouch(const Window& window, Callback gone) {
    on<stage::TouchEvent>([this, window, gone = std::move(gone)](const stage::TouchEvent& event) {
        if (event.touch.phase != stage::Phase::Ended) return;
        fadeOut(window, gone);
        off<stage::TouchEvent>();
    });
}

void BattleResultView::dispose() {
    if (isDisposed()) return; // a second time would silence what has followed
    _completeCallback = nullptr;
    if (_resultWindow) _resultWindow->dispose(); // it is no child before its turn
    removeFromParent();
    UIContainerBase::dispose();
}
