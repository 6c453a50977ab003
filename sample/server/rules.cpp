/*
 * Checks and changes what a player holds, such as money, stamina, rank, units and items, and turns
 * it into rows for the answers. Payments lean on take and earnings on gain, so shortages, limits
 * and overflow are dealt with in one place. New units, missions, presents and item rows draw their
 * ids from the player's one counter last_id, so those made here do not share a number. Gifts hands
 * things out by kind and notes what it gave, for tell, units and items to report afterwards.
 */
#include "sample/server/rules.h"

#include "client/database/data/information.h"
#include "client/database/data/quests.h"
#include "client/database/data/units.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "sample/server/MasterData.h"
#include "sample/world/Growth.h"
#include "sample/world/values.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

using stage::Value;

namespace sample {

namespace {

constexpr int JAPAN = 9 * 3600;
constexpr int SECONDS_PER_STAMINA = 180, MOST_FRIEND_POINTS = 9999, MOST_COMMAND_POINTS = 300;

// The price comes in 64 bits, so a huge one is compared before it is narrowed; once it is no more
// than held, the cast is exact. held stays as it was when either check stops the call.
void take(int& held, std::int64_t price, int errorNo, const char* message) {
    if (price < 0) complain("a price is below nothing");
    if (price > held) refuse(errorNo, message);
    held -= static_cast<int>(price);
}

// Adds in 64 bits and then cuts off at most, so nothing wraps round: 9990 friend points and 30
// more end at 9999, and gold stops at the largest int.
void gain(int& held, int more, int most = std::numeric_limits<int>::max()) {
    held = static_cast<int>(std::min<std::int64_t>(std::int64_t{held} + more, most));
}

// Leaves exp alone, because gainExp and setRank treat it differently. The refill comes last, as it
// copies the new max_stamina.
void takeRank(Player& player, const MRankModelData& row) {
    player.status.rank = row.rank;
    player.status.max_stamina = row.stamina;
    player.status.max_friend = row.friend_num;
    refillStamina(player);
}

// Places in the defense count only while the player is in a union, so leaving one frees those
// units even if the fields keep their ids.
bool isInUse(const Player& player, int unit) {
    const auto holdsIt = [&](const TUserDeckModelData& deck) {
        return deck.position_1 == unit || deck.position_2 == unit || deck.position_3 == unit || deck.position_4 == unit;
    };
    return std::ranges::any_of(player.decks, holdsIt) ||
           (player.union_id != 0 && (player.defense_1 == unit || player.defense_2 == unit));
}

bool hasOwned(const Player& player, int mstUnitId) {
    return std::ranges::find(player.ever_owned, mstUnitId) != player.ever_owned.end();
}

// Adds a row with 0 for an item not held yet, so callers can pay from it or add to it alike. Use
// the reference before player.items changes again.
int& itemCount(Player& player, int item) {
    const auto held = std::ranges::find(player.items, item, &TUserEvolutionItemModelData::mst_evolution_item_id);
    if (held != player.items.end()) return held->num;
    return player.items.emplace_back(TUserEvolutionItemModelData{++player.last_id, player.id(), item, 0}).num;
}

} // namespace

// A day begins at midnight in Japan. With 86400 seconds to a DAY, the time 54000, which is 15:00
// UTC, opens day 1, and startOfDay(54000) is 54000 again.
std::int64_t dayOf(std::int64_t time) {
    return (time + JAPAN) / DAY;
}

std::int64_t startOfDay(std::int64_t time) {
    return dayOf(time) * DAY - JAPAN;
}

std::string dateText(std::int64_t time) {
    return DateUtil::format(DateUtil::getDate(static_cast<double>(time)), DateUtil::DATETIME_FORMAT_STRING);
}

// A schedule with exactly 0 seconds left is still open.
bool isOpen(const Schedule& schedule, const Player& player, std::int64_t now) {
    return DateUtil::getEndSessionRemainingSeconds(schedule, static_cast<double>(now), player.id()) >= 0;
}

bool isBetween(const std::string& startText, const std::string& endText, std::int64_t now) {
    return DateUtil::getUnixTimeFromDateString(startText) <= now && now <= DateUtil::getUnixTimeFromDateString(endText);
}

void payGold(Player& player, std::int64_t gold) {
    take(player.status.gold, gold, ErrorCode::GOLD_SHORTAGE, "ゴルドが足りません。");
}

// Bought orbs go first and gift orbs pay the rest: a price of 5 with 3 bought and 10 given takes 3
// and 2. orb is lowered last, so a refusal by take leaves both as they were. With a negative price
// bought is 0 and take complains.
void payOrbs(Player& player, int orbs) {
    const int bought = std::clamp(orbs, 0, player.status.orb);
    take(player.status.gift_orb, orbs - bought, ErrorCode::ORB_SHORTAGE, "オーブが足りません。");
    player.status.orb -= bought;
}

void payFriendPoints(Player& player, int points) {
    take(player.status.friend_point, points, ErrorCode::FRIEND_POINT_SHORTAGE, "絆ポイントが足りません。");
}

// Looks at the stored stamina, so points that have come due since count only if recoverStamina has
// run before.
void payStamina(Player& player, int stamina, std::int64_t now) {
    TUserStatusModelData& status = player.status;
    take(status.stamina, stamina, ErrorCode::STAMINA_SHOTAGE, "APが足りません。");
    // A clock that is already running is left alone, or each payment would throw away the seconds
    // gathered towards the next point.
    if (status.stamina < status.max_stamina && status.stamina_timestamp == 0) status.stamina_timestamp = now;
}

void payItems(Player& player, int evolutionItem, int num) {
    take(itemCount(player, evolutionItem), num, ErrorCode::EVOLUTION_ITEM_SHOTAGE, "進化アイテムが足りません。");
}

// A stamina_timestamp of 0 means that nothing is recovering. From 1000 to 1400 two points come
// due; if they do not fill the stamina, the time moves on to 1360, not 1400, so the 40 seconds
// left count towards the next point.
void recoverStamina(Player& player, std::int64_t now) {
    TUserStatusModelData& status = player.status;
    if (status.stamina >= status.max_stamina) status.stamina_timestamp = 0;
    if (status.stamina_timestamp == 0 || now < status.stamina_timestamp) return;
    const std::int64_t points = (now - status.stamina_timestamp) / SECONDS_PER_STAMINA;
    status.stamina = static_cast<int>(std::min<std::int64_t>(status.stamina + points, status.max_stamina));
    status.stamina_timestamp =
        status.stamina == status.max_stamina ? 0 : status.stamina_timestamp + points * SECONDS_PER_STAMINA;
}

void refillStamina(Player& player) {
    player.status.stamina = player.status.max_stamina;
    player.status.stamina_timestamp = 0;
}

void gainCommandPoints(Player& player, int points) {
    gain(player.status.union_cp, points, MOST_COMMAND_POINTS);
}

// Can climb several ranks in one call. The highest rank whose required_exp is reached stands at
// the end, in whatever order the rows come, and a rank taken on the way fills the stamina up.
bool gainExp(Player& player, const MasterData& master, int exp) {
    const int before = player.status.rank;
    gain(player.status.exp, exp);
    for (const auto& row : master.all<MRankModelData>())
        if (row.rank > player.status.rank && row.required_exp <= player.status.exp) takeRank(player, row);
    return player.status.rank > before;
}

// Also puts exp at the start of the rank, so callers with an exp of their own, like endTutorial,
// set it afterwards. A rank without a row changes nothing.
void setRank(Player& player, const MasterData& master, int rank) {
    for (const auto& row : master.all<MRankModelData>()) {
        if (row.rank != rank) continue;
        takeRank(player, row);
        player.status.exp = row.required_exp;
    }
}

bool addMission(Player& player, int mission) {
    const auto isHeld = [&](const TUserMissionNoteModelData& note) { return note.mst_mission_note_id == mission; };
    if (std::ranges::any_of(player.missions, isHeld)) return false;
    player.missions.push_back(
        {.user_mission_note_id = ++player.last_id, .user_id = player.id(), .mst_mission_note_id = mission});
    return true;
}

void addPresent(Player& player, const Present& present) {
    player.presents.push_back({.user_present_id = ++player.last_id,
                               .user_id = player.id(),
                               .title = present.title,
                               .description = present.description,
                               .item_type = present.item_type,
                               .item_id = present.item_id,
                               .item_num = present.item_num});
}

// Units and friend points are the two kinds that Gifts::give can turn down, so whatever is not a
// unit gets the text for friend points.
void refuseForWantOfRoom(int itemType, int errorNo) {
    refuse(errorNo, itemType == ItemType::UNIT ? "ユニットBOXがいっぱいなので、受け取れませんでした。"
                                               : "絆ポイントがいっぱいなので、受け取れませんでした。");
}

TUserUnitModelData& unitOf(Player& player, int userUnitId) {
    const auto unit = std::ranges::find(player.units, userUnitId, &TUserUnitModelData::user_unit_id);
    if (unit == player.units.end()) complain("the player has no unit " + std::to_string(userUnitId));
    return *unit;
}

TUserDeckModelData& deckOf(Player& player, int userDeckId) {
    const auto deck = std::ranges::find(player.decks, userDeckId, &TUserDeckModelData::user_deck_id);
    if (deck == player.decks.end()) complain("the player has no deck " + std::to_string(userDeckId));
    return *deck;
}

// The leader of the first deck, as a copy. With no deck or no such unit it is an empty unit and
// not a complaint, so card also works for a player without units.
TUserUnitModelData leaderOf(const Player& player) {
    const int id = player.decks.empty() ? 0 : player.decks.front().position_1;
    const auto leader = std::ranges::find(player.units, id, &TUserUnitModelData::user_unit_id);
    return leader == player.units.end() ? TUserUnitModelData() : *leader;
}

TUserUnitModelData newUnit(const MUnitModelData& unit, int level, std::int64_t now) {
    const Stats stats = statsAt(unit, level);
    return {
        .mst_unit_id = unit.mst_unit_id,
        .level = level,
        .exp = expAt(unit, level),
        .charisma = unit.def_charisma,
        .hp = stats.hp,
        .attack = stats.attack,
        .defense = stats.defense,
        .speed = stats.speed,
        .bonus_hp = unit.def_bonus_hp,
        .bonus_attack = unit.def_bonus_attack,
        .bonus_defense = unit.def_bonus_defense,
        .bonus_speed = unit.def_bonus_speed,
        .active_skill_1_level = 1,
        .active_skill_2_level = 1,
        .created = dateText(now),
    };
}

TUserUnitModelData& addUnit(Player& player, const MUnitModelData& unit, int level, std::int64_t now) {
    rememberOwned(player, unit.mst_unit_id);
    TUserUnitModelData& added = player.units.emplace_back(newUnit(unit, level, now));
    added.user_unit_id = ++player.last_id;
    added.user_id = player.id();
    return added;
}

bool rememberOwned(Player& player, int mstUnitId) {
    if (hasOwned(player, mstUnitId)) return false;
    player.ever_owned.push_back(mstUnitId);
    return true;
}

// A box that is exactly full passes; giveBeyondRoom can bring it above that.
void refuseOverfullBox(const Player& player) {
    if (std::ssize(player.units) > player.status.max_unit)
        refuse(ErrorCode::UNIT_POSSESSION_LIMIT, "ユニットの所持数が上限を超えています。");
}

// Protection is checked before use, so a unit with both gets whenProtected. The copy is made
// before the erase, which removes what unitOf refers to.
TUserUnitModelData giveUp(Player& player, int userUnitId, KeptErrors errors) {
    const TUserUnitModelData unit = unitOf(player, userUnitId);
    if (unit.locked) refuse(errors.whenProtected, "保護されているユニットが含まれています。");
    if (isInUse(player, userUnitId))
        refuse(errors.whenInUse, "パーティやユニオンの防衛に出ているユニットが含まれています。");
    std::erase_if(player.units, [&](const TUserUnitModelData& it) { return it.user_unit_id == userUnitId; });
    return unit;
}

// All or nothing: at 9980 friend points a gift of 30 is turned down whole, as only 19 fit. Kinds
// other than friend points and units have no limit of room here.
bool Gifts::give(int itemType, int itemId, int itemNum) {
    const TUserStatusModelData& status = _player.status;
    if (itemType == ItemType::FRIEND_POINT && itemNum > MOST_FRIEND_POINTS - status.friend_point) return false;
    if (itemType == ItemType::UNIT && itemNum > status.max_unit - std::ssize(_player.units)) return false;
    giveBeyondRoom(itemType, itemId, itemNum);
    return true;
}

void Gifts::giveOrKeep(const Present& present) {
    if (!give(present.item_type, present.item_id, present.item_num)) addPresent(_player, present);
}

// Friend points above the maximum are lost here, while units go past max_unit. Orbs that are given
// land in gift_orb, which payOrbs spends last.
void Gifts::giveBeyondRoom(int itemType, int itemId, int itemNum, int unitLevel) {
    TUserStatusModelData& status = _player.status;
    switch (itemType) {
    case ItemType::GOLD:
        return gain(status.gold, itemNum);
    case ItemType::ORB:
        return gain(status.gift_orb, itemNum);
    case ItemType::MEDAL:
        return gain(status.medal, itemNum);
    case ItemType::FRIEND_POINT:
        return gain(status.friend_point, itemNum, MOST_FRIEND_POINTS);
    case ItemType::UNIT:
        for (int i = 0; i < itemNum; ++i) {
            // Asked before addUnit, which enters the kind into ever_owned; of two units of a kind
            // never owned before, only the first counts as new.
            if (!hasOwned(_player, itemId)) _newUnits.push_back(itemId);
            const auto kind = _master.get<MUnitModelData>(itemId);
            _units.push_back(addUnit(_player, kind, std::min(unitLevel, kind.max_level), _now));
        }
        return;
    case ItemType::EVOLUTION_ITEM:
        // Added up by item, so an item given twice is reported as one row with the sum.
        _items[itemId] += itemNum;
        return gain(itemCount(_player, itemId), itemNum);
    default:
        throw std::invalid_argument("Nobody can be given things of kind " + std::to_string(itemType));
    }
}

Value Gifts::units() const {
    return {{"user_units", toValue(_units)}, {"new_units", toValue(_newUnits)}};
}

Value Gifts::items() const {
    Value list = Value::list();
    for (const auto& [id, num] : _items) list.add(Value{{"mst_evolution_item_id", id}, {"add_num", num}});
    return list;
}

// The status is the whole current one, but units and items are just what this Gifts gave.
void Gifts::tell(Value& data) const {
    data.set("user_status", statusRow(_player));
    data.set("user_units", toValue(_units));
    data.set("evolution_items", items());
}

Value statusRow(const Player& player) {
    Value row = toValue(player.status);
    row.set("union_tutorial_flg", player.status.unionTutorialFlg);
    row.remove("unionTutorialFlg");
    row.remove("user_status_id");
    return row;
}

// A since of 0 becomes an empty text and another the digits of its number, so created is a string
// either way.
Value card(const Player& player, std::int64_t since) {
    return {{"user_id", player.id()},
            {"user_customer_id", player.status.user_customer_id},
            {"name", player.status.name},
            {"rank", player.status.rank},
            {"comment", player.status.comment},
            {"last_login", player.last_login},
            {"favorite", 0},
            {"created", since == 0 ? std::string() : std::to_string(since)},
            {"leader_unit_data", toValue(leaderOf(player))}};
}

} // namespace sample
