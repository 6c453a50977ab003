// Units, their skills, and what they are made of.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/skills.h"
#include "client/database/data/units.h"

// Binds the tables of units, skills, evolution and contract costs to their row types. MUnitModel
// alone adds named values, in several groups that each start at 1, so a number means something
// only together with its group: 2 is a rare unit, a ranged attacker, medium growth or an HP bonus.
struct MUnitModel : TableModel<MUnitModelData, "mst_unit"> {
    static constexpr int RARITY_NORMAL = 1, RARITY_RARE = 2, RARITY_SUPER_RARE = 3, RARITY_LEGEND = 4, RARITY_GOD = 5,
                         RARITY_GALAXY = 6;
    static constexpr int BATTLE_TYPE_MELEE_ATTACK = 1, BATTLE_TYPE_RANGED_ATTACK = 2, BATTLE_TYPE_GUARD = 3,
                         BATTLE_TYPE_SUPPORT = 4, BATTLE_TYPE_ALL_ROUND = 5;
    // The numbers rise as growth gets slower, so a greater value does not mean faster growth.
    static constexpr int GROWTH_TYPE_PARAMS_FAST = 1, GROWTH_TYPE_PARAMS_MEDIUM = 2, GROWTH_TYPE_PARAMS_SLOW = 3;
    // Values 2 to 5 are the bonuses in the order HP, attack, defense, speed; 1, 6 and 7 raise no
    // single parameter by name.
    static constexpr int MATERIAL_TYPE_NORMAL = 1, MATERIAL_TYPE_HP_BONUS = 2, MATERIAL_TYPE_ATTACK_BONUS = 3,
                         MATERIAL_TYPE_DEFENSE_BONUS = 4, MATERIAL_TYPE_SPEED_BONUS = 5, MATERIAL_TYPE_STRENGTHEN = 6,
                         MATERIAL_TYPE_SELL = 7;
};
// A table apart from mst_unit, with a row type of its own, as active skills have with
// MActiveSkillClientDataModel.
struct MUnitClientDataModel : TableModel<MUnitClientDataModelData, "mst_unit_client_data"> {};
struct MUnitTypeModel : TableModel<MUnitTypeModelData, "mst_unit_type"> {};
struct MUnitAttributeModel : TableModel<MUnitAttributeModelData, "mst_unit_attribute"> {};
struct MActiveSkillModel : TableModel<MActiveSkillModelData, "mst_active_skill"> {};
struct MActiveSkillClientDataModel : TableModel<MActiveSkillClientDataModelData, "mst_active_skill_client_data"> {};
struct MLeaderSkillModel : TableModel<MLeaderSkillModelData, "mst_leader_skill"> {};
struct MPassiveSkillModel : TableModel<MPassiveSkillModelData, "mst_passive_skill"> {};
struct MEvolutionItemModel : TableModel<MEvolutionItemModelData, "mst_evolution_item"> {};
struct MEvolutionCostModel : TableModel<MEvolutionCostModelData, "mst_evolution_cost"> {};
struct MContractCostModel : TableModel<MContractCostModelData, "mst_contract_cost"> {};
