/*
 * Changes the stored decks, evolution items and clear states of the player. The deck methods work
 * in a transaction, because they pass through states in which no deck is marked as the one in use.
 * The other methods update a row and insert it when there is none.
 */
#include "client/database/model/player.h"

#include "client/utils/amounts.h"

using stage::Value;

void TUserDeckModel::customDataUpdate(const Value& decks) {
    ARTransaction transaction = begin();
    // Must be read before delAll, which removes the row that holds the choice.
    const auto before = primary();
    delAll();
    bool isFound = false;
    for (Value deck : decks.items()) {
        const bool isPrimary = before && deck["user_deck_id"].toInt32() == before->user_deck_id;
        isFound = isFound || isPrimary;
        deck.set("primary_flg", isPrimary ? 1 : 0);
        replace(deck);
    }
    // Reached when no deck was chosen before or the chosen one is gone from the server's list;
    // deck number 1 then takes its place.
    if (!isFound) update({{"user_deck_no", 1}}, {{"primary_flg", 1}});
    transaction.commit();
}

void TUserDeckModel::setPrimaryFlagById(int userDeckId) {
    ARTransaction transaction = begin();
    update({}, {{"primary_flg", 0}});
    // A count of 0 means that no deck has this id. If there is no deck at all, nothing is marked.
    if (update({{"user_deck_id", userDeckId}}, {{"primary_flg", 1}}) == 0)
        if (const auto first = findone()) update({{"user_deck_id", first->user_deck_id}}, {{"primary_flg", 1}});
    transaction.commit();
}

void TUserEvolutionItemModel::add(int masterEvolutionItemId, int number) {
    const ARCondition ofItem{{"mst_evolution_item_id", masterEvolutionItemId}};
    if (const auto held = findone(ofItem)) {
        update(ofItem, {{"num", boundedSum(held->num, number)}});
    } else {
        insert({.mst_evolution_item_id = masterEvolutionItemId, .num = number});
    }
}

void TUserQuestClearStatusModel::addClearStatus(int masterQuestId) {
    // The update doubles as the test for a row, so clearing a quest again adds no second one.
    if (update({{"mst_quest_id", masterQuestId}}, {{"status", STATUS_CLEARED}}) == 0)
        insert({.mst_quest_id = masterQuestId, .status = STATUS_CLEARED});
}

void TUserEventQuestClearStatusModel::addClearStatus(int masterEventQuestId) {
    constexpr int CLEARED = TUserQuestClearStatusModel::STATUS_CLEARED;
    if (update({{"mst_event_quest_id", masterEventQuestId}}, {{"status", CLEARED}}) == 0)
        insert({.mst_event_quest_id = masterEventQuestId, .status = CLEARED});
}
