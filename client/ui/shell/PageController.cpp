/*
 * Changes pages by pushing an entry on a stack, hiding the page on show and then building the page
 * of the new top entry. All ways of opening one lead to addPage: openAlone empties the stack
 * first, replaceTop and closePage cut it down, and reset takes the old page away so that nothing
 * is left to hide. The flag `executing` spans the whole change, from the push to the end of
 * change(); meanwhile requests other than reset are dropped or, through afterChange, put off.
 */
#include "client/ui/shell/PageController.h"

#include "client/base/Run.h"
#include "client/base/ViewPort.h"
#include "client/ui/shell/Busy.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/UnionChatBar.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/base/delivery.h"

#include <algorithm>

namespace {

constexpr std::string_view DEFALUT_PAGE_CLASS = "MyPage";

struct State {
    std::vector<PageController::Entry> stack;
    std::shared_ptr<PageBase> current;
    std::string_view currentName;
    bool executing = false;
};
State& state() {
    return runState<State>();
}

void controlUnionChatBar(std::string_view name) {
    switch (Pages::kind(name).chatBar) {
    case Pages::ChatBar::Start:
        UnionChatBar::start();
        break;
    case Pages::ChatBar::Stop:
        UnionChatBar::stop();
        break;
    case Pages::ChatBar::Keep:
        break;
    }
}

// The old page has hidden itself: the top entry's page takes its place.
void change(const std::shared_ptr<PageBase>& old) {
    const Busy changing(state().executing);
    if (old) MainGpuSprite::instance()->removeChild(*old, true);
    ViewPort::instance().fitToWindow();
    // A copy, since code that runs while the page is made may rearrange the stack through
    // getStack, which would leave a reference dangling.
    const PageController::Entry entry = state().stack.back();
    const std::shared_ptr<PageBase> page = entry.make();
    page->begin([] { LoadingView::instance().endPage(); });
    state().current = page; // until here the old one counts, for those who ask while the new one is being built
    state().currentName = entry.name;
    MainGpuSprite::instance()->addChildAtByPriority(page, DisplayPriorityKey::MEDIUM);
    if (VantorCommonAssetManager::instance().isInitLoaded()) Footer::instance().updateSelection();
}

} // namespace

const std::shared_ptr<PageBase>& PageController::currentPage() {
    return state().current;
}
bool PageController::isCurrent(std::string_view name) {
    return state().current && Pages::isA(state().currentName, name);
}
bool PageController::isExecuting() {
    return state().executing;
}
std::vector<PageController::Entry>& PageController::getStack() {
    return state().stack;
}

void PageController::afterChange(std::function<void()> call) {
    if (isExecuting()) {
        DelayFrameUtil::callWhen([] { return !isExecuting(); }, std::move(call));
    } else {
        call();
    }
}

void PageController::openAlone(Entry entry) {
    // Tested before the stack is cleared: a change that still waits for the old page's hide reads
    // the top entry afterwards, so there must be one.
    if (state().executing) return;
    state().stack.clear();
    addPage(std::move(entry));
}

void PageController::addPage(Entry entry) {
    if (state().executing) return;
    Busy changing(state().executing);
    LoadingView::instance().beginPage();
    // Throws for a name without a row in Pages.cpp, and does so before the entry is on the stack.
    controlUnionChatBar(entry.name);
    state().stack.push_back(std::move(entry));
    const std::shared_ptr<PageBase> old = state().current;
    DialogController::closeAll();
    if (old && old->isOnStage()) { // not when the page that was to follow it could not be made
        old->leave(old->whileAlive([it = std::weak_ptr(old)] { change(it.lock()); }));
    } else {
        change(nullptr);
    }
    changing.goOn(); // the last step of the change clears the flag, and may have done so already
}

bool PageController::replaceTop(std::size_t count, std::vector<Entry> entries) {
    if (state().executing || entries.empty()) return false;
    std::vector<Entry>& stack = state().stack;
    // With A, B, C on the stack, a count of 1 and the entries D, E, this leaves A, B; D is put on
    // it, and addPage adds E. Only E is built, D when someone goes back to it. A count beyond the
    // depth empties the stack.
    stack.resize(stack.size() - std::min(count, stack.size()));
    stack.insert(stack.end(), entries.begin(), entries.end() - 1);
    addPage(std::move(entries.back()));
    return true;
}

void PageController::closePage(int closeCount) {
    if (state().executing) return;
    std::vector<Entry>& stack = state().stack;
    if (closeCount <= 0 || static_cast<std::size_t>(closeCount) >= stack.size()) {
        displayDefaultPage();
        return;
    }
    // From A, B, C with a count of 1, C goes and B is taken off, because addPage pushes it again;
    // left in place, B would stand there twice.
    stack.resize(stack.size() - static_cast<std::size_t>(closeCount));
    Entry below = std::move(stack.back());
    stack.pop_back();
    addPage(std::move(below));
}

void PageController::displayDefaultPage() {
    openAlone(DEFALUT_PAGE_CLASS);
}

void PageController::reset(std::string_view name) {
    DialogController::reset();
    // Else openAlone would drop the request. With `current` emptied as well, addPage finds no page
    // to hide and runs change() at once.
    state().executing = false;
    if (const std::shared_ptr<PageBase> old = std::exchange(state().current, nullptr))
        stage::deliver(stage::Delivery::System, [&] { MainGpuSprite::instance()->removeChild(*old, true); });
    openAlone(name);
}
