// The union battle as the server keeps it: the day's windows, who faces whom, how they stand, and who defends.
#pragma once

#include "sample/server/unionRules.h"

#include <array>
#include <optional>

namespace sample {

// --- Defense ---
using DefenseParty = std::array<std::optional<TUserUnitModelData>, 4>;

struct LentUnit {
    TUserUnitModelData unit; // with its owner's id
    int position = 0;        // 1 or 2
};
[[nodiscard]] std::vector<LentUnit> dispatchedUnits(const Realm& realm, int unionId);
[[nodiscard]] const LentUnit* lentAmong(const std::vector<LentUnit>& pool, int userId, int userUnitId);
// Without the units that are no longer dispatched. It has a leader unless the union has no dispatched unit at all.
DefenseParty defenseParty(Realm& realm, int unionId);
void setDefenseParty(Realm& realm, int unionId, const DefenseParty& party);
void renumberGuard(Realm& realm, const Player& owner, int from, int to); // a unit keeps its place under a new id
[[nodiscard]] stage::Value byPosition(const DefenseParty& party);        // {"position_1": row, …}

// --- The battle ---
struct BattleWindow {
    int number = 0;
    std::int64_t start = 0, end = 0; // both belong to it
};
[[nodiscard]] std::optional<BattleWindow> openWindow(const Call& call);

struct Deed {
    enum Command { YELL = 1, PRAY, ATTACK };
    int command = ATTACK, union_id = 0, to_union_id = 0, user_id = 0, leader_unit_id = 0, result = 0;
    std::int64_t time = 0;
    int number = 0; // counts on from day to day
};
FIELDS(Deed, command, union_id, to_union_id, user_id, leader_unit_id, result, time, number)

struct Side {
    int union_id = 0, point = 0;
    std::string name;
    int yell = 0, pray = 0; // bonuses, in hundredths of a percent
    int combo = 0;          // deeds since the last lost attack
};
FIELDS(Side, union_id, point, name, yell, pray, combo)

// One union's battle of one day. Each union that a person plays in has its own, with its own view of the others.
struct Front {
    static constexpr const char* SHELF = "front";
    std::int64_t day = 0, fought_to = 0; // up to when the others' deeds have been worked out
    std::vector<Side> sides;             // the own one first; none: nobody is matched
    std::vector<Deed> deeds;             // the latest
    int last_deed = 0;
    bool has_result = false;

    [[nodiscard]] Side* sideOf(int unionId);
    void record(Deed deed, int points, int bonus = 0);
};
FIELDS(Front, day, fought_to, sides, deeds, last_deed, has_result)

// Matches the asker's union for today, and lets the others fight up to now.
void advanceFront(Call& call);
// On the own union's board. An attack shows the units of the member's deck.
void tellDeed(Realm& realm, const Front& front, const Deed& deed, std::size_t deckIndex = 0);

} // namespace sample
