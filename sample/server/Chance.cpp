/*
 * Answers each draw from a fixed outcome if there is one, else from a hash of the seed, the
 * purpose and how often that purpose has been drawn. So the same seed and count give the same
 * result, whatever other purposes did in between.
 */
#include "sample/server/Chance.h"

#include <stdexcept>

namespace sample {

namespace {

// SplitMix64. The standard's distributions differ from one library to the next, and a seed must not.
std::uint64_t mixed(std::uint64_t number) {
    // Unsigned overflow wraps, as this arithmetic needs.
    number += 0x9E3779B97F4A7C15;
    number = (number ^ (number >> 30)) * 0xBF58476D1CE4E5B9;
    number = (number ^ (number >> 27)) * 0x94D049BB133111EB;
    return number ^ (number >> 31);
}

} // namespace

bool Chance::happens(const std::string& purpose, double percent) {
    const std::optional<int> outcome = fixed(purpose);
    // fixed() has run by now, so a queued outcome is used up even at 0 or 100 percent.
    if (outcome && percent > 0 && percent < 100) return *outcome != 0;
    return draw(purpose) * 100 < percent;
}

int Chance::between(const std::string& purpose, int least, int most) {
    if (most < least) throw std::invalid_argument("Nothing to draw for " + purpose);
    if (const std::optional<int> outcome = fixed(purpose)) return *outcome;
    // Counted as a double, since the span of two ints may not fit an int. From 1 to 6, a draw of
    // 0.5 gives 1 + 3 = 4.
    const double count = static_cast<double>(most) - least + 1;
    return static_cast<int>(least + static_cast<std::int64_t>(draw(purpose) * count));
}

int Chance::pick(const std::string& purpose, const std::vector<Option>& options) {
    if (const std::optional<int> outcome = fixed(purpose)) return *outcome;
    int total = 0;
    for (const Option& option : options) total += option.weight;
    int rest = between(purpose, 0, total - 1);
    auto option = options.begin();
    // With weights 70 and 30, a rest of 75 passes the first and stops at the second with 5. A
    // total of 0 has thrown in between().
    for (; rest >= option->weight; ++option) rest -= option->weight;
    return option->outcome;
}

double Chance::fraction(const std::string& purpose) {
    const std::optional<int> outcome = fixed(purpose);
    return outcome ? *outcome / 100.0 : draw(purpose);
}

void Chance::seed(std::uint64_t number) {
    _seed = number;
    // Streams start over, but fixed outcomes stay.
    for (auto& [purpose, stream] : _streams) stream.drawn = 0;
}

void Chance::fixNext(const std::string& purpose, const std::vector<int>& outcomes) {
    _streams[purpose].next = outcomes;
}

void Chance::fix(const std::string& purpose, std::optional<int> outcome) {
    _streams[purpose].always = outcome;
}

std::optional<int> Chance::fixed(const std::string& purpose) {
    Stream& stream = _streams[purpose];
    if (stream.next.empty()) return stream.always;
    const int outcome = stream.next.front();
    stream.next.erase(stream.next.begin());
    return outcome;
}

double Chance::draw(const std::string& purpose) {
    std::uint64_t number = mixed(_seed);
    // Without the cast, letters beyond ASCII would hash differently where char is signed.
    for (const char letter : purpose) number = mixed(number ^ static_cast<unsigned char>(letter));
    return static_cast<double>(mixed(number + _streams[purpose].drawn++) >> 11) * 0x1p-53;
}

} // namespace sample
