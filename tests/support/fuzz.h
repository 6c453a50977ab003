// Feeds damaged versions of good inputs to a reader for about two seconds. Whatever comes must end in a result or in an
// exception derived from std::exception: a crash, a hang or a flood of memory fails the test.
//
//     TEST(Fuzz, Atlas) { fuzz({goodAtlas}, [](const stage::Bytes& bytes) { readAtlas(bytes); }); }
#pragma once

#include "stage/base/Bytes.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <exception>
#include <random>
#include <string_view>
#include <vector>

namespace stage::testing {

[[nodiscard]] inline Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

// One to four changes of the kinds that readers stumble over.
[[nodiscard]] inline Bytes damaged(Bytes bytes, const std::vector<Bytes>& good, std::mt19937& random) {
    const auto below = [&](std::size_t end) { return end ? random() % end : 0; };
    for (std::size_t changes = 1 + below(4); changes > 0; --changes) {
        const std::size_t at = below(bytes.size() + 1);
        const std::size_t length = std::min(below(16) + 1, bytes.size() - at);
        const auto place = bytes.begin() + static_cast<std::ptrdiff_t>(at);
        switch (random() % 7) {
        case 0: // one bit
            if (length) *place ^= static_cast<std::uint8_t>(1u << below(8));
            break;
        case 1: // an edge of a length or number
            for (std::size_t i = 0; i < std::min<std::size_t>(length, 4); ++i)
                place[static_cast<std::ptrdiff_t>(i)] =
                    std::uint8_t{random() % 2 ? std::uint8_t{0xFF} : std::uint8_t{0}};
            break;
        case 2:
            if (length) *place = static_cast<std::uint8_t>(random());
            break;
        case 3:
            bytes.resize(at);
            break;
        case 4:
            bytes.erase(place, place + static_cast<std::ptrdiff_t>(length));
            break;
        case 5: { // a stretch again, many times: deep nesting
            const Bytes piece(place, place + static_cast<std::ptrdiff_t>(length));
            for (std::size_t times = below(2) ? below(2000) : 1; times > 0 && bytes.size() < 1'000'000; --times)
                bytes.insert(bytes.begin() + static_cast<std::ptrdiff_t>(at), piece.begin(), piece.end());
            break;
        }
        default: { // the rest of another one
            const Bytes& other = good[below(good.size())];
            bytes.resize(at);
            bytes.insert(bytes.end(), other.begin() + static_cast<std::ptrdiff_t>(below(other.size())), other.end());
        }
        }
    }
    return bytes;
}

// The seed is fixed, so a fault comes back; `read` takes the bytes and may throw.
template <class Read> void fuzz(const std::vector<Bytes>& good, Read read, double seconds = 2) {
    for (const Bytes& bytes : good) ASSERT_NO_THROW(read(bytes)) << "a good input is refused";
    std::mt19937 random(20240229);
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    int errors = 0;
    for (int round = 0; std::chrono::steady_clock::now() < end; ++round) {
        const Bytes bytes = damaged(good[random() % good.size()], good, random);
        const auto start = std::chrono::steady_clock::now();
        try {
            read(bytes);
        } catch (const std::exception&) {
            ++errors;
        } catch (...) {
            FAIL() << "round " << round << " threw something that is no std::exception";
        }
        ASSERT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5)) << "round " << round << " hangs";
    }
    EXPECT_GT(errors, 0) << "no damage was ever noticed";
}

} // namespace stage::testing
