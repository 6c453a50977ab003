/*
 * Moves players into and out of unions and writes what happens there on each union's board. A
 * player's union_id alone says who belongs; the Membership beside it holds the rest, and join and
 * leave change both together. Notices and rewards go through writeOnBoard, which numbers them and
 * drops old ones. What scripted members say is put by talk into the board's `due` list instead,
 * with the time at which it is to be said.
 */
#include "sample/server/unionRules.h"

#include "client/server/data/UnionConstant.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/utils/ItemType.h"
#include "sample/world/Tables.h"

#include <algorithm>

using stage::Value;

namespace sample {

struct ChatCount { // ids rise over the whole world
    static constexpr const char* SHELF = "chat_count";
    int last = 0;
};
FIELDS(ChatCount, last)

struct Phrase {
    std::string kind, text;
};
FIELDS(Phrase, kind, text)

namespace {

// Lets the words follow the notice of joining, which bears the time itself.
constexpr int GREETING_DELAY = 4; // seconds

void notice(Realm& realm, int unionId, int userId, Chat::Type type, const std::string& predicate, std::int64_t time) {
    writeOnBoard(realm, unionId, {userId, type, markedName(realm, userId) + "さんが" + predicate, time});
}

// A scripted newcomer says hello in person. Anyone else is greeted by a scripted member, if the
// union has one, and finds a gift on the board.
void welcome(Realm& realm, const Player& newcomer, std::int64_t time) {
    if (isScripted(newcomer)) {
        talk(realm, newcomer.union_id, "hello", time + GREETING_DELAY, newcomer.id());
        return;
    }
    talk(realm, newcomer.union_id, "greeting", time + GREETING_DELAY);
    leaveReward(realm, newcomer.id(), "ようこそ！ ユニオンから、歓迎の品が届いています。",
                {{ItemType::GOLD, 0, 500}, {ItemType::EVOLUTION_ITEM, 3, 1}}, time);
}

void dissolve(Realm& realm, int unionId) {
    realm.unions.erase(unionId);
    realm.shelf<Board>().erase(unionId);
}

} // namespace

// Depends on the order of Chat::Type: whatever comes after POST up to NEW_MASTER is on tab 2, and
// what follows, except REWARD, on tab 3. A new type must be put in the right range.
int Chat::tab() const {
    if (type == POST) return 1;
    if (type <= NEW_MASTER) return 2;
    return type == REWARD ? 4 : 3;
}

// All three must hold: an account that has a mail or is still in the tutorial counts as a
// person's, even when it isn't played.
bool isScripted(const Player& player) {
    return !player.isPlayed() && player.mail.empty() && player.hasFinishedTutorial();
}

// Doesn't create a record for one who has none, but gives a shared blank one. To change a
// membership, use realm.of.
const Membership& membershipOf(Realm& realm, int userId) {
    static const Membership blank;
    const Membership* const found = realm.shelf<Membership>().find(userId);
    return found ? *found : blank;
}

// Goes through all players at each call, so there is no list of members that could disagree with
// union_id.
std::vector<int> membersOf(const Realm& realm, int unionId) {
    std::vector<int> ids;
    for (const auto& [id, player] : realm.players)
        if (player->union_id == unionId) ids.push_back(id);
    return ids;
}

std::vector<int> applicantsOf(Realm& realm, int unionId) {
    std::vector<int> ids;
    for (const auto& [id, membership] : realm.shelf<Membership>())
        if (approachOf(membership->applications, unionId)) ids.push_back(id);
    return ids;
}

// Null when there is none. The pointer is valid until the list changes.
const Approach* approachOf(const std::vector<Approach>& approaches, int unionId) {
    const auto found = std::ranges::find(approaches, unionId, &Approach::union_id);
    return found == approaches.end() ? nullptr : &*found;
}

bool isFull(const Realm& realm, int unionId) {
    return std::ssize(membersOf(realm, unionId)) >= UnionConstant::MAX_MEMBERS;
}

int wishOf(Realm& realm, const Player& player) {
    if (player.union_id != 0) return Membership::NO_WISH;
    // Derived from the id, so a scripted player's wish stays the same without being stored. The
    // remainder runs from 0 to POLICY_HONKIMODE.
    return isScripted(player) ? player.id() % (UnionConstant::POLICY_HONKIMODE + 1)
                              : membershipOf(realm, player.id()).wish;
}

Value unionStatus(const Realm& realm, const Union& it) {
    Value status = toValue(it);
    status.set("member_num", membersOf(realm, it.union_id).size());
    status.set("leader_user_id", it.master_id);
    status.set("leader_user_name", realm.players.get(it.master_id).status.name);
    return status;
}

const Union& ownUnion(const Call& call) {
    const Union* const own = call.realm.unions.find(call.player.union_id);
    // Also reached by a player without a union, whose union_id is 0. The dereference below relies
    // on refuse not returning.
    if (!own) refuse(0, "ユニオンに加入していません。");
    return *own;
}

const Union& ledUnion(const Call& call) {
    const Union& own = ownUnion(call);
    if (own.master_id != call.player.id()) refuse(0, "ユニオンマスターだけができる操作です。");
    return own;
}

// The union must exist already, with its master_id set, since that decides whether this is told as
// founding or as joining. union_id is set first because the notice's followers need it:
// leaveReward looks up the board by it, and talk the members.
void join(Realm& realm, int userId, int unionId, std::int64_t time) {
    Player& player = realm.players.change(userId);
    player.union_id = unionId;
    if (!player.decks.empty()) {
        // The first two units of the first deck are lent at once.
        player.defense_1 = player.decks.front().position_1;
        player.defense_2 = player.decks.front().position_2;
    }
    // Replaces the whole record, so applications to other unions end with joining.
    realm.of<Membership>(userId) = {.joined = time};
    const bool founds = realm.unions.get(unionId).master_id == userId;
    notice(realm, unionId, userId, Chat::JOINED, founds ? "ユニオンを結成しました。" : "ユニオンに加入しました。",
           time);
    welcome(realm, player, time);
}

void leave(Realm& realm, int userId, std::int64_t time, Chat::Type how) {
    Player& player = realm.players.change(userId);
    // Cleared before the members are listed, so that `rest` is without the one who leaves.
    const int unionId = std::exchange(player.union_id, 0);
    player.defense_1 = player.defense_2 = 0;
    realm.of<Membership>(userId) = {};

    const std::vector<int> rest = membersOf(realm, unionId);
    if (rest.empty()) {
        // The last one out takes the union and its board along, so there is nowhere left to write
        // a notice.
        dissolve(realm, unionId);
        return;
    }
    notice(realm, unionId, userId, how, how == Chat::EXPELLED ? "除名されました。" : "ユニオンを脱退しました。", time);
    if (realm.unions.get(unionId).master_id != userId) return;
    // The member with the most points follows; among equals, the first in the list. `rest` isn't
    // empty here, as max requires.
    handOver(realm, unionId, std::ranges::max(rest, {}, [&](int id) { return membershipOf(realm, id).point; }), time);
}

// leave calls this too, when the old master is already outside, so only the new one's record is
// touched.
void handOver(Realm& realm, int unionId, int userId, std::int64_t time) {
    realm.unions.change(unionId).master_id = userId;
    realm.of<Membership>(userId).expelled_at = 0;
    notice(realm, unionId, userId, Chat::NEW_MASTER, "新しいマスターになりました。", time);
}

std::string markedName(const Realm& realm, int userId) {
    return HTMLTextField::escape(realm.players.get(userId).status.name);
}

void writeOnBoard(Realm& realm, int unionId, Chat chat) {
    // Raised before use, so the first id is 1.
    chat.chat_id = ++realm.of<ChatCount>().last;
    std::vector<Chat>& chats = realm.of<Board>(unionId).chats;
    // Rewards count for each member, so that nobody's are pushed out by another's.
    const auto isAlike = [&](const Chat& other) {
        return other.tab() == chat.tab() && (chat.type != Chat::REWARD || other.user_id == chat.user_id);
    };
    // Each tab has its own limit, so much talk doesn't push out news. The first alike is the one
    // written earliest, and dropping one for each that comes keeps the number at KEPT.
    if (std::ranges::count_if(chats, isAlike) >= Board::KEPT) chats.erase(std::ranges::find_if(chats, isAlike));
    chats.push_back(std::move(chat));
}

void leaveReward(Realm& realm, int userId, const std::string& text, const std::vector<Present>& items,
                 std::int64_t time) {
    Value list = Value::list();
    for (const Present& item : items)
        list.add(Value{{"item_type", item.item_type}, {"item_id", item.item_id}, {"item_num", item.item_num}});
    // One more than the last id is what writeOnBoard is about to give this very chat, so nothing
    // may be written in between.
    const Value reward{
        {"received", 0}, {"union_battle_charisma_user_item_id", realm.of<ChatCount>().last + 1}, {"items", list}};
    writeOnBoard(realm, realm.players.get(userId).union_id, {userId, Chat::REWARD, text, time, reward});
}

// Picks a scripted member and a phrase of the given kind. With a `speaker` other than 0 only that
// one may talk, and when nobody is eligible nothing is said. The kind needs at least one phrase,
// as `at` throws on an empty list.
void talk(Realm& realm, int unionId, const std::string& kind, std::int64_t time, int speaker) {
    static const std::vector<Phrase> all = rows<Phrase>("union_talk");
    Chance chance(static_cast<std::uint64_t>(time * 1009 + unionId));
    const auto oneOf = [&](const char* purpose, const auto& options) {
        return options.at(static_cast<std::size_t>(chance.between(purpose, 1, static_cast<int>(options.size())) - 1));
    };
    std::vector<int> speakers = membersOf(realm, unionId);
    std::erase_if(speakers,
                  [&](int id) { return !isScripted(realm.players.get(id)) || (speaker != 0 && id != speaker); });
    if (speakers.empty()) return;

    // Nobody says what has just been said.
    Board& board = realm.of<Board>(unionId);
    std::vector<std::string> texts;
    for (const Phrase& phrase : all)
        if (phrase.kind == kind) texts.push_back(phrase.text);
    // Goes from the newest back, first through what is still due, then through the board, and
    // stops once two phrases are left. Of five phrases, the three used last drop out, so there is
    // still a choice.
    for (const std::vector<Chat>* const said : {&board.due, &board.chats})
        for (auto it = said->rbegin(); it != said->rend() && texts.size() > 2; ++it) std::erase(texts, it->text);
    board.due.push_back({oneOf("speaker", speakers), Chat::POST, oneOf("phrase", texts), time});
}

} // namespace sample
