/*
 * Changes what a player holds: units, missions, stamina and gifts. New records take their ids from
 * the player's one counter, last_id. Gifts::give() books each thing on the player and notes new
 * units and evolution items, from which tell() then reports what was added next to the full
 * status.
 */
#include "sample/server/Player.h"

#include "client/database/data/units.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "sample/world/Growth.h"
#include "sample/world/values.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

constexpr int SECONDS_PER_STAMINA = 180, MOST_FRIEND_POINTS = 9999;

} // namespace

// The reference points into player.units and holds only until the next unit is added.
TUserUnitModelData& addUnit(Player& player, const MUnitModelData& unit, int level, std::int64_t now) {
    const Stats stats = statsAt(unit, level);
    return player.units.emplace_back(TUserUnitModelData{
        .user_unit_id = ++player.last_id,
        .user_id = player.id(),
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
        .created = DateUtil::format(DateUtil::getDate(static_cast<double>(now)), DateUtil::DATETIME_FORMAT_STRING),
    });
}

void addMission(Player& player, int mission) {
    const auto isHeld = [&](const TUserMissionNoteModelData& note) { return note.mst_mission_note_id == mission; };
    if (std::ranges::none_of(player.missions, isHeld))
        player.missions.push_back(
            {.user_mission_note_id = ++player.last_id, .user_id = player.id(), .mst_mission_note_id = mission});
}

void recoverStamina(Player& player, std::int64_t now) {
    TUserStatusModelData& status = player.status;
    // A timestamp of 0 means that nothing is recovering, so whoever takes stamina from a full
    // player has to start it.
    if (status.stamina >= status.max_stamina) status.stamina_timestamp = 0;
    if (status.stamina_timestamp == 0 || now < status.stamina_timestamp) return;
    // Only whole points count, and the timestamp moves on by just their time. From 1000 to 1500
    // there are 2 points, and it becomes 1360; the other 140 seconds go towards the next point.
    const std::int64_t points = (now - status.stamina_timestamp) / SECONDS_PER_STAMINA;
    // Compared in 64 bits before it is narrowed, so a very long absence cannot overflow.
    status.stamina = static_cast<int>(std::min<std::int64_t>(status.stamina + points, status.max_stamina));
    status.stamina_timestamp =
        status.stamina == status.max_stamina ? 0 : status.stamina_timestamp + points * SECONDS_PER_STAMINA;
}

// False means that there is no room, and then nothing was given.
bool Gifts::give(int itemType, int itemId, int itemNum) {
    TUserStatusModelData& status = _player.status;
    switch (itemType) {
    case ItemType::GOLD:
        status.gold += itemNum;
        return true;
    case ItemType::ORB:
        status.gift_orb += itemNum;
        return true;
    case ItemType::MEDAL:
        status.medal += itemNum;
        return true;
    case ItemType::FRIEND_POINT:
        // All or nothing: with 9990 points, 9 more fit and 10 are turned down.
        if (status.friend_point + itemNum > MOST_FRIEND_POINTS) return false;
        status.friend_point += itemNum;
        return true;
    case ItemType::UNIT: {
        if (static_cast<int>(_player.units.size()) + itemNum > status.max_unit) return false;
        // Looked up before the loop, so an unknown id is complained of before any unit is added.
        const auto unit = _master.get<MUnitModelData>(itemId);
        for (int i = 0; i < itemNum; ++i) _units.push_back(addUnit(_player, unit, 1, _now));
        return true;
    }
    case ItemType::EVOLUTION_ITEM: {
        auto held = std::ranges::find(_player.items, itemId, &TUserEvolutionItemModelData::mst_evolution_item_id);
        if (held == _player.items.end()) {
            _player.items.push_back({++_player.last_id, _player.id(), itemId, 0});
            // Adding may have moved the items, so the iterator is taken anew.
            held = _player.items.end() - 1;
        }
        held->num += itemNum;
        _items[itemId] += itemNum;
        return true;
    }
    default:
        throw std::invalid_argument("Nobody can be given things of kind " + std::to_string(itemType));
    }
}

void Gifts::tell(Value& data) const {
    Value items = Value::list();
    // Summed by id: 2 and then 3 of one item are told as a single 5.
    for (const auto& [id, num] : _items) items.add(Value{{"mst_evolution_item_id", id}, {"add_num", num}});
    data.set("user_status", statusRow(_player));
    data.set("user_units", toValue(_units));
    data.set("evolution_items", items);
}

Value statusRow(const Player& player) {
    Value row = toValue(player.status);
    // Clients get this column under another name than the field bears.
    row.set("union_tutorial_flg", player.status.unionTutorialFlg);
    row.remove("unionTutorialFlg");
    row.remove("user_status_id");
    return row;
}

} // namespace sample
