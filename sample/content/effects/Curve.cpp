/*
 * Makes Curves for common motions: an endless sine, keys that overshoot and settle, and a sine
 * that dies away.
 */
#include "sample/content/effects/Curve.h"

#include <cmath>
#include <numbers>

namespace sample::effects {

Curve wave(double strength, double period, double start) {
    return Curve([=](double time) { return strength * std::sin((time / period + start) * 2 * std::numbers::pi); });
}

Curve pop(double size, double seconds) {
    return {{0, 0}, {seconds * 0.45, size * 1.22}, {seconds * 0.75, size * 0.94}, {seconds, size}};
}

Curve shake(double strength, double seconds) {
    return Curve([=](double time) {
        // Clamped before it is squared, or the shake would swell again after its end; at half time
        // a quarter is left.
        const double left = std::max(0.0, 1 - time / seconds);
        return strength * left * left * std::sin(time * 2 * std::numbers::pi * 7.3);
    });
}

} // namespace sample::effects
