/*
 * Plays a union's daily battle without a timer: whenever advanceFront is called, it works out
 * second by second what the scripted members have done since fought_to. Each deed goes through
 * Front::record, which keeps points, combos and the latest deeds. The own union's deeds are then
 * told on its board, and once the last window has closed the ranking is told and the rates move.
 * The chance is seeded with the time and the union, so the outcome does not depend on how often
 * one asks. The defense is kept apart from this, as pairs of owner and unit that are checked
 * against the lent units at each reading.
 */
#include "sample/server/unionFront.h"

#include "client/ui/widgets/HTMLTextField.h"
#include "client/utils/ItemType.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

using stage::Value;

namespace sample {

// One place in the defense. Two zeros stand for an empty place, so that the later ones keep their
// positions.
struct Guard {
    int user_id = 0, user_unit_id = 0;
};
FIELDS(Guard, user_id, user_unit_id)

struct Defense { // of a union
    static constexpr const char* SHELF = "defense";
    std::vector<Guard> guards; // by position
};
FIELDS(Defense, guards)

namespace {

constexpr int TURN = 30; // seconds between two deeds of a union
constexpr std::size_t OPPONENTS = 3, DEEDS_KEPT = 100, TOLD_AFTER_ABSENCE = 30;
// The others act all day long, so each deed counts little: a few of a person's attacks must still change the ranking.
constexpr int POINTS_OF_A_WIN = 12, POINTS_OF_SUPPORT = 1, BONUS_OF_SUPPORT = 1;
constexpr int RATE_STEP = 12;                               // for each union that one leaves behind in a day
// Below 1300 is class 1, and from 1900 on it is class 4.
constexpr std::array RATES_OF_CLASSES = {1300, 1600, 1900}; // from which on a union is of the next class
constexpr int WINS_TO_A_REWARD = 6, REWARD_GOLD = 300;

const TUserUnitModelData* unitWithId(const Player& player, int userUnitId) {
    const auto found = std::ranges::find(player.units, userUnitId, &TUserUnitModelData::user_unit_id);
    return found == player.units.end() ? nullptr : &*found;
}

// The windows of the day that `time` falls in. The config numbers them from "1", and the first
// missing number ends the list. Its start and end are seconds after midnight: a start of 36000 is
// 10:00. They must be in order of time, since fightUntil takes the last one for the end of the
// day's battle.
std::vector<BattleWindow> windowsOn(const Value& config, std::int64_t time) {
    std::vector<BattleWindow> windows;
    const Value& all = config["union_battle_period"];
    for (int number = 1; all.has(std::to_string(number)); ++number) {
        const Value& it = all[std::to_string(number)];
        windows.push_back({number, startOfDay(time) + it["start"].toInt32(), startOfDay(time) + it["end"].toInt32()});
    }
    return windows;
}

std::optional<BattleWindow> windowAt(const std::vector<BattleWindow>& windows, std::int64_t time) {
    for (const BattleWindow& window : windows)
        if (window.start <= time && time <= window.end) return window;
    return std::nullopt;
}

// The own union comes first, then up to three others with the nearest rates: for a rate of 1500,
// one of 1450 comes before one of 1600. A union with fewer than two members can't fight. Without
// any opponent the list is empty, so a list that isn't empty has at least two sides, which act
// needs to find a target.
std::vector<Side> match(const Realm& realm, const Union& own) {
    const auto canFight = [&](int id) { return membersOf(realm, id).size() >= 2; };
    std::vector<const Union*> others;
    for (const auto& [id, other] : realm.unions)
        if (id != own.union_id && canFight(id)) others.push_back(other.get());
    if (others.empty() || !canFight(own.union_id)) return {};
    std::ranges::stable_sort(others, {}, [&](const Union* it) { return std::abs(it->rate - own.rate); });
    others.resize(std::min(others.size(), OPPONENTS));
    std::vector<Side> sides{{.union_id = own.union_id, .name = own.name}};
    for (const Union* other : others) sides.push_back({.union_id = other->union_id, .name = other->name});
    return sides;
}

// One union's turn: an attack, or support, now and then by many at once.
Deed act(Front& front, std::size_t side, const std::vector<const Player*>& members, std::int64_t time) {
    // The same second and union give the same draws. Unions whose ids differ by less than 1009
    // don't share a seed, not even at different seconds.
    Chance chance(static_cast<std::uint64_t>(time * 1009 + front.sides[side].union_id));
    const auto below = [&](std::size_t count) {
        return static_cast<std::size_t>(chance.between("deed", 1, static_cast<int>(count)) - 1);
    };
    const Player& member = *members[below(members.size())];
    Deed deed{.union_id = front.sides[side].union_id, .user_id = member.id(), .time = time};
    // Of 100 rolls, 0 to 47 are won attacks, 48 to 59 lost ones, and the rest is support.
    if (const std::size_t roll = below(100); roll < 60) {
        // Steps on by at least one and by less than a full round, so a union can't hit itself: of
        // four sides, side 2 reaches 3, 0 or 1.
        deed.to_union_id = front.sides[(side + 1 + below(front.sides.size() - 1)) % front.sides.size()].union_id;
        deed.leader_unit_id = member.units.front().mst_unit_id;
        deed.result = roll < 48;
        // A loss brings no points, but must be recorded all the same, since it ends the combo.
        front.record(deed, deed.result * POINTS_OF_A_WIN);
    } else {
        deed.command = roll % 2 == 0 ? Deed::YELL : Deed::PRAY;
        // Rolls 60 to 89 count once, 90 to 95 five times and 96 to 99 twelve times. Each is a deed
        // with a number of its own, but the one returned stands for them all and has no number,
        // since record numbers its copy.
        for (int count = roll < 90 ? 1 : roll < 96 ? 5 : 12; count > 0; --count)
            front.record(deed, POINTS_OF_SUPPORT, BONUS_OF_SUPPORT);
    }
    return deed;
}

// Gives the own union's deeds. The unions take turns, so that theirs are spread over the half minute.
std::vector<Deed> fight(const Realm& realm, Front& front, const std::vector<BattleWindow>& windows,
                        std::int64_t until) {
    // Only scripted members act here. Sides without any keep their place as an empty list, because
    // the index must match front.sides.
    std::vector<std::vector<const Player*>> members(front.sides.size());
    for (std::size_t side = 0; side < members.size(); ++side)
        for (const int id : membersOf(realm, front.sides[side].union_id))
            if (isScripted(realm.players.get(id))) members[side].push_back(&realm.players.get(id));

    // 30 / 4 = 7, so the sides act at seconds 0, 7, 14 and 21 of each half minute. Second 28 would
    // be a fifth side's and is skipped.
    constexpr int APART = TURN / (OPPONENTS + 1);
    std::vector<Deed> own;
    // Starts after the last second worked out, so that none is fought twice.
    for (std::int64_t time = front.fought_to + 1; time <= until; ++time) {
        const auto side = static_cast<std::size_t>(time % TURN / APART);
        if (time % TURN % APART != 0 || side >= members.size() || members[side].empty() || !windowAt(windows, time))
            continue;
        const Deed deed = act(front, side, members[side], time);
        if (side == 0) own.push_back(deed);
    }
    // Doesn't go back, even when `until` lies before what has been fought already.
    front.fought_to = std::max(front.fought_to, until);
    return own;
}

void rewardLenders(Realm& realm, const Deed& attack) {
    for (const int id : membersOf(realm, attack.union_id)) {
        // Only people are rewarded, and only those with a unit in the first defense place who had
        // joined before the attack.
        const Player& lender = realm.players.get(id);
        if (lender.isPlayed() && lender.defense_1 != 0 && membershipOf(realm, id).joined < attack.time)
            leaveReward(realm, id, markedName(realm, attack.user_id) + "さんが、あなたのユニットと進軍しました！",
                        {{ItemType::GOLD, 0, REWARD_GOLD}}, attack.time);
    }
}

// Each side with fewer points adds 12 and each with more takes 12; a tie, also that with itself,
// changes nothing. Second of four gives 24 - 12 = +12.
int rateChange(const Front& front, const Side& side) {
    int change = 0;
    for (const Side& other : front.sides)
        change += RATE_STEP * ((side.point > other.point) - (side.point < other.point));
    return change;
}

// A union that somebody plays in has a battle of its own, and moves by that alone.
void rate(Realm& realm, const Front& front) {
    for (const Side& side : front.sides) {
        const bool isOwn = side.union_id == front.sides.front().union_id;
        // Leaves out unions that are gone, and opponents with a front of their own. Otherwise
        // those would be rated once for each battle they appear in.
        if (!realm.unions.has(side.union_id) || (!isOwn && realm.shelf<Front>().has(side.union_id))) continue;
        Union& it = realm.unions.change(side.union_id);
        it.rate = std::max(it.rate + rateChange(front, side), 0);
        // Counts the thresholds reached: 1650 passes 1300 and 1600, so the class is 3.
        it.unionClass =
            1 + static_cast<int>(std::ranges::count_if(RATES_OF_CLASSES, [&](int from) { return it.rate >= from; }));
    }
}

void tellResult(Realm& realm, Front& front, std::int64_t time) {
    const Side& own = front.sides.front();
    // Only sides with more points count, so equal ones share the better rank.
    const auto rank = 1 + std::ranges::count_if(front.sides, [&](const Side& it) { return it.point > own.point; });
    rate(realm, front);
    writeOnBoard(realm, own.union_id,
                 {0, Chat::RANKING,
                  fmt::format("{}は、{}ptで{}位でした。（レート{:+}）", HTMLTextField::escape(own.name), own.point,
                              rank, rateChange(front, own)),
                  time});
    // Keeps later calls on the same day from moving the rates again.
    front.has_result = true;
}

// Fights up to `until` and tells no more than the latest `mostTold` of the own deeds. Those left
// out still count in the front, but bring lenders no reward.
void fightUntil(Call& call, Front& front, std::int64_t until, std::size_t mostTold) {
    const std::vector<BattleWindow> windows = windowsOn(call.config, until);
    const std::vector<Deed> own = fight(call.realm, front, windows, until);
    // Of 50 deeds with 30 to tell, this starts at 20. The min keeps the unsigned difference from
    // wrapping when there are fewer.
    for (std::size_t i = own.size() - std::min(own.size(), mostTold); i < own.size(); ++i) {
        const Deed& deed = own[i];
        // The deeds are worked out with today's members, so a newcomer may have been given some
        // from before joining. Those aren't told.
        if (deed.time < membershipOf(call.realm, deed.user_id).joined) continue;
        tellDeed(call.realm, front, deed);
        // Goes by the clock, not by a count of wins: a win is rewarded when its half minute is a
        // multiple of six, which comes up every three minutes.
        if (deed.result == 1 && deed.time / TURN % WINS_TO_A_REWARD == 0) rewardLenders(call.realm, deed);
    }
    // Strictly after the end, because the last second still belongs to the window.
    if (!front.has_result && !windows.empty() && until > windows.back().end)
        tellResult(call.realm, front, windows.back().end);
}

} // namespace

// --- Defense ---

std::vector<LentUnit> dispatchedUnits(const Realm& realm, int unionId) {
    std::vector<LentUnit> pool;
    for (const int id : membersOf(realm, unionId)) {
        const Player& member = realm.players.get(id);
        // A place that is empty, or whose unit the member no longer has, finds nothing and is left
        // out.
        if (const auto* const unit = unitWithId(member, member.defense_1)) pool.push_back({*unit, 1});
        if (const auto* const unit = unitWithId(member, member.defense_2)) pool.push_back({*unit, 2});
    }
    return pool;
}

// Points into `pool`, so it is valid only as long as that is unchanged. Null when the unit isn't
// lent.
const LentUnit* lentAmong(const std::vector<LentUnit>& pool, int userId, int userUnitId) {
    const auto found = std::ranges::find_if(
        pool, [&](const LentUnit& it) { return it.unit.user_id == userId && it.unit.user_unit_id == userUnitId; });
    return found == pool.end() ? nullptr : &*found;
}

// Reads the stored places, empties those whose unit is no longer lent, makes sure of a leader, and
// stores the outcome. Even a mere look at the party may thus change what is kept.
DefenseParty defenseParty(Realm& realm, int unionId) {
    const std::vector<LentUnit> pool = dispatchedUnits(realm, unionId);
    const std::vector<Guard> guards = realm.of<Defense>(unionId).guards;
    DefenseParty party;
    for (std::size_t i = 0; i < guards.size() && i < party.size(); ++i)
        if (const LentUnit* const lent = lentAmong(pool, guards[i].user_id, guards[i].user_unit_id))
            party[i] = lent->unit;

    if (const auto next = std::ranges::find_if(party, [](const auto& it) { return it.has_value(); });
        next != party.end()) {
        // The first unit found moves to the leader's place and leaves its own empty: (none, A,
        // none, B) becomes (A, none, none, B). A leader already there swaps with itself.
        std::iter_swap(party.begin(), next);
    } else if (!pool.empty()) {
        const int master = realm.unions.get(unionId).master_id;
        // With nobody left, the master's first lent unit leads. If the master lends none, all
        // compare equal and max takes the first of the pool.
        party[0] = std::ranges::max(pool, {}, [&](const LentUnit& it) { return it.unit.user_id == master; }).unit;
    }
    setDefenseParty(realm, unionId, party);
    return party;
}

void setDefenseParty(Realm& realm, int unionId, const DefenseParty& party) {
    std::vector<Guard>& guards = realm.of<Defense>(unionId).guards;
    guards.clear();
    for (const auto& unit : party) guards.push_back(unit ? Guard{unit->user_id, unit->user_unit_id} : Guard());
}

// Without this, defenseParty would look for the old id, not find it among the lent units, and
// empty the place.
void renumberGuard(Realm& realm, const Player& owner, int from, int to) {
    if (owner.union_id == 0) return;
    for (Guard& guard : realm.of<Defense>(owner.union_id).guards)
        if (guard.user_id == owner.id() && guard.user_unit_id == from) guard.user_unit_id = to;
}

Value byPosition(const DefenseParty& party) {
    Value positions;
    for (std::size_t i = 0; i < party.size(); ++i)
        positions.set("position_" + std::to_string(i + 1), party[i] ? toValue(*party[i]) : Value());
    return positions;
}

// --- The battle ---

std::optional<BattleWindow> openWindow(const Call& call) {
    return windowAt(windowsOn(call.config, call.now), call.now);
}

// Null for a union that isn't in this battle. The pointer is valid until `sides` changes.
Side* Front::sideOf(int unionId) {
    const auto found = std::ranges::find(sides, unionId, &Side::union_id);
    return found == sides.end() ? nullptr : &*found;
}

// The deed's union must be one of the sides, as the result of sideOf is used unchecked. The deed
// is a copy, so the caller's keeps its old number.
void Front::record(Deed deed, int points, int bonus) {
    Side& side = *sideOf(deed.union_id);
    side.point += points;
    (deed.command == Deed::YELL ? side.yell : side.pray) += bonus;
    // Only an attack that isn't won ends the combo; support lengthens it like a win.
    side.combo = deed.command == Deed::ATTACK && deed.result != 1 ? 0 : side.combo + 1;
    deed.number = ++last_deed;
    if (deeds.size() >= DEEDS_KEPT) deeds.erase(deeds.begin());
    deeds.push_back(deed);
}

// The order matters: an earlier day is finished first, as its result moves the rates by which
// match then chooses today's opponents. Only after that is the new day fought up to now.
void advanceFront(Call& call) {
    const Union* const own = call.realm.unions.find(call.player.union_id);
    if (!own) return;
    Front& front = call.realm.of<Front>(own->union_id);
    const std::int64_t today = dayOf(call.now);
    // Up to 23:59:59 of the day last fought. With 0 to tell, its single deeds stay off the board,
    // but the ranking is still told.
    if (front.day < today && !front.sides.empty()) fightUntil(call, front, startOfDay(front.fought_to) + DAY - 1, 0);
    // A front without sides is matched again at each call, so a union that had no opponent gets
    // one as soon as there is any. Deed numbers carry on from the old front.
    if (front.day != today || front.sides.empty())
        front = {.day = today,
                 .fought_to = startOfDay(call.now),
                 .sides = match(call.realm, *own),
                 .last_deed = front.last_deed};
    if (front.sides.empty()) return;
    // Follows unions that were renamed since the matching. One that is gone keeps its last name.
    for (Side& side : front.sides)
        if (const Union* const it = call.realm.unions.find(side.union_id)) side.name = it->name;
    fightUntil(call, front, call.now, TOLD_AFTER_ABSENCE);
}

// For an attack, the target must be among the front's sides and the member must have a deck at
// `deckIndex`; `at` throws otherwise. Names are escaped because the text is markup.
void tellDeed(Realm& realm, const Front& front, const Deed& deed, std::size_t deckIndex) {
    Chat chat{.user_id = deed.user_id, .text = markedName(realm, deed.user_id) + "さんが", .created = deed.time};
    if (deed.command == Deed::ATTACK) {
        const auto target = std::ranges::find(front.sides, deed.to_union_id, &Side::union_id);
        chat.type = deed.result == 1 ? Chat::ATTACK_WON : Chat::ATTACK_LOST;
        chat.text += HTMLTextField::escape(target->name) + (deed.result == 1 ? "に勝利しました！" : "に敗れました。");
        const Player& member = realm.players.get(deed.user_id);
        const TUserDeckModelData& deck = member.decks.at(deckIndex);
        Value units = Value::list();
        for (const int id : {deck.position_1, deck.position_2, deck.position_3, deck.position_4})
            if (const auto* const unit = unitWithId(member, id)) units.add(toValue(*unit));
        chat.extra_value = {{"units", units}};
    } else {
        chat.type = deed.command == Deed::YELL ? Chat::YELL : Chat::PRAYER;
        chat.text += deed.command == Deed::YELL ? "エールを送りました！" : "祈りをささげました。";
    }
    writeOnBoard(realm, deed.union_id, chat);
}

} // namespace sample
