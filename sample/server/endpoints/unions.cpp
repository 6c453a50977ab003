// Finding, joining, founding, running and leaving a union.
#include "client/server/data/UnionConstant.h"
#include "sample/server/unionRules.h"
#include "stage/base/text16.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// These reach the rules only through the config at the end of the file: refuseMembers() and
// createUnion() read them from there, as the client can.
constexpr int UNLOCKING_QUEST = 34, FOUNDING_RANK = 15;
// What can be typed, three times: "***" may be longer than the word that it masks.
constexpr std::size_t LONGEST_NAME = 3 * 7, LONGEST_TEXT = 3 * 100;

// Stands at the start of each request made without a union. Besides members it also turns away
// players who have not cleared the quest that opens the unions.
void refuseMembers(const Call& call) {
    if (call.player.union_id != 0) refuse(ErrorCode::UNION_ALREADY_JOINED, "すでにユニオンに加入しています。");
    const int quest = call.config["union_create_necessary"]["clear_quest_id"].toInt32();
    if (std::ranges::count(call.player.quests, quest) == 0) refuse(0, "ユニオンは、まだ利用できません。");
}

void refuseFull(const Call& call, int unionId) {
    if (isFull(call.realm, unionId)) refuse(0, "このユニオンは満員です。");
}

std::string textOf(const Call& call, const char* field, std::size_t longest) {
    // Comes before the measuring, so that the text that is measured is also the one that is kept.
    const std::string text = stage::validUtf8(call.fields[field]);
    if (stage::length16(text) > longest) refuse(0, "文字数が多すぎます。");
    return text;
}

// Shared by founding and changing. The union must have its id already, because the search for
// equal names uses it to pass over the union itself.
void takeSettings(const Call& call, Union& it) {
    it.name = textOf(call, "name", LONGEST_NAME);
    if (it.name.empty()) refuse(ErrorCode::ESSENTIAL_ITEM_NOT_INPUT, "ユニオン名が入力されていません。");
    // Without the comparison of ids, a union could not change its comment and keep its name.
    for (const auto& [id, other] : call.realm.unions)
        if (id != it.union_id && other->name == it.name)
            refuse(ErrorCode::UNION_DEPLICATE_NAME, "そのユニオン名は、すでに使われています。");
    // Here a definite policy is needed, while searchUnion() and setWish() also take 0.
    it.policy = call.fields.integer("policy", UnionConstant::POLICY_MATTARI, UnionConstant::POLICY_HONKIMODE);
    it.joining_limit =
        call.fields.integer("joining_limit", UnionConstant::JOINING_LIMIT_AUTO, UnionConstant::JOINING_LIMIT_MANUAL);
    it.comment = textOf(call, "comment", LONGEST_TEXT);
}

// Sample players never log in, but whoever appears on the board has played.
std::int64_t lastAccess(const Call& call, const Player& player) {
    if (player.id() == call.player.id()) return call.now;
    // The later of the last login and the newest line on the union's board: a login at 500 and
    // posts at 700 and 900 give 900. Reward lines do not count as a sign of presence.
    std::int64_t time = player.last_login;
    if (const Board* const board = call.realm.shelf<Board>().find(player.union_id))
        for (const Chat& chat : board->chats)
            if (chat.user_id == player.id() && chat.type != Chat::REWARD) time = std::max(time, chat.created);
    return time;
}

// The one form in which a player appears to the others here, be it as member, master, applicant or
// wisher. The handlers add their own fields to it.
Value memberObject(const Call& call, int userId) {
    const Player& player = call.realm.players.get(userId);
    const Membership& membership = membershipOf(call.realm, userId);
    Value object = card(player, membership.joined);
    object.set("last_access", lastAccess(call, player));
    // A wish below 0 is sent as 0.
    object.set("policy", std::max(wishOf(call.realm, player), 0));
    object.set("point", membership.point);
    // Marks a member whose expulsion is set but not yet carried out, and who can still be kept by
    // cancelExpulsion().
    object.set("deleted", membership.expelled_at != 0 ? UnionConstant::DELETED_ON : UnionConstant::DELETED_OFF);
    return object;
}

Value unionEntry(const Call& call, const Union& it) {
    Value entry = unionStatus(call.realm, it);
    // These entries go to players outside the union, and the memo is for its members, who get it
    // through getStatus().
    entry.remove("memo");
    entry.set("requested", approachOf(membershipOf(call.realm, call.player.id()).applications, it.union_id) ? 1 : 0);
    entry.set("union_leader_data", memberObject(call, it.master_id));
    return entry;
}

// The member whom the master's request names.
int otherMember(const Call& call) {
    // The union comes from the caller and not from the request, so a master can reach only the
    // members of the own union.
    const int unionId = ledUnion(call).union_id;
    const Player* const other = call.realm.players.find(call.fields.integer("user_id"));
    if (!other || other->union_id != unionId) refuse(0, "このプレイヤーは、ユニオンのメンバーではありません。");
    // Keeps a master from expelling themselves or handing the union over to themselves.
    if (other->id() == call.player.id()) refuse(0, "自分自身は選べません。");
    return other->id();
}

// --- Without a union ---

Value searchUnion(Call& call) {
    refuseMembers(call);
    const std::string name = textOf(call, "name", LONGEST_NAME);
    // For the policy as for the limit, 0 means that any will do.
    const int policy = call.fields.integer("policy", 0, UnionConstant::POLICY_HONKIMODE);
    const int limit = call.fields.integer("joining_limit", 0, UnionConstant::JOINING_LIMIT_MANUAL);
    Value found = Value::list();
    // Part of a name is enough, but upper and lower case must agree. An empty name is found in
    // every union.
    for (const auto& [id, it] : call.realm.unions)
        if (it->name.find(name) != std::string::npos && (policy == 0 || it->policy == policy) &&
            (limit == 0 || it->joining_limit == limit))
            found.add(unionEntry(call, *it));
    return found;
}

Value createUnion(Call& call) {
    refuseMembers(call);
    if (call.player.status.rank < call.config["union_create_necessary"]["rank"].toInt32())
        refuse(0, "ユニオンを結成するには、ランクが足りません。");
    // The id is settled first, since the settings, the membership and the board all need it.
    Union founded{.union_id = call.realm.unions.nextId(), .rate = 1000, .master_id = call.player.id()};
    // Checked before the union is stored, so a refused name leaves no union behind.
    takeSettings(call, founded);
    call.realm.unions.put(founded.union_id, founded);
    // Follows put(), so that the union is there when its first member comes in.
    join(call.realm, call.player.id(), founded.union_id, call.now);
    Board& board = call.realm.of<Board>(founded.union_id);
    // Recruiting and chatting count their turns from these times. At 0 the next request would have
    // to make up for all the turns since the epoch.
    board.talked_at = board.recruited_at = call.now;
    return {{"union_id", founded.union_id}};
}

Value apply(Call& call) {
    refuseMembers(call);
    const Union* const it = call.realm.unions.find(call.fields.integer("union_id"));
    if (!it) refuse(0, "このユニオンは解散しました。");
    refuseFull(call, it->union_id);
    // Nobody has to answer here. With the other limit the application waits, either for the
    // master's reply or for settleMatters(), which accepts it after 30 seconds where the clock
    // answers for the master.
    if (it->joining_limit == UnionConstant::JOINING_LIMIT_AUTO) {
        join(call.realm, call.player.id(), it->union_id, call.now);
        return {};
    }
    std::vector<Approach>& applications = call.own<Membership>().applications;
    // Keeps one entry for each union, so that answering it once settles it.
    if (approachOf(applications, it->union_id)) refuse(0, "このユニオンには、すでに申請しています。");
    applications.push_back({it->union_id, call.now});
    return {};
}

Value setWish(Call& call) {
    refuseMembers(call);
    Membership& own = call.own<Membership>();
    own.wish = call.fields.integer("policy", 0, UnionConstant::POLICY_HONKIMODE);
    // Starts the wait of five seconds after which invitations are sent. A second wish in that time
    // begins it anew: wishes at 1000 and 1003 are answered at 1008.
    own.wished_at = call.now;
    return {};
}

Value getInvitations(Call& call) {
    refuseMembers(call);
    Value list;
    // An invitation from a union that has since been dissolved stays in the list but is not shown.
    for (const Approach& invitation : membershipOf(call.realm, call.player.id()).invitations)
        if (const Union* const it = call.realm.unions.find(invitation.union_id)) list.add(unionEntry(call, *it));
    return list;
}

// --- Every member ---

Value getStatus(Call& call) {
    return unionStatus(call.realm, ownUnion(call));
}

Value getMembers(Call& call) {
    const auto pointsOf = [&](int id) { return membershipOf(call.realm, id).point; };
    std::vector<int> members = membersOf(call.realm, ownUnion(call).union_id);
    // Most points first. Members with equal points keep the order in which membersOf() gives them.
    std::ranges::stable_sort(members, std::greater(), pointsOf);
    Value list;
    for (const int id : members) {
        Value member = memberObject(call, id);
        // One more than the number of members with more points, so equals share a place and the
        // next one is skipped: 300, 200, 200 and 100 are ranked 1, 2, 2 and 4.
        member.set("point_rank",
                   1 + std::ranges::count_if(members, [&](int other) { return pointsOf(other) > pointsOf(id); }));
        list.add(member);
    }
    return list;
}

Value secede(Call& call) {
    (void)ownUnion(call);
    // Takes effect at once, unlike an expulsion, which waits for the end of the day.
    leave(call.realm, call.player.id(), call.now);
    return {};
}

Value finishTutorial(Call& call) {
    call.player.status.unionTutorialFlg = 1;
    return {};
}

// --- The master ---

Value changeUnion(Call& call) {
    // The union from ledUnion() serves for its id, and change() gives the entry that may be
    // written to.
    Union& own = call.realm.unions.change(ledUnion(call).union_id);
    takeSettings(call, own);
    // Read here and not in takeSettings(), because create_union has no such field.
    own.memo = textOf(call, "memo", LONGEST_TEXT);
    return {};
}

Value expel(Call& call) {
    // Only sets the time, which is the next start of a day: at 15:00 nine hours remain. Until then
    // the player is still a member, and settleMatters() carries it out with the first request
    // after that.
    call.realm.of<Membership>(otherMember(call)).expelled_at = startOfDay(call.now) + DAY;
    return {};
}

Value cancelExpulsion(Call& call) {
    // Enough to call it off, since settleMatters() takes 0 to mean that no expulsion is set.
    call.realm.of<Membership>(otherMember(call)).expelled_at = 0;
    return {};
}

Value changeMaster(Call& call) {
    // The check that the caller leads the union lies in otherMember(), which asks ledUnion().
    handOver(call.realm, call.player.union_id, otherMember(call), call.now);
    return {};
}

Value getApplicants(Call& call) {
    const int unionId = ledUnion(call).union_id;
    Value list;
    for (const int id : applicantsOf(call.realm, unionId)) {
        Value applicant = memberObject(call, id);
        // Used without a test for null, relying on applicantsOf() to list only those who have an
        // application to this union.
        applicant.set("applied", approachOf(membershipOf(call.realm, id).applications, unionId)->time);
        list.add(applicant);
    }
    return list;
}

Value answerApplicant(Call& call) {
    const int unionId = ledUnion(call).union_id, userId = call.fields.integer("user_id");
    const int reply = call.fields.integer("reply", UnionConstant::REPLY_OK, UnionConstant::REPLY_NG);
    // The master's list may be old: the applicant can have joined another union in the meantime.
    if (!approachOf(membershipOf(call.realm, userId).applications, unionId)) refuse(0, "この申請は、もうありません。");
    if (reply == UnionConstant::REPLY_OK) {
        // Asked only when accepting, so a full union can still turn applicants down.
        refuseFull(call, unionId);
        join(call.realm, userId, unionId, call.now);
    } else {
        // Takes away just the application to this union. Those to others go on waiting.
        std::erase_if(call.realm.of<Membership>(userId).applications,
                      [&](const Approach& it) { return it.union_id == unionId; });
    }
    return {};
}

Value searchWishers(Call& call) {
    const int unionId = ledUnion(call).union_id;
    Value list;
    // Goes through the players without a union, as a wish counts only for them.
    for (const int id : membersOf(call.realm, 0)) {
        if (wishOf(call.realm, call.realm.players.get(id)) == Membership::NO_WISH) continue;
        Value wisher = memberObject(call, id);
        // Lets the client mark those who already have an invitation from this union.
        wisher.set("invited", approachOf(membershipOf(call.realm, id).invitations, unionId) ? 1 : 0);
        list.add(wisher);
    }
    return list;
}

Value invite(Call& call) {
    const int unionId = ledUnion(call).union_id;
    refuseFull(call, unionId);
    const Player& other = call.realm.players.get(call.fields.integer("user_id"));
    // Tested again, because the player may have joined a union or dropped the wish since the
    // search.
    if (other.union_id != 0) refuse(0, "このプレイヤーは、すでにユニオンに加入しています。");
    if (wishOf(call.realm, other) == Membership::NO_WISH) refuse(0, "このプレイヤーは、勧誘を希望していません。");
    std::vector<Approach>& invitations = call.realm.of<Membership>(other.id()).invitations;
    // Inviting twice is no error, but the first invitation and its time remain. A scripted player
    // accepts 30 seconds after that time, while the others have to apply themselves.
    if (!approachOf(invitations, unionId)) invitations.push_back({unionId, call.now});
    return {};
}

} // namespace

// Requests that change something have Base::Update here, and those that only read have
// Base::Session.
Feature unionsFeature() {
    return {
        .endpoints =
            {
                {"search_union", Base::Session, {"name", "policy", "joining_limit"}, searchUnion},
                {"create_union", Base::Update, {"name", "policy", "joining_limit", "comment"}, createUnion},
                {"create_union_member_apply", Base::Update, {"union_id"}, apply},
                {"set_union_invitation", Base::Update, {"policy"}, setWish},
                {"get_union_member_invitation_list", Base::Session, {}, getInvitations},
                {"get_union_status", Base::Session, {}, getStatus},
                {"get_union_member_list", Base::Session, {}, getMembers},
                {"secession_union", Base::Update, {}, secede},
                {"chg_gvg_tutorial_status", Base::Update, {}, finishTutorial},
                {"chg_union", Base::Update, {"name", "policy", "joining_limit", "comment", "memo"}, changeUnion},
                {"delete_union_member", Base::Update, {"user_id"}, expel},
                {"cancel_delete_union_member", Base::Update, {"user_id"}, cancelExpulsion},
                {"chg_union_leader", Base::Update, {"user_id"}, changeMaster},
                {"get_union_member_request_list", Base::Session, {}, getApplicants},
                {"put_union_member_request", Base::Update, {"user_id", "reply"}, answerApplicant},
                {"search_union_member", Base::Session, {}, searchWishers},
                {"exec_union_member_invitation", Base::Update, {"user_id"}, invite},
            },
        .config = {{"union_create_necessary", Value{{"clear_quest_id", UNLOCKING_QUEST}, {"rank", FOUNDING_RANK}}}}};
}

} // namespace sample
