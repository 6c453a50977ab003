// All SQL that the store writes by itself.
#pragma once

#include "client/framework/modelstore/ARCondition.h"

enum class ColumnType { Integer, Real, Text, Blob };

struct ModelColumn {
    std::string name;
    ColumnType type;
};

// In most tables a record with the key 0 is a new one, and the store gives it a key. A row of the server keeps any key.
enum class Keys { FromOne, FromZero };

struct ModelInfo {
    std::string tableName;
    std::vector<ModelColumn> columns; // the first is the key
    Keys keys = Keys::FromOne;

    [[nodiscard]] const std::string& primaryKeyColumnName() const { return columns.front().name; }
    [[nodiscard]] const ModelColumn* getColumnByName(std::string_view name) const; // none when there is no such column
};

namespace sql {

// The columns of the table in their order. Rows come in the order asked for, and where that leaves it open by their
// key. With a group only the row with the lowest key of each comes.
[[nodiscard]] std::string select(const ModelInfo& table, const ARCondition& condition, SqlText order, int limit,
                                 SqlText group);
[[nodiscard]] std::string findQuery(SqlText query, const ARCondition& condition, SqlText order, int limit,
                                    SqlText group);
[[nodiscard]] std::string replace(const ModelInfo& table); // with a value for every column
[[nodiscard]] std::string update(const ModelInfo& table, const std::vector<const ModelColumn*>& columns,
                                 const ARCondition& condition);
[[nodiscard]] std::string del(const ModelInfo& table, const ARCondition& condition);

[[nodiscard]] std::string createTable(const ModelInfo& table);
[[nodiscard]] std::string addColumn(const ModelInfo& table, const ModelColumn& column);

} // namespace sql
