// The columns of a scene's row that belong to one of its three places for a figure: `row.*slot.id`.
#pragma once

#include "client/database/data/scenarios.h"

#include <array>

struct ScenarioSlot {
    int ScenarioStep::*id, ScenarioStep::*direction, ScenarioStep::*adjustX, ScenarioStep::*adjustY;
    std::string ScenarioStep::*animation;
};

// From left to right.
inline constexpr std::array<ScenarioSlot, 3> SCENARIO_SLOTS = {{
    {&ScenarioStep::first_chara_id, &ScenarioStep::first_chara_direction, &ScenarioStep::first_chara_adjust_x,
     &ScenarioStep::first_chara_adjust_y, &ScenarioStep::first_chara_animation},
    {&ScenarioStep::second_chara_id, &ScenarioStep::second_chara_direction, &ScenarioStep::second_chara_adjust_x,
     &ScenarioStep::second_chara_adjust_y, &ScenarioStep::second_chara_animation},
    {&ScenarioStep::third_chara_id, &ScenarioStep::third_chara_direction, &ScenarioStep::third_chara_adjust_x,
     &ScenarioStep::third_chara_adjust_y, &ScenarioStep::third_chara_animation},
}};
