// A value that changes with time: it runs smoothly from key to key and never past them.
#pragma once

#include <vector>

namespace sample {

struct Key {
    double time = 0, value = 0;
};

class Track final {
public:
    enum class Ends { Calm, Lively }; // it starts and ends slowly, or at full speed
    explicit Track(std::vector<Key> keys, Ends ends = Ends::Calm) : _keys(std::move(keys)), _ends(ends) {}

    [[nodiscard]] double at(double time) const;
    [[nodiscard]] double last(double time) const; // without running towards the next

private:
    [[nodiscard]] double slope(std::size_t i) const;

    std::vector<Key> _keys;
    Ends _ends;
};

} // namespace sample
