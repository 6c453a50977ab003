#include "client/ui/page/unit/UnitListPage.h"

#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/detail/UnitDetailDialog.h"

namespace {

const OpensByName<UnitListPage> byName;

} // namespace

void UnitListPage::createContents() {
    addBoard();
    const auto chosen = [this](UnitIcon& icon) { showDetails(icon); };
    setUnitScrollView({.touchCallback = chosen, .longTouchCallback = chosen});
    setTitleBar(getString("ユニット一覧"));
    setInformationBar(getString("詳細を見たいユニットを選択してください。"));
    UnitListPageBase::createContents();
}

// The list is opened anew afterwards, to show the unit's mark as it is then.
void UnitListPage::showDetails(const UnitIcon& icon) {
    if (DialogController::isExecuting()) return; // no dialog would come, and nothing bring the list back
    startHideAnimation();
    DialogController::addDialog<UnitDetailDialog>(
        {.userUnitData = icon.userUnitData(), .completeCallback = [] { PageController::openAlone<UnitListPage>(); }});
}

void UnitListPage::touchTitleBarHandler() {
    PageController::openAlone("UnitMenuPage");
}
