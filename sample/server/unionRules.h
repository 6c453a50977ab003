// Who belongs to which union, and what is written on its board: for all features that have to do with unions.
#pragma once

#include "sample/server/Endpoint.h"

namespace sample {

struct Approach { // an application or an invitation
    int union_id = 0;
    std::int64_t time = 0;
};
FIELDS(Approach, union_id, time)

// What ties a player to unions, beside `Player::union_id`.
struct Membership {
    static constexpr const char* SHELF = "membership";
    static constexpr int NO_WISH = -1;

    std::int64_t joined = 0;      // 0 for those who were members when the world began
    std::int64_t expelled_at = 0; // 0: no expulsion is pending
    int point = 0;                // contributed to the union

    int wish = NO_WISH;         // the policy
    std::int64_t wished_at = 0; // 0 once masters have answered it
    std::vector<Approach> applications, invitations;
};
FIELDS(Membership, joined, expelled_at, point, wish, wished_at, applications, invitations)

struct Chat {
    enum Type { POST = 1, JOINED, LEFT, EXPELLED, NEW_MASTER, YELL, PRAYER, ATTACK_WON, ATTACK_LOST, REWARD, RANKING };

    int user_id = 0, type = POST;
    std::string text; // plain for a post, markup for all else: see `markedName`
    std::int64_t created = 0;
    stage::Value extra_value; // of an attack: {"units": rows}
    int chat_id = 0;

    [[nodiscard]] int tab() const;
};
FIELDS(Chat, user_id, type, text, created, extra_value, chat_id)

struct Board { // of a union
    static constexpr const char* SHELF = "board";
    static constexpr int KEPT = 100; // of each tab, and of the deleted ids

    std::vector<Chat> chats; // the oldest first
    std::vector<int> deleted;
    std::vector<Chat> due;                        // posts that members are about to write
    std::int64_t talked_at = 0, recruited_at = 0; // up to when the union's life has been worked out
};
FIELDS(Board, chats, deleted, due, talked_at, recruited_at)

// --- Members ---
[[nodiscard]] bool isScripted(const Player& player); // of players.tsv, and not an account that waits for its player
[[nodiscard]] const Membership& membershipOf(Realm& realm, int userId);    // to read; `realm.of<Membership>` changes it
[[nodiscard]] std::vector<int> membersOf(const Realm& realm, int unionId); // 0: those in none
[[nodiscard]] std::vector<int> applicantsOf(Realm& realm, int unionId);
[[nodiscard]] const Approach* approachOf(const std::vector<Approach>& approaches, int unionId);
[[nodiscard]] bool isFull(const Realm& realm, int unionId);
[[nodiscard]] int wishOf(Realm& realm, const Player& player);
[[nodiscard]] stage::Value unionStatus(const Realm& realm, const Union& it);

[[nodiscard]] const Union& ownUnion(const Call& call); // refuses a player who is in none
[[nodiscard]] const Union& ledUnion(const Call& call); // and one who is not its master

// Each is told on the board.
void join(Realm& realm, int userId, int unionId, std::int64_t time);
void leave(Realm& realm, int userId, std::int64_t time, Chat::Type how = Chat::LEFT);
void handOver(Realm& realm, int unionId, int userId, std::int64_t time);

// --- The board ---
[[nodiscard]] std::string markedName(const Realm& realm, int userId); // safe inside markup
void writeOnBoard(Realm& realm, int unionId, Chat chat);              // gives it its id
// For one member to take from the fourth tab. Of a present only the item counts.
void leaveReward(Realm& realm, int userId, const std::string& text, const std::vector<Present>& items,
                 std::int64_t time);
// One of the scripted members will say a phrase of this kind (union_talk.tsv) at that time; this one, when given.
void talk(Realm& realm, int unionId, const std::string& kind, std::int64_t time, int speaker = 0);

} // namespace sample
