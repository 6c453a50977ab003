// Sampled sound and what is done to it as a whole.
#pragma once

#include "stage/base/Bytes.h"

#include <cstdint>
#include <vector>

namespace sample::sound {

constexpr int RATE = 44100;
constexpr double PI = 3.14159265358979323846;

using Signal = std::vector<float>; // one channel

struct Stereo {
    Signal left, right;

    explicit Stereo(double seconds = 0) : left(static_cast<std::size_t>(seconds * RATE)), right(left.size()) {}
    // Pan from -1, left, to 1, right. The buffers grow as needed.
    void add(const Signal& signal, double at, double level = 1, double pan = 0);
    void add(const Stereo& other, double at = 0, double level = 1);
};

void add(Signal& to, const Signal& what, double at, double level = 1);

// The same numbers on every run and machine.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : _state(seed * 0x9E3779B97F4A7C15 + 0x1234567) { next(); }
    [[nodiscard]] double to(double limit) { return limit * static_cast<double>(next() >> 11) * 0x1p-53; }
    [[nodiscard]] double between(double low, double high) { return low + to(high - low); }
    [[nodiscard]] int below(int limit) { return static_cast<int>(to(limit)); }

private:
    std::uint64_t next() {
        _state ^= _state << 13;
        _state ^= _state >> 7;
        return _state ^= _state << 17;
    }
    std::uint64_t _state;
};

// A second-order filter.
class Filter {
public:
    [[nodiscard]] static Filter lowPass(double hertz, double resonance = 0.707);
    [[nodiscard]] static Filter highPass(double hertz, double resonance = 0.707);
    [[nodiscard]] static Filter bandPass(double hertz, double resonance);
    [[nodiscard]] static Filter shelf(double hertz, double decibels); // raises or lowers all above

    [[nodiscard]] double operator()(double in) {
        const double out = _b0 * in + _z1;
        _z1 = _b1 * in - _a1 * out + _z2;
        _z2 = _b2 * in - _a2 * out;
        return out;
    }
    void run(Signal& signal) {
        for (float& s : signal) s = static_cast<float>((*this)(s));
    }

private:
    Filter(double b0, double b1, double b2, double a0, double a1, double a2)
        : _b0(b0 / a0), _b1(b1 / a0), _b2(b2 / a0), _a1(a1 / a0), _a2(a2 / a0) {}
    double _b0, _b1, _b2, _a1, _a2, _z1 = 0, _z2 = 0;
};

// What a room answers: `seconds` until it has died away, darker when `damping` is nearer 1.
[[nodiscard]] Stereo reverb(const Stereo& dry, double seconds, double damping = 0.35);

// Lays all that sounds on after `seconds` over the beginning, so that the end leads into it without a seam.
void closeLoop(Stereo& music, double seconds);

// How loud a sound is to the ear, in decibels: treble counts more, deep bass less, and pauses not at all.
[[nodiscard]] double loudnessOf(const Signal& sound);
// Brings a sound to this loudness and rounds off its peaks.
void master(Stereo& sound, double loudness);
void master(Signal& sound, double loudness);

// Ends it there, having died away over the last third or half a second.
void fadeOut(Signal& sound, double seconds);
void fadeOut(Stereo& sound, double seconds);
void trim(Signal& sound); // where nothing more is heard; no click at either end

// One channel as speech and effects need it, two as music does; a loop is encoded as if it had always been playing.
[[nodiscard]] stage::Bytes mp3(const Signal& sound);
[[nodiscard]] stage::Bytes mp3(const Stereo& sound, bool loops);

} // namespace sample::sound
