// The server's clock, and every rule about dates and schedules. All of them are Japan time, whatever the device's zone.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

struct Schedule;

// An instant as a calendar in Japan shows it.
struct JapanDate {
    int year = 1970, month = 1, day = 1;
    int weekday = 4; // 0 Sunday to 6 Saturday
    int hours = 0, minutes = 0, seconds = 0;
};

class DateUtil final {
public:
    static constexpr std::string_view DATETIME_FORMAT_STRING = "yyyy-MM-dd HH:mm:ss", DATE_FORMAT_STRING = "yyyy-MM-dd",
                                      TIME_FORMAT_STRING = "HH:mm:ss";
    DateUtil() = delete;

    // What the rules ask of the rest of the game. Set anew, everything here starts anew.
    struct Surroundings {
        std::function<void()> timeChanged;                     // the clock was set, or has gone on by a frame
        std::function<int()> userId;                           // the player's, which shifts some schedules
        std::function<std::string(std::string_view key)> text; // from the language table
    };
    static void start(Surroundings surroundings);

    // Unix seconds with a fraction; NaN until the first answer of the server.
    [[nodiscard]] static double currentTime();
    static void setCurrentTime(double time);
    static void advanceTime(double passedTime) { setCurrentTime(currentTime() + passedTime); }
    // By the time since it was last set. That need not be the last frame: answers arrive in a hidden window too.
    static void catchUp();
    // The date on which the session began; empty before. Set to none, it is today's as soon as the time is known.
    [[nodiscard]] static const std::string& startDate();
    static void setStartDate(std::string date);
    [[nodiscard]] static bool isAnotherDay(); // than that one

    [[nodiscard]] static JapanDate getDate(double unixTime);
    [[nodiscard]] static JapanDate getCurrentDate() { return getDate(currentTime()); }
    [[nodiscard]] static std::string format(const JapanDate& date, std::string_view pattern = DATE_FORMAT_STRING);
    [[nodiscard]] static std::string getCurrentDateString(std::string_view pattern = DATE_FORMAT_STRING) {
        return format(getCurrentDate(), pattern);
    }

    // A date text has 19 characters, "2015-06-10 10:00:00"; any other text stands for the beginning of 2000.
    [[nodiscard]] static std::int64_t getUnixTimeFromDateString(std::string_view dateString = {});
    [[nodiscard]] static JapanDate getDateFromDateString(std::string_view dateString = {}) {
        return getDate(static_cast<double>(getUnixTimeFromDateString(dateString)));
    }

    // Both ends belong to a session.
    [[nodiscard]] static bool getIsInSessionUseUnixTime(std::int64_t start, std::int64_t end);
    [[nodiscard]] static bool getIsInSessionUseTimestamp(std::string_view start, std::string_view end) {
        return getIsInSessionUseUnixTime(getUnixTimeFromDateString(start), getUnixTimeFromDateString(end));
    }

    // Of a row with `start_time` and `end_time`: news, a draw, an offer, a campaign.
    template <class Row> [[nodiscard]] static bool isRunning(const Row& row) {
        return getIsInSessionUseTimestamp(row.start_time, row.end_time);
    }
    struct Session {
        std::int64_t start, end;
    };
    // Today's session of a schedule, if it has one.
    [[nodiscard]] static std::optional<Session> getScheduledTimeObjectUseCurrentDate(const Schedule& schedule);
    // Whole seconds until today's session ends; -1 outside it.
    [[nodiscard]] static int getEndSessionRemainingSeconds(const Schedule& schedule);
    // Both for any time and any player. They read nothing else, so a server can ask them too.
    [[nodiscard]] static std::optional<Session> getScheduledTimeObject(const Schedule& schedule, double time,
                                                                       int userId);
    [[nodiscard]] static int getEndSessionRemainingSeconds(const Schedule& schedule, double time, int userId);
    // Whole seconds until the next one begins; negative when that has passed, -1 when none is left.
    [[nodiscard]] static int getStartSessionRemainingSeconds(const Schedule& schedule);

    [[nodiscard]] static int getRemainingSecond(std::string_view time); // -1 once it has passed
    [[nodiscard]] static bool judgeTimeHasPassed(std::string_view time) { return getRemainingSecond(time) < 0; }

    // How long ago somebody was here.
    [[nodiscard]] static std::string getLastLoginString(std::int64_t lastLogin, bool limited3days = true,
                                                        bool displaySecond = false);
};
