/*
 * Lets the player pick the materials for a fixed base and recalculates cost, experience and
 * reachable level from the picks. The parameter is only read here: the current picks live in the
 * grid until one of the two exits hands a list to the strengthening page, which is built anew from
 * it.
 */
#include "client/ui/page/growth/UnitStrengthenMaterialSelectPage.h"

#include "client/language/getString.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/utils/TextUtil.h"

namespace {

constexpr double GOLD_Y = 145, EXP_Y = 238, LEVEL_Y = 271;

} // namespace

stage::Point UnitStrengthenMaterialSelectPage::decideButtonPlace() {
    return {ViewPort::instance().horizontalPadding() + DECIDE_BUTTON_PLACE.x, DECIDE_BUTTON_PLACE.y};
}

void UnitStrengthenMaterialSelectPage::createContents() {
    _selfGold = UserStatusData::instance().gold();
    // The base stands in the same list, so its own id is barred; otherwise a unit could be picked
    // as material for itself.
    const UnitListCondition isBase(&TUserUnitModelData::user_unit_id, _parameter->base.user_unit_id);
    addPicks(MAX_SELECTABLE_COUNT, getString("選択数"), {.unselectableConditionArray = {isBase}});
    // showNumbers writes to these three fields and to the button without a null check, so they
    // must exist before it first runs.
    _necessaryMoneyTextField = addNumber(getString("必要ゴルド"), GOLD_Y);
    _gainExpTextField = addNumber(getString("獲得経験値"), EXP_Y);
    _levelTextField = addNumber(getString("レベル"), LEVEL_Y);
    _decideButton = stage::make<CommonCustomizableButtonM>(getString("OK"));
    addDecideButton(_decideButton, [this] { handOver(pickedUnits()); });
    // Marks the materials that were already chosen, so that the player goes on from the earlier
    // picks.
    _unitScrollView->changeIconSelectStatus(_parameter->materials);
    setTitleBar(getString("素材選択"));
    setInformationBar(getString("素材にするユニットを選択してください。素材にしたユニットはなくなります。"));
    UnitPickPageBase::createContents();
}

void UnitStrengthenMaterialSelectPage::showPicks() {
    showNumbers(pickedUnits());
}

void UnitStrengthenMaterialSelectPage::showNumbers(const Materials& materials) {
    const TUserUnitModelData& base = _parameter->base;
    const MUnitModelData master = masterOf(base);
    const int cost = UnitCalculationUtil::getStrengthenCost(base, materials);
    const int exp = UnitCalculationUtil::getStrengthenExp(master, materials);
    // Without experience to gain, as with no picks, the level stays that of the base and no reach
    // is calculated.
    const int level = exp > 0 ? UnitCalculationUtil::getReachLevel(base, master, exp) : base.level;

    const std::string gold = TextUtil::formatToCurrencyString(cost);
    // Gold that just covers the cost is enough: 500 in hand for a cost of 500 leaves the button
    // enabled and the number uncoloured.
    _decideButton->setEnabled(_selfGold >= cost);
    _necessaryMoneyTextField->setText(_selfGold >= cost ? gold : "<font color='RED'>" + gold + "</font>");
    showCount(materials.size());
    _gainExpTextField->setText(std::to_string(exp));
    _levelTextField->setText(std::to_string(base.level) + "→" + std::to_string(level));
}

void UnitStrengthenMaterialSelectPage::touchTitleBarHandler() {
    handOver(_parameter->materials);
}

void UnitStrengthenMaterialSelectPage::handOver(Materials materials) const {
    PageController::openAlone<UnitStrengthenPage>({_parameter->base, std::move(materials)});
}
