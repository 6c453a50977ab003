/*
 * Opens and closes dialogs one change at a time. Adding and closing both edit the stack of
 * entries, then go through `hide`, which lets the old dialog leave, and `change`, which builds the
 * dialog of the entry now on top or, with an empty stack, clears the dim and the loading view
 * away. All functions share one state, whose `executing` flag makes further additions and closings
 * wait or be dropped until the change is done. An entry holds a maker and not a dialog, so a
 * dialog that comes back from below is built anew.
 */
#include "client/ui/shell/DialogController.h"

#include "client/base/Run.h"
#include "client/ui/shell/Busy.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"
#include "stage/base/delivery.h"

#include <deque>

namespace {

using Entry = DialogController::Entry;
using Options = DialogController::Options;

struct State {
    std::vector<Entry> stack;
    std::shared_ptr<DialogBase> current;
    // Does not keep the dialog alive. `reset` needs it because `closeDialog` empties `current`
    // before the old dialog has gone.
    std::weak_ptr<DialogBase> leaving;
    std::shared_ptr<ImageWrapper> dim;
    std::function<void()> closed;
    std::deque<std::pair<Entry, Options>> errors; // raised while a change was under way
    bool executing = false;
    bool isLoading = false; // the current one is not complete, and has the player wait

    State() : dim(VantorCommonAssetManager::instance().createQuadImage()) {
        dim->setVisible(false);
        dim->setTouchable(true);
    }
};
State& state() {
    return runState<State>();
}

// An error that nobody saw would leave the player before a locked screen.
void showWaitingError() {
    // `reset` may have emptied the queue while calls to this function were still waiting. Each
    // queued error brings one call, and each call takes one error.
    if (state().errors.empty()) return;
    auto [entry, options] = std::move(state().errors.front());
    state().errors.pop_front();
    DialogController::addDialog(std::move(entry), options);
}

// The old dialog has hidden itself: the top entry's dialog takes its place.
void change(const std::shared_ptr<DialogBase>& old) {
    State& all = state();
    const Busy changing(all.executing);
    if (old) MainGpuSprite::instance()->removeChild(*old, true);
    if (all.stack.empty()) {
        all.dim->setVisible(false);
        // The exchange comes first, so that the flag is cleared even while a page change keeps the
        // loading view up.
        if (std::exchange(all.isLoading, false) && !PageController::isExecuting()) LoadingView::instance().hide();
        LoadingView::instance().dialogsClosed();
        // Emptied before the call, so that it runs for one closing only.
        if (const auto closed = std::exchange(all.closed, nullptr)) closed();
        return;
    }
    // A copy, because the maker may call `closeAll`, which clears the stack under it.
    const Entry entry = all.stack.back();
    const std::shared_ptr<DialogBase> dialog = entry.make();
    // Set before `begin`: if that reports completion at once, setting the flag afterwards would
    // leave it up.
    all.isLoading = true;
    dialog->begin([] {
        state().isLoading = false;
        state().dim->setVisible(true);
        LoadingView::instance().hide();
    });
    all.current = dialog;
    SpriteWrapper& layer = MainGpuSprite::instance()->getLayerByPriority(entry.displayPriority);
    layer.addChild(all.dim);
    layer.addChild(dialog);
}

void hide(const std::shared_ptr<DialogBase>& old) {
    if (old && old->isOnStage()) { // not when the dialog that was to follow it could not be made
        state().leaving = old;
        old->leave(old->whileAlive([it = std::weak_ptr(old)] { change(it.lock()); }));
    } else {
        change(nullptr);
    }
}

} // namespace

const std::shared_ptr<DialogBase>& DialogController::currentDialog() {
    return state().current;
}
bool DialogController::isExecuting() {
    return state().executing;
}

void DialogController::afterChange(std::function<void()> call) {
    if (isExecuting()) {
        DelayFrameUtil::callWhen([] { return !isExecuting(); }, std::move(call));
    } else {
        call();
    }
}

void DialogController::addDialog(Entry entry, Options options) {
    State& all = state();
    if (all.executing) {
        if (options.displayPriority != DisplayPriorityKey::VERY_HIGH) return;
        all.errors.emplace_back(std::move(entry), options);
        DelayFrameUtil::callWhen([] { return !state().executing; }, showWaitingError);
        return;
    }
    Busy changing(all.executing);
    (void)MainGpuSprite::instance()->getLayerByPriority(options.displayPriority); // throws before anything has changed
    LoadingView::instance().show();
    all.dim->setVisible(false);
    all.dim->setAlpha(options.bgAlpha);
    all.dim->setWidth(ViewPort::instance().width()); // the window may have another shape by now
    if (!options.stackFlag) all.stack.clear();
    all.stack.push_back(std::move(entry));
    hide(all.current);
    changing.goOn();
}

void DialogController::closeDialog(int closeCount, std::function<void()> closed) {
    State& all = state();
    if (all.executing || !all.current) return;
    // With three entries and a count of 1, the stack shrinks to two; the second is then taken off
    // as well, because `addDialog` pushes it again and has its dialog built afresh. A count that
    // reaches the size of the stack closes everything.
    if (closeCount > 0 && static_cast<std::size_t>(closeCount) < all.stack.size()) {
        all.stack.resize(all.stack.size() - static_cast<std::size_t>(closeCount));
        Entry below = std::move(all.stack.back());
        all.stack.pop_back();
        const int priority = below.displayPriority;
        addDialog(std::move(below), {.displayPriority = priority});
        return;
    }
    Busy changing(all.executing);
    stage::Stage::instance().cancelTouch(); // as the veil does in every other change
    all.closed = std::move(closed);
    all.stack.clear();
    hide(std::exchange(all.current, nullptr));
    changing.goOn();
}

void DialogController::closeAll() {
    State& all = state();
    if (!all.executing) {
        closeDialog(0);
        return;
    }
    all.stack.clear();
    all.current.reset();
    // A dialog that asks for this while it is being built still comes on the stage.
    afterChange([] {
        // An entry pushed in the meantime belongs to a later request and is left alone.
        if (state().stack.empty()) closeDialog(0);
    });
}

void DialogController::reset() {
    State& all = state();
    all.stack.clear();
    all.errors.clear();
    all.closed = nullptr;
    all.executing = false;
    all.dim->removeFromParent();
    // While one dialog replaces another, `current` and `leaving` can be the same object. The first
    // round takes it off its parent, and the parent test then skips the second.
    for (const auto& old : {std::exchange(all.current, nullptr), std::exchange(all.leaving, {}).lock()}) {
        if (old && old->parent())
            stage::deliver(stage::Delivery::System, [&] { MainGpuSprite::instance()->removeChild(*old, true); });
    }
}
