/*
 * Fetches the story rows that match the quest's id and type and are not disabled.
 */
#include "client/ui/scenario/ScenarioBase.h"

#include "client/database/model/scenarios.h"

void ScenarioBase::setMasterScenarioData() {
    const auto rows = MScenarioModel::find({{"target_id", _questId}, {"type", _questType}, {"disabled", 0}});
    masterScenarioDataArray.assign(rows.begin(), rows.end());
}
