// A number that changes while something is shown: still, from key to key, or to and fro for ever.
#pragma once

#include "sample/content/draw/Track.h"

#include <functional>
#include <initializer_list>

namespace sample::effects {

class Curve final {
public:
    Curve(double value = 0) : _at([value](double) { return value; }) {}
    Curve(std::initializer_list<Key> keys)
        : _at([track = Track(keys, Track::Ends::Lively)](double time) { return track.at(time); }) {}
    explicit Curve(std::function<double(double)> at) : _at(std::move(at)) {}

    [[nodiscard]] double operator()(double time) const { return _at(time); }

    friend Curve operator+(const Curve& a, const Curve& b) {
        return Curve([a, b](double time) { return a(time) + b(time); });
    }
    friend Curve operator*(const Curve& a, const Curve& b) {
        return Curve([a, b](double time) { return a(time) * b(time); });
    }

private:
    std::function<double(double)> _at; // by the seconds since it began
};

[[nodiscard]] Curve wave(double strength, double period, double start = 0); // start: which part of the way is done
[[nodiscard]] Curve pop(double size = 1, double seconds = 0.3);             // from nothing, a little too far, and back
[[nodiscard]] Curve shake(double strength, double seconds);                 // dies down

} // namespace sample::effects
