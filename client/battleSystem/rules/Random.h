// The rules' random numbers: one source for each battle, so that the same seed gives the same battle.
// What only looks random (voices, sparks, scattered drops) draws elsewhere.
#pragma once

#include <cmath>
#include <random>

struct Random {
    virtual ~Random() = default;
    virtual double real() = 0; // in [0, 1)

    [[nodiscard]] int whole(int from, int to) { // both included
        return from + static_cast<int>(std::floor(real() * (to - from + 1)));
    }
    [[nodiscard]] bool chance(double percent) { return real() < percent / 100; }
    // A choice among one draws nothing.
    template <class List> [[nodiscard]] auto& oneOf(List& list) {
        const int last = static_cast<int>(list.size()) - 1;
        return list[static_cast<std::size_t>(last > 0 ? whole(0, last) : 0)];
    }
};

class SeededRandom final : public Random {
public:
    explicit SeededRandom(std::uint64_t seed) : _engine(seed) {}
    double real() override { return static_cast<double>(_engine() >> 11) * 0x1p-53; }

private:
    std::mt19937_64 _engine;
};
