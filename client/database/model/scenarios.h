// Talk scenes.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/scenarios.h"

struct MScenarioModel : TableModel<MScenarioModelData, "mst_scenario"> {
    static constexpr int TYPE_NORMAL_QUEST = 1, TYPE_EVENT_QUEST = 2;
};

// The server knows nothing of these two: their rows come with the client. `insertDefaultData` fills an empty table.
struct MTutorialScenarioModel : TableModel<MTutorialScenarioModelData, "mst_tutorial_scenario"> {
    static void insertDefaultData();
};
struct MUnionTutorialScenarioModel : TableModel<MUnionTutorialScenarioModelData, "mst_union_tutorial_scenario"> {
    static void insertDefaultData();
};
