// Everything that the server knows of a player. Those without a login are played by nobody: they lend their units and
// answer requests. What only one feature needs of a player is a record of that feature: see `Call::own`.
#pragma once

#include "client/database/data/friends.h"
#include "client/database/data/player.h"

#include <vector>

namespace sample {

struct Relation { // to another player
    int user_id = 0;
    std::int64_t created = 0;
};
FIELDS(Relation, user_id, created)

struct Player {
    static constexpr const char* SHELF = "player";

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
    std::vector<int> ever_owned;           // master ids of units
    std::vector<Relation> friends, applies, requests;
    int union_id = 0, defense_1 = 0, defense_2 = 0;
    int last_id = 0; // of units, decks, presents and the like

    [[nodiscard]] int id() const { return status.user_id; }
    [[nodiscard]] bool isPlayed() const { return !sha1_id.empty(); } // by a person
    [[nodiscard]] bool hasFinishedTutorial() const { return !decks.empty(); }
};
FIELDS(Player, unique_id, sha1_id, mail, password, migration_token, migration_until, suspended, last_login, days,
       days_in_a_row, bonus_day, bonus_told_to, tutorial_id, attribute_id, ignore_push_notification_flgs, status, units,
       decks, items, presents, missions, accompanied, quests, event_quests, ever_owned, friends, applies, requests,
       union_id, defense_1, defense_2, last_id)

} // namespace sample
