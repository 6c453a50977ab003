/*
 * Lays the evolution items out at fixed places, shows how many of each the player owns, and runs a
 * crafting from the tap to the result. A tap leads to ask, whose dialog calls the server after a
 * yes; the answer refreshes the counts and then brings the result dialog. The views in _items are
 * built once and only get new numbers afterwards.
 */
#include "client/ui/page/unit/UnitEvolutionItemPage.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/server/api/units/units.h"
#include "client/ui/page/unit/EvolutionItem.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

namespace {

const OpensByName<UnitEvolutionItemPage> byName;

struct Place {
    int itemId;
    stage::Point at;
    int angle; // of the arrow, towards what the item becomes
};
// The angle matters only for items that can be crafted further, since the others get no arrow.
constexpr Place MAP[] = {
    {1, {88, 400}, -90},   {2, {88, 272}, -90},    {3, {88, 144}, 0},      {4, {280, 400}, -90}, {5, {408, 400}, -90},
    {6, {532, 400}, -90},  {7, {664, 400}, -90},   {8, {792, 400}, -90},   {9, {280, 272}, -45}, {10, {408, 272}, -60},
    {11, {532, 272}, -90}, {12, {664, 272}, -135}, {13, {792, 272}, -150}, {14, {532, 144}, 0},
};

std::optional<MEvolutionItemModelData> masterItem(int id) {
    return MEvolutionItemModel::findone({{"mst_evolution_item_id", id}});
}

} // namespace

void UnitEvolutionItemPage::createContents() {
    addAnimated(VantorCommonAssetManager::instance().createQuadImage());
    for (const Place& place : MAP) {
        const auto item = masterItem(place.itemId);
        // An id without a master row leaves a gap on the map and no entry in _items, so showCounts
        // passes over it too.
        if (!item) continue;
        _items[place.itemId] = put(stage::make<EvolutionItem>(*item, place.angle), place.at);
        // The handler holds its own copy of the item, because the local one ends with this turn of
        // the loop.
        _items[place.itemId]->on<stage::Triggered>([this, item] { ask(*item); });
    }
    showCounts();
    setTitleBar(getString("進化アイテム"));
    setInformationBar(getString("アイテムを一定数集めると上位のアイテムを錬成できます。"));
    PageBase::createContents();
}

void UnitEvolutionItemPage::showCounts() {
    for (const auto& [id, view] : _items) {
        const auto owned = TUserEvolutionItemModel::findone({{"mst_evolution_item_id", id}});
        // No row for the player counts as owning none.
        view->setItemCount(owned ? owned->num : 0);
    }
}

void UnitEvolutionItemPage::ask(const MEvolutionItemModelData& item) {
    // If the product has no master row, its name stays empty and the dialog opens all the same.
    const std::string product = masterItem(item.after_evolution_item_id).value_or(MEvolutionItemModelData()).name;
    const auto tell = whileAlive([item, product] {
        DialogController::addDialog<EvolutionItemDialog>({EvolutionItemDialog::DIALOG_TYPE_RESULT, item, product},
                                                         {.stackFlag = false});
    });
    const APIBase::Callback crafted = whileAlive([this, tell](const stage::Value&) {
        showCounts();
        DialogController::afterChange(tell); // after a retry, the question may just be coming back
    });
    // Runs only once the player has said yes. It copies the item, as the reference given to ask
    // need not live that long.
    const auto craft = [item, crafted] {
        send<ExecuteEvolutionItemAPI>(item.mst_evolution_item_id, item.require_item_num, crafted);
    };
    DialogController::addDialog<EvolutionItemDialog>({EvolutionItemDialog::DIALOG_TYPE_CONFIRM, item, product, craft},
                                                     {.stackFlag = false});
}
