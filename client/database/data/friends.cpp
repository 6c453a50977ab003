/*
 * Turns the flat leader_unit_ columns of another player into the record used for own units, so
 * that both can go through the same code.
 */
#include "client/database/data/friends.h"

#include "client/database/data/player.h"

// Members left out, such as user_unit_id, exp and locked, take their initial 0. Designated
// initialisers have to keep the order in which TUserUnitModelData declares its members.
TUserUnitModelData LeaderUnit::leaderUnit() const {
    return {.mst_unit_id = leader_unit_mst_id,
            .level = leader_unit_level,
            .charisma = leader_unit_charisma,
            .hp = leader_unit_hp,
            .attack = leader_unit_attack,
            .defense = leader_unit_defense,
            .speed = leader_unit_speed,
            .bonus_hp = leader_unit_bonus_hp,
            .bonus_attack = leader_unit_bonus_attack,
            .bonus_defense = leader_unit_bonus_defense,
            .bonus_speed = leader_unit_bonus_speed,
            .active_skill_1_level = leader_unit_active_skill_1_level,
            .active_skill_2_level = leader_unit_active_skill_2_level};
}
