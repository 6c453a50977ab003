/*
 * Reads tab-separated files into rows of text and hands out their cells by row and column name,
 * converted to the type of the field that asks. A Sheet loads its whole file when it is made and
 * does not change afterwards; defaults are applied when a cell is read. masterTables runs a fixed
 * list of record types through masterRows and toValue and files the results under their key's
 * name.
 */
#include "sample/world/Tables.h"

#include "client/database/data/information.h"
#include "client/database/data/quests.h"
#include "client/database/data/scenarios.h"
#include "client/database/data/shop.h"
#include "client/database/data/skills.h"
#include "client/database/data/units.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <fstream>
#include <stdexcept>

namespace sample {

namespace {

// Empty cells are kept, also at the end of a line, because a cell's position decides its column:
// "a", tab, tab, "b" gives three cells.
std::vector<std::string> cells(const std::string& line) {
    std::vector<std::string> result;
    for (std::size_t from = 0, to = 0; to != std::string::npos; from = to + 1) {
        to = line.find('\t', from);
        result.push_back(line.substr(from, to - from));
    }
    return result;
}

template <class Record> std::pair<std::string, std::vector<stage::Value>> table() {
    std::vector<stage::Value> values;
    for (const Record& row : masterRows<Record>()) values.push_back(toValue(row));
    // The table's name comes from the first member of the first row, so a table without rows
    // throws here. The name is copied before the values are moved away.
    const std::string key = values.at(0).members().at(0).first;
    // Cuts the three letters of "_id": "mst_unit_id" becomes "mst_unit".
    return {key.substr(0, key.size() - 3), std::move(values)};
}

template <class... Records> std::map<std::string, std::vector<stage::Value>> tables() {
    return {table<Records>()...};
}

} // namespace

Sheet::Sheet(const std::string& name) : _file(name + ".tsv") {
    std::ifstream in(std::string(SOURCE_FOLDER "/sample/data/") + _file);
    if (!in) throw std::runtime_error("sample/data/" + _file + " is missing");
    for (std::string line; std::getline(in, line);) {
        if (line.empty() || line.starts_with('#')) continue;
        std::vector<std::string> row = cells(line);
        // The first line that is neither empty nor a remark names the columns. The defaults get
        // their size before the move, which leaves row without its cells, and stay empty until a
        // "*" line comes.
        if (_columns.empty()) {
            _defaults.resize(row.size());
            _columns = std::move(row);
            continue;
        }
        // A short line is filled up with empty cells, which then take the defaults. A longer one
        // has cells without a column and is refused.
        if (row.size() > _columns.size()) throw std::runtime_error(_file + " has too many cells in: " + line);
        row.resize(_columns.size());
        // Defaults are looked up at reading time, so the "*" line also serves the rows above it. A
        // second one replaces the first as a whole.
        if (row[0] == "*")
            _defaults = std::move(row);
        else
            _lines.push_back(std::move(row));
    }
}

void Sheet::read(std::size_t row, std::string_view column, std::string& field) const {
    const auto found = std::find(_columns.begin(), _columns.end(), column);
    // A column that is left out reads as empty text, which number turns into 0.
    if (found == _columns.end()) return field.clear();
    const auto index = static_cast<std::size_t>(found - _columns.begin());
    // at() checks the row once for both uses; index is in range because each row was resized to
    // the number of columns.
    field = _lines.at(row)[index].empty() ? _defaults[index] : _lines[row][index];
}

template <class Number> void Sheet::number(std::size_t row, std::string_view column, Number& field) const {
    std::string text;
    read(row, column, text);
    field = 0;
    if (text.empty()) return;
    // The whole cell must be a number of the field's type. "12a", a leading space, "1.5" for an
    // int and a value too large for an int all throw, and the message names the row by its first
    // cell.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), field);
    if (error != std::errc() || end != text.data() + text.size())
        throw std::runtime_error(
            fmt::format("{}, row {}, {}: \"{}\" is no number here", _file, _lines[row][0], column, text));
}

// These overloads let the generic lambda in rows pick the right conversion from the field's type
// alone.
void Sheet::read(std::size_t row, std::string_view column, std::int64_t& field) const {
    number(row, column, field);
}
void Sheet::read(std::size_t row, std::string_view column, int& field) const {
    number(row, column, field);
}
void Sheet::read(std::size_t row, std::string_view column, double& field) const {
    number(row, column, field);
}

// Just one direction is checked: a column without a field is an error, a field without a column is
// not.
void Sheet::refuseColumnsBeside(const std::vector<std::string_view>& known) const {
    for (const std::string& column : _columns)
        if (std::find(known.begin(), known.end(), column) == known.end())
            throw std::runtime_error(fmt::format("{}: nobody knows the column {}", _file, column));
}

std::map<std::string, std::vector<stage::Value>> masterTables() {
    // A new table has to be added to this list to be part of the result. Each call reads the files
    // again.
    return tables<MEventQuestBGModelData, MEventQuestCampaignModelData, MEventQuestListModelData, MEventQuestModelData,
                  MQuestBGModelData, MQuestCampaignModelData, MQuestListModelData, MQuestModelData,
                  MUnionBattleBGModelData, MTipsModelData, MActiveSkillClientDataModelData, MActiveSkillModelData,
                  MContractCostModelData, MEvolutionCostModelData, MEvolutionItemModelData, MLeaderSkillModelData,
                  MPassiveSkillModelData, MUnitAttributeModelData, MUnitClientDataModelData, MUnitModelData,
                  MUnitTypeModelData, MCampaignModelData, MChargeModelData, MFileClientDataModelData, MGachaModelData,
                  MHelpModelData, MInvitationModelData, MNewsModelData, MRankModelData, MMedalShopItemModelData,
                  MMissionNoteModelData, MScenarioModelData, MSupportCategoryModelData>();
}

} // namespace sample
