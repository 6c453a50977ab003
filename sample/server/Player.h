// Everything that the server knows of a player. Those without a login are played by nobody: they lend their units and
// answer requests.
#pragma once

#include "client/database/data/friends.h"
#include "client/database/data/player.h"
#include "sample/server/MasterData.h"

#include <vector>

struct MUnitModelData;

namespace sample {

struct Relation { // to another player
    int user_id = 0;
    std::int64_t created = 0;
};
FIELDS(Relation, user_id, created)

struct Player {
    // The login of the device and the pair for moving to another one. Of secrets only digests are kept.
    std::string unique_id, sha1_id, mail, password, migration_token;
    std::int64_t migration_until = 0;
    int suspended = 0;

    std::int64_t last_login = 0;
    int days = 0, days_in_a_row = 0; // on which there was a login
    int bonus_day = 0;               // of the row; 0 when there is nothing to tell
    std::int64_t bonus_told_to = 0;  // the master timestamp of who was told; when it comes again, the answer was lost

    int tutorial_id = 0, attribute_id = 0;
    std::string ignore_push_notification_flgs;

    TUserStatusModelData status;
    std::vector<TUserUnitModelData> units;
    std::vector<TUserDeckModelData> decks;
    std::vector<TUserEvolutionItemModelData> items;
    std::vector<TUserPresentBoxModelData> presents;
    std::vector<TUserMissionNoteModelData> missions;
    std::vector<TUserAccompanyCacheModelData> accompanied;
    std::vector<int> quests, event_quests; // cleared
    std::vector<Relation> friends, applies, requests;
    int union_id = 0, defense_1 = 0, defense_2 = 0;
    int last_id = 0; // of units, decks, presents and the like

    [[nodiscard]] int id() const { return status.user_id; }
    [[nodiscard]] bool hasFinishedTutorial() const { return !decks.empty(); }
};
FIELDS(Player, unique_id, sha1_id, mail, password, migration_token, migration_until, suspended, last_login, days,
       days_in_a_row, bonus_day, bonus_told_to, tutorial_id, attribute_id, ignore_push_notification_flgs, status, units,
       decks, items, presents, missions, accompanied, quests, event_quests, friends, applies, requests, union_id,
       defense_1, defense_2, last_id)

TUserUnitModelData& addUnit(Player& player, const MUnitModelData& unit, int level, std::int64_t now);
void addMission(Player& player, int mission);
void recoverStamina(Player& player, std::int64_t now);

// Gives a player things, and tells the answer of them.
class Gifts final {
public:
    Gifts(Player& player, const MasterData& master, std::int64_t now) : _player(player), _master(master), _now(now) {}

    // False when there is no room for it; then nothing is given.
    bool give(int itemType, int itemId, int itemNum);
    void tell(stage::Value& data) const;

private:
    Player& _player;
    const MasterData& _master;
    std::int64_t _now;
    std::vector<TUserUnitModelData> _units;
    std::map<int, int> _items;
};

// All 19 members.
[[nodiscard]] stage::Value statusRow(const Player& player);

} // namespace sample
