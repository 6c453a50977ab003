/*
 * Holds one clock for the whole program in the file's state and answers questions about calendars
 * and schedules from it. setCurrentTime stores a time together with the reading of the run clock,
 * and catchUp later adds the run seconds gone by since. Schedules take the way through text: a
 * date and a time are joined, read as Japan time into Unix seconds and moved by the player's
 * shift. While the time is NaN, comparisons with it are false, so no session counts as open.
 */
#include "client/utils/DateUtil.h"

#include "client/utils/MathUtil.h"
#include "client/utils/Schedule.h"
#include "client/utils/TextUtil.h"
#include "stage/Stage.h"
#include "stage/base/text16.h"

#include <fmt/format.h>

#include <charconv>
#include <chrono>
#include <cmath>
#include <limits>

namespace {

// Japan has no summer time, so one fixed distance from UTC serves for all dates here.
constexpr std::int64_t JAPAN = 9 * 3600, DAY = 86400, WEEK = 7 * DAY;
constexpr std::string_view MALFORMED = "2000-01-01 00:00:00";

struct State {
    // Adding to NaN gives NaN, so catchUp and advanceTime cannot make up a time before a real one
    // is set.
    double currentTime = NAN;
    std::string startDate;
    DateUtil::Surroundings surroundings;
    double setAt = 0; // seconds of the run clock
};
State state;

double runSeconds() {
    return stage::Stage::exists() ? stage::Stage::instance().clock().run() / 1000 : 0;
}

// A part of a text by its place; what is no number counts as 0.
int numberAt(std::string_view text, std::size_t position, std::size_t length) {
    // Places count 16-bit units and become byte offsets first, so wider characters in front do not
    // shift the part that is read.
    const std::size_t from = stage::byteAt16(text, position), to = stage::byteAt16(text, position + length);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data() + from, text.data() + to, number);
    // The number must fill its whole part: "1x" counts as 0, not as 1.
    return error == std::errc() && end == text.data() + to ? number : 0;
}

// Toward zero. An end in 2099 is more seconds away than 32 bits hold, and must not look like one that has passed.
int wholeSeconds(double seconds) {
    // NaN would pass through range, whose comparisons are both false, and has no meaning as an
    // int.
    if (std::isnan(seconds)) return 0;
    constexpr double most = std::numeric_limits<int>::max();
    return static_cast<int>(range(seconds, -most, most));
}

std::string joined(const std::string& date, const std::string& time) {
    return date + " " + time;
}

// Only a schedule that is shifted needs a player.
int currentUserId(const Schedule& schedule) {
    // Without a way to ask for the player the id is 0, which means no shift.
    return schedule.offset_num >= 2 && state.surroundings.userId ? state.surroundings.userId() : 0;
}

// Each player's sessions may lie a few steps later, so that not everybody comes at once.
std::int64_t playersShift(const Schedule& schedule, int userId) {
    if (schedule.offset_num < 2) return 0;
    const std::int64_t step = numberAt(schedule.offset_time, 0, 2) * 3600 + numberAt(schedule.offset_time, 3, 2) * 60 +
                              numberAt(schedule.offset_time, 6, 2);
    // With offset_num 4 and offset_time "00:30:00", player 10 is shifted by 10 % 4 = 2 steps of
    // 1800 seconds, one hour.
    return userId % schedule.offset_num * step;
}

} // namespace

void DateUtil::start(Surroundings surroundings) {
    state = {NAN, {}, std::move(surroundings)};
}

double DateUtil::currentTime() {
    return state.currentTime;
}

void DateUtil::setCurrentTime(double time) {
    state.currentTime = time;
    state.setAt = runSeconds();
    // Needs the new time already stored. NaN is kept out because getDate would show it as
    // 1970-01-01, and that would stay as the start date.
    if (state.startDate.empty() && !std::isnan(time)) state.startDate = getCurrentDateString();
    // Comes last, so that whoever is told finds the time and the start date up to date.
    if (state.surroundings.timeChanged) state.surroundings.timeChanged();
}

void DateUtil::catchUp() {
    // Goes through setCurrentTime, which renews setAt, so a second call does not count the same
    // seconds again.
    advanceTime(runSeconds() - state.setAt);
}

const std::string& DateUtil::startDate() {
    return state.startDate;
}

void DateUtil::setStartDate(std::string date) {
    state.startDate = std::move(date);
}

bool DateUtil::isAnotherDay() {
    // Compares texts, so a start date handed to setStartDate has to be in the form yyyy-MM-dd to
    // match.
    return !state.startDate.empty() && state.startDate != getCurrentDateString();
}

JapanDate DateUtil::getDate(double unixTime) {
    using namespace std::chrono;
    constexpr double MOST = 1e11; // the year 5138
    // False for NaN as well. Such times show as 1970-01-01 00:00:00, without the nine hours,
    // instead of overflowing the cast.
    const bool isTime = std::abs(unixTime) < MOST;
    const sys_seconds time{seconds(isTime ? static_cast<std::int64_t>(std::floor(unixTime)) + JAPAN : 0)};
    // Rounds down, not toward zero, so that an instant before 1970 still belongs to its own day
    // and the clock time is not negative.
    const sys_days today = floor<days>(time);
    const year_month_day date(today);
    const hh_mm_ss clock(time - today);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(weekday(today).c_encoding()),
            static_cast<int>(clock.hours().count()),
            static_cast<int>(clock.minutes().count()),
            static_cast<int>(clock.seconds().count())};
}

std::string DateUtil::format(const JapanDate& date, std::string_view pattern) {
    std::string text(pattern);
    const auto fill = [&](std::string_view letters, int number) {
        // The letters also give the width: "MM" and 6 make "06". Case matters, as "MM" is the
        // month and "mm" the minutes.
        text = TextUtil::xReplace(text, letters, fmt::format("{:0{}}", number, letters.size()));
    };
    fill("yyyy", date.year);
    fill("MM", date.month);
    fill("dd", date.day);
    fill("HH", date.hours);
    fill("mm", date.minutes);
    fill("ss", date.seconds);
    return text;
}

std::int64_t DateUtil::getUnixTimeFromDateString(std::string_view dateString) {
    using namespace std::chrono;
    // Only the length is checked here; a part that is no number is later read as 0.
    if (stage::length16(dateString) != MALFORMED.size()) dateString = MALFORMED;
    // What is out of range rolls over: the month 13 is the next January, the day 0 the last of the month before.
    const year_month month = year(numberAt(dateString, 0, 4)) / January + months(numberAt(dateString, 5, 2) - 1);
    // Days are added to the first of the month, so 2015-02-30 becomes 2 March.
    const sys_seconds time = sys_days(month / 1) + days(numberAt(dateString, 8, 2) - 1) +
                             hours(numberAt(dateString, 11, 2)) + minutes(numberAt(dateString, 14, 2)) +
                             seconds(numberAt(dateString, 17, 2));
    // Taking off nine hours turns 10:00 in Japan into 01:00 UTC. The unsigned 32 bits reach into
    // 2106, so an end in 2099 fits; an instant before 1970 would wrap to a large number.
    return static_cast<std::uint32_t>(time.time_since_epoch().count() - JAPAN);
}

bool DateUtil::getIsInSessionUseUnixTime(std::int64_t start, std::int64_t end) {
    return static_cast<double>(start) <= state.currentTime && state.currentTime <= static_cast<double>(end);
}

std::optional<DateUtil::Session> DateUtil::getScheduledTimeObjectUseCurrentDate(const Schedule& schedule) {
    return getScheduledTimeObject(schedule, state.currentTime, currentUserId(schedule));
}

std::optional<DateUtil::Session> DateUtil::getScheduledTimeObject(const Schedule& schedule, double time, int userId) {
    if (schedule.date_flg != 1 && schedule.time_flg != 1 && schedule.day_flg != 1) return std::nullopt;
    // The weekday is that of the given time itself, before any shift.
    if (schedule.day_flg == 1 && getDate(time).weekday != schedule.day) return std::nullopt;
    const bool hasDates = schedule.date_flg == 1, hasTimes = schedule.time_flg == 1;
    const std::string today = format(getDate(time));
    const std::int64_t shift = playersShift(schedule, userId);
    // With dates this is one long session from the first date's start time to the last date's end
    // time, not one for each day. Without dates both ends fall on the day of the given time.
    return Session{getUnixTimeFromDateString(
                       joined(hasDates ? schedule.start_date : today, hasTimes ? schedule.start_time : "00:00:00")) +
                       shift,
                   getUnixTimeFromDateString(
                       joined(hasDates ? schedule.end_date : today, hasTimes ? schedule.end_time : "23:59:59")) +
                       shift};
}

int DateUtil::getEndSessionRemainingSeconds(const Schedule& schedule) {
    return getEndSessionRemainingSeconds(schedule, state.currentTime, currentUserId(schedule));
}

int DateUtil::getEndSessionRemainingSeconds(const Schedule& schedule, double time, int userId) {
    const auto session = getScheduledTimeObject(schedule, time, userId);
    const bool isOpen =
        session && static_cast<double>(session->start) <= time && time <= static_cast<double>(session->end);
    // At the very end this gives 0, so -1 always means that the session is not open.
    return isOpen ? wholeSeconds(static_cast<double>(session->end) - time) : -1;
}

int DateUtil::getStartSessionRemainingSeconds(const Schedule& schedule) {
    const bool hasDates = schedule.date_flg == 1, hasTimes = schedule.time_flg == 1;
    const std::int64_t shift = playersShift(schedule, currentUserId(schedule));
    // Without dates the search runs from 2015 to the end of 2099, wide limits for the weekday
    // steps below.
    std::int64_t start = shift + getUnixTimeFromDateString(joined(hasDates ? schedule.start_date : "2015-01-01",
                                                                  hasTimes ? schedule.start_time : "00:00:00"));
    const std::int64_t end = shift + getUnixTimeFromDateString(joined(hasDates ? schedule.end_date : "2099-12-31",
                                                                      hasTimes ? schedule.end_time : "23:59:59"));
    if (schedule.day_flg == 1) {
        // Moves on to the first fitting weekday: 2015-01-01 is a Thursday, 4, so for Monday, 1, it
        // adds (1 - 4 + 7) % 7 = 4 days and reaches 5 January.
        start += (std::int64_t{schedule.day} - getDate(static_cast<double>(start)).weekday + 7) % 7 * DAY;
        const double late = state.currentTime - static_cast<double>(start);
        // Whole weeks keep the weekday. A start 8 days ago gets ceil(8 / 7) = 2 weeks and lies 6
        // days ahead; one that began earlier today moves to next week.
        if (late > 0) start += static_cast<std::int64_t>(std::ceil(late / WEEK)) * WEEK;
        if (start > end) return -1;
    }
    return wholeSeconds(static_cast<double>(start) - state.currentTime);
}

int DateUtil::getRemainingSecond(std::string_view time) {
    // While the clock is unknown wholeSeconds gives 0, so judgeTimeHasPassed reports nothing as
    // passed.
    return std::max(-1, wholeSeconds(static_cast<double>(getUnixTimeFromDateString(time)) - state.currentTime));
}

std::string DateUtil::getLastLoginString(std::int64_t lastLogin, bool limited3days, bool displaySecond) {
    // A login later than the clock counts as just now.
    const int ago = std::max(0, wholeSeconds(state.currentTime - static_cast<double>(lastLogin)));
    const auto text = [](std::string_view key, int number) {
        // The key is itself readable text and serves when there is no language table.
        const std::string shown = state.surroundings.text ? state.surroundings.text(key) : std::string(key);
        return TextUtil::xReplace(shown, "{0}", std::to_string(number));
    };
    if (displaySecond && ago < 60) return text("{0}秒前", ago);
    // Without displaySecond, less than a minute shows as 0 minutes. The units go from small to
    // large, so each line needs only its upper limit: 7250 seconds fall to the next one and give 2
    // hours.
    if (ago < 3600) return text("{0}分前", ago / 60);
    if (ago < DAY) return text("{0}時間前", ago / 3600);
    if (ago >= 3 * DAY && limited3days) return text("３日以上前", 0);
    return text("{0}日前", static_cast<int>(ago / DAY));
}
