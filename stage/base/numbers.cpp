/*
 * Turns doubles into 32-bit integers and into text, taking NaN and infinities out first because
 * the steps after them need a finite value.
 */
#include "stage/base/numbers.h"

#include <charconv>

namespace stage {

std::int32_t toInt32(double value) {
    if (!std::isfinite(value)) return 0;
    // The remainder is smaller than 2^32, so the 64-bit cast is defined; 4294967295.0 ends as -1.
    const double wrapped = std::fmod(std::trunc(value), 4294967296.0);
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(static_cast<std::int64_t>(wrapped)));
}

std::string numberText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    // Negative zero ends here too and loses its sign.
    if (value == 0) return "0";
    const double size = std::abs(value);
    const auto format = size >= 1e21 || size < 1e-6 ? std::chars_format::scientific : std::chars_format::fixed;
    char text[64];
    char* const end = std::to_chars(text, text + sizeof text, value, format).ptr;
    return {text, end};
}

} // namespace stage
