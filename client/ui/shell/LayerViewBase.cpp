/*
 * Keeps open layer views alive in a list that belongs to the run, so that whoever opens one need
 * not hold it. A view joins the list in initialize(), reaches the screen through enterLayer() or
 * fadeIn(), and leaves both in dispose(), to which close(), a removal from the stage and
 * disposeAll() all lead. Views over the same page share its state: before one gives the page back,
 * it searches the list for others that still lock or hide it.
 */
#include "client/ui/shell/LayerViewBase.h"

#include "client/base/Run.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/base/delivery.h"
#include "stage/loop/TouchOffer.h"
#include "stage/loop/Tween.h"

#include <algorithm>

namespace {

struct State {
    std::vector<std::shared_ptr<LayerViewBase>> views;
    std::unique_ptr<stage::Disposable> untilTitle = std::make_unique<stage::Disposable>(); // owns the late callbacks
    bool endsWithRun = false;
};
State& state() {
    return runState<State>();
}

} // namespace

LayerViewBase::LayerViewBase(int displayPriority) : _displayPriority(displayPriority) {}
LayerViewBase::~LayerViewBase() = default;

// The list is moved out first, so that the erasing in dispose() does not touch the list this loop
// walks.
void LayerViewBase::disposeAll() {
    // Each for itself: one that fails must not keep the player from the title.
    for (const auto& view : std::exchange(state().views, {}))
        stage::deliver(stage::Delivery::System, [&] { view->dispose(); });
    // Ends the life() to which close() ties its delayed callbacks, so those still waiting are not
    // called.
    state().untilTitle = std::make_unique<stage::Disposable>();
}

void LayerViewBase::initialize() {
    if (!std::exchange(state().endsWithRun, true)) Run::atEnd(disposeAll);
    state().views.push_back(std::static_pointer_cast<LayerViewBase>(shared_from_this()));
    _removal = on<stage::RemovedFromStage>([this] { dispose(); });
    UIContainerBase::initialize();
}

void LayerViewBase::enterLayer() {
    if (isDisposed()) return;
    MainGpuSprite::instance()->addChildAtByPriority(shared_from_this(), _displayPriority);
    // An alert that has come unasked on this layer stays in sight, with the dim that lies right below it.
    const auto& dialog = DialogController::currentDialog();
    if (!dialog || dialog->parent() != parent()) return;
    // With the dim at 2 and the dialog at 3, the view goes to 2 and both move up above it. A
    // dialog at 0 has nothing below it, hence the max before the cast to an unsigned type.
    parent()->setChildIndex(*this, static_cast<std::size_t>(std::max(0, parent()->childIndex(*dialog) - 1)));
}

void LayerViewBase::fadeIn(double seconds, Callback shown) {
    setAlpha(0);
    enterLayer();
    stage::Tween tween = stage::Tween::start(*this, seconds).alpha(1);
    if (shown) tween.then(std::move(shown), life());
}

void LayerViewBase::fadeOut(double seconds, Callback gone) {
    stage::refuseTouches(*this);
    stage::Tween::start(*this, seconds).alpha(0).then(std::move(gone), life());
}

// A second close() does not call back. After dispose() the view itself may be gone, so nothing
// below it touches a member: closed is a parameter by value, and its delay hangs on untilTitle
// instead of this view's life().
void LayerViewBase::close(Callback closed, int delayFrames) {
    if (isDisposed()) return;
    dispose();
    if (!closed) return;
    if (delayFrames > 0) {
        DelayFrameUtil::call(delayFrames, std::move(closed), state().untilTitle->life());
    } else {
        closed();
    }
}

std::shared_ptr<UIContainerBase> LayerViewBase::page() {
    if (!std::exchange(_knowsPage, true)) _page = PageController::currentPage();
    return _page.lock();
}

// One show often opens the next before it has gone itself.
template <class Asks> bool LayerViewBase::anyViewOverPage(Asks asks) const {
    // The asking view is still in the list, but has emptied its own guard before, so it does not
    // find itself.
    return std::ranges::any_of(state().views,
                               [&](const auto& view) { return view->_page.lock() == _page.lock() && asks(*view); });
}

void LayerViewBase::endWithPage() {
    if (const auto below = page())
        _pageRemoval = below->on<stage::RemovedFromStage>(whileAlive([this](stage::Event&) { dispose(); }));
}

void LayerViewBase::lockPage() {
    if (!_lockedBars) _lockedBars = std::make_unique<LockedBars>();
    if (const auto below = page()) below->setTouchable(false);
}

void LayerViewBase::hidePage() {
    if (!_hiddenBars) _hiddenBars = std::make_unique<HiddenBars>();
    if (const auto below = page()) below->setVisible(false);
}

void LayerViewBase::keepPageHidden() {
    _keepsPageHidden = true;
}

void LayerViewBase::showPage() {
    // The guard taken out here ends with this condition, so header and footer are released even
    // when the page is to stay hidden.
    if (!std::exchange(_hiddenBars, nullptr) || _keepsPageHidden) return;
    const auto hides = [](const LayerViewBase& view) { return view._hiddenBars != nullptr; };
    if (const auto below = page(); below && !anyViewOverPage(hides)) below->setVisible(true);
}

void LayerViewBase::releasePage() {
    showPage();
    if (!std::exchange(_lockedBars, nullptr)) return;
    const auto locks = [](const LayerViewBase& view) { return view._lockedBars != nullptr; };
    if (const auto below = page(); below && !below->isLeaving() && !anyViewOverPage(locks)) below->setTouchable(true);
}

void LayerViewBase::dispose() {
    if (isDisposed()) return;
    const auto self = weak_from_this().lock(); // the list may be its last owner
    // Without this, removeFromParent() below would call dispose() again before the view counts as
    // disposed.
    off(_removal);
    if (const auto below = _page.lock()) below->off(_pageRemoval);
    releasePage();
    std::erase_if(state().views, [this](const auto& view) { return view.get() == this; });
    removeFromParent();
    UIContainerBase::dispose();
}
