// The kinds of things that are given away and dropped: the `item_type` of presents, rewards, drops and offers.
#pragma once

struct ItemType {
    static constexpr int GOLD = 1, ORB = 2, FRIEND_POINT = 3, UNIT = 4, EVOLUTION_ITEM = 5, MEDAL = 8;
    ItemType() = delete;
};
