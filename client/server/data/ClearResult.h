// What the results show of the answer to a clear.
#pragma once

#include <optional>
#include <vector>

namespace stage {
class Value;
}

struct ClearResult {
    struct Item {
        int type = 0, id = 0; // the kinds of ItemType
    };
    struct EvolutionItem {
        int id = 0, number = 0;
    };
    struct RankUp { // the maxima from before
        int maxStamina = 0, maxFriendCount = 0;
    };

    explicit ClearResult(const stage::Value& data);

    int gold = 0, exp = 0, point = 0; // the last of a union attack
    std::vector<Item> clearItems, charismaItems;
    std::vector<EvolutionItem> evolutionItems; // an id may come more than once
    std::vector<int> userUnitIds, newUnitMasterIds;
    std::optional<RankUp> rankUp;
};
