/*
 * Lets the player pick a unit to evolve or contract, shows the recipe tabs for it, and lets the
 * beast in a contract slot be swapped for another. Touching a unit in the first list opens the tab
 * page with that unit as base, and the tab page looks up both recipes once. The beast list gets
 * the whole slot list and an index, puts the chosen unit into a copy, and opens the tab page
 * afresh with it.
 */
#include "client/ui/page/growth/evolutionPages.h"

#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/ui/page/growth/evolutionTabs.h"
#include "client/ui/page/growth/strengthening.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

const OpensByName<UnitEvolutionAndContractBaseSelectPage> byName;

constexpr int CREATION_FRAMES = 2;
constexpr stage::Point TAB_PLACE{-21, 0};

} // namespace

void UnitEvolutionAndContractBaseSelectPage::createContents() {
    const auto open = [](UnitIcon& icon) {
        PageController::addPage<UnitEvolutionAndContractPage>({.base = icon.userUnitData()});
    };
    addBoard();
    setUnitScrollView(
        {.touchCallback = open,
         .unselectableFunctionArray = {UnitListUnselectableFunctionData::checkMasterEvolutionOrContractCostExists()}});
    setTitleBar(getString("進化元選択"));
    setInformationBar(getString("進化させたいユニットを選択してください。"));
    UnitListPageBase::createContents();
}

void UnitEvolutionAndContractPage::createContents() {
    _evolution = MEvolutionCostModel::findone({{"mst_unit_id", _parameter->base.mst_unit_id}});
    _contract = MContractCostModel::findone({{"mst_unit_id", _parameter->base.mst_unit_id}});
    _tabHolder = put(stage::make<SpriteWrapper>(), TAB_PLACE);
    _tabHolder->setTouchable(true);
    const Tab first = _parameter->contractContentsFirstDisplayFlag ? CONTRACT : EVOLUTION;
    const Tab other = first == EVOLUTION ? CONTRACT : EVOLUTION;
    // With an evolution recipe alone and the contract asked for first, CONTRACT has no result and
    // EVOLUTION is shown instead.
    if (resultOf(first) || resultOf(other)) {
        showTab(resultOf(first) ? first : other);
    } else {
        // The recipes went with an update of the data while the page was open.
        PageController::afterChange(whileAlive([] { PageController::closePage(); }));
    }
    setTitleBar(getString("進化合成／幻獣契約"));
    DelayFrameUtil::call(
        CREATION_FRAMES, [this] { PageBase::createContents(); }, life());
}

// Empty also when the recipe exists but the unit it leads to has no record, so a tab needs both.
std::optional<MUnitModelData> UnitEvolutionAndContractPage::resultOf(Tab tab) const {
    const auto unitAfter = [](const auto& recipe) {
        return recipe ? MUnitModel::findone({{"mst_unit_id", recipe->after_unit_id}}) : std::nullopt;
    };
    return tab == EVOLUTION ? unitAfter(_evolution) : unitAfter(_contract);
}

// The caller must have checked resultOf(tab), as value() throws without a result. createContents()
// does so, and the callback below is set after the same check.
std::shared_ptr<UIContainerBase> UnitEvolutionAndContractPage::makeTab(Tab tab) {
    UnitRecipeContentsBase::Parameter parameter{_parameter->base, masterOf(_parameter->base), resultOf(tab).value()};
    const Tab other = tab == EVOLUTION ? CONTRACT : EVOLUTION;
    if (resultOf(other)) parameter.touchOtherTabCallback = [this, other] { showTab(other); };
    if (tab == EVOLUTION) return create<UnitEvolutionInformationContents>(parameter, *_evolution);
    return create<UnitContractInformationContents>(parameter, *_contract, _parameter->slots);
}

void UnitEvolutionAndContractPage::showTab(Tab tab) {
    // A tab left behind stays a hidden child, so switching back just turns its visibility on
    // again.
    if (!_tabs[tab]) _tabs[tab] = _tabHolder->addChild(makeTab(tab));
    for (const auto& it : _tabs)
        if (it) it->setVisible(it == _tabs[tab]);
}

void UnitContractMaterialSelectPage::createContents() {
    // at() stops a bad index here, before choose() uses the same index unchecked.
    const ContractSlot& slot = _parameter->slots.at(_parameter->slotIndex);
    _entrance = UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM;
    _platesY = 54;
    addBoard();
    setUnitScrollView(
        {.touchCallback = [this](UnitIcon& icon) { choose(icon.userUnitData()); },
         .unselectableFunctionArray = {UnitListUnselectableFunctionData::checkCharismaShortage(slot.necessaryCharisma)},
         .displayConditionArray = {UnitListCondition(&TUserUnitModelData::mst_unit_id, slot.master.mst_unit_id)}});
    setTitleBar(getString("ユニット一覧"));
    setInformationBar(getString("ユニットを選択してください。"));
    DelayFrameUtil::call(
        CREATION_FRAMES, [this] { UnitListPageBase::createContents(); }, life());
}

// The new page takes the place of this one and of the one under it.
void UnitContractMaterialSelectPage::choose(const TUserUnitModelData& unit) const {
    std::vector<ContractSlot> slots = _parameter->slots;
    slots[_parameter->slotIndex].unit = unit;
    // The true makes the contract tab show first, and that tab compares the list with its recipe
    // before using it.
    PageController::replaceTop<UnitEvolutionAndContractPage>(2, {_parameter->base, true, std::move(slots)});
}
