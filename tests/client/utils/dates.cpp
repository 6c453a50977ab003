// The clock stands at Wednesday, 2015-06-10 10:00:00 in Japan unless a case says otherwise.
#include "client/database/data/quests.h"
#include "client/utils/DateUtil.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <ctime>

namespace {

// On a machine that lives elsewhere.
class Dates : public testing::Test {
protected:
    // Los Angeles is 16 hours behind Japan in June, so a calculation in the machine's own zone
    // would miss the expected values. tzset makes the C library take up the new TZ.
    Dates() {
        setenv("TZ", "America/Los_Angeles", 1);
        tzset();
        // The callbacks read the fixture's fields when they are called, so a test can change
        // userId between two questions. start leaves the clock unset, hence setTime comes after
        // it.
        DateUtil::start({.timeChanged = [this] { ++changes; }, .userId = [this] { return userId; }, .text = {}});
        setTime("2015-06-10 10:00:00");
    }
    // The callbacks point into this fixture, so start({}) has to replace them before the fixture
    // is gone.
    ~Dates() override {
        unsetenv("TZ");
        tzset();
        DateUtil::start({});
    }
    // Takes the text as Japanese time. Setting the clock counts as a change, so changes is already
    // 1 when a test body begins.
    static void setTime(const char* text) {
        DateUtil::setCurrentTime(static_cast<double>(DateUtil::getUnixTimeFromDateString(text)));
    }

    int changes = 0, userId = 12345;
};

// Days count from Sunday as 0, so 6 is Saturday; 2015-06-13 is one.
const Schedule WEEKLY{.time_flg = 1, .start_time = "12:00:00", .end_time = "13:00:00", .day_flg = 1, .day = 6};
// The hour moves by offset_time multiplied by the user id modulo offset_num. 12345 % 3 is 0 and
// keeps 12:00, 12346 gives 1 and 13:00, 12347 gives 2 and 14:00.
const Schedule SHIFTED{.time_flg = 1,
                       .start_time = "12:00:00",
                       .end_time = "13:00:00",
                       .offset_time = "01:00:00",
                       .offset_num = 3,
                       .day_flg = 1,
                       .day = 6};
const Schedule DAILY{.time_flg = 1, .start_time = "19:00:00", .end_time = "20:59:59"};
// Not taken as a night that runs past midnight: at 20:00 it is closed.
const Schedule BACKWARDS{.time_flg = 1, .start_time = "19:00:00", .end_time = "08:00:00"};
// With dates, the times belong to the first and the last day. This is one unbroken span from 06-01
// 15:00 to 06-30 14:59:59, open at 10:00 on the days between.
const Schedule SPAN{.date_flg = 1,
                    .start_date = "2015-06-01",
                    .end_date = "2015-06-30",
                    .time_flg = 1,
                    .start_time = "15:00:00",
                    .end_time = "14:59:59"};
const Schedule LATER_SPAN{.date_flg = 1,
                          .start_date = "2015-06-12",
                          .end_date = "2015-06-30",
                          .time_flg = 1,
                          .start_time = "15:00:00",
                          .end_time = "14:59:59"};
// Without time_flg the span runs from midnight of the first day to 23:59:59 of the last.
const Schedule FOR_EVER{.date_flg = 1, .start_date = "2015-01-01", .end_date = "2099-12-31"};

} // namespace

TEST_F(Dates, TextsAndTimesTurnIntoEachOther) {
    // 01:00 UTC, which is 10:00 in Japan, nine hours ahead.
    EXPECT_EQ(DateUtil::currentTime(), 1433898000);
    EXPECT_EQ(DateUtil::getCurrentDateString(), "2015-06-10");
    EXPECT_EQ(DateUtil::getCurrentDate().weekday, 3);
    // The fraction of a second is dropped, not rounded up.
    EXPECT_EQ(DateUtil::format(DateUtil::getDate(1398913200.9), DateUtil::DATETIME_FORMAT_STRING),
              "2014-05-01 12:00:00");
    // Midnight of 2000-01-01 in Japan, the answer for a text of the wrong shape. The real date
    // gives the same number, so a caller can't tell the two apart. Separators don't matter, and
    // fields out of range carry over: month 18 of 2014 is June 2015, day 0 of July is June 30.
    // Unreadable hours count as 0, so xx:60 is 01:00, nine hours before 10:00. The last time is
    // beyond 32 signed bits.
    const std::int64_t malformed = 946652400;
    for (const auto& [text, time] :
         std::vector<std::pair<const char*, std::int64_t>>{{"", malformed},
                                                           {"2015-6-10 10:00:00", malformed},
                                                           {"2000-01-01 00:00:00", malformed},
                                                           {"2015/06/10T10.00.00", 1433898000},
                                                           {"2014-18-10 10:00:00", 1433898000},
                                                           {"2015-07-00 10:00:00", 1433898000 + 20 * 86400},
                                                           {"2015-06-10 xx:60:00", 1433898000 - 9 * 3600},
                                                           {"2099-12-31 23:59:59", 4102412399}})
        EXPECT_EQ(DateUtil::getUnixTimeFromDateString(text), time) << text;
    // Chosen around leap days, the turn of the year and 09:00 in Japan, where the UTC date
    // changes.
    for (const char* const text :
         {"1999-12-31 23:59:59", "2000-01-01 00:00:00", "2000-02-29 08:59:59", "2015-02-28 09:00:00",
          "2015-03-01 00:00:00", "2015-12-31 23:59:59", "2016-02-29 23:59:59", "2099-12-31 23:59:59"}) {
        const JapanDate date = DateUtil::getDateFromDateString(text);
        EXPECT_EQ(DateUtil::format(date, DateUtil::DATETIME_FORMAT_STRING), text);
    }
}

// The end is the number of seconds left while a schedule is open and -1 while it is closed; at the
// last second it is 0. The start is the number of seconds until opening, negative once past. A
// weekly schedule moves on to its next opening one second after it opens: 604800 - 1 = 604799.
TEST_F(Dates, SchedulesOpenAndClose) {
    struct Case {
        const Schedule& schedule;
        const char* now;
        int end, start, user = 12345;
    };
    // DAILY has neither dates nor a weekday, and its start is counted from 19:00 on 2015-01-01. At
    // 20:00 on June 10 that is 160 days and one hour ago, 13824000 + 3600 seconds. The results for
    // FOR_EVER don't fit an int and stop at 2147483647 on either side of zero.
    for (const Case& it : {Case{WEEKLY, "2015-06-10 10:00:00", -1, 266400},
                           {WEEKLY, "2015-06-13 11:00:00", -1, 3600},
                           {WEEKLY, "2015-06-13 12:00:00", 3600, 0},
                           {WEEKLY, "2015-06-13 12:00:01", 3599, 604799},
                           {WEEKLY, "2015-06-13 12:30:00", 1800, 603000},
                           {SHIFTED, "2015-06-13 12:30:00", 1800, 603000},
                           {SHIFTED, "2015-06-13 12:30:00", -1, 1800, 12346},
                           {SHIFTED, "2015-06-13 12:30:00", -1, 5400, 12347},
                           {DAILY, "2015-06-10 20:00:00", 3599, -13827600},
                           {BACKWARDS, "2015-06-10 20:00:00", -1, -13827600},
                           {SPAN, "2015-06-10 10:00:00", 1745999, -759600},
                           {LATER_SPAN, "2015-06-10 10:00:00", -1, 190800},
                           {WEEKLY, "2015-12-31 10:00:00", -1, 180000}, // the next Saturday is in the new year
                           {DAILY, "2016-02-29 20:59:59", 0, -36640799},
                           {FOR_EVER, "2015-01-01 00:00:00", 2147483647, 0},
                           {FOR_EVER, "2099-12-31 23:59:59", 0, -2147483647}}) {
        setTime(it.now);
        // Set before the questions, because SHIFTED asks for the user id through the callback.
        userId = it.user;
        EXPECT_EQ(DateUtil::getEndSessionRemainingSeconds(it.schedule), it.end) << it.now;
        EXPECT_EQ(DateUtil::getStartSessionRemainingSeconds(it.schedule), it.start) << it.now;
    }
    // A schedule with no flag set yields no times at all.
    EXPECT_FALSE(DateUtil::getScheduledTimeObjectUseCurrentDate({}));
}

TEST_F(Dates, TheClockGoesOnWithTheFrames) {
    const char* now = "2015-06-10 10:00:00";
    // Start and end are the same second as the clock, so both limits belong to the session.
    EXPECT_TRUE(DateUtil::getIsInSessionUseTimestamp(now, now));
    // Half a second is not yet a whole one: the remainder stays 0 and the time has not passed. The
    // second half brings -1.
    DateUtil::advanceTime(0.5);
    EXPECT_EQ(DateUtil::getRemainingSecond(now), 0);
    EXPECT_FALSE(DateUtil::judgeTimeHasPassed(now));
    DateUtil::advanceTime(0.5);
    EXPECT_EQ(DateUtil::getRemainingSecond(now), -1);
    EXPECT_TRUE(DateUtil::judgeTimeHasPassed(now));
    EXPECT_FALSE(DateUtil::judgeTimeHasPassed("2099-12-31 00:00:00"));
    // One from the fixture's setTime and one from each advance, even those of half a second.
    EXPECT_EQ(changes, 3);

    // A fresh start forgets the time. Until it is set again the clock is NaN, advancing doesn't
    // change that, and no session counts as open.
    DateUtil::start({});
    DateUtil::advanceTime(1);
    EXPECT_TRUE(std::isnan(DateUtil::currentTime()));
    EXPECT_FALSE(DateUtil::getIsInSessionUseTimestamp("", now));
}

// Each unit is rounded down, and a time in the future counts as 0. By default seconds are not told
// and everything from three days on shares one text. With the last argument true both are spelled
// out: 400000 seconds are 4.6 days and give 4.
TEST_F(Dates, TellHowLongAgoSomebodyWasHere) {
    for (const auto& [ago, text, whole] :
         std::vector<std::tuple<int, const char*, const char*>>{{-5, "0分前", "0秒前"},
                                                                {59, "0分前", "59秒前"},
                                                                {60, "1分前", "1分前"},
                                                                {3599, "59分前", "59分前"},
                                                                {3600, "1時間前", "1時間前"},
                                                                {86399, "23時間前", "23時間前"},
                                                                {86400, "1日前", "1日前"},
                                                                {259199, "2日前", "2日前"},
                                                                {259200, "３日以上前", "3日前"},
                                                                {400000, "３日以上前", "4日前"}}) {
        EXPECT_EQ(DateUtil::getLastLoginString(1433898000 - ago), text);
        EXPECT_EQ(DateUtil::getLastLoginString(1433898000 - ago, false, true), whole);
    }
}
