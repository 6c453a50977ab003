/*
 * Opens the union's home over the current page, alone, or after fresh home data, and helps pages
 * to judge an answer and to report a result.
 */
#include "client/ui/page/union/common/unionFlows.h"

#include "client/language/getString.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "stage/data/Value.h"

void openUnionHome() {
    PageController::addPage("UnionJoinedTopPage");
}

void openUnionHomeAsRoot() {
    PageController::openAlone("UnionJoinedTopPage");
}

void openUnionHomeAsNewMember() {
    // Passed on as a callback, so the page opens only when the refresh calls it.
    refreshMyPageData(openUnionHome);
}

bool bringsList(const stage::Value& answer) {
    // A map counts as well as a list.
    const stage::Value& data = answer["data"];
    return data.isList() || data.isMap();
}

void tellResult(const std::string& body, std::string_view title, std::function<void()> confirmed) {
    DialogController::addAfterChange<CommonAlertDialog>(
        {.body = body, .title = getString(title), .callback = std::move(confirmed)});
}
