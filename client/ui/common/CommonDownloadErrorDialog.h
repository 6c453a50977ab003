// Says that a file could not be downloaded, and offers to try again.
#pragma once

#include "client/error/GameError.h"
#include "client/ui/common/CommonPopupDialog.h"

class CommonDownloadErrorDialog final : public CommonPopupDialog {
public:
    struct Parameter {
        GameError error;
        std::function<void(int index)> callback;
    };
    explicit CommonDownloadErrorDialog(const std::shared_ptr<Parameter>& parameter)
        : CommonPopupDialog({
              .body = parameter->error.what(),
              .title = "ダウンロード失敗",
              .buttonLabels = {"リトライ"},
              .callback = parameter->callback,
          }) {}
};
