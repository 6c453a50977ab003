/*
 * Sends what the player does with decks, units and items, and brings the local tables into line
 * after success. Deck and lock changes are copied from the fields that were sent, while a sale and
 * a crafted item rely on the answer for the new gold and the new item list. Selling and crafting
 * also compare what was shown with the current master rows, and require an answer complete enough
 * to overwrite local data.
 */
#include "client/server/api/units/units.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/amounts.h"

#include <algorithm>

using stage::Value;

ChangeDeckAPI::ChangeDeckAPI(int userDeckId, const std::array<int, 4>& positions, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "chg_deck",
                            .urlVariables = {{"user_deck_id", userDeckId},
                                             {"position_1", positions[0]},
                                             {"position_2", positions[1]},
                                             {"position_3", positions[2]},
                                             {"position_4", positions[3]}},
                            .completeCallback = std::move(completeCallback)}) {}

// All four slots are written from the request's own fields, so a slot sent as 0 is emptied in the
// table too.
void ChangeDeckAPI::okStatusProcess() {
    TUserDeckModel::update({{"user_deck_id", sent("user_deck_id")}}, {{"position_1", sent("position_1")},
                                                                      {"position_2", sent("position_2")},
                                                                      {"position_3", sent("position_3")},
                                                                      {"position_4", sent("position_4")}});
}

LockUnitAPI::LockUnitAPI(int userUnitId, int value, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "lock_unit",
                            .urlVariables = {{"user_unit_id", userUnitId}, {"value", value}},
                            .completeCallback = std::move(completeCallback)}) {}

void LockUnitAPI::okStatusProcess() {
    // Stores the value that was sent, which makes the same code serve for protecting and for
    // releasing.
    TUserUnitModel::update({{"user_unit_id", sent("user_unit_id")}}, {{"locked", sent("value")}});
}

std::int64_t ExecuteSellUnitAPI::priceOf(std::int64_t sumOfRows) {
    // The sum is bounded before the scale is applied, and widened to 64 bits so that the product
    // may pass the range of a 32-bit int.
    return std::int64_t{bounded(sumOfRows)} * ApplicationConfig::instance().unitSellPriceScale;
}

// `price` must already contain the scale of priceOf, because isPriceKept compares it with a scaled
// sum.
ExecuteSellUnitAPI::ExecuteSellUnitAPI(const std::vector<int>& userUnitIds, std::int64_t price,
                                       Callback completeCallback, std::function<void()> errorCallback)
    : UpdateRequestAPIBase({.file = "exec_sell_unit",
                            .urlVariables = {{"user_unit_ids", Value::list({userUnitIds.begin(), userUnitIds.end()})}},
                            .completeCallback = std::move(completeCallback)}),
      _price(price), _errorCallback(std::move(errorCallback)) {}

// Adds up the current sale prices of the units sent and scales the sum as a whole. Rows of 100 and
// 250 at a scale of 1 give 350, and any other `_price` returns false.
bool ExecuteSellUnitAPI::isPriceKept() const {
    std::int64_t sum = 0;
    for (const Value& id : sent("user_unit_ids").items()) {
        const auto unit = TUserUnitModel::findone({{"user_unit_id", id}});
        if (!unit) return true; // sold already, by this request, whose answer was lost
        const auto master = MUnitModel::findone({{"mst_unit_id", unit->mst_unit_id}});
        // A unit without a master row counts as 0 and does not stop the sum.
        sum += master ? master->sale_price : 0;
    }
    return priceOf(sum) == _price;
}

bool ExecuteSellUnitAPI::isUsable() const {
    // Without this field okStatusProcess would have no balance to store.
    return brings({"gold"});
}

// The whole id list serves as one delete condition. The gold in the answer is the new balance, not
// the proceeds, so it replaces the old value and nothing is added.
void ExecuteSellUnitAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        TUserUnitModel::del({{"user_unit_id", sent("user_unit_ids")}});
        UserStatusData::instance().setGold(data()["gold"].toInt32());
    });
}

bool ExecuteSellUnitAPI::ngStatusProcess() {
    // Just these two refusals are handled here; for any other error false leaves the dialog to the
    // caller.
    if (errorNo() != ErrorCode::LOCKED_UNIT_NOT_SALE && errorNo() != ErrorCode::DECK_UNIT_NOT_SALE) return false;
    // Taking the callback out before the call keeps it from running a second time on a later
    // refusal.
    if (const auto refused = std::exchange(_errorCallback, nullptr)) refused();
    return showMessage();
}

ExecuteEvolutionItemAPI::ExecuteEvolutionItemAPI(int masterEvolutionItemId, int executeItemCount,
                                                 Callback completeCallback)
    : UpdateRequestAPIBase({.file = "exec_evolution_item",
                            .urlVariables = {{"item_id", masterEvolutionItemId}, {"num", executeItemCount}},
                            .completeCallback = std::move(completeCallback)}) {}

// The number sent must still be the one the item's row asks for: 5 sent against 6 required now
// gives false. So does an item whose row no longer exists.
bool ExecuteEvolutionItemAPI::isPriceKept() const {
    const auto now = MEvolutionItemModel::findone({{"mst_evolution_item_id", sent("item_id")}});
    return now && now->require_item_num == sent("num").toInt32();
}

// The list holds at least what has just been crafted.
bool ExecuteEvolutionItemAPI::isUsable() const {
    const auto& rows = data().items();
    // The test for an empty list is needed because all_of is true when there are no rows, and
    // okStatusProcess would then wipe the player's items.
    return !rows.empty() &&
           std::ranges::all_of(rows, [](const Value& row) { return row["mst_evolution_item_id"].toInt32() > 0; });
}

// The answer replaces the table as a whole. Deleting first removes items that are used up and so
// no longer listed, and the transaction keeps a half-filled table from being stored.
void ExecuteEvolutionItemAPI::okStatusProcess() {
    LocalDB::transaction([this] {
        TUserEvolutionItemModel::delAll();
        for (const Value& row : data().items()) TUserEvolutionItemModel::replace(row);
    });
}
