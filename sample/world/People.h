// What only the server knows: who plays, who owns what, and what luck may bring.
#pragma once

#include "stage/base/fields.h"

#include <string>
#include <vector>

namespace sample {

// Other players, who act by themselves. A friendship is one of: "friend" from the start, "accepts", "refuses" or
// "waits" when asked, "asks" on the first day, "lends" a unit to strangers.
struct Player {
    int player_id = 0;
    std::string name;
    int rank = 0, mst_unit_id = 0, level = 0, union_id = 0;
    std::string friendship, comment;
};
FIELDS(Player, player_id, name, rank, mst_unit_id, level, union_id, friendship, comment)

struct Union {
    int union_id = 0;
    std::string name;
    int union_class = 0, policy = 0, joining_limit = 0, rate = 0, master_id = 0; // a player or an account
    std::string memo, comment;
};
FIELDS(Union, union_id, name, union_class, policy, joining_limit, rate, master_id, memo, comment)

struct BoardLine {
    int line = 0, union_id = 0, player_id = 0;
    std::string text;
};
FIELDS(BoardLine, line, union_id, player_id, text)

// Accounts in states worth having. Moving the data to a new device, with mail and password, opens them.
struct Account {
    int account_id = 0;
    std::string name, mail, password;
    int rank = 0, gold = 0, orb = 0, gift_orb = 0, medal = 0, friend_point = 0, max_unit = 0;
    int cleared = 0; // this quest and all before it; from the hard road on also all of the normal one
    int union_id = 0, suspended = 0;
    std::string units, items, comment;
};
FIELDS(Account, account_id, name, mail, password, rank, gold, orb, gift_orb, medal, friend_point, max_unit, cleared,
       union_id, suspended, units, items, comment)

struct Owned {
    int id = 0, number = 0; // the level of a unit, the count of an item
};
[[nodiscard]] std::vector<Owned> unitsOf(const Account& account); // the first four are the party
[[nodiscard]] std::vector<Owned> itemsOf(const Account& account);

// Of all draws of a category, a unit gets its weight's share.
struct DrawChance {
    int mst_gacha_category_id = 0, mst_unit_id = 0, weight = 0;
};
FIELDS(DrawChance, mst_gacha_category_id, mst_unit_id, weight)

struct LoginBonus { // for one of seven days in a row, then from the start again
    int day = 0, item_type = 0, item_id = 0, item_num = 0;
};
FIELDS(LoginBonus, day, item_type, item_id, item_num)

struct Present {
    int present_id = 0, item_type = 0, item_id = 0, item_num = 0;
    std::string title, description;
};
FIELDS(Present, present_id, item_type, item_id, item_num, title, description)

} // namespace sample
