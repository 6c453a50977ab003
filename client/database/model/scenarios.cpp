#include "client/database/model/scenarios.h"

#include "client/database/LocalDB.h"
#include "stage/data/files.h"

#include <array>
#include <sstream>

using stage::Value;

namespace {

struct Place {
    int ScenarioStep::*figure, ScenarioStep::*direction;
    std::string ScenarioStep::*animation;
};
constexpr std::array<Place, 3> PLACES = {
    {{&ScenarioStep::first_chara_id, &ScenarioStep::first_chara_direction, &ScenarioStep::first_chara_animation},
     {&ScenarioStep::second_chara_id, &ScenarioStep::second_chara_direction, &ScenarioStep::second_chara_animation},
     {&ScenarioStep::third_chara_id, &ScenarioStep::third_chara_direction, &ScenarioStep::third_chara_animation}}};

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

// The packaged file tells its own form.
template <class Model> void fill(const std::string& file) {
    ARTransaction transaction = Model::begin();
    if (Model::findone()) return;
    const stage::Bytes bytes = stage::files::read(LocalDB::settings().packaged + "/assets/data/" + file);
    for (const std::string& line : split({bytes.begin(), bytes.end()}, '\n')) {
        if (line.starts_with('#')) continue;
        const auto parts = split(line, '|');
        const auto number = [&](std::size_t part) { return Value(parts.at(part)).toInt32(); };
        typename Model::ModelData row;
        row.target_id = number(0);
        row.display_order = number(1);
        const Place& place = PLACES.at(static_cast<std::size_t>(number(3) - 1));
        row.*place.figure = number(2);
        row.*place.direction = number(4);
        row.*place.animation = parts.at(5);
        row.fist_line_text = parts.at(6);
        row.second_line_text = parts.at(7);
        row.third_line_text = parts.at(8);
        row.voice_id = number(9);
        row.start_time = row.end_time = "0000-00-00 00:00:00"; // at any time
        Model::insert(row);
    }
    transaction.commit();
}

} // namespace

void MTutorialScenarioModel::insertDefaultData() {
    fill<MTutorialScenarioModel>("tutorialScenario.txt");
}

void MUnionTutorialScenarioModel::insertDefaultData() {
    fill<MUnionTutorialScenarioModel>("unionTutorialScenario.txt");
}
