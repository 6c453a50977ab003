// What the catalogue asks of skeletal packs.
#pragma once

#include "stage/pack/writer.h"

#include <nlohmann/json.hpp>

#include <fstream>

// Reads the packs of the catalogue and turns an armature's entry there into the list of
// expectations that a pack is held against.
inline const nlohmann::json& cataloguePacks() {
    // Parsed at the first call and kept until the program ends, so references into it stay good.
    // If parsing throws, the next call tries again.
    static const nlohmann::json catalogue = [] {
        std::ifstream in(SOURCE_FOLDER "/sample/content/catalogue.json");
        return nlohmann::json::parse(in);
    }();
    return catalogue.at("packs");
}

// Families name their armatures by a pattern; `name` is what stands there.
inline std::vector<stage::pack::Expected> expectations(const nlohmann::json& armature, const std::string& name) {
    // The first entry asks for bones and slots and names no motion; one more follows for each
    // motion, so three motions give four entries.
    std::vector<stage::pack::Expected> result = {
        {.armature = name, .bones = armature.at("bones"), .slots = armature.at("slots")}};
    // A next of null becomes an empty string, while a missing key throws.
    for (const auto& motion : armature.at("motions"))
        result.push_back({.armature = name,
                          .motion = motion.at("name"),
                          .labels = motion.at("labels"),
                          .next = motion.at("next").is_null() ? "" : motion.at("next"),
                          .loop = motion.at("loop")});
    return result;
}
