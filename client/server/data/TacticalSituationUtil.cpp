#include "client/server/data/TacticalSituationUtil.h"

#include "client/base/ApplicationConfig.h"
#include "client/utils/DateUtil.h"

int TacticalSituationUtil::getUnionBattleStatus() {
    const auto& windows = ApplicationConfig::instance().unionBattlePeriod;
    const std::string today = DateUtil::getCurrentDateString() + " ";
    for (const auto& [number, window] : windows)
        if (DateUtil::getIsInSessionUseTimestamp(today + window.start_str, today + window.end_str))
            return UNION_BATTLE_IN_SESSION;
    return windows.empty() || DateUtil::judgeTimeHasPassed(today + windows.rbegin()->second.end_str)
               ? UNION_BATTLE_FINISHED
               : UNION_BATTLE_CLOSED;
}
