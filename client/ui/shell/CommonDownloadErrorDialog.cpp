/*
 * Puts one question to the player for downloads that have failed, and lets SharedQuestion pass the
 * answer to the retries that joined it. While the connecting view is showing, ask() puts itself
 * off and starts again later.
 */
#include "client/ui/shell/CommonDownloadErrorDialog.h"

#include "client/base/Run.h"
#include "client/language/getString.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/SharedQuestion.h"
#include "client/utils/DelayFrameUtil.h"

CommonDownloadErrorDialog::CommonDownloadErrorDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = parameter->error.what(),
          .title = "ダウンロード失敗",
          .buttonLabels = {"リトライ", getString("タイトルへ")},
          .callback = parameter->callback,
      }) {}

void CommonDownloadErrorDialog::ask(const GameError& error, std::function<void()> retry) {
    // An awaited answer closes the dialog on top, which must be the one that asked for it.
    if (ConnectingView::instance().isShowing()) {
        // The page's life is remembered for the wait: if that page is over by then, the download
        // is retried without a question.
        const auto& page = PageController::currentPage();
        const auto goOn = [=, place = page ? page->life() : stage::Life()] {
            place.over() ? retry() : ask(error, retry);
        };
        DelayFrameUtil::callWhen(
            [] { return !ConnectingView::instance().isShowing() && !PageController::isExecuting(); }, goOn);
        return;
    }
    // `error` is captured by reference and is valid only while ask() runs, so the dialog's
    // parameter gets its own copy, and `pressed` copies `answered`.
    runState<SharedQuestion>().join(std::move(retry), [&](const std::function<void()>& answered) {
        const auto pressed = [answered](int index) {
            // The way to the title leaves `answered` uncalled, so this branch starts no retry.
            if (index > 0) return PageController::afterChange([] { PageController::openAlone("TitlePage"); });
            answered();
            DialogController::closeDialog(); // beneath it a request may be waiting for its own answer
        };
        DialogController::addDialog<CommonDownloadErrorDialog>({.error = error, .callback = pressed},
                                                               {.displayPriority = DisplayPriorityKey::VERY_HIGH});
    });
}
