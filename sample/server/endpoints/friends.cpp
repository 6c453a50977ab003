// Finding each other, applying, answering and parting. Every change is made on both sides at once.
#include "sample/server/Endpoint.h"
#include "sample/server/people.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// Limits only what a player has sent and not the requests that come in.
constexpr std::size_t MOST_APPLICATIONS = 30;
constexpr int ACCEPT = 1, REFUSE = 2;

using Relations = std::vector<Relation>;

bool holds(const Relations& relations, int id) {
    return std::ranges::count(relations, id, &Relation::user_id) > 0;
}

// An ID that isn't there changes nothing, so callers needn't look first.
void drop(Relations& relations, int id) {
    std::erase_if(relations, [id](const Relation& relation) { return relation.user_id == id; });
}

bool isFull(const Player& player) {
    return std::ssize(player.friends) >= player.status.max_friend;
}

// Gives back when it was made.
std::int64_t endApplication(Player& applicant, Player& asked) {
    // The time has to be read before the drops, which remove the entry it stands in. It is 0 if
    // the asked player holds no such request.
    const auto request = std::ranges::find(asked.requests, applicant.id(), &Relation::user_id);
    const std::int64_t created = request == asked.requests.end() ? 0 : request->created;
    drop(applicant.applies, asked.id());
    drop(asked.requests, applicant.id());
    return created;
}

// The order of the arguments matters, since the application is looked up as one from the first to
// the second. The friendship keeps the time of the application, not that of the answer.
void accept(Player& applicant, Player& asked) {
    const std::int64_t created = endApplication(applicant, asked);
    applicant.friends.push_back({asked.id(), created});
    asked.friends.push_back({applicant.id(), created});
}

// Turning down the player's own ID also makes sure that the callers, who change both sides, never
// hold the same player twice.
Player& otherPlayer(Call& call) {
    const int id = call.fields.integer("friend_user_id");
    if (id == call.player.id()) complain("nobody is their own friend");
    return call.realm.players.change(id);
}

void refuseFriend(const Player& player, const Player& other) {
    if (holds(player.friends, other.id())) refuse(ErrorCode::FRIEND_ALREADEY_FRIEND, "すでにフレンドです。");
}

// The player's own list is looked at first, so if both are full, that is the one reported.
void refuseFullLists(const Player& player, const Player& other) {
    if (isFull(player)) refuse(ErrorCode::FRIEND_LIMIT, "フレンドの人数が上限に達しています。");
    if (isFull(other)) refuse(ErrorCode::FRIEND_OTHER_LIMIT, "相手のフレンドの人数が上限に達しています。");
}

Value searchFriend(Call& call) {
    const Player& player = call.player;
    const Player* const found = playerWithCustomerId(call.realm, call.fields["friend_user_customer_id"]);
    if (!found) refuse(ErrorCode::FRIEND_CUSTOMER_ID_NOT_FOUND, "そのIDのプレイヤーは見つかりませんでした。");
    if (found->id() == player.id()) refuse(ErrorCode::FRIEND_OWN_CUSTOMER_ID, "それは、あなた自身のIDです。");
    refuseFriend(player, *found);
    // An application in either direction counts, whoever made it.
    if (holds(player.applies, found->id()) || holds(player.requests, found->id()))
        refuse(ErrorCode::FRIEND_ALREADY_REGISTERED, "このプレイヤーとは、フレンド申請の途中です。");
    return card(*found);
}

Value createFriendApply(Call& call) {
    Player &player = call.player, &other = otherPlayer(call);
    if (holds(player.applies, other.id())) refuse(ErrorCode::FRIEND_ALREADEY_APPLY, "すでに申請しています。");
    if (holds(player.requests, other.id()))
        refuse(ErrorCode::FRIEND_ALREADEY_REQUEST, "このプレイヤーからの申請が届いています。");
    refuseFriend(player, other);
    // Looked at here and again when the request is accepted, because either list may fill up in
    // between.
    refuseFullLists(player, other);
    if (player.applies.size() >= MOST_APPLICATIONS)
        refuse(ErrorCode::FRIEND_APPLY_LIMIT, "返事を待っている申請が多すぎます。");
    // Both sides get the same time; accept later reads it from the requests of the one asked.
    player.applies.push_back({other.id(), call.now});
    other.requests.push_back({player.id(), call.now});
    return {};
}

// Here the caller is the one who was asked, so the other player goes first into accept and
// endApplication.
Value putFriendRequest(Call& call) {
    Player &player = call.player, &applicant = otherPlayer(call);
    const int reply = call.fields.integer("reply", ACCEPT, REFUSE);
    if (!holds(player.requests, applicant.id()))
        refuse(ErrorCode::FRIEND_REQUEST_NOT_FOUND, "この申請は、すでに撤回されています。");
    if (reply == ACCEPT) {
        // Only accepting needs room: a player with a full list can still refuse. If there is no
        // room, the request stays open.
        refuseFullLists(player, applicant);
        accept(applicant, player);
    } else {
        endApplication(applicant, player);
    }
    return {};
}

Value cancelFriendApply(Call& call) {
    Player& asked = otherPlayer(call);
    if (!holds(call.player.applies, asked.id()))
        refuse(ErrorCode::FRIEND_APPLY_NOT_FOUND, "この申請には、すでに返事が届いています。");
    endApplication(call.player, asked);
    return {};
}

// It isn't checked whether the two were friends. Doing it twice gives the same answer and changes
// nothing more.
Value deleteFriend(Call& call) {
    Player& other = otherPlayer(call);
    drop(call.player.friends, other.id());
    drop(other.friends, call.player.id());
    return {};
}

// Everybody is given the first friends and requests without their knowing. Here they learn of it.
void tellNeighbours(Realm& realm, const Player& player) {
    // The second argument names the list to write on the other side: a friend belongs among their
    // friends, but a request to this player belongs among their applications.
    const auto mirror = [&](const Relations& own, Relations Player::*theirs) {
        for (const Relation& relation : own) {
            const int id = relation.user_id;
            // Only neighbours with a temper are told. The entry is looked for first, so running
            // this at each call adds nothing twice, and a neighbour is fetched for writing only if
            // there is something to write.
            if (!temperOf(id).empty() && !holds(realm.players.get(id).*theirs, player.id()))
                (realm.players.change(id).*theirs).push_back({player.id(), relation.created});
        }
    };
    mirror(player.friends, &Player::friends);
    mirror(player.requests, &Player::applies);
}

// Those whom nobody plays have made up their minds by the time the applicant looks again.
void answerApplications(Call& call) {
    Player& player = call.player;
    // Goes through a copy, because accept and endApplication take entries out of the player's own
    // list.
    for (const Relation& application : Relations(player.applies)) {
        const std::string_view temper = temperOf(application.user_id);
        if (temper == "refuses") {
            endApplication(player, call.realm.players.change(application.user_id));
        } else if ((temper == "accepts" || temper == "lends") && !isFull(player) &&
                   !isFull(call.realm.players.get(application.user_id))) {
            accept(player, call.realm.players.change(application.user_id));
        }
    }
}

void catchUp(Call& call) {
    tellNeighbours(call.realm, call.player);
    // Answers come only with these two endpoints. Until then an application stays open and can be
    // cancelled.
    if (call.endpoint == "get_app_data" || call.endpoint == "get_mypage_data") answerApplications(call);
}

} // namespace

Feature friendsFeature() {
    return {.endpoints =
                {
                    {"search_friend", Base::Session, {"friend_user_customer_id"}, searchFriend},
                    {"create_friend_apply", Base::Update, {"friend_user_id"}, createFriendApply},
                    {"put_friend_request", Base::Update, {"friend_user_id", "reply"}, putFriendRequest},
                    {"cancel_friend_apply", Base::Update, {"friend_user_id"}, cancelFriendApply},
                    {"delete_friend", Base::Update, {"friend_user_id"}, deleteFriend},
                },
            .catchUp = catchUp};
}

} // namespace sample
