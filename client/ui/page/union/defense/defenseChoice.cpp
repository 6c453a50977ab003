/*
 * Leads from a list of units to a confirmation and then to the server, for two separate choices:
 * which own units a player dispatches, and which dispatched units form the union's party. A tap in
 * a list opens the confirmation with the old and the new unit; decide() sends the change, and the
 * answer closes both pages. The lists of dispatched units come from the server, so
 * UnionPoolPageBase asks for them once the page stands and leaves it to listOf() what a tap does.
 */
#include "client/ui/page/union/defense/defenseChoice.h"

#include "client/language/getString.h"
#include "client/server/api/union/defense.h"
#include "client/ui/page/union/defense/UnionUnitScrollView.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/detail/UnitDetailDialog.h"

using stage::Value;

namespace {

void closeChoice(const Value&) {
    // Two pages go: the confirmation and the list beneath it.
    PageController::closePage(2);
}

} // namespace

// Only the second place can be emptied.
void UnionDefenseUnitSelectPage::createContents() {
    const UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
    const bool mayBeEmptied = _before && _before->user_unit_id == defense.position2UnitId;
    // The unit to be replaced is greyed or, for an empty place, the one in the first place. With
    // units 7 and 9 dispatched, editing the second place greys 9 and offers removal; were that
    // place empty, 7 would be grey and there would be nothing to remove.
    const int greyUnitId = _before ? _before->user_unit_id : defense.position1UnitId;
    const auto chosen = [before = _before](UnitIcon& icon) {
        PageController::addPage<UnionDefenseUnitSelectConfirmPage>({before, icon.userUnitData()});
    };
    addBoard();
    setUnitScrollView(
        {.touchCallback = chosen,
         .kind = UnitScrollView::OneChoice{mayBeEmptied ? getString("外す") : ""},
         .unselectableConditionArray = {UnitListCondition(&TUserUnitModelData::user_unit_id, greyUnitId)}});
    setTitleBar(getString("ユニット選択"));
    UnitListPageBase::createContents();
}

// No list is set here, since its units are not known before the answer.
void UnionPoolPageBase::createContents() {
    addBoard(Count::None);
    setTitleBar(getString(_titleKey));
    UnitListPageBase::createContents();
}

void UnionPoolPageBase::creationCompleteHandler() {
    UnitListPageBase::creationCompleteHandler();
    // The page takes no touches from the request until its answer. If nothing was sent it stays
    // touchable, as no answer would come to release it.
    const bool isAsked = send<GetDefenseUnionDeckListAPI>(whileAlive([this](const Value& answer) {
        setTouchable(true);
        setUnitScrollView(listOf(GetDefenseUnionDeckListAPI::unitsIn(answer)));
    }));
    setTouchable(!isAsked);
}

// When different people got their units makes no useful order.
void UnionPoolPageBase::stepSortType() {
    _unitScrollView->setNextSortIndex();
    // The order by creation is stepped over, so a player goes straight on to the one after it.
    if (_unitScrollView->sortType() == UnitScrollView::SORT_TYPE_CREATED) _unitScrollView->setNextSortIndex();
}

std::shared_ptr<UnitScrollView> UnionDefenseUnitListPage::listOf(std::vector<TUserUnitModelData> units) const {
    // This page is only for looking: a tap shows the unit's details and changes nothing.
    return create<UnionUnitScrollView>(std::move(units),
                                       [](UnitIcon& icon) { UnitDetailDialog::show(icon.userUnitData()); });
}

// The leader's place is never left empty: it cannot be emptied, and the leader moves only when that place is edited.
std::shared_ptr<UnitScrollView> UnionDefenseDeckUnitSelectPage::listOf(std::vector<TUserUnitModelData> units) const {
    const UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
    // The place is copied into the handler, which therefore does not rely on the page.
    const auto chosen = [slot = _parameter](UnitIcon& icon) {
        PageController::addPage<UnionDefenseDeckEditConfirmPage>({slot.position, slot.before, icon.userUnitData()});
    };
    UnionUnitScrollView::Units grey{_parameter.before};
    // When the leader's own place is edited, the other party members stay open to choice.
    if (_parameter.position != 1) grey.push_back(defense.deckPosition1UnitData);
    return create<UnionUnitScrollView>(std::move(units), chosen,
                                       _parameter.before && !defense.getIsLeaderUnit(_parameter.before), grey);
}

void UnionDefenseConfirmPageBase::createContents() {
    setTitleBar(getString("パーティ編成確認"));
    UnitComparisonPageBase::createContents();
}

void UnionDefenseUnitSelectConfirmPage::decide() {
    // Both places are sent together, so the one that was not edited has to be worked out as well.
    const auto [first, second] = UnionDefenseDeckData::instance().dispatchWith(_beforeUserUnitData.user_unit_id,
                                                                               _afterUserUnitData.user_unit_id);
    send<ChangeRequestDefenseUnionDeckAPI>(first, second, whileAlive(closeChoice));
}

void UnionDefenseDeckEditConfirmPage::decide() {
    send<ChangeDefenseUnionDeckAPI>(
        UnionDefenseDeckData::instance().partyWith(_position, _beforeUserUnitData, _afterUserUnitData),
        whileAlive(closeChoice));
}
