// The server's one source of chance. Each draw names its purpose, and each purpose has a stream of its own: a test can
// fix one and leave the others, and one more draw for a skill changes no drop.
//
//     if (call.chance.happens("great success", 10)) …         world.fix("great success", true);
//     const int unit = call.chance.pick("draw", weights);     world.fixNext("draw", {22, 30});
//
// What must be the same for the same clock makes a Chance of its own, with the time in its seed.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace sample {

class Chance final {
public:
    explicit Chance(std::uint64_t number = 0) : _seed(number) {}

    struct Option {
        int outcome = 0, weight = 0;
    };
    [[nodiscard]] bool happens(const std::string& purpose, double percent);
    [[nodiscard]] int between(const std::string& purpose, int least, int most); // both included
    [[nodiscard]] int pick(const std::string& purpose, const std::vector<Option>& options);
    [[nodiscard]] double fraction(const std::string& purpose); // from 0 to below 1; fixed in hundredths

    // What a test fixes is the answer, whatever the options of a draw are. Only `happens` ignores it at 0 and at 100
    // percent: a test that wants every blow to land does not make blows land that cannot.
    void seed(std::uint64_t number);
    void fixNext(const std::string& purpose, const std::vector<int>& outcomes); // one a draw, before all else
    void fix(const std::string& purpose, std::optional<int> outcome);           // every draw; none: chance again

private:
    struct Stream {
        std::uint64_t drawn = 0;
        std::vector<int> next;
        std::optional<int> always;
    };
    [[nodiscard]] std::optional<int> fixed(const std::string& purpose);
    [[nodiscard]] double draw(const std::string& purpose);

    std::uint64_t _seed;
    std::map<std::string, Stream> _streams;
};

} // namespace sample
