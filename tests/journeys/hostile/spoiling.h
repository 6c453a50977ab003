// Hostile forms of an answer, derived from the sound one.
#pragma once

#include "stage/data/Value.h"

#include <map>
#include <string>
#include <vector>

namespace hostile {

enum class Form {
    Missing,
    Null,
    Word,    // a text that is no number; in place of such a text, a number
    Nested,  // a list in place of anything else, and a map in place of a list
    Highest, // the highest int, a very long text, a list many times over
    Vast,    // beyond any int; -1 once it has wrapped
    Lowest,  // the lowest int
};

// Each place of an answer, with what stands there. "data.units.*.hp" is that member of every item of the list.
using Places = std::map<std::string, stage::Value::Kind>;
void notePlaces(const stage::Value& answer, Places& places);

struct Spoiling {
    Form form;
    std::vector<std::string> paths;

    [[nodiscard]] stage::Value of(const stage::Value& answer) const;
    [[nodiscard]] std::string text() const;
};

// Every place in every form that means something there, at most so many places in one answer. Those that share an
// answer lie equally deep, and keys stay among themselves, so that none hides another.
[[nodiscard]] std::vector<Spoiling> spoilingsOf(const Places& places, std::size_t together);

// All numbers and texts of an answer at once. Its shape, its keys and its status stay, so that it is read to the end.
[[nodiscard]] stage::Value withNumbers(Form form, const stage::Value& answer);

} // namespace hostile
