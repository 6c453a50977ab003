// The two number conversions that everybody needs, and finite values for the display list.
#pragma once

#include <cmath>
#include <cstdint>
#include <string>

namespace stage {

// 0 for what is no number or endless: 0 / 0 reaches bars and scales all the time.
[[nodiscard]] inline double orZero(double value) {
    return std::isfinite(value) ? value : 0.0;
}

// Toward zero; NaN and infinities give 0; larger values wrap around at 2^32.
[[nodiscard]] std::int32_t toInt32(double value);

// The shortest decimal text that reads back as the same number: 1002.001, 100000, 0.5. No exponent below 1e21.
[[nodiscard]] std::string numberText(double value);

} // namespace stage
