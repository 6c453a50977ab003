// Who lives in the sample world, and what those own who come to it.
#pragma once

#include "sample/server/MasterData.h"
#include "sample/server/Realm.h"

namespace sample {

// The other players, their unions, and accounts that are further on than a new one: sample/data tells of them all.
// A world that was played in gains the rows that are new or have changed, as far as no player's progress is touched.
void populate(Realm& realm, const MasterData& master, std::int64_t now);

// By the ID that players tell each other. None also for one who is still in the tutorial.
[[nodiscard]] const Player* playerWithCustomerId(const Realm& realm, const std::string& customerId);
// What players.tsv says in its column "friendship": "accepts", "lends" and so on. Empty for those who are not in it.
[[nodiscard]] std::string_view temperOf(int playerId);

Player& addPlayer(Realm& realm, const MasterData& master, std::int64_t now);
// Gives the device a new way in, and takes the old one. The answer is the new `sha1_id`; only its digest is kept.
[[nodiscard]] std::string renewLogin(Player& player);

void endTutorial(Player& player, const MasterData& master, std::int64_t now);
// The gifts of a new day.
void welcome(Player& player, const MasterData& master, std::int64_t now);

struct LoginBonus {
    int day = 0, item_type = 0, item_id = 0, item_num = 0;
};
FIELDS(LoginBonus, day, item_type, item_id, item_num)
[[nodiscard]] const LoginBonus& loginBonus(int daysInARow);

} // namespace sample
