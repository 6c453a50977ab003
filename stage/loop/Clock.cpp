/*
 * Reads the system's clocks in milliseconds and splits a wall time into local calendar parts.
 */
#include "stage/loop/Clock.h"

#include <chrono>
#include <ctime>

namespace stage {

double RealClock::run() const {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    // 2 s and 500,000,000 ns give 2500.
    return static_cast<double>(now.tv_sec) * 1000 + static_cast<double>(now.tv_nsec) / 1e6;
}

std::int64_t RealClock::wall() const {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

LocalTime localTime(std::int64_t wallMilliseconds) {
    const std::time_t seconds = static_cast<std::time_t>(wallMilliseconds / 1000);
    std::tm parts{};
    localtime_r(&seconds, &parts);
    // The library counts years from 1900 and months from 0.
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min, parts.tm_sec};
}

} // namespace stage
