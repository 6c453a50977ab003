/*
 * Works out from the configured windows and the clock how the union battle stands today, and puts
 * that and the bonuses into words. The windows hold times of day, so `today` sets the current date
 * before each one that is compared. The searches take the first window that fits, and the status
 * takes the last one as the end of the day, so the windows must stand in order of time.
 */
#include "client/server/data/TacticalSituationUtil.h"

#include "client/base/ApplicationConfig.h"
#include "client/language/getString.h"
#include "client/utils/DateUtil.h"
#include "stage/data/Value.h"

#include <algorithm>
#include <cmath>

namespace {

const auto& windows() {
    return ApplicationConfig::instance().unionBattlePeriod;
}

std::string today(const std::string& timeOfDay) {
    return DateUtil::getCurrentDateString() + " " + timeOfDay;
}

std::string countdownMessage() {
    for (const auto& [number, window] : windows()) {
        const int seconds = DateUtil::getRemainingSecond(today(window.start_str));
        // Whole minutes, rounded down: 150 seconds give 2. Exactly 60 seconds already get the text
        // for the last minute.
        if (seconds > 60) return getString("ユニオンバトル非開催", seconds / 60);
        if (seconds > 0) return getString("ユニオンバトル非開催(1分以内)");
    }
    return {};
}

} // namespace

UnionBonuses UnionBonuses::in(const stage::Value& answer) {
    const stage::Value& data = answer["data"];
    return {data["yell_correction"].toReal(), data["pray_correction"].toReal(), data["combo_num"].toInt32()};
}

int TacticalSituationUtil::getUnionBattleStatus() {
    if (!getUnionBattleEndTime().empty()) return UNION_BATTLE_IN_SESSION;
    // The check for an empty list has to come first, since `rbegin` of one must not be
    // dereferenced.
    return windows().empty() || DateUtil::judgeTimeHasPassed(today(windows().rbegin()->second.end_str))
               ? UNION_BATTLE_FINISHED
               : UNION_BATTLE_CLOSED;
}

std::string TacticalSituationUtil::getUnionBattleEndTime() {
    for (const auto& [number, window] : windows())
        if (DateUtil::getIsInSessionUseTimestamp(today(window.start_str), today(window.end_str)))
            return today(window.end_str);
    return {};
}

std::string TacticalSituationUtil::getNextUnionBattleStartTime() {
    // Strictly later than now, so a window that starts at this moment is no longer the next.
    for (const auto& [number, window] : windows())
        if (static_cast<double>(DateUtil::getUnixTimeFromDateString(today(window.start_str))) > DateUtil::currentTime())
            return window.start_str.substr(0, 5);
    return {};
}

std::string TacticalSituationUtil::getUnionBattleMessage(int status) {
    switch (status) {
    case UNION_BATTLE_CLOSED:
        return countdownMessage();
    case UNION_BATTLE_IN_SESSION:
        return getString("ユニオンバトル開催中");
    case UNION_BATTLE_FINISHED:
        return getString("ユニオンバトル最終結果");
    default:
        return {};
    }
}

std::string TacticalSituationUtil::percentText(double correction) {
    constexpr double MOST = 9.995;
    constexpr double HALF = 0.5 + 1e-9; // a half that binary numbers hold a little too low goes up too
    // Counts in tenths of a percent: 0.0125 becomes 12.5, is rounded up to 13 and reads "1.3". The
    // cap gives 9995, which is "999.5"; zero and negative corrections read "0.0".
    const int tenths = correction > 0 ? static_cast<int>(std::floor(std::min(correction, MOST) * 1000 + HALF)) : 0;
    return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
}

std::string TacticalSituationUtil::createSupportInfomationString(const UnionBonuses& bonuses) {
    const auto number = [](const std::string& text) { return "<font size='16'>" + text + "</font>"; };
    const auto bonus = [&](const char* label, double correction) {
        return getString(label) + "+" + number(percentText(correction)) + "%　";
    };
    // Without wins in a row the combo part is left out altogether, while both bonuses are shown
    // even at zero.
    return bonus("エール：進軍時", bonuses.yellCorrection) + bonus("祈り：防衛時", bonuses.prayCorrection) +
           (bonuses.comboNum == 0 ? "" : number(std::to_string(bonuses.comboNum)) + getString("コンボ"));
}
