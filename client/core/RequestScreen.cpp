/*
 * Shows what server requests need from the screen: the connecting and loading marks, the download
 * panel, messages, errors, the question for a retry, and changes of page. Dialogs pass through
 * addDialog, which decides whether they wait for a running change of dialogs. The panel and the
 * locked bars are remembered in the run's state as weak pointers, so what has been closed or
 * removed is forgotten by itself. An error either hands control back to its caller or leads to the
 * title, by its button or once the popup has gone.
 */
#include "client/server/core/RequestScreen.h"

#include "client/base/Run.h"
#include "client/language/getString.h"
#include "client/ui/page/download/ContentsUpdateView.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "client/ui/shell/APIRetryConfirmDialog.h"
#include "client/ui/shell/BadVersionAlertDialog.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/SharedQuestion.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"

#include <optional>
#include <utility>
#include <vector>

namespace {

struct Download {
    std::weak_ptr<SpriteWrapper> panel;
};

struct WayOut {
    std::weak_ptr<LockedBars> bars; // of the popup that leads to the title
};

struct LineQuestion {
    SharedQuestion retries;
    // Two levels: the pointer expires with the dialog whose callback holds it, while the optional
    // inside tells whether the bars are locked.
    std::weak_ptr<std::optional<LockedBars>> bars; // of the newest dialog
};

// Those above all wait in the controller for the end of a change; any other would be dropped.
enum class Others { Stay, Close }; // dialogs that are open
template <class Dialog> void addDialog(typename Dialog::Parameter parameter, bool aboveAll, Others others) {
    const int priority = aboveAll ? DisplayPriorityKey::VERY_HIGH : DisplayPriorityKey::MEDIUM_HIGH;
    // Captures by value, as the call may run after this function has returned.
    const auto add = [=] {
        DialogController::addDialog<Dialog>(parameter,
                                            {.displayPriority = priority, .stackFlag = others == Others::Stay});
    };
    aboveAll ? add() : RequestScreen::afterDialogChange(add);
}

bool isQuestionOnTop() {
    // With no dialog open the cast yields null, which counts as no.
    return dynamic_cast<const APIRetryConfirmDialog*>(DialogController::currentDialog().get());
}

// The page may wait for what has been given up. So another dialog that sweeps the popup away only delays the way out.
void leadToTitleAfter(const std::weak_ptr<LockedBars>& popup) {
    const auto isGone = [popup] {
        // The popup's callback owns the bars, so they expire when its entry goes; then the other
        // dialogs and running changes are waited for as well.
        return popup.expired() && !DialogController::currentDialog() && !DialogController::isExecuting() &&
               !PageController::isExecuting();
    };
    const auto& page = PageController::currentPage();
    DelayFrameUtil::callWhen(isGone, RequestScreen::openTitle, page ? page->life() : stage::Life());
}

} // namespace

void RequestScreen::setConnecting(bool isShown) {
    isShown ? ConnectingView::instance().show() : ConnectingView::instance().hide();
}

void RequestScreen::setLoading(bool isShown) {
    isShown ? LoadingView::instance().show() : LoadingView::instance().hide();
}

void RequestScreen::beginDownload(std::vector<std::string> packs, Call done) {
    // Touch goes off even for an empty list, so endDownload must follow in either case to turn it
    // on again.
    MainGpuSprite::instance()->setTouchable(false);
    if (packs.empty()) {
        done();
        return;
    }
    const auto panel = stage::make<SpriteWrapper>();
    panel->setTouchable(true);
    panel->addChild(VantorCommonAssetManager::instance().createQuadImage())->setTouchable(true);
    const auto view = panel->addChild(stage::make<ContentsUpdateView>(std::move(packs), std::move(done)));
    runState<Download>().panel = MainGpuSprite::instance()->addChildAtByPriority(panel, DisplayPriorityKey::HIGH);
    // Started last: if done comes at once and calls endDownload, the panel is already stored and
    // can be removed.
    view->downloadZip();
}

void RequestScreen::endDownload() {
    if (const auto panel = runState<Download>().panel.lock()) MainGpuSprite::instance()->removeChild(*panel, true);
    MainGpuSprite::instance()->setTouchable(true);
}

void RequestScreen::showMessage(const std::string& body, Call confirmed, bool aboveAll) {
    addDialog<CommonAlertDialog>({.body = body, .callback = std::move(confirmed)}, aboveAll, Others::Close);
}

// The bars are locked for as long as the dialog's entry is on the stack, also beneath other dialogs.
void RequestScreen::showError(const std::string& body, const ErrorPopup& popup) {
    // An empty label stands for the way to the title: it decides the button's text and what a
    // press does.
    const bool leadsToTitle = popup.buttonLabel.empty();
    std::weak_ptr<LockedBars>& wayOut = runState<WayOut>().bars;
    if (leadsToTitle && !wayOut.expired()) return; // polls go on behind it, and may fail again and again
    const auto locked = std::make_shared<LockedBars>();
    if (leadsToTitle) {
        wayOut = locked;
        // The watch gets a weak pointer, as a shared one would keep the bars from expiring, and
        // the wait would not end.
        leadToTitleAfter(locked);
    }
    const auto pressed = [leadsToTitle, own = popup.pressed, locked](int) {
        if (leadsToTitle) return openTitle();
        locked->release();
        closeDialog();
        // The caller's function comes last, so that closeDialog isn't aimed at a dialog which it
        // opens.
        if (own) own();
    };
    addDialog<CommonPopupDialog>({.body = body,
                                  .title = getString("通信エラー"),
                                  .buttonLabels = {leadsToTitle ? getString("タイトルへ") : popup.buttonLabel},
                                  .callback = pressed},
                                 popup.aboveAll, Others::Stay);
}

// An awaited answer closes the dialog on top, which must be the confirmation that asked for it. Were that another
// request's question, the confirmation would come back and could be paid again.
bool RequestScreen::mayAsk() {
    return !DialogController::isExecuting() && !ConnectingView::instance().isShowing();
}

bool RequestScreen::mayAnswer() {
    // A question still being opened isn't the current dialog yet, but its bars already exist.
    const bool isAboutToCome = DialogController::isExecuting() && !runState<LineQuestion>().bars.expired();
    const DialogBase* const top = DialogController::currentDialog().get();
    return !isAboutToCome && !isQuestionOnTop() && !dynamic_cast<const CommonDownloadErrorDialog*>(top);
}

void RequestScreen::askForRetry(Call retry, bool locksBars) {
    LineQuestion& question = runState<LineQuestion>();
    if (!isQuestionOnTop()) question.retries.leave(); // the player would look at another dialog
    // The function captures by reference, which requires that join calls it before returning.
    question.retries.join(std::move(retry), [&](const Call& answered) {
        const auto bars = std::make_shared<std::optional<LockedBars>>();
        question.bars = bars;
        const auto pressed = [answered, bars] {
            answered();
            closeDialog();
            bars->reset();
        };
        addDialog<APIRetryConfirmDialog>({.retry = pressed}, true, Others::Stay);
    });
    // Looked up after join, which may have made a new dialog. A request that locks can share a
    // question opened by one that doesn't, so the lock is set here, and just once per dialog.
    const auto bars = question.bars.lock();
    if (locksBars && bars && !*bars) bars->emplace();
}

void RequestScreen::showBadVersion(bool aboveAll) {
    addDialog<BadVersionAlertDialog>({}, aboveAll, Others::Close);
}

void RequestScreen::closeDialog(int count) {
    DialogController::closeDialog(count);
}

void RequestScreen::openTitle() {
    PageController::afterChange([] { PageController::openAlone("TitlePage"); });
}

void RequestScreen::closePage() {
    PageController::closePage();
}

void RequestScreen::openPageAnew() {
    // Puts the top entry in its own place; the stack must not be empty, since back() needs an
    // entry.
    PageController::replaceTop(1, {PageController::getStack().back()});
}

void RequestScreen::openHome() {
    PageController::afterChange(PageController::displayDefaultPage);
}

void RequestScreen::openMaintenance(const std::string& title, const std::string& body, Pages pages) {
    PageController::afterChange([=, page = MaintenancePage::Parameter{.title = title, .body = body}] {
        // Keep lays the maintenance page over the present stack; otherwise it stands alone.
        pages == Pages::Keep ? PageController::addPage<MaintenancePage>(page)
                             : PageController::openAlone<MaintenancePage>(page);
    });
}

bool RequestScreen::isPageChanging() {
    return PageController::isExecuting();
}

void RequestScreen::afterDialogChange(Call call) {
    DialogController::afterChange(std::move(call));
}
