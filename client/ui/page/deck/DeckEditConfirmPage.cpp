/*
 * Lets the player compare the unit in a slot with the chosen one, and on agreement sends the whole
 * deck with that slot changed. The base class gets both records from the parameter, and decide()
 * works from its copies of them; an id of 0 stands for no unit.
 */
#include "client/ui/page/deck/DeckEditConfirmPage.h"

#include "client/language/getString.h"
#include "client/server/api/units/units.h"
#include "client/ui/shell/PageController.h"

#include <algorithm>

DeckEditConfirmPage::DeckEditConfirmPage(std::shared_ptr<const Parameter> parameter)
    : UnitComparisonPageBase(parameter->before.value_or(TUserUnitModelData()),
                             parameter->after.value_or(TUserUnitModelData())),
      _parameter(std::move(parameter)) {}

void DeckEditConfirmPage::createContents() {
    setInformationBar(getString("長押しで詳細画面を表示します。"));
    setTitleBar(getString("デッキ編成確認"));
    UnitComparisonPageBase::createContents();
}

void DeckEditConfirmPage::decide() {
    auto positions = _parameter->deck.positions();
    const int chosen = _afterUserUnitData.user_unit_id;
    // A chosen unit that is already in the deck first gives its old slot to the slot's present
    // unit: {11, 12, 0, 0} with 11 chosen for slot 1 becomes {12, 12, 0, 0}, then {12, 11, 0, 0}.
    // In the other order the replacement would overwrite the new entry too. An id of 0 is left
    // out, as it would match every empty slot.
    if (chosen != 0) std::ranges::replace(positions, chosen, _beforeUserUnitData.user_unit_id);
    positions.at(static_cast<std::size_t>(_parameter->slotIndex)) = chosen;
    send<ChangeDeckAPI>(_parameter->deck.user_deck_id, positions,
                        whileAlive([](const stage::Value&) { PageController::openAlone("DeckEditPage"); }));
}
