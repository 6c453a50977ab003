// The rules that several features share. Each refuses or complains by itself, with the number that clients expect.
#pragma once

#include "sample/server/Player.h"
#include "stage/data/Value.h"

#include <map>

struct MUnitModelData;
struct Schedule;

namespace sample {

class MasterData;

// Time. Days are those of Japan.
constexpr int DAY = 86400;
[[nodiscard]] std::int64_t dayOf(std::int64_t time);
[[nodiscard]] std::int64_t startOfDay(std::int64_t time);
[[nodiscard]] std::string dateText(std::int64_t time); // "2015-06-10 10:00:00"
[[nodiscard]] bool isOpen(const Schedule& schedule, const Player& player, std::int64_t now);
[[nodiscard]] bool isBetween(const std::string& startText, const std::string& endText, std::int64_t now);

// Paying.
void payGold(Player& player, std::int64_t gold);
void payOrbs(Player& player, int orbs); // bought ones first
void payFriendPoints(Player& player, int points);
void payStamina(Player& player, int stamina, std::int64_t now); // starts the recovery
void payItems(Player& player, int evolutionItem, int num);

// Earning. What is over a limit is lost.
void recoverStamina(Player& player, std::int64_t now);
void refillStamina(Player& player);
void gainCommandPoints(Player& player, int points);
bool gainExp(Player& player, const MasterData& master, int exp);  // true with a new rank: new maxima, full stamina
void setRank(Player& player, const MasterData& master, int rank); // to its very start
bool addMission(Player& player, int mission);                     // false when the player has it already

struct Present {
    int item_type = 0, item_id = 0, item_num = 0;
    std::string title, description;
};
FIELDS(Present, item_type, item_id, item_num, title, description)
void addPresent(Player& player, const Present& present);
[[noreturn]] void refuseForWantOfRoom(int itemType, int errorNo = 0); // what `Gifts::give` could not give

// Units. A reference to one is valid until the player gains or loses a unit.
[[nodiscard]] TUserUnitModelData& unitOf(Player& player, int userUnitId); // both complain of another's
[[nodiscard]] TUserDeckModelData& deckOf(Player& player, int userDeckId);
[[nodiscard]] TUserUnitModelData leaderOf(const Player& player); // of the first deck; blank for one who has none yet
[[nodiscard]] TUserUnitModelData newUnit(const MUnitModelData& unit, int level, std::int64_t now);    // nobody's yet
TUserUnitModelData& addUnit(Player& player, const MUnitModelData& unit, int level, std::int64_t now); // room or not
bool rememberOwned(Player& player, int mstUnitId); // true the first time; `addUnit` does it by itself
void refuseOverfullBox(const Player& player);      // one that is exactly full passes

// Takes a unit from its owner for good, unless it is protected, or is in use: in any deck or lent to the union's
// defense. Each feature has error numbers of its own for the two.
struct KeptErrors {
    int whenProtected, whenInUse;
};
TUserUnitModelData giveUp(Player& player, int userUnitId, KeptErrors errors);

// Gives a player things, and tells the answer of them.
class Gifts final {
public:
    Gifts(Player& player, const MasterData& master, std::int64_t now) : _player(player), _master(master), _now(now) {}

    // False when there is no room for it; then nothing is given.
    bool give(int itemType, int itemId, int itemNum);
    // The same, but what finds no room waits in the present box.
    void giveOrKeep(const Present& present);
    // For drops and draws: units overfill the box, and friend points stop at their limit.
    void giveBeyondRoom(int itemType, int itemId, int itemNum, int unitLevel = 1);

    [[nodiscard]] stage::Value units() const; // {"user_units": rows in the order given, "new_units": master ids}
    [[nodiscard]] stage::Value items() const; // [{"mst_evolution_item_id", "add_num"}]
    void tell(stage::Value& data) const;      // sets "user_status", "user_units" and "evolution_items"

private:
    Player& _player;
    const MasterData& _master;
    std::int64_t _now;
    std::vector<TUserUnitModelData> _units;
    std::vector<int> _newUnits;
    std::map<int, int> _items;
};

// What players are sent of themselves: all 19 members.
[[nodiscard]] stage::Value statusRow(const Player& player);
// What they are sent of each other, with the leader of the first deck; that is blank for one who has no deck yet.
// `since` is the time of the friendship or application, if there is one.
[[nodiscard]] stage::Value card(const Player& player, std::int64_t since = 0);

} // namespace sample
