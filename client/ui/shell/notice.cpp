/*
 * Hands text and callback to the dialog controller, with stacking off so that no earlier dialog
 * remains beneath the alert.
 */
#include "client/ui/shell/notice.h"

#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"

void showNotice(const std::string& body, std::function<void()> confirmed) {
    DialogController::addAfterChange<CommonAlertDialog>({.body = body, .callback = std::move(confirmed)},
                                                        {.stackFlag = false});
}
