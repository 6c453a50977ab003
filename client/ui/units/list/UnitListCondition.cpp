/*
 * Builds the tests by which a list greys its units; what a test needs is copied into it, so it can
 * be kept after the call.
 */
#include "client/ui/units/list/UnitListCondition.h"

#include "client/database/model/units.h"
#include "client/ui/units/UnitIcon.h"

#include <set>

UnitListUnselectableFunctionData UnitListUnselectableFunctionData::checkMasterEvolutionOrContractCostExists() {
    // The tables are read once and not for each icon. A recipe in either of them is enough to keep
    // a unit selectable.
    std::set<int> withRecipe;
    for (const Recipe& recipe : MEvolutionCostModel::find()) withRecipe.insert(recipe.mst_unit_id);
    for (const Recipe& recipe : MContractCostModel::find()) withRecipe.insert(recipe.mst_unit_id);
    return UnitListUnselectableFunctionData(
        [withRecipe](const UnitIcon& icon) { return !withRecipe.contains(icon.masterUnitData->mst_unit_id); });
}

UnitListUnselectableFunctionData UnitListUnselectableFunctionData::checkCharismaShortage(int necessaryCharisma) {
    // The exact amount is enough: with 30 needed, 29 is greyed and 30 is not.
    return UnitListUnselectableFunctionData(
        [necessaryCharisma](const UnitIcon& icon) { return icon.userUnitData().charisma < necessaryCharisma; });
}
