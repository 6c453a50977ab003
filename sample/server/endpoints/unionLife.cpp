// What the others do in unions: they greet, answer, chat, apply, invite and accept. It is worked out from the clock
// when a request comes, so the same clock gives the same life.
#include "client/server/data/UnionConstant.h"
#include "sample/server/unionRules.h"
#include "sample/world/Tables.h"

#include <algorithm>
#include <map>

namespace sample {

// An opening post that seed() writes on a union's board. The line number goes into the key given
// to realm.isNew(), so it must be unique and must stay with its post when the table is edited.
struct FirstPost { // a line of union_board.tsv
    int line = 0, union_id = 0, player_id = 0;
    std::string text;
};
FIELDS(FirstPost, line, union_id, player_id, text)

namespace {

// Seconds
constexpr int ACCEPTING = 30, INVITING = 5, RECRUITING = 60, CHATTING = 240;

// This union sends no invitations and accepts no applications by the clock, since both depend on
// hasAttentiveMaster().
constexpr int SILENT_UNION = 5; // its master never answers
// The first two stop recruit(). The third limits both the idle turns and the due lines that a
// single chat() makes up for.
constexpr std::size_t ENOUGH_APPLICANTS = 3, ENOUGH_MEMBERS = 8, POSTS_AFTER_ABSENCE = 10;

// Tells whether the clock may answer for the master. Where isPlayed() holds, the master's own
// requests have to do it.
bool hasAttentiveMaster(const Realm& realm, const Union& it) {
    return it.union_id != SILENT_UNION && !realm.players.get(it.master_id).isPlayed();
}

// A scripted player without a union, who has not applied to this one yet; 0 when there is none.
int wanderer(Realm& realm, int unionId, std::int64_t seed) {
    // A union id of 0 means having no union.
    std::vector<int> ids = membersOf(realm, 0);
    std::erase_if(ids, [&](int id) {
        return !isScripted(realm.players.get(id)) || approachOf(membershipOf(realm, id).applications, unionId);
    });
    if (ids.empty()) return 0;
    // The same seed picks the same player as long as the list of candidates is the same. The draw
    // runs from 1 to the size, hence the - 1: with three candidates a 3 gives index 2.
    Chance chance(static_cast<std::uint64_t>(seed));
    return ids.at(static_cast<std::size_t>(chance.between("wanderer", 1, static_cast<int>(ids.size())) - 1));
}

// One of each joining limit; of the wished policy where there is one.
void sendInvitations(Realm& realm, int userId, std::int64_t time) {
    Membership& wisher = realm.of<Membership>(userId);
    // Cleared first, so that one wish is answered only once, even where no union fits.
    wisher.wished_at = 0;
    for (const int limit : {UnionConstant::JOINING_LIMIT_AUTO, UnionConstant::JOINING_LIMIT_MANUAL}) {
        const Union* best = nullptr;
        // The first fitting union stays the best unless it misses the wished policy and a later
        // one has it. Where none has it, the first one invites all the same.
        for (const auto& [id, it] : realm.unions)
            if (it->joining_limit == limit && hasAttentiveMaster(realm, *it) && !isFull(realm, id) &&
                (!best || (it->policy == wisher.wish && best->policy != wisher.wish)))
                best = it.get();
        if (best && !approachOf(wisher.invitations, best->union_id))
            wisher.invitations.push_back({best->union_id, time});
    }
}

// Expulsions, invitations and acceptances, in the order of their times.
void settleMatters(Realm& realm, std::int64_t now) {
    // Matters are gathered first and settled afterwards, because settling changes the memberships
    // that this loop reads. They hold ids and look at the state again when their turn comes, as an
    // earlier matter may have changed it. Equal times keep the order in which they were put in.
    std::multimap<std::int64_t, std::function<void(std::int64_t)>> matters;
    for (const auto& entry : realm.shelf<Membership>()) {
        const int id = entry.first;
        const Membership& it = *entry.second;
        const auto accept = [&](const Approach& approach) {
            // An approach made at 1000 is accepted at 1030, and join() gets that time even when
            // the request comes hours later.
            matters.emplace(approach.time + ACCEPTING, [&realm, id, unionId = approach.union_id](std::int64_t time) {
                // Of several approaches the earliest that succeeds wins, and the later ones end
                // here.
                if (realm.players.get(id).union_id != 0) return;
                if (realm.unions.has(unionId) && !isFull(realm, unionId)) return join(realm, id, unionId, time);
                // The union is gone or full. Without this the same approach would come up again
                // with every request.
                Membership& refused = realm.of<Membership>(id);
                for (auto* const list : {&refused.applications, &refused.invitations})
                    std::erase_if(*list, [=](const Approach& each) { return each.union_id == unionId; });
            });
        };
        if (it.expelled_at != 0)
            matters.emplace(it.expelled_at, [&realm, id](std::int64_t time) {
                if (membershipOf(realm, id).expelled_at != 0) leave(realm, id, time, Chat::EXPELLED);
            });
        if (it.wished_at != 0)
            matters.emplace(it.wished_at + INVITING, [&realm, id](std::int64_t time) {
                if (membershipOf(realm, id).wished_at != 0) sendInvitations(realm, id, time);
            });
        for (const Approach& application : it.applications) {
            // Those who ask an account's union wait for its player.
            const Union* const asked = realm.unions.find(application.union_id);
            // An application to a union that no longer exists also goes to accept(), which erases
            // it. A scripted master takes anyone, but one who is neither scripted nor played takes
            // only applicants who are not scripted.
            if (!asked || (hasAttentiveMaster(realm, *asked) &&
                           (isScripted(realm.players.get(asked->master_id)) || !isScripted(realm.players.get(id)))))
                accept(application);
        }
        // Invitations to the others stay in the list until they apply themselves.
        if (isScripted(realm.players.get(id))) std::ranges::for_each(it.invitations, accept);
    }
    // What is not due yet is simply dropped and gathered again next time. An invitation sent
    // during this loop is not among the matters, so it waits for a later call.
    for (const auto& [time, settle] : matters)
        if (time <= now) settle(time);
}

// Makes up for the recruiting turns since the last call, each at its own time, which is also the
// seed for wanderer().
void recruit(Realm& realm, const Union& own, std::int64_t now) {
    const int unionId = own.union_id;
    const std::int64_t since = realm.shelf<Board>().get(unionId).recruited_at;
    if (now < since + RECRUITING) return;
    // Moves on by whole turns, so the remainder counts towards the next one: with 1000 before and
    // 1150 now it becomes 1120, and the turns are 1060 and 1120. Set before the loop, so turns
    // that an early return skips are used up as well.
    realm.of<Board>(unionId).recruited_at = now - (now - since) % RECRUITING;
    for (std::int64_t time = since + RECRUITING; time <= now; time += RECRUITING) {
        const int id = wanderer(realm, unionId, time);
        // Counted anew each turn, since the turn before may have added a member or an applicant.
        if (id == 0 || membersOf(realm, unionId).size() >= ENOUGH_MEMBERS ||
            applicantsOf(realm, unionId).size() >= ENOUGH_APPLICANTS)
            return;
        if (own.joining_limit == UnionConstant::JOINING_LIMIT_AUTO) {
            join(realm, id, unionId, time);
        } else {
            realm.of<Membership>(id).applications.push_back({unionId, time});
        }
    }
}

void chat(Realm& realm, int unionId, std::int64_t now) {
    const Shelf<Board>& boards = realm.shelf<Board>();
    // With 1000 before and 1500 now there are two turns, and talked_at moves to 1480.
    const std::int64_t since = boards.get(unionId).talked_at, turns = (now - since) / CHATTING;
    if (turns != 0) realm.of<Board>(unionId).talked_at = since + turns * CHATTING;
    // After 25 missed turns this starts at 16, so only the last ten are talked through.
    for (auto turn = std::max<std::int64_t>(turns - std::int64_t{POSTS_AFTER_ABSENCE}, 0) + 1; turn <= turns; ++turn)
        talk(realm, unionId, "idle", since + turn * CHATTING);

    const auto hasCome = [now](const Chat& it) { return it.created <= now; };
    if (std::ranges::none_of(boards.get(unionId).due, hasCome)) return;
    std::vector<Chat>& due = realm.of<Board>(unionId).due;
    std::vector<Chat> written;
    std::ranges::copy_if(due, std::back_inserter(written), hasCome);
    // Lines whose time has come leave the list whether they are written or not, so none comes
    // twice.
    std::erase_if(due, hasCome);
    std::ranges::stable_sort(written, {}, &Chat::created);
    // With 14 lines this is 4, and the last ten are written. The min() keeps the unsigned
    // difference from wrapping round when there are fewer.
    const std::size_t first = written.size() - std::min(written.size(), POSTS_AFTER_ABSENCE);
    // Whoever has left the union since is silent. This is tested after the cut, so fewer than ten
    // lines may appear.
    for (std::size_t i = first; i < written.size(); ++i)
        if (realm.players.get(written[i].user_id).union_id == unionId) writeOnBoard(realm, unionId, written[i]);
}

void catchUp(Call& call) {
    // Comes first, because an expulsion or an acceptance can change the caller's union, which is
    // looked up next.
    settleMatters(call.realm, call.now);
    const Union* const own = call.realm.unions.find(call.player.union_id);
    if (!own || !call.realm.shelf<Board>().has(own->union_id)) return;
    recruit(call.realm, *own, call.now);
    chat(call.realm, own->union_id, call.now);
}

// Fills in only what is still absent, so running it again leaves existing memberships and boards
// alone.
void seed(Realm& realm, const MasterData&, std::int64_t now) {
    // Points follow the rank, with a spread below 500 by id: rank 20 and id 30 give 2400 + 1110 %
    // 500 = 2510.
    for (const auto& [id, player] : realm.players)
        if (player->union_id != 0 && !realm.shelf<Membership>().has(id))
            realm.of<Membership>(id).point = player->status.rank * 120 + id * 37 % 500;

    for (const auto& [id, it] : realm.unions) {
        if (realm.shelf<Board>().has(id)) continue;
        Board& board = realm.of<Board>(id);
        // Both clocks start now. Left at 0, they would make recruit() and chat() count turns from
        // the beginning of time.
        board.talked_at = board.recruited_at = now;
        if (isScripted(realm.players.get(it->master_id)) || it->joining_limit == UnionConstant::JOINING_LIMIT_AUTO)
            continue;
        // An account that leads a union finds applicants.
        for (int count = 1; count <= static_cast<int>(ENOUGH_APPLICANTS); ++count)
            if (const int applicant = wanderer(realm, id, count))
                realm.of<Membership>(applicant).applications.push_back({id, now - count * 5400});
    }

    constexpr int BETWEEN_POSTS = 1500;
    const std::vector<FirstPost> posts = rows<FirstPost>("union_board");
    for (auto post = posts.begin(); post != posts.end(); ++post) {
        if (!realm.isNew("board/" + std::to_string(post->line)) || !realm.unions.has(post->union_id)) continue;
        // Counts this post and the later ones of the same union, so the table is in order of time:
        // a union's last post is 1500 seconds old, and the third from the end 4500.
        const auto age = std::ranges::count(post, posts.end(), post->union_id, &FirstPost::union_id) * BETWEEN_POSTS;
        writeOnBoard(realm, post->union_id, {post->player_id, Chat::POST, post->text, now - age});
    }
}

} // namespace

Feature unionLifeFeature() {
    return {.seed = seed, .catchUp = catchUp};
}

} // namespace sample
