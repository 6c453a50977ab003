// Feeds damaged versions of good inputs to a reader for about two seconds. Whatever comes must end in a result or in an
// exception derived from std::exception: a crash, a hang or a flood of memory fails the test.
//
//     TEST(Fuzz, Atlas) { fuzz({goodAtlas}, [](const stage::Bytes& bytes) { readAtlas(bytes); }); }
#pragma once

#include "stage/base/Bytes.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <random>
#include <string>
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

[[nodiscard]] inline long peakMemory() { // of this process so far, in megabytes
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

// The seed is fixed, so a fault comes back; `read` takes the bytes and may throw. It must refuse the harmful inputs.
template <class Read>
void fuzz(const std::vector<Bytes>& good, Read read, double seconds = 2, const std::vector<Bytes>& harmful = {}) {
    constexpr long MOST = 1000;                        // megabytes; the sanitizer keeps some hundred of what was freed
    constexpr double LONGEST = 5, LONGEST_REFUSAL = 2; // seconds of the processor, which others need, too
    for (const Bytes& bytes : good) ASSERT_NO_THROW(read(bytes)) << "a good input is refused";
    const long memory = peakMemory();
    int errors = 0;
    const auto attempt = [&](const Bytes& bytes, double longest) {
        const std::clock_t start = std::clock();
        try {
            read(bytes);
        } catch (const std::exception&) {
            ++errors;
        } catch (...) {
            FAIL() << "something is thrown that is no std::exception";
        }
        ASSERT_LT(static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC, longest) << "it hangs";
        ASSERT_LT(peakMemory() - memory, MOST) << "it takes too much memory";
    };
    for (std::size_t i = 0; i < harmful.size(); ++i) {
        SCOPED_TRACE("harmful input " + std::to_string(i));
        ASSERT_NO_FATAL_FAILURE(attempt(harmful[i], LONGEST_REFUSAL));
        ASSERT_EQ(errors, static_cast<int>(i) + 1) << "it is not refused";
    }
    std::mt19937 random(20240229);
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    for (int round = 0; std::chrono::steady_clock::now() < end; ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        ASSERT_NO_FATAL_FAILURE(attempt(damaged(good[random() % good.size()], good, random), LONGEST));
    }
    EXPECT_GT(errors, 0) << "no damage was ever noticed";
}

} // namespace stage::testing
