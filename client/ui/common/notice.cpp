#include "client/ui/common/notice.h"

#include "client/ui/common/CommonPopupDialog.h"
#include "client/ui/core/DialogController.h"

void showNotice(const std::string& body, std::function<void()> confirmed) {
    DialogController::afterChange([body, callback = std::move(confirmed)] {
        DialogController::addDialog<CommonAlertDialog>({.body = body, .callback = callback}, {.stackFlag = false});
    });
}
