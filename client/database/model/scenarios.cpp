/*
 * Loads the tutorial talk scenes from text files that are packaged with the client. Both public
 * methods go through fill, which reads a file line by line, turns each line into a row and commits
 * them all together at the end.
 */
#include "client/database/model/scenarios.h"

#include "client/database/LocalDB.h"
#include "client/database/data/ScenarioSlot.h"
#include "stage/data/files.h"

#include <sstream>

using stage::Value;

namespace {

// An empty part in the middle is kept, one at the end is not: "a||b" gives three parts, "a|" only
// one.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

// Fills an empty table from a packaged file, whose own heading explains its format.
template <class Model> void fill(const std::string& file) {
    ARTransaction transaction = Model::begin();
    // A single row is enough to leave the table as it is. Nothing has been written yet, so no
    // commit is needed.
    if (Model::findone()) return;
    const stage::Bytes bytes = stage::files::read(LocalDB::settings().packaged + "/assets/data/" + file);
    for (const std::string& line : split({bytes.begin(), bytes.end()}, '\n')) {
        if (line.starts_with('#')) continue;
        const auto parts = split(line, '|');
        // A line with too few parts makes at() throw, which leaves before the commit.
        const auto number = [&](std::size_t part) { return Value(parts.at(part)).toInt32(); };
        typename Model::ModelData row;
        row.target_id = number(0);
        row.display_order = number(1);
        // The file counts slots from 1: slot 2 is SCENARIO_SLOTS[1]. A 0 wraps to a huge index,
        // and at() throws.
        const ScenarioSlot& slot = SCENARIO_SLOTS.at(static_cast<std::size_t>(number(3) - 1));
        // The slot holds pointers to members, which select the columns that this line fills.
        row.*slot.id = number(2);
        row.*slot.direction = number(4);
        row.*slot.animation = parts.at(5);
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
