/*
 * Thins out motion sampled at a fixed rate. keysOf walks through the frames and asks a fits
 * function how far a straight line from the last key holds; boneKeys and slotKeys supply that test
 * and turn the chosen frames into timed, rounded keys. Both need at least one frame, because frame
 * 0 is taken without asking.
 */
#include "sample/content/draw/Keys.h"

#include <algorithm>
#include <cmath>

namespace sample {

namespace {

using namespace stage::skeletal;

// Pointers to members let one loop compare, round and test every listed value of a Transform.
struct Member {
    double Transform::*value;
    double tolerance; // what nobody sees
};
constexpr Member members[] = {{&Transform::x, 0.15},
                              {&Transform::y, 0.15},
                              {&Transform::rotation, 0.004},
                              {&Transform::scaleX, 0.004},
                              {&Transform::scaleY, 0.004}};

// Leaves out every frame that the way from one key to another passes anyway.
template <class Fits> std::vector<std::size_t> keysOf(std::size_t count, const Fits& fits) {
    // Greedy: each span grows until the first misfit, and the last frame is kept. Values 0, 1, 2,
    // 5 give keys 0, 2 and 3, since a line from 0 to 5 misses the 1.
    std::vector<std::size_t> keys = {0};
    while (keys.back() + 1 < count) {
        std::size_t next = keys.back() + 1;
        while (next + 1 < count && fits(keys.back(), next + 1)) ++next;
        keys.push_back(next);
    }
    return keys;
}

double share(std::size_t from, std::size_t at, std::size_t to) {
    return static_cast<double>(at - from) / static_cast<double>(to - from);
}

double timeOf(std::size_t frame) {
    return rounded(static_cast<double>(frame) / framesPerSecond);
}

} // namespace

double rounded(double value) {
    return std::round(value * 1024) / 1024;
}

std::vector<BoneKey> boneKeys(const std::vector<Transform>& frames) {
    std::vector<BoneKey> keys;
    const auto fits = [&](std::size_t from, std::size_t to) {
        for (std::size_t i = from + 1; i < to; ++i)
            for (const auto& [value, tolerance] : members)
                if (std::abs(std::lerp(frames[from].*value, frames[to].*value, share(from, i, to)) - frames[i].*value) >
                    tolerance)
                    return false;
        return true;
    };
    for (const std::size_t i : keysOf(frames.size(), fits)) {
        BoneKey key{timeOf(i), frames[i]};
        for (const auto& [value, tolerance] : members) key.offset.*value = rounded(key.offset.*value);
        keys.push_back(key);
    }
    // A bone that holds its pose still has a first and a last key; one is enough then.
    const auto still = [&](const BoneKey& key) {
        for (const auto& [value, tolerance] : members)
            if (std::abs(key.offset.*value - keys.front().offset.*value) > tolerance) return false;
        return true;
    };
    if (std::all_of(keys.begin(), keys.end(), still)) keys.resize(1);
    return keys;
}

// Needs boneKeys to have reduced a still bone to one key: a motion that merely starts at rest has
// more and fails.
bool atRest(const std::vector<BoneKey>& keys) {
    const Transform &it = keys.front().offset, rest;
    for (const auto& [value, tolerance] : members)
        if (std::abs(it.*value - rest.*value) > tolerance) return false;
    return keys.size() == 1;
}

std::vector<SlotKey> slotKeys(const std::vector<SlotKey>& frames) {
    const auto fits = [&](std::size_t from, std::size_t to) {
        // Display and color can't be blended, so the end of the span is tested too. Displays A, A,
        // A, B give keys at 0, 2 and 3, and the change stays sharp.
        for (std::size_t i = from + 1; i <= to; ++i)
            if (frames[i].display != frames[from].display || frames[i].color != frames[from].color ||
                std::abs(std::lerp(frames[from].alpha, frames[to].alpha, share(from, i, to)) - frames[i].alpha) > 0.02)
                return false;
        return true;
    };
    std::vector<SlotKey> keys;
    for (const std::size_t i : keysOf(frames.size(), fits))
        keys.push_back({timeOf(i), frames[i].display, rounded(frames[i].alpha), frames[i].color});
    return keys;
}

} // namespace sample
