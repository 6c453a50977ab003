/*
 * Lets the player pick units, shows what they bring, and sells them after a confirmation. Whenever
 * the picks are shown, the price is worked out anew; ask then takes the ids and the price along
 * through the dialog to the server call. Success replaces the page with a fresh one, while a
 * failure makes the present one touchable again.
 */
#include "client/ui/page/unit/UnitSellPage.h"

#include "client/language/getString.h"
#include "client/server/api/units/units.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitConfirmDialog.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

const OpensByName<UnitSellPage> byName;

} // namespace

void UnitSellPage::createContents() {
    addPicks(MAX_SELECTABLE_COUNT, getString("選択数") + "    :");
    // Has to be set before showPicks runs, which writes to the field without a check.
    _priceTextField = addNumber(getString("売却金額") + " :", 145);
    const auto sellButton = stage::make<CommonButtonM>(getString("売却"));
    sellButton->setName("sell");
    addDecideButton(sellButton, [this] { ask(); });
    setTitleBar(getString("売却"));
    setInformationBar(getString("ユニットを選択して売却ボタンを押してください。"));
    UnitPickPageBase::createContents();
}

std::int64_t UnitSellPage::price() const {
    std::int64_t sum = 0;
    for (const auto& icon : _unitScrollView->getSelectingIconArray()) sum += icon->masterUnitData->sale_price;
    // The shown amount and the one sent to the server both come from here, so they agree for the
    // same picks.
    return ExecuteSellUnitAPI::priceOf(sum);
}

void UnitSellPage::showPicks() {
    UnitPickPageBase::showPicks();
    _priceTextField->setText(std::to_string(price()));
}

// What is sold is settled here, with the picks that the player sees when asked.
void UnitSellPage::ask() {
    // The test is on the total and not on the number of picks, so units that bring nothing are not
    // sold either.
    if (price() == 0) return;
    std::vector<int> ids;
    for (const TUserUnitModelData& unit : pickedUnits()) ids.push_back(unit.user_unit_id);
    const APIBase::Callback sold = whileAlive([](const stage::Value&) { PageController::replaceTop<UnitSellPage>(1); });
    const Callback refused = whileAlive([this] { setTouchable(true); });
    const auto sell = [ids, price = price(), sold, refused] {
        // Both ways to fail end in refused: the server call gets it as a callback, and it runs
        // here when send returns false.
        if (!send<ExecuteSellUnitAPI>(ids, price, sold, refused)) refused();
    };
    DialogController::addDialog<UnitConfirmDialog>(
        {.type = UnitConfirmDialog::TYPE_UNIT_DISPOSAL, .yesCallback = whileAlive([this, sell] {
                                                            // The page is locked before the dialog closes, so
                                                            // the picks cannot be changed or sold again
                                                            // meanwhile; refused undoes the lock.
                                                            setTouchable(false);
                                                            DialogController::closeDialog(0, sell);
                                                        })});
}
