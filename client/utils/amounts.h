// Reckoning with numbers from the server, which may be anything.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Beyond all that a game holds, and two of them still add up in an int.
constexpr int MOST_AMOUNT = 999'999'999;

[[nodiscard]] constexpr int bounded(std::int64_t amount) {
    return static_cast<int>(std::clamp<std::int64_t>(amount, -MOST_AMOUNT, MOST_AMOUNT));
}
[[nodiscard]] constexpr int boundedSum(int first, int second) {
    return bounded(std::int64_t{first} + second);
}
[[nodiscard]] constexpr int boundedRest(int held, int taken) {
    return bounded(std::int64_t{held} - taken);
}
// Toward zero; 0 for what is no number.
[[nodiscard]] inline int boundedWhole(double amount) {
    return std::isnan(amount) ? 0 : static_cast<int>(std::clamp<double>(amount, -MOST_AMOUNT, MOST_AMOUNT));
}
