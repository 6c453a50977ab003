/*
 * Hands an alert with this text to the dialog controller, unstacked, with the given function as
 * its callback.
 */
#include "client/ui/common/notice.h"

#include "client/ui/common/CommonPopupDialog.h"
#include "client/ui/core/DialogController.h"

void showNotice(const std::string& body, std::function<void()> confirmed) {
    DialogController::addAfterChange<CommonAlertDialog>({.body = body, .callback = std::move(confirmed)},
                                                        {.stackFlag = false});
}
