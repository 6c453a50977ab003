/*
 * Offers to repeat a failed request or return to the title, by handing texts and one callback to
 * CommonPopupDialog.
 */
#include "client/ui/shell/APIRetryConfirmDialog.h"

#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"

APIRetryConfirmDialog::APIRetryConfirmDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonPopupDialog({
          .body = getString("エラーが発生しました。通信環境を確認し再度お試しください。"),
          .title = getString("通信エラー"),
          .buttonLabels = parameter->retryOnly ? std::vector{getString("リトライ")}
                                               : std::vector{getString("リトライ"), getString("タイトルへ")},
          .callback =
              [parameter](int index) {
                  // Retry is index 0 with one button or two; index 1 exists only without
                  // `retryOnly`.
                  if (index <= 0) {
                      parameter->retry();
                  } else {
                      PageController::afterChange([] { PageController::openAlone("TitlePage"); });
                  }
              },
      }) {}
