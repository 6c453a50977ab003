/*
 * Turns names as people write them into ids, by searching the master tables for an exact match.
 * Units come from a map that is built once and shared by reference; evolution items are read from
 * their table anew at each lookup. split is the common cutter for the small text formats of the
 * sample data.
 */
#include "sample/world/Names.h"

#include "sample/world/Tables.h"

#include <stdexcept>

namespace sample {

const std::map<int, MUnitModelData>& units() {
    // Filled on the first call and kept until the program ends, so references into it stay valid.
    // Of two rows with one id, the later wins.
    static const std::map<int, MUnitModelData> all = [] {
        std::map<int, MUnitModelData> byId;
        for (const MUnitModelData& unit : masterRows<MUnitModelData>()) byId[unit.mst_unit_id] = unit;
        return byId;
    }();
    return all;
}

std::string nameOf(const MUnitModelData& unit) {
    constexpr std::string_view END = "] ";
    return unit.name.substr(unit.name.find(END) + END.size());
}

bool isColossus(const MUnitModelData& unit) {
    return unit.mst_unit_file_id.ends_with("_99");
}

int unitNamed(const std::string& name) {
    constexpr std::string_view STAR = "★";
    const bool starred = name.starts_with(STAR);
    // The rarity is the one digit after the star. In UTF-8 the star takes 3 bytes, so in "★3ハラリ"
    // the digit is at index 3 and the name begins at index 4. A star with nothing behind it makes
    // at() throw.
    const int rarity = starred ? name.at(STAR.size()) - '0' : 0;
    const std::string wanted = starred ? name.substr(STAR.size() + 1) : name;
    // The map runs by rising id, so a name without a star gives the form with the smallest id,
    // whatever its rarity.
    for (const auto& [id, unit] : units())
        if (nameOf(unit) == wanted && (!starred || unit.def_rarity == rarity)) return id;
    throw std::runtime_error("nobody is called " + name);
}

int evolutionItemNamed(const std::string& name) {
    for (const auto& item : masterRows<MEvolutionItemModelData>())
        if (item.name == name) return item.mst_evolution_item_id;
    throw std::runtime_error("nothing is called " + name);
}

std::vector<std::string> split(const std::string& text, const std::string& separator) {
    std::vector<std::string> parts;
    // The last part is found when find returns npos, and the loop ends after storing it. Empty
    // text therefore gives one empty part, and a separator at the end gives an empty last part.
    // The separator must not be empty, since the search moves on by its length.
    for (std::size_t from = 0, to = 0; to != std::string::npos; from = to + separator.size()) {
        to = text.find(separator, from);
        parts.push_back(text.substr(from, to - from));
    }
    return parts;
}

} // namespace sample
