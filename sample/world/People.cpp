/*
 * Expands the short lists in an account's row into single units and item counts. Both functions
 * parse the text with entries, then look the names up, with "all" as a word for the whole range.
 * The order of the text is kept, which matters because the first units form the party.
 */
#include "sample/world/People.h"

#include "sample/world/Names.h"

#include <algorithm>

namespace sample {

namespace {

struct Entry {
    std::string name;
    int number = 1, copies = 1;
};

// "リコロ 20, ポロン 1 x4"
std::vector<Entry> entries(const std::string& text) {
    std::vector<Entry> result;
    // split would give one empty part for empty text, and words.at(1) would then throw.
    if (text.empty()) return result;
    for (const std::string& one : split(text, ", ")) {
        const auto words = split(one, " ");
        // The third word loses its first letter before it is read: "ポロン 1 x4" gives number 1 and
        // copies 4. A missing number throws, a missing third word means one copy.
        result.push_back({words.at(0), std::stoi(words.at(1)), words.size() > 2 ? std::stoi(words[2].substr(1)) : 1});
    }
    return result;
}

} // namespace

std::vector<Owned> unitsOf(const Account& account) {
    std::vector<Owned> owned;
    for (const Entry& entry : entries(account.units)) {
        // One of each unit, with the level cut to what that unit can reach; copies are ignored
        // here. A unit given by name takes its level as written, once per copy.
        if (entry.name == "all")
            for (const auto& [id, unit] : units()) owned.push_back({id, std::min(entry.number, unit.max_level)});
        else
            owned.insert(owned.end(), static_cast<std::size_t>(entry.copies), {unitNamed(entry.name), entry.number});
    }
    return owned;
}

std::vector<Owned> itemsOf(const Account& account) {
    std::vector<Owned> owned;
    for (const Entry& entry : entries(account.items)) {
        // "all" stands for the fixed ids 1 to 14, which are not looked up in the item table.
        if (entry.name == "all")
            for (int id = 1; id <= 14; ++id) owned.push_back({id, entry.number});
        else
            owned.push_back({evolutionItemNamed(entry.name), entry.number});
    }
    return owned;
}

} // namespace sample
