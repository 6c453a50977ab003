#include "sample/content/draw/Track.h"

#include <algorithm>

namespace sample {

double Track::at(double time) const {
    const std::size_t last = keys_.size() - 1;
    if (time <= keys_[0].time) return keys_[0].value;
    if (time >= keys_[last].time) return keys_[last].value;
    std::size_t i = 0;
    while (keys_[i + 1].time < time) ++i;
    const double width = keys_[i + 1].time - keys_[i].time, t = (time - keys_[i].time) / width;
    const double a = slope(i) * width, b = slope(i + 1) * width, from = keys_[i].value, to = keys_[i + 1].value;
    const double t2 = t * t, t3 = t2 * t;
    return from * (2 * t3 - 3 * t2 + 1) + a * (t3 - 2 * t2 + t) + to * (3 * t2 - 2 * t3) + b * (t3 - t2);
}

double Track::last(double time) const {
    double value = keys_[0].value;
    for (const Key& key : keys_)
        if (key.time <= time + 1e-6) value = key.value;
    return value;
}

// Flat at every turning point, so that the curve never swings past what was written.
double Track::slope(std::size_t i) const {
    const auto way = [this](std::size_t from) {
        return (keys_[from + 1].value - keys_[from].value) / (keys_[from + 1].time - keys_[from].time);
    };
    const bool first = i == 0, last = i == keys_.size() - 1;
    if (first || last) return ends_ == Ends::Calm ? 0 : way(first ? 0 : i - 1);
    const double before = way(i - 1), after = way(i);
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

} // namespace sample
