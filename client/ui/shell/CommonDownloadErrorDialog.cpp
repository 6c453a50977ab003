#include "client/ui/shell/CommonDownloadErrorDialog.h"

#include "client/base/Run.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"

namespace {

struct Waiting {
    std::vector<std::function<void()>> downloads;
    std::weak_ptr<const bool> question; // lives as long as the dialog, also beneath others
};

void retryAll() {
    // A download that fails from now on opens a new question.
    for (auto& retry : std::exchange(runState<Waiting>(), {}).downloads)
        stage::Stage::instance().later(std::move(retry)); // each in its own delivery: one may fail at once
}

} // namespace

CommonDownloadErrorDialog::CommonDownloadErrorDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = parameter->error.what(),
          .title = "ダウンロード失敗",
          .buttonLabels = {"リトライ", getString("タイトルへ")},
          .callback = parameter->callback,
      }) {}

void CommonDownloadErrorDialog::ask(const GameError& error, std::function<void()> retry) {
    Waiting& waiting = runState<Waiting>();
    waiting.downloads.push_back(std::move(retry));
    if (!waiting.question.expired()) return;
    const auto question = std::make_shared<const bool>();
    waiting.question = question;
    // Another dialog or a page may sweep the question away unanswered. The downloads then try again by themselves.
    DelayFrameUtil::callWhen([] { return runState<Waiting>().question.expired(); }, retryAll);
    DialogController::addDialog<CommonDownloadErrorDialog>(
        {.error = error,
         .callback =
             [question](int index) {
                 if (index > 0) {
                     runState<Waiting>() = {}; // their pages go
                     PageController::afterChange([] { PageController::openAlone("TitlePage"); });
                     return;
                 }
                 DialogController::closeDialog(); // beneath it a request may be waiting for its own answer
                 retryAll();
             }},
        {.displayPriority = DisplayPriorityKey::VERY_HIGH});
}
