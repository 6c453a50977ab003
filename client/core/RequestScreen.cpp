#include "client/server/core/RequestScreen.h"

#include "client/base/Run.h"
#include "client/language/getString.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/ui/page/download/ContentsUpdateView.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "client/ui/shell/APIRetryConfirmDialog.h"
#include "client/ui/shell/BadVersionAlertDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"

#include <optional>
#include <utility>
#include <vector>

namespace {

struct Download {
    std::weak_ptr<SpriteWrapper> panel;
};

// Held by the retry dialog's entry.
struct Question {
    std::vector<RequestScreen::Call> retries;
    std::optional<LockedBars> locked;
};
struct Line {
    bool isAwaited = false;           // the player waits for an answer
    std::weak_ptr<Question> question; // the newest, until it is answered
};

// Those above all wait in the controller for the end of a change; any other would be dropped.
enum class Others { Stay, Close }; // dialogs that are open
template <class Dialog> void addDialog(typename Dialog::Parameter parameter, bool aboveAll, Others others) {
    const int priority = aboveAll ? DisplayPriorityKey::VERY_HIGH : DisplayPriorityKey::MEDIUM_HIGH;
    const auto add = [=] {
        DialogController::addDialog<Dialog>(parameter,
                                            {.displayPriority = priority, .stackFlag = others == Others::Stay});
    };
    aboveAll ? add() : RequestScreen::afterDialogChange(add);
}

// The one that the player is looking at, or else a new one.
std::shared_ptr<Question> openQuestion() {
    const auto* const shown = dynamic_cast<const APIRetryConfirmDialog*>(DialogController::currentDialog().get());
    if (auto newest = runState<Line>().question.lock(); newest && shown) return newest;
    const auto question = std::make_shared<Question>();
    runState<Line>().question = question;
    const auto pressed = [question] {
        runState<Line>().question.reset();
        RequestScreen::closeDialog();
        for (const RequestScreen::Call& retry : std::exchange(question->retries, {})) retry();
        question->locked.reset();
    };
    addDialog<APIRetryConfirmDialog>({.retry = pressed}, true, Others::Stay);
    return question;
}

} // namespace

void RequestScreen::setConnecting(bool isShown) {
    runState<Line>().isAwaited = isShown;
    isShown ? ConnectingView::instance().show() : ConnectingView::instance().hide();
}

void RequestScreen::setLoading(bool isShown) {
    isShown ? LoadingView::instance().show() : LoadingView::instance().hide();
}

void RequestScreen::beginDownload(const stage::Value& answer, Call done) {
    MainGpuSprite::instance()->setTouchable(false);
    std::vector<std::string> packs = packsIn(answer);
    if (packs.empty()) {
        done();
        return;
    }
    const auto panel = stage::make<SpriteWrapper>();
    panel->setTouchable(true);
    panel->addChild(VantorCommonAssetManager::instance().createQuadImage())->setTouchable(true);
    const auto view = panel->addChild(stage::make<ContentsUpdateView>(std::move(packs), std::move(done)));
    runState<Download>().panel = MainGpuSprite::instance()->addChildAtByPriority(panel, DisplayPriorityKey::HIGH);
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
    const bool leadsToTitle = popup.buttonLabel.empty();
    const auto pressed = [leadsToTitle, own = popup.pressed, locked = std::make_shared<LockedBars>()](int) {
        if (leadsToTitle) return openTitle();
        locked->release();
        closeDialog();
        if (own) own();
    };
    addDialog<CommonPopupDialog>({.body = body,
                                  .title = getString("通信エラー"),
                                  .buttonLabels = {leadsToTitle ? getString("タイトルへ") : popup.buttonLabel},
                                  .callback = pressed},
                                 popup.aboveAll, Others::Stay);
}

// An awaited answer closes the dialog on top, which must be the confirmation that asked for it. Were that another
// request's question, the confirmation would come back and could be paid again. So a question waits for that answer,
// and requests that fail together share one.
void RequestScreen::askForRetry(Call retry, bool locksBars) {
    const auto mayAsk = [] {
        return !DialogController::isExecuting() &&
               !(runState<Line>().isAwaited && ConnectingView::instance().isShowing());
    };
    if (!mayAsk()) {
        DelayFrameUtil::callWhen(mayAsk, [=] { askForRetry(retry, locksBars); });
        return;
    }
    const std::shared_ptr<Question> question = openQuestion();
    question->retries.push_back(std::move(retry));
    if (locksBars && !question->locked) question->locked.emplace();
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
    PageController::replaceTop(1, {PageController::getStack().back()});
}

void RequestScreen::openHome() {
    PageController::afterChange(PageController::displayDefaultPage);
}

void RequestScreen::openMaintenance(const std::string& title, const std::string& body, Pages pages) {
    PageController::afterChange([=, page = MaintenancePage::Parameter{.title = title, .body = body}] {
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
