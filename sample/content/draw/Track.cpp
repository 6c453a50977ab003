/*
 * Blends keyed values by cubic Hermite pieces. at() finds the two keys round a time and joins them
 * with the slopes from slope(), while last() treats the keys as steps. There must be at least one
 * key, and the times must rise, since the gaps between them are divisors.
 */
#include "sample/content/draw/Track.h"

#include <algorithm>

namespace sample {

double Track::at(double time) const {
    const std::size_t last = _keys.size() - 1;
    if (time <= _keys[0].time) return _keys[0].value;
    if (time >= _keys[last].time) return _keys[last].value;
    std::size_t i = 0;
    while (_keys[i + 1].time < time) ++i;
    const double width = _keys[i + 1].time - _keys[i].time, t = (time - _keys[i].time) / width;
    const double a = slope(i) * width, b = slope(i + 1) * width, from = _keys[i].value, to = _keys[i + 1].value;
    const double t2 = t * t, t3 = t2 * t;
    return from * (2 * t3 - 3 * t2 + 1) + a * (t3 - 2 * t2 + t) + to * (3 * t2 - 2 * t3) + b * (t3 - t2);
}

double Track::last(double time) const {
    double value = _keys[0].value;
    for (const Key& key : _keys)
        if (key.time <= time + 1e-6) value = key.value;
    return value;
}

// Flat at every turning point, so that the curve never swings past what was written.
double Track::slope(std::size_t i) const {
    const auto way = [this](std::size_t from) {
        return (_keys[from + 1].value - _keys[from].value) / (_keys[from + 1].time - _keys[from].time);
    };
    const bool first = i == 0, last = i == _keys.size() - 1;
    if (first || last) return _ends == Ends::Calm ? 0 : way(first ? 0 : i - 1);
    const double before = way(i - 1), after = way(i);
    // Opposite signs or a flat side give 0, which also keeps the divisor from being 0. Otherwise
    // the harmonic mean leans towards the gentler side: 1 and 3 give 1.5.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

} // namespace sample
