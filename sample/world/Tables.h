// The rows of the sample world, as people write them: sample/data/<name>.tsv. The first line names the columns. An
// empty cell holds what the line that begins with "*" says; where that says nothing, and in columns that are left out,
// it is 0 or no text. "#" begins a remark.
//
//     for (const MUnitModelData& unit : masterRows<MUnitModelData>()) …
//     for (const Player& player : rows<Player>("players")) …
#pragma once

#include "sample/world/values.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

class Sheet final {
public:
    explicit Sheet(const std::string& name);

    [[nodiscard]] std::size_t size() const { return _lines.size(); }
    void read(std::size_t row, std::string_view column, std::string& field) const;
    void read(std::size_t row, std::string_view column, std::int64_t& field) const;
    void read(std::size_t row, std::string_view column, int& field) const;
    void read(std::size_t row, std::string_view column, double& field) const;
    void refuseColumnsBeside(const std::vector<std::string_view>& known) const; // a misspelt name would go unnoticed

private:
    template <class Number> void number(std::size_t row, std::string_view column, Number& field) const;

    std::string _file;
    std::vector<std::string> _columns, _defaults;
    std::vector<std::vector<std::string>> _lines;
};

template <class Record> [[nodiscard]] std::vector<Record> rows(const std::string& name) {
    const Sheet sheet(name);
    std::vector<std::string_view> columns;
    Record sample;
    eachField(sample, [&](std::string_view column, auto&) { columns.push_back(column); });
    sheet.refuseColumnsBeside(columns);
    std::vector<Record> records(sheet.size());
    for (std::size_t row = 0; row < records.size(); ++row)
        eachField(records[row], [&](std::string_view column, auto& field) { sheet.read(row, column, field); });
    return records;
}

// The tables that the server sends are named by their key, which is their first column: "mst_unit_id" of "mst_unit".
template <class Record> [[nodiscard]] std::vector<Record> masterRows() {
    std::string key;
    eachField(Record(), [&](std::string_view column, const auto&) {
        if (key.empty()) key = column;
    });
    return rows<Record>(key.substr(0, key.size() - std::string_view("_id").size()));
}

// All tables that the server sends, by name: every row with every column.
[[nodiscard]] std::map<std::string, std::vector<stage::Value>> masterTables();

} // namespace sample
