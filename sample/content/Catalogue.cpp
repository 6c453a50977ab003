/*
 * Reads the "textures" array of a JSON file in the source folder into entries, anew on each call
 * and in the order of the file.
 */
#include "sample/content/Catalogue.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace sample {

std::vector<TextureEntry> catalogueTextures() {
    std::ifstream in(SOURCE_FOLDER "/sample/content/catalogue.json");
    const auto catalogue = nlohmann::json::parse(in);
    std::vector<TextureEntry> entries;
    for (const auto& texture : catalogue.at("textures")) {
        // "state" may be absent and becomes an empty text; any other key read here throws when it
        // is missing.
        TextureEntry entry{texture.at("name"),
                           texture.at("file"),
                           texture.at("kind"),
                           texture.value("state", ""),
                           texture.at("size").at(0),
                           texture.at("size").at(1),
                           {}};
        if (const auto slice = texture.find("slice"); slice != texture.end()) {
            // A slice with "nine" takes its four numbers as the centre; without it, "axis" and
            // "three" must both be there. An entry with no slice keeps Kind::None.
            if (const auto nine = slice->find("nine"); nine != slice->end()) {
                entry.slices.kind = Slices::Kind::Nine;
                entry.slices.centre = {nine->at(0), nine->at(1), nine->at(2), nine->at(3)};
            } else {
                entry.slices = {Slices::Kind::Three,
                                slice->at("axis") == "y",
                                slice->at("three").at(0),
                                slice->at("three").at(1),
                                {}};
            }
        }
        entries.push_back(std::move(entry));
    }
    return entries;
}

} // namespace sample
