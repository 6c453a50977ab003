// All in which the scenes of the story and those of the tutorials differ, apart from their rows.
#pragma once

#include "client/database/data/scenarios.h"

#include <optional>
#include <string_view>
#include <vector>

using ScenarioRows = std::vector<ScenarioStep>;

[[nodiscard]] inline bool hasText(const ScenarioStep& row) {
    return !row.fist_line_text.empty() || !row.second_line_text.empty() || !row.third_line_text.empty();
}

// The enabled rows of one scene in either of the tutorials' tables, in the order of their keys.
template <class Model> [[nodiscard]] ScenarioRows findScenarioRows(int targetId) {
    const auto rows = Model::find({{"target_id", targetId}, {"disabled", 0}});
    return {rows.begin(), rows.end()};
}

// Where a character comes from, and how it is sized.
struct ScenarioFigure {
    std::string_view resourceType;
    std::string pack;
    double scaleX, scaleY;
    std::string headsHighData;
};

struct ScenarioStyle {
    std::string_view voiceFolder;
    std::optional<std::string> (*bgmName)(int bgmId); // none: the music stays
    std::string (*fillIn)(const std::string& line);
    ScenarioFigure (*figure)(int characterId);
    double skipY; // from the top of the strip
    double lineWidth, markerX;

    static const ScenarioStyle STORY, TUTORIAL;

    [[nodiscard]] static std::string voiceName(int voiceId) { return std::to_string(voiceId); }
};
