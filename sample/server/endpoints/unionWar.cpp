// What a member sees of the union battle and does in it: yells, prayers, and attacks from their start to their end.
#include "client/server/data/UnionConstant.h"
#include "client/utils/ItemType.h"
#include "sample/server/secrets.h"
#include "sample/server/unionFront.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// The refusal in payForDeed() spells out one minute, so its text has to change together with
// NEWCOMER_SECONDS.
constexpr int NEWCOMER_SECONDS = 60, FIRST_HISTORY_SECONDS = 60, LOSS_SECONDS = 600;
constexpr int BOXES = 2, GOLD_IN_A_BOX = 1000;

// One level of an attack. The percentages go to scaled(), and the points are what a win in time is
// worth.
struct Difficulty {
    int hitPoints, strength, speed; // percent of the defenders' own
    int points;
};
// Chosen by the request's difficulty, 1 to 3, less one. At 3, a defender with 1000 hit points
// fights with 2800.
constexpr Difficulty DIFFICULTIES[] = {{50, 50, 100, 300}, {140, 120, 110, 500}, {280, 210, 130, 900}};

// What sets a yell apart from a prayer. The points go both to the front and to the member, the
// bonus only to the front.
struct Support {
    Deed::Command command;
    int cost, points, bonus;
};
constexpr Support YELL{Deed::YELL, UnionConstant::CP_USE_YELL, 100, 250};
constexpr Support PRAYER{Deed::PRAY, UnionConstant::CP_USE_PRAY, 60, 150};

// The number in last_deed means something only together with the union and the day beside it, so
// getStatus() compares all three.
struct Listener { // how far a player has been told of the deeds
    static constexpr const char* SHELF = "front_listener";
    int union_id = 0, last_deed = 0;
    std::int64_t day = 0;
};
FIELDS(Listener, union_id, last_deed, day)

struct LastAttack {
    static constexpr const char* SHELF = "last_attack";
    std::string token; // empty before the first
    // Keeps the unions and the time of the start, against which endAttack() checks what is true at
    // the end.
    Deed deed;
    // The window is the one in which the attack began, even if another has opened since. The
    // highest retry already paid for is in retry_num.
    int deck_index = 0, points = 0, window = 0, retry_num = 0;
    std::int64_t window_end = 0;
    bool has_ended = false;
    Value answer; // to the clear, for a client that never got it

    // The answer is filled only when a win has been paid. That tells a win from a loss, as
    // has_ended is set for both.
    [[nodiscard]] bool isWon() const { return answer.isMap(); }
};
FIELDS(LastAttack, token, deed, deck_index, points, window, retry_num, window_end, has_ended, answer)

double fraction(int bonus) {
    // Corrections are kept in ten-thousandths: 250 is sent as 0.025.
    return bonus / 10000.0;
}

Value supportOf(const Front& front) {
    // The own union's side stands first. Without a battle there are no sides, and a default one
    // supplies the values.
    const Side own = front.sides.empty() ? Side() : front.sides.front();
    return {{"yell_correction", fraction(own.yell)}, {"pray_correction", fraction(own.pray)}, {"combo_num", own.combo}};
}

Value getStatus(Call& call) {
    const Union* const own = call.realm.unions.find(call.player.union_id);
    if (!own) return {{"is_matching", 0}, {"my_union_id", 0}, {"my_union_leader_user_id", 0}};
    const Front& front = call.realm.of<Front>(own->union_id);
    Listener& listener = call.own<Listener>();
    // After a change of union or day the remembered number says nothing about this list of deeds.
    const bool isFirst = listener.union_id != own->union_id || listener.day != front.day;

    Value data = supportOf(front), ranking = Value::list(), history = Value::list();
    for (const Side& side : front.sides)
        ranking.add(Value{{"union_id", side.union_id}, {"name", side.name}, {"point", side.point}});
    // A first look goes by time instead of number: at 1000 it shows deeds from 941 on. Later looks
    // show just what is new since the last one.
    for (const Deed& deed : front.deeds)
        if (isFirst ? deed.time > call.now - FIRST_HISTORY_SECONDS : deed.number > listener.last_deed)
            history.add(toValue(deed));
    // Must follow the loop above, which would otherwise find no deed newer than the last one.
    listener = {own->union_id, front.last_deed, front.day};
    data.set("is_matching", front.sides.empty() ? 0 : 1);
    data.set("my_union_id", own->union_id);
    data.set("my_union_leader_user_id", own->master_id);
    data.set("ranking", ranking);
    data.set("command_history", history);
    return data;
}

Value getAccompanyList(Call& call) {
    const int unionId = ownUnion(call).union_id;
    Value list = Value::list();
    for (const LentUnit& lent : dispatchedUnits(call.realm, unionId)) {
        // Nobody borrows their own unit, and checkLentUnit() refuses it as well.
        if (lent.unit.user_id == call.player.id()) continue;
        Value entry = card(call.realm.players.get(lent.unit.user_id));
        entry.set("accompany_unit_data", toValue(lent.unit));
        // The client names these two ids again in start_union_attack, where checkLentUnit()
        // compares them with the pool.
        entry.set("user_unit_id", lent.unit.user_unit_id);
        entry.set("user_position_id", lent.position);
        list.add(entry);
    }
    Value data = supportOf(call.realm.of<Front>(unionId));
    data.set("accompany_list", list);
    return data;
}

// What every deed begins with.
Front& payForDeed(Call& call, int cost) {
    Front& front = call.realm.of<Front>(ownUnion(call).union_id);
    if (call.now < membershipOf(call.realm, call.player.id()).joined + NEWCOMER_SECONDS)
        refuse(ErrorCode::UNION_RESTRICT_JOINED_TIME, "加入してから1分のあいだは、\nユニオンバトルに参加できません。");
    // The callers build on both conditions: support() and startAttack() read sides.front(), and
    // startAttack() takes the value of openWindow() without testing it.
    if (!openWindow(call) || front.sides.empty()) refuse(0, "現在、ユニオンバトルは開催していません。");
    if (call.player.status.union_cp < cost) refuse(0, "CPが足りません。");
    // Taken after all the checks above, so none of these refusals costs anything.
    call.player.status.union_cp -= cost;
    return front;
}

Value support(Call& call, const Support& kind) {
    Front& front = payForDeed(call, kind.cost);
    const Deed deed{
        .command = kind.command, .union_id = call.player.union_id, .user_id = call.player.id(), .time = call.now};
    // Comes before the answer is put together, so that the answer shows the front with this deed
    // in it.
    front.record(deed, kind.points, kind.bonus);
    call.own<Membership>().point += kind.points;
    tellDeed(call.realm, front, deed);
    Value data = supportOf(front);
    data.set("point", front.sides.front().point);
    return data;
}

// Gives the points that count: none for a win that comes too late, or from one who has left the union.
int endAttack(Call& call, LastAttack& attack, bool isWon) {
    // Set before the early returns, so that an attack also counts as over for one who has left the
    // union.
    attack.has_ended = true;
    if (call.player.union_id != attack.deed.union_id) return 0;
    // Goes by the window of the start. If it ended at 42600 and the allowance is 600, a win at
    // 43200 still counts and one at 43201 does not.
    const bool isInTime = call.now <= attack.window_end + call.config["union_battle_loss_time"].toInt32(LOSS_SECONDS);
    const int points = isWon && isInTime ? attack.points : 0;
    call.own<Membership>().point += points;

    Front& front = call.realm.of<Front>(attack.deed.union_id);
    // The front may have moved on to another day, or no longer have that opponent. The member
    // keeps the points, but nothing is recorded or told.
    if (front.day != dayOf(attack.deed.time) || !front.sideOf(attack.deed.to_union_id)) return points;
    // A copy, because the result and the time of the end belong on the front, while the attack
    // keeps its start.
    Deed deed = attack.deed;
    deed.result = isWon;
    deed.time = call.now;
    front.record(deed, points);
    tellDeed(call.realm, front, deed, static_cast<std::size_t>(attack.deck_index));
    return points;
}

void checkLentUnit(const Call& call) {
    // Fighting without a lent unit is allowed, and then the other two fields are not looked at.
    if (!call.fields.has("accompany_user_id")) return;
    const int lender = call.fields.integer("accompany_user_id");
    const std::vector<LentUnit> pool = dispatchedUnits(call.realm, call.player.union_id);
    const LentUnit* const lent = lentAmong(pool, lender, call.fields.integer("accompany_user_unit_id"));
    // The unit must still be lent from the very position that the client was shown.
    if (!lent || lender == call.player.id() || lent->position != call.fields.integer("accompany_user_position_id"))
        refuse(0, "助っ人が見つかりませんでした。");
}

// Works on its own copy of the party and leaves empty positions empty, so the places of the others
// do not shift.
DefenseParty scaled(DefenseParty party, const Difficulty& difficulty) {
    // Rounds down but never below 1: 999 at 50 percent is 499, and 1 stays 1 where the division
    // alone would give 0.
    const auto scale = [](int& value, int percent) { value = std::max(value * percent / 100, 1); };
    for (auto& unit : party) {
        if (!unit) continue;
        scale(unit->hp, difficulty.hitPoints);
        scale(unit->attack, difficulty.strength);
        scale(unit->defense, difficulty.strength);
        scale(unit->speed, difficulty.speed);
    }
    return party;
}

Value startAttack(Call& call) {
    const Difficulty& difficulty = DIFFICULTIES[call.fields.integer("difficulty", 1, 3) - 1];
    const int targetId = call.fields.integer("union_id");
    Front& front = payForDeed(call, UnionConstant::CP_USE_BATTLE);
    const Side* const target = front.sideOf(targetId);
    const bool isOpponent = target && targetId != call.player.union_id && call.realm.unions.has(targetId);
    const DefenseParty enemies = isOpponent ? defenseParty(call.realm, targetId) : DefenseParty();
    // An invalid target has been given an empty party, so this one test covers it as well as a
    // union without a first defender.
    if (!enemies.front()) refuse(0, "そのユニオンには、進軍できません。");
    const auto& decks = call.player.decks;
    const auto deck = std::ranges::find(decks, call.fields.integer("deck_id"), &TUserDeckModelData::user_deck_id);
    if (deck == decks.end()) refuse(0, "そのパーティでは、進軍できません。");
    checkLentUnit(call);

    LastAttack& attack = call.own<LastAttack>();
    // An attack left unfinished counts as lost, and it has to be ended before its record is
    // overwritten. The token is tested too, since a record without any attack has not ended
    // either.
    if (!attack.token.empty() && !attack.has_ended) endAttack(call, attack, false);
    const BattleWindow window = openWindow(call).value();
    // Replaces the whole record. The members not named here return to their defaults, so the
    // retries, the end and the answer of the last attack are gone.
    attack = {.token = randomId(),
              .deed = {.union_id = call.player.union_id,
                       .to_union_id = targetId,
                       .user_id = call.player.id(),
                       .leader_unit_id = unitOf(call.player, deck->position_1).mst_unit_id,
                       .time = call.now},
              .deck_index = static_cast<int>(deck - decks.begin()),
              .points = difficulty.points,
              .window = window.number,
              .window_end = window.end};
    return {{"union_battle_token", attack.token},
            {"enemy_data", byPosition(scaled(enemies, difficulty))},
            {"yell_correction", fraction(front.sides.front().yell)},
            {"enemy_pray_correction", fraction(target->pray)}};
}

// Also one that has ended: a client that was stopped before it heard so fights it once more.
LastAttack& attackNamedIn(const Call& call) {
    LastAttack& attack = call.own<LastAttack>();
    // Only the newest attack can be named, because startAttack() replaces the one before.
    if (attack.token.empty() || attack.token != call.fields["union_battle_token"])
        refuse(0, "進行中のユニオンバトルがありません。");
    return attack;
}

Value drawBox(Call& call, Gifts& gifts, const Value& offers) {
    std::vector<Chance::Option> options;
    // Each option carries its index as its id, so what pick() returns leads straight back to the
    // offer.
    for (const Value& offer : offers.items())
        options.push_back({static_cast<int>(options.size()), offer["rate"].toInt32()});
    // With nothing on offer, or when the gift cannot be given, the box is shown as empty.
    if (!options.empty()) {
        const Value& offer = offers[static_cast<std::size_t>(call.chance.pick("union box", options))];
        const int type = offer["item_type"].toInt32(), id = offer["item_id"].toInt32();
        const int num = type == ItemType::GOLD ? GOLD_IN_A_BOX : 1;
        // Gold and orbs have no id of their own, but 0 would say that the box is empty.
        if (gifts.give(type, id, num)) return {{"item_type", type}, {"item_id", std::max(id, 1)}, {"item_num", num}};
    }
    return {{"item_type", 0}, {"item_id", 0}, {"item_num", 0}};
}

Value payWin(Call& call, LastAttack& attack) {
    // A win that comes too late has 0 points here, but its boxes are drawn all the same.
    const int points = endAttack(call, attack, true);
    Gifts gifts = call.gifts();
    Value boxes = Value::list();
    // Each box is a draw of its own from the offers of the attack's window: window 2 reads no_2.
    for (int box = 0; box < BOXES; ++box)
        boxes.add(drawBox(call, gifts, call.config["union_charisma_item"]["no_" + std::to_string(attack.window)]));
    return {{"point", points}, {"charisma_items", boxes}, {"units", gifts.units()}, {"evolution_items", gifts.items()}};
}

Value clearAttack(Call& call) {
    LastAttack& attack = attackNamedIn(call);
    // The answer is kept, so a repeated clear gets the same points and boxes and pays nothing
    // twice.
    if (!attack.isWon()) attack.answer = payWin(call, attack); // also after a give-up whose answer was lost
    Value data = attack.answer, status = statusRow(call.player);
    // The status already includes these orbs. With 6 orbs, one of them from a box, 5 are sent and
    // the client arrives at 6.
    for (const Value& box : data["charisma_items"].items()) // the client adds their orbs by itself
        if (box["item_type"].toInt32() == ItemType::ORB)
            status.set("gift_orb", status["gift_orb"].toInt32() - box["item_num"].toInt32());
    data.set("user_status", status);
    return data;
}

Value retryAttack(Call& call) {
    LastAttack& attack = attackNamedIn(call);
    const int number = call.fields.integer("retry_num", 1);
    // A request sent again carries the same number and costs nothing: 1, 1 and 2 cost two orbs in
    // all. After a win there is nothing left to pay for.
    if (attack.isWon() || number <= attack.retry_num) return {};
    payOrbs(call.player, 1);
    // Noted only after the payment, so a retry that could not be paid is not taken for a paid one.
    attack.retry_num = number;
    return {};
}

Value giveUpAttack(Call& call) {
    // Giving up twice, or after the end, changes nothing, so the loss is not recorded again.
    if (LastAttack& attack = attackNamedIn(call); !attack.has_ended) endAttack(call, attack, false);
    return {};
}

// Nobody waits more than ten minutes for a battle.
Value config() {
    constexpr int WINDOWS = 4, PAUSE = 600;
    // Any day would do here, because the date is cut off and only the time is kept.
    const auto timeOfDay = [](int seconds) { return dateText(startOfDay(DAY) + seconds).substr(11); };
    Value windows;
    for (int number = 1; number <= WINDOWS; ++number) {
        // Four equal parts of the day, each ending ten minutes early: the second runs from 21600
        // to 42600, which is 06:00 to 11:50.
        const int start = (number - 1) * DAY / WINDOWS, end = number * DAY / WINDOWS - PAUSE;
        windows.set(
            std::to_string(number),
            Value{{"start", start}, {"end", end}, {"start_str", timeOfDay(start)}, {"end_str", timeOfDay(end)}});
    }
    return {{"union_battle_period", windows}, {"union_battle_status_retrive_interval", 30}};
}

// Only the unions' requests show anything of the battle, or of the board on which it is told.
void catchUp(Call& call) {
    // Goes by the name alone, so a new endpoint that shows the front needs "union" in its name or
    // it will show an old state.
    if (call.endpoint.find("union") != std::string::npos) advanceFront(call);
}

} // namespace

Feature unionWarFeature() {
    constexpr const char* TOKEN = "union_battle_token";
    // A question mark ends the name of a field that may be absent, as checkLentUnit() expects.
    return {.endpoints = {{"get_union_battle_status", Base::Session, {}, getStatus},
                          {"get_union_attack_accompany_list", Base::Session, {}, getAccompanyList},
                          {"exec_union_yell", Base::Update, {}, [](Call& call) { return support(call, YELL); }},
                          {"exec_union_pray", Base::Update, {}, [](Call& call) { return support(call, PRAYER); }},
                          {"start_union_attack",
                           Base::Update,
                           {"difficulty", "union_id", "deck_id", "accompany_user_id?", "accompany_user_unit_id?",
                            "accompany_user_position_id?"},
                           startAttack},
                          {"clear_union_attack", Base::Update, {TOKEN}, clearAttack},
                          {"retry_union_attack", Base::Update, {TOKEN, "retry_num"}, retryAttack},
                          {"giveup_union_attack", Base::Update, {TOKEN}, giveUpAttack}},
            .config = config(),
            .catchUp = catchUp};
}

} // namespace sample
