/*
 * Sends the requests that strengthen, evolve or contract a unit, and replays their result in the
 * local data. Each constructor fills a Deal with the base unit, the gold shown and a function that
 * computes the price anew; materials, refusals and an error callback are added where they apply.
 * The shared base compares the prices, checks the answer, swaps the old units for the new one and
 * moves decks and dispatch over to its id. Evolution also hooks into that transaction to take the
 * items its recipe asks for.
 */
#include "client/server/api/units/growth.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/server/core/codes.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/amounts.h"
#include "stage/base/numbers.h"

#include <algorithm>

using stage::Value;

namespace {

std::vector<int> idsOf(const std::vector<TUserUnitModelData>& units) {
    std::vector<int> ids;
    for (const TUserUnitModelData& unit : units) ids.push_back(unit.user_unit_id);
    return ids;
}

// Each material gets a numbered key, counted from 1: materials 40 and 41 become material_unit_id_1
// = 40 and material_unit_id_2 = 41. With no materials, just the base is sent.
Value strengthenFields(const TUserUnitModelData& base, const std::vector<TUserUnitModelData>& materials) {
    Value fields{{"base_unit_id", base.user_unit_id}};
    for (std::size_t i = 0; i < materials.size(); ++i)
        fields.set("material_unit_id_" + std::to_string(i + 1), materials[i].user_unit_id);
    return fields;
}

// Each slot needs an update of its own. One update with all four conditions would match just a
// deck that has the unit in every slot. When both ids are equal, the rows keep their values.
void moveInDecks(int from, int to) {
    TUserDeckModel::update({{"position_1", from}}, {{"position_1", to}});
    TUserDeckModel::update({{"position_2", from}}, {{"position_2", to}});
    TUserDeckModel::update({{"position_3", from}}, {{"position_3", to}});
    TUserDeckModel::update({{"position_4", from}}, {{"position_4", to}});
}

// What the recipe costs at this moment; none when it asks for other materials than the player was shown.
template <class Recipe> std::optional<int> goldNow(const std::optional<Recipe>& recipe, const Recipe& shown) {
    // An empty result equals no price, so isPriceKept turns false both when the recipe row is gone
    // and when its items differ.
    if (!recipe || recipe->require_items != shown.require_items) return std::nullopt;
    return goldFor(*recipe);
}

// Else its place would look empty until the next home data, and a dispatch would name a unit that is gone.
void moveInDispatch(int from, int to) {
    UnionDefenseDeckData& lent = UnionDefenseDeckData::instance();
    // The loop goes over pointers, so that the new id is written into the shared object and not
    // into a copy.
    for (int* const id : {&lent.position1UnitId, &lent.position2UnitId})
        if (*id == from) *id = to;
}

} // namespace

int goldFor(const MEvolutionCostModelData& recipe) {
    // The scale is applied in double and the product converted once at the end: 1000 gold at a
    // scale of 0.5 gives 500. The price shown must come from the same function, because
    // isPriceKept compares for exact equality.
    return stage::toInt32(static_cast<double>(recipe.gold) * ApplicationConfig::instance().unitEvolutionCostScale);
}

int goldFor(const MContractCostModelData& recipe) {
    return stage::toInt32(static_cast<double>(recipe.gold) * ApplicationConfig::instance().unitContractCostScale);
}

TUserUnitModelData UnitGrowthAPIBase::unitIn(const stage::Value& answer) {
    return TUserUnitModel::toModelData(answer["data"]["user_unit"]);
}

bool ExecuteStrengthenUnitAPI::isGreatSuccess(const stage::Value& answer) {
    // Just the value 1 counts as a great success.
    return answer["data"]["great_success_flg"].toInt32() == 1;
}

UnitGrowthAPIBase::UnitGrowthAPIBase(Request request, Deal deal)
    : UpdateRequestAPIBase(std::move(request)), _deal(std::move(deal)) {}

// Else the base and its materials would be deleted with nothing in their place.
bool UnitGrowthAPIBase::isUsable() const {
    const Value& unit = data()["user_unit"];
    return unit["user_unit_id"].toInt32() > 0 && unit["mst_unit_id"].toInt32() > 0;
}

// The order matters. The old base is read before it is deleted, the old rows go before the new one
// is stored, and decks and dispatch follow to the new id.
void UnitGrowthAPIBase::okStatusProcess() {
    const int baseId = _deal.baseUserUnitId;
    Value unit = data()["user_unit"];
    const auto base = TUserUnitModel::findone({{"user_unit_id", baseId}});
    // An answer without a creation date takes over that of the old base, which must therefore
    // still be in the table here. If the base is gone already, the field stays missing.
    if (base && unit["created"].isNone()) unit.set("created", base->created);
    // Puts the completed unit back into the answer's data, so that later readers find the same
    // values as in the table.
    addToData("user_unit", unit);

    Value gone = Value::list({_deal.materialUserUnitIds.begin(), _deal.materialUserUnitIds.end()});
    // The base goes with its materials, because the unit may come back under another id. For base
    // 10 and materials 11 and 12, the rows 10, 11 and 12 are deleted.
    gone.add(baseId);
    // Units, decks and items change in one transaction, so that a deck is not stored pointing to a
    // deleted base. Deleting comes before replacing: if the unit keeps its id, the other order
    // would delete the row just written.
    LocalDB::transaction([&] {
        TUserUnitModel::del({{"user_unit_id", gone}});
        TUserUnitModel::replace(unit);
        moveInDecks(baseId, unit["user_unit_id"].toInt32());
        takeItems();
    });
    moveInDispatch(baseId, unit["user_unit_id"].toInt32());
    UserStatusData& status = UserStatusData::instance();
    status.setGold(boundedRest(status.gold(), _deal.gold));
}

bool UnitGrowthAPIBase::ngStatusProcess() {
    // A failure that is not among the deal's refusals is left to the caller by returning false.
    // Evolution lists none, so that is its result for every failure.
    if (std::ranges::count(_deal.refusals, errorNo()) == 0) return false;
    // The exchange empties the stored callback before it is called, so it runs at most once even
    // if the request is refused again.
    if (const auto refused = std::exchange(_deal.errorCallback, nullptr)) refused();
    return showMessage();
}

// The `[=]` lambda copies the base unit and the material list, so the price can be computed again
// after the caller's objects are gone. The ids are kept apart from them, for the rows to delete.
ExecuteStrengthenUnitAPI::ExecuteStrengthenUnitAPI(const TUserUnitModelData& baseUserUnitData,
                                                   const std::vector<TUserUnitModelData>& materialUserUnitDataList,
                                                   int gold, Callback completeCallback,
                                                   std::function<void()> errorCallback)
    : UnitGrowthAPIBase(
          {.file = "exec_strengthen_unit",
           .urlVariables = strengthenFields(baseUserUnitData, materialUserUnitDataList),
           .completeCallback = std::move(completeCallback)},
          {.baseUserUnitId = baseUserUnitData.user_unit_id,
           .materialUserUnitIds = idsOf(materialUserUnitDataList),
           .gold = gold,
           .goldNow =
               [=] { return UnitCalculationUtil::getStrengthenCost(baseUserUnitData, materialUserUnitDataList); },
           .refusals = {ErrorCode::LOCKED_UNIT_NOT_STRENGTHEN_MATERIAL, ErrorCode::DECK_UNIT_NOT_STRENGTHEN_MATERIAL},
           .errorCallback = std::move(errorCallback)}) {}

// Uses no units as material, so the base is the one row deleted. The lambda keeps a copy of the
// recipe as shown and looks up the stored one by its id each time it is asked.
ExecuteEvolutionUnitAPI::ExecuteEvolutionUnitAPI(int baseUserUnitId,
                                                 const MEvolutionCostModelData& masterEvolutionCostData, int gold,
                                                 Callback completeCallback)
    : UnitGrowthAPIBase(
          {.file = "exec_evolution_unit",
           .urlVariables = {{"base_user_unit_id", baseUserUnitId},
                            {"mst_evolution_cost_id", masterEvolutionCostData.mst_evolution_cost_id}},
           .completeCallback = std::move(completeCallback)},
          {.baseUserUnitId = baseUserUnitId,
           .gold = gold,
           .goldNow =
               [recipe = masterEvolutionCostData] {
                   return goldNow(
                       MEvolutionCostModel::findone({{"mst_evolution_cost_id", recipe.mst_evolution_cost_id}}), recipe);
               }}),
      _requireItems(masterEvolutionCostData.require_items) {}

// Runs inside the base's transaction. `_requireItems` is JSON text with an item id and a number in
// each entry; empty text means that nothing is taken.
void ExecuteEvolutionUnitAPI::takeItems() {
    if (_requireItems.empty()) return;
    for (const Value& entry : stage::parseJson(_requireItems).items()) {
        const int id = entry["mst_evolution_item_id"].toInt32();
        // An item for which the player has no row is skipped. For the others the number is added
        // with its sign turned, so an entry asking for 3 adds -3.
        if (TUserEvolutionItemModel::findone({{"mst_evolution_item_id", id}}))
            TUserEvolutionItemModel::add(id, -bounded(entry["num"].toInt32()));
    }
}

// The material ids serve twice: as a list in the request, and in the deal as the rows to delete on
// success. The two refusals concern a material that is locked or in a deck, and run
// `errorCallback` before the message.
ExecuteContractUnitAPI::ExecuteContractUnitAPI(int baseUserUnitId, const MContractCostModelData& masterContractCostData,
                                               int gold, const std::vector<int>& materialUserUnitIds,
                                               Callback completeCallback, std::function<void()> errorCallback)
    : UnitGrowthAPIBase(
          {.file = "exec_contract_unit",
           .urlVariables = {{"base_user_unit_id", baseUserUnitId},
                            {"mst_contract_cost_id", masterContractCostData.mst_contract_cost_id},
                            {"material_user_unit_ids",
                             Value::list({materialUserUnitIds.begin(), materialUserUnitIds.end()})}},
           .completeCallback = std::move(completeCallback)},
          {.baseUserUnitId = baseUserUnitId,
           .materialUserUnitIds = materialUserUnitIds,
           .gold = gold,
           .goldNow =
               [recipe = masterContractCostData] {
                   // The lookup runs at each call, so a recipe changed since the player saw it is
                   // noticed by its price or by its items.
                   return goldNow(MContractCostModel::findone({{"mst_contract_cost_id", recipe.mst_contract_cost_id}}),
                                  recipe);
               },
           .refusals = {ErrorCode::LOCKED_UNIT_NOT_EVOLUTION_MATERIAL, ErrorCode::DECK_UNIT_NOT_EVOLUTION_MATERIAL},
           .errorCallback = std::move(errorCallback)}) {}
