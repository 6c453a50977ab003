// The units, how they are drawn, and what they are made of.
#pragma once

#include "stage/base/fields.h"

#include <cmath>
#include <string>

// Declares the general data of units. MUnitModelData has the values of a kind of unit and
// MUnitClientDataModelData its looks, joined by mst_unit_id. A unit refers by number to its
// leader, active and passive skills, which have records of their own in skills.h. A Recipe leads
// from one unit to another and is the shared base of the evolution and contract costs, whose lists
// take its members from RECIPE_FIELDS.
struct MUnitModelData {
    int mst_unit_id = 0;
    std::string mst_unit_file_id;
    int root_unit_id = 0;
    std::string name;
    // exp, charisma, hp, attack, defense, speed and the four bonuses come in pairs, such as def_hp
    // and max_hp. max_level has no partner, and rarity, attribute and the skills have only the
    // def_ side. The values of a unit that a player owns are in TUserUnitModelData.
    int def_rarity = 0, def_inner_rarity = 0, def_attribute = 0, def_battle_type = 0, def_unit_type = 0, def_exp = 0,
        def_charisma = 0, def_hp = 0, def_attack = 0, def_defense = 0, def_speed = 0, def_leader_skill = 0,
        def_active_skill_1 = 0, def_active_skill_2 = 0, def_passive_skill = 0, def_bonus_hp = 0, def_bonus_attack = 0,
        def_bonus_defense = 0, def_bonus_speed = 0, max_level = 0, max_exp = 0, max_charisma = 0, max_hp = 0,
        max_attack = 0, max_defense = 0, max_speed = 0, max_bonus_hp = 0, max_bonus_attack = 0, max_bonus_defense = 0,
        max_bonus_speed = 0, growth_type_params = 0, growth_type_exp = 0, material_type = 0, material_value = 0,
        sale_price = 0;
    std::string description;
};
FIELDS(MUnitModelData, mst_unit_id, mst_unit_file_id, root_unit_id, name, def_rarity, def_inner_rarity, def_attribute,
       def_battle_type, def_unit_type, def_exp, def_charisma, def_hp, def_attack, def_defense, def_speed,
       def_leader_skill, def_active_skill_1, def_active_skill_2, def_passive_skill, def_bonus_hp, def_bonus_attack,
       def_bonus_defense, def_bonus_speed, max_level, max_exp, max_charisma, max_hp, max_attack, max_defense, max_speed,
       max_bonus_hp, max_bonus_attack, max_bonus_defense, max_bonus_speed, growth_type_params, growth_type_exp,
       material_type, material_value, sale_price, description)
ALIAS(MUnitModelData, "database.model.data.master.unit.MUnitModelData")

struct MUnitClientDataModelData {
    // The row has its own id; search by mst_unit_id to find the looks of a unit.
    int mst_unit_client_data_id = 0, mst_unit_id = 0, width = 0, height = 0, base_offset_x = 0;
    // A scale that was not filled is NAN, neither 0 nor 1. A width of 80 times such a scale is NAN
    // as well, so test with std::isnan before multiplying.
    double scale_x = NAN, scale_y = NAN, shadow_scale_x = NAN, shadow_scale_y = NAN;
    int shadow_offset_x = 0, status_offset_y = 0, normal_attack_type = 0;
    std::string normal_attack_name, normal_attack_description;
    double go_speed_scale = NAN, back_speed_scale = NAN;
    int bullet_id = 0;
    // Starts as NAN, while bullet_id starts at 0: the two need different tests for a missing
    // value.
    double bullet_speed_scale = NAN;
    std::string armature_name, heads_high_data;
    int normal_attack_sound_id = 0, has_picture = 0;
};
FIELDS(MUnitClientDataModelData, mst_unit_client_data_id, mst_unit_id, width, height, base_offset_x, scale_x, scale_y,
       shadow_scale_x, shadow_scale_y, shadow_offset_x, status_offset_y, normal_attack_type, normal_attack_name,
       normal_attack_description, go_speed_scale, back_speed_scale, bullet_id, bullet_speed_scale, armature_name,
       heads_high_data, normal_attack_sound_id, has_picture)
ALIAS(MUnitClientDataModelData, "database.model.data.master.unit.MUnitClientDataModelData")

struct MUnitTypeModelData {
    int mst_unit_type_id = 0;
    std::string name;
};
FIELDS(MUnitTypeModelData, mst_unit_type_id, name)

struct MUnitAttributeModelData {
    int mst_unit_attribute_id = 0;
    std::string name;
    // Both refer to rows of this same table, so following them from row to row can lead round in a
    // circle; a loop over them needs its own end.
    int stronger_attribute_id = 0, weaker_attribute_id = 0;
};
FIELDS(MUnitAttributeModelData, mst_unit_attribute_id, name, stronger_attribute_id, weaker_attribute_id)

struct MEvolutionItemModelData {
    int mst_evolution_item_id = 0;
    std::string name, description;
    int after_evolution_item_id = 0, require_item_num = 0;
};
FIELDS(MEvolutionItemModelData, mst_evolution_item_id, name, description, after_evolution_item_id, require_item_num)

// What becomes of a unit, and what it costs. The items are a JSON list.
struct Recipe {
    // The direction matters: mst_unit_id is the unit before the change and after_unit_id the one
    // it becomes.
    int mst_unit_id = 0, after_unit_id = 0;
    // Splitting at commas, as for the lists in quests.h, would cut through the items of the JSON.
    // An empty text is not a JSON list and needs its own case.
    std::string require_items;
    int gold = 0, transform_flg = 0;
};
// A member added to Recipe has to be named here once and then reaches both cost records.
#define RECIPE_FIELDS mst_unit_id, after_unit_id, require_items, gold, transform_flg

// Has the same members as MContractCostModelData apart from the id. Code that only needs the costs
// can take a Recipe by reference and serve both.
struct MEvolutionCostModelData : Recipe {
    int mst_evolution_cost_id = 0;
};
FIELDS(MEvolutionCostModelData, mst_evolution_cost_id, RECIPE_FIELDS)

struct MContractCostModelData : Recipe {
    int mst_contract_cost_id = 0;
};
FIELDS(MContractCostModelData, mst_contract_cost_id, RECIPE_FIELDS)
