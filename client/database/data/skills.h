// Active skills with their display data, leader skills and passive skills.
#pragma once

#include "stage/base/fields.h"

#include <cmath>
#include <string>

// Declares flat records for three kinds of skills. An active skill is split into two rows: this
// one with its effect, and MActiveSkillClientDataModelData with how it is shown, joined by
// mst_active_skill_id. Leader skills have a single power; passive skills have no number for it,
// only a text with extra data. Powers and rates start as NAN, while ids and other whole numbers
// start at 0.
struct MActiveSkillModelData {
    int mst_active_skill_id = 0, skill_effect_id = 0, invoke_effect_id = 0;
    std::string name, description;
    int attribute = 0, max_skill_level = 0, cool_time = 0, skill_type = 0, skill_motion_type = 0;
    // NAN lets a reader tell a power that was never filled from a real 0. Both skill_power > 0 and
    // skill_power <= 0 are false for it, so a plain comparison can't find it.
    double skill_power = NAN;
    int target = 0, target_attribute = 0, duration = 0, additional_effect_type = 0;
    double additional_effect_rate = NAN;
    int additional_effect_duration = 0;
    // The additional effect has its own rate, duration and power. The duration is an int that
    // starts at 0, so only the other two can show that they were not filled.
    double additional_effect_power = NAN;
};
FIELDS(MActiveSkillModelData, mst_active_skill_id, skill_effect_id, invoke_effect_id, name, description, attribute,
       max_skill_level, cool_time, skill_type, skill_motion_type, skill_power, target, target_attribute, duration,
       additional_effect_type, additional_effect_rate, additional_effect_duration, additional_effect_power)
ALIAS(MActiveSkillModelData, "database.model.data.master.unit.MActiveSkillModelData")

struct MActiveSkillClientDataModelData {
    // The first number identifies this row, the second the skill; search by the second to find the
    // display data of a skill.
    int mst_active_skill_client_data_id = 0, mst_active_skill_id = 0;
    std::string skill_motion_data;
    int bg_animation_id = 0, special_animation_id = 0, shower_layer = 0, move_speed = 0, bullet_speed = 0,
        bullet_destination_y_type = 0, charge_time = 0;
    std::string skill_sound_data;
};
FIELDS(MActiveSkillClientDataModelData, mst_active_skill_client_data_id, mst_active_skill_id, skill_motion_data,
       bg_animation_id, special_animation_id, shower_layer, move_speed, bullet_speed, bullet_destination_y_type,
       charge_time, skill_sound_data)
ALIAS(MActiveSkillClientDataModelData, "database.model.data.master.unit.MActiveSkillClientDataModelData")

struct MLeaderSkillModelData {
    int mst_leader_skill_id = 0;
    std::string mst_leader_skill_file_id, name, description;
    int skill_type = 0;
    // Check it with std::isnan before it enters a calculation, or the result is NAN too.
    double skill_power = NAN;
    int target_attribute = 0, duration = 0;
};
FIELDS(MLeaderSkillModelData, mst_leader_skill_id, mst_leader_skill_file_id, name, description, skill_type, skill_power,
       target_attribute, duration)
ALIAS(MLeaderSkillModelData, "database.model.data.master.unit.MLeaderSkillModelData")

struct MPassiveSkillModelData {
    int mst_passive_skill_id = 0;
    std::string mst_passive_skill_file_id, name, description;
    int skill_type = 0;
    // Kept as raw text, so a mistake in it shows only where it is parsed.
    std::string skill_extra_data;
};
FIELDS(MPassiveSkillModelData, mst_passive_skill_id, mst_passive_skill_file_id, name, description, skill_type,
       skill_extra_data)
ALIAS(MPassiveSkillModelData, "database.model.data.master.unit.MPassiveSkillModelData")
