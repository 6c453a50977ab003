/*
 * Lists the player's units for one slot and passes the tapped one, with the slot's present unit,
 * to the confirmation page. Nothing is changed here: the deck travels on as it came in the
 * parameter.
 */
#include "client/ui/page/deck/DeckUnitSelectPage.h"

#include "client/language/getString.h"
#include "client/ui/page/deck/DeckEditConfirmPage.h"
#include "client/ui/shell/PageController.h"

void DeckUnitSelectPage::createContents() {
    const auto& present = _parameter->unitInSlot;
    // The leader's slot is never left empty: neither by removing its unit, nor by moving that to an empty slot.
    const bool mayBeEmptied = present && _parameter->slotIndex != 0;
    // In a filled slot its own unit is greyed, as choosing it would change nothing. For an empty
    // slot it is the leader: moving 11 to slot 1 of {11, 0, 0, 0} would give {0, 11, 0, 0}.
    const int greyUnitId = present ? present->user_unit_id : _parameter->deck.position_1;
    // Holds the parameter itself rather than the page, so the callback needs nothing of the page.
    const auto chosen = [parameter = _parameter](UnitIcon& icon) {
        PageController::addPage<DeckEditConfirmPage>(
            {parameter->deck, parameter->slotIndex, parameter->unitInSlot, icon.userUnitData()});
    };
    addBoard();
    setUnitScrollView({.touchCallback = chosen,
                       .kind = UnitScrollView::OneChoice{mayBeEmptied ? getString("外す") : ""},
                       .unselectableConditionArray = {UnitListCondition(&TUserUnitModelData::user_unit_id, greyUnitId)},
                       .userDeckId = _parameter->deck.user_deck_id});
    setInformationBar(getString("詳細を見たいユニットを選択してください。長押しで詳細を確認できます。"));
    setTitleBar(getString("ユニット選択"));
    UnitListPageBase::createContents();
}
