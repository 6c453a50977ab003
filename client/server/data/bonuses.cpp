/*
 * Sums up the login bonus of an answer and composes the text that announces it. Only an answer
 * that lists items replaces the text and clears isReceived, which marks the bonus as still to be
 * shown.
 */
#include "client/server/data/bonuses.h"

#include "client/language/getString.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"
#include "stage/data/Value.h"

using stage::Value;

void LoginBonusData::parseData(const Value& data) {
    // Reset before the early returns, so that an answer without a bonus does not leave earlier
    // points standing.
    loginBonusFriendPoint = 0;
    if (data.isNone()) return;
    loginDays = data["in_a_row_days"].toInt32();
    const Value::Items items = data["in_a_row"].items();
    if (items.empty()) return;
    int gold = 0;
    for (const Value& item : items) {
        const int type = item["item_type"].toInt32(), number = item["item_num"].toInt32();
        // Types 1 and 3 are added up over all items; other types are passed over.
        if (type == 1) gold = boundedSum(gold, number);
        if (type == 3) loginBonusFriendPoint = boundedSum(loginBonusFriendPoint, number);
    }
    displayString = getString("連続ログイン{0}日目！", loginDays) + "\n\n";
    if (gold > 0) displayString += getString("・ゴルド{0}Gゲット！", gold) + "\n";
    if (loginBonusFriendPoint > 0) displayString += getString("・絆ポイント{0}Pゲット！", loginBonusFriendPoint) + "\n";
    isReceived = false;
}
