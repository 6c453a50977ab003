// Talk scenes: after quests, in the tutorial and in the tutorial of the unions.
#pragma once

#include "stage/base/fields.h"

#include <string>

// One step of a scene: up to three figures and three lines of text. The first line is spelt so everywhere.
struct ScenarioStep {
    std::string fist_line_text, second_line_text, third_line_text, first_line_color, second_line_color,
        third_line_color;
    // ScenarioSlot.h points at these members by figure: SCENARIO_SLOTS[1].id is second_chara_id,
    // so `row.*slot.id` reads that one. The pointers are typed, so ids, directions and adjustments
    // have to stay int and the animations std::string.
    int first_chara_id = 0, second_chara_id = 0, third_chara_id = 0, first_chara_direction = 0,
        second_chara_direction = 0, third_chara_direction = 0;
    std::string first_chara_animation, second_chara_animation, third_chara_animation;
    int first_chara_adjust_x = 0, first_chara_adjust_y = 0, second_chara_adjust_x = 0, second_chara_adjust_y = 0,
        third_chara_adjust_x = 0, third_chara_adjust_y = 0, display_order = 0, voice_id = 0, bgm_id = 0;
    // Texts, unlike the numbers around them, so an empty one needs its own case before it is
    // parsed.
    std::string start_time, end_time;
    int disabled = 0;
};
// Expands to the 27 members of ScenarioStep. The three scene records put it after their own ids,
// so a column forgotten here would be missing from all three lists.
#define SCENARIO_STEP_FIELDS                                                                                           \
    fist_line_text, second_line_text, third_line_text, first_line_color, second_line_color, third_line_color,          \
        first_chara_id, second_chara_id, third_chara_id, first_chara_direction, second_chara_direction,                \
        third_chara_direction, first_chara_animation, second_chara_animation, third_chara_animation,                   \
        first_chara_adjust_x, first_chara_adjust_y, second_chara_adjust_x, second_chara_adjust_y,                      \
        third_chara_adjust_x, third_chara_adjust_y, display_order, voice_id, bgm_id, start_time, end_time, disabled

// Only this record has a type beside target_id; the two tutorial records have target_id alone.
// Code that works on a ScenarioStep sees neither, so the rows of a scene have to be picked while
// their full type is known.
struct MScenarioModelData : ScenarioStep {
    int mst_scenario_id = 0, type = 0, target_id = 0;
};
FIELDS(MScenarioModelData, mst_scenario_id, type, target_id, SCENARIO_STEP_FIELDS)

struct MTutorialScenarioModelData : ScenarioStep {
    int mst_tutorial_scenario_id = 0, target_id = 0;
};
FIELDS(MTutorialScenarioModelData, mst_tutorial_scenario_id, target_id, SCENARIO_STEP_FIELDS)

struct MUnionTutorialScenarioModelData : ScenarioStep {
    int mst_union_tutorial_scenario_id = 0, target_id = 0;
};
FIELDS(MUnionTutorialScenarioModelData, mst_union_tutorial_scenario_id, target_id, SCENARIO_STEP_FIELDS)
