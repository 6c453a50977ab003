#include "client/framework/modelstore/sql.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

namespace {

template <class List, class Text> std::string joined(const List& list, std::string_view between, Text text) {
    std::string all;
    for (const auto& item : list) {
        if (!all.empty()) all += between;
        all += std::invoke(text, item);
    }
    return all;
}

std::string where(const ARCondition& condition) {
    return condition.text().empty() ? "" : " WHERE " + condition.text();
}

std::string_view typeName(ColumnType type) {
    constexpr std::string_view names[] = {"INTEGER", "REAL", "TEXT", "BLOB"};
    return names[static_cast<std::size_t>(type)];
}

} // namespace

const ModelColumn* ModelInfo::getColumnByName(std::string_view name) const {
    const auto found = std::ranges::find(columns, name, &ModelColumn::name);
    return found == columns.end() ? nullptr : &*found;
}

std::string sql::select(const ModelInfo& table, const ARCondition& condition, SqlText order, int limit, SqlText group) {
    const std::string& key = table.primaryKeyColumnName();
    std::string text =
        fmt::format("SELECT {} FROM {}", joined(table.columns, ",", &ModelColumn::name), table.tableName);
    if (group.text.empty()) {
        text += where(condition);
    } else {
        text += fmt::format(" WHERE {0} IN (SELECT min({0}) FROM {1}{2} GROUP BY {3})", key, table.tableName,
                            where(condition), group.text);
    }
    text += fmt::format(" ORDER BY {}{}{}", order.text, order.text.empty() ? "" : ",", key);
    if (limit > 0) text += fmt::format(" LIMIT {}", limit);
    return text;
}

std::string sql::findQuery(SqlText query, const ARCondition& condition, SqlText order, int limit, SqlText group) {
    std::string text = std::string(query.text) + where(condition);
    if (!group.text.empty()) text += fmt::format(" GROUP BY {}", group.text);
    if (!order.text.empty()) text += fmt::format(" ORDER BY {}", order.text);
    if (limit > 0) text += fmt::format(" LIMIT {}", limit);
    return text;
}

std::string sql::replace(const ModelInfo& table) {
    return fmt::format("REPLACE INTO {}({}) VALUES({})", table.tableName,
                       joined(table.columns, ",", &ModelColumn::name),
                       joined(table.columns, ",", [](auto&) { return "?"; }));
}

std::string sql::update(const ModelInfo& table, const std::vector<const ModelColumn*>& columns,
                        const ARCondition& condition) {
    return fmt::format("UPDATE {} SET {}{}", table.tableName,
                       joined(columns, ",", [](auto* column) { return column->name + "=?"; }), where(condition));
}

std::string sql::del(const ModelInfo& table, const ARCondition& condition) {
    return fmt::format("DELETE FROM {}{}", table.tableName, where(condition));
}

std::string sql::createTable(const ModelInfo& table) {
    return fmt::format("CREATE TABLE IF NOT EXISTS {}({})", table.tableName,
                       joined(table.columns, ", ", [&](const ModelColumn& column) {
                           return &column == &table.columns.front()
                                      ? column.name + " INTEGER PRIMARY KEY"
                                      : fmt::format("{} {}", column.name, typeName(column.type));
                       }));
}

std::string sql::addColumn(const ModelInfo& table, const ModelColumn& column) {
    return fmt::format("ALTER TABLE {} ADD COLUMN {} {}", table.tableName, column.name, typeName(column.type));
}
