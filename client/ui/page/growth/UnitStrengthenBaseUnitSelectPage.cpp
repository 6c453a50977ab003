/*
 * Offers the player's units so that one can be chosen as the base to strengthen. A touched unit
 * goes to a confirmation dialog together with the materials already held, so these outlast a
 * change of base. Units whose material type is strengthening or sale cannot be chosen.
 */
#include "client/ui/page/growth/UnitStrengthenBaseUnitSelectPage.h"

#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/strengthenDialogs.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<UnitStrengthenBaseUnitSelectPage> byName;

} // namespace

void UnitStrengthenBaseUnitSelectPage::createContents() {
    const auto ask = [this](UnitIcon& icon) {
        DialogController::addDialog<UnitStrengthenBaseConfirmDialog>({icon.userUnitData(), _parameter->materials});
    };
    addBoard();
    setUnitScrollView({.touchCallback = ask,
                       .unselectableConditionArray = {
                           UnitListCondition(&MUnitModelData::material_type, MUnitModel::MATERIAL_TYPE_STRENGTHEN),
                           UnitListCondition(&MUnitModelData::material_type, MUnitModel::MATERIAL_TYPE_SELL)}});
    setTitleBar(getString("強化元選択"));
    setInformationBar(getString("強化したいユニットを選択してください。長押しで詳細を確認できます。"));
    UnitListPageBase::createContents();
}

void UnitStrengthenBaseUnitSelectPage::touchTitleBarHandler() {
    // The base is set only when the strengthening page sent the player here to change it; the way
    // back then restores that page with its old base and materials.
    if (_parameter->base) {
        PageController::openAlone<UnitStrengthenPage>({*_parameter->base, _parameter->materials});
    } else {
        PageController::openAlone("UnitMenuPage");
    }
}
