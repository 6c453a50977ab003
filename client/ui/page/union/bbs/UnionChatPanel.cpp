/*
 * Shows the newest member post in a bar and ties the polling to the bar's life. Starting puts the
 * bar on the stage, begins to poll and registers functions that pause and resume polling with the
 * application; stopping undoes this at once while the bar still slides out. The bar itself is a
 * singleton that observes the poller.
 */
#include "client/ui/page/union/bbs/UnionChatPanel.h"

#include "client/base/ApplicationController.h"
#include "client/language/getString.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/UnionChatBar.h"

namespace {

constexpr int LINE_LENGTH = 44;

// Kept so that the same functions can be removed again. A set activate means that they are
// registered.
struct Hooks {
    ApplicationController::Function activate, deactivate;
};

void stopPolling() {
    Hooks& hooks = runState<Hooks>();
    // Makes a second stop, or a stop before the first start, harmless.
    if (!hooks.activate) return;
    BBSTabDataPeriodicGetter::instance().deactivate();
    ApplicationController::removeActivateFunc(std::exchange(hooks.activate, nullptr));
    ApplicationController::removeDeactivateFunc(std::exchange(hooks.deactivate, nullptr));
}

} // namespace

void UnionChatBar::start() {
    if (UnionChatPanel::exists()) return;
    stopPolling(); // an error may have taken the last bar off the stage
    MainGpuSprite::instance()->addChildAtByPriority(UnionChatPanel::shared(), DisplayPriorityKey::MEDIUM_HIGH);
    BBSTabDataPeriodicGetter::instance().activate();
    runState<Hooks>() = {
        ApplicationController::addActivateFunc([] { BBSTabDataPeriodicGetter::instance().activate(); }),
        ApplicationController::addDeactivateFunc([] { BBSTabDataPeriodicGetter::instance().deactivate(); })};
}

void UnionChatBar::stop() {
    stopPolling();
    if (UnionChatPanel::exists()) UnionChatPanel::instance().slideOut();
}

void UnionChatPanel::initialize() {
    setTouchable(true);
    const auto bar = stage::make<CommonPanel<Scale9Image, "union_chatBar_3pts", 48, 48, 8, 32>>(960, 32);
    bar->setName("unionChatBar");
    bar->setY(530);
    bar->setTouchable(true); // only so that nothing beneath it is touched
    _message = bar->addChild(unionLine("", {46, 0, 890, 32}, TextFieldUtil::TEXT_SIZE_MS));
    addAnimated(bar, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM);
    startDisplayAnimation();

    setX(ViewPort::instance().horizontalPadding());
    // The view port outlives the bar, so the listener is kept for dispose to take off.
    _viewPortListener = ViewPort::instance().on<ViewPort::Changed>(
        whileAlive([this](ViewPort::Changed&) { setX(ViewPort::instance().horizontalPadding()); }));
    on<stage::RemovedFromStage>([this] { dispose(); });
    BBSTabDataPeriodicGetter::instance().add(*this);
}

void UnionChatPanel::onBBSDataUpdate(BBSTabDataManager& tabDataManager) {
    // The list is sorted with the newest first, so its front is the post to show. Title and text
    // are joined before the line is cut to its length.
    const BBSBalloonList& posts = tabDataManager.getTabData(BBSTabData::TAB_TYPE_MEMBER).balloonDataList;
    _message->setText(posts.empty()
                          ? getString("新着コメントはありません")
                          : UnionUtil::oneLine(posts.front()->title() + ":" + posts.front()->body, LINE_LENGTH));
}

void UnionChatPanel::slideOut() {
    // Released before the animation, so `exists` is false at once and a start during the slide
    // makes a new bar.
    const auto self = releaseInstance(); // its layer holds it on
    BBSTabDataPeriodicGetter::instance().remove(*this);
    startHideAnimation([this] { dispose(); });
}

void UnionChatPanel::dispose() {
    if (isDisposed()) return;
    // Leaving the parent and the singleton may drop the last references; this one keeps the object
    // alive to the end of the function.
    const auto self = weak_from_this().lock();
    UIContainerBase::dispose();
    // Taking it off the stage fires the listener that calls dispose again, which returns because
    // the base is already disposed.
    removeFromParent();
    (void)releaseInstance();
    if (ViewPort::exists()) ViewPort::instance().off(_viewPortListener);
    if (BBSTabDataPeriodicGetter::exists()) BBSTabDataPeriodicGetter::instance().remove(*this);
}
