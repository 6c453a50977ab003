/*
 * Writes the server's rows through a statement whose text is built once per table, and adds the
 * columns that an older stored table lacks. Both go by the columns in the model's info.
 */
#include "client/database/ModelBase.h"

#include "client/framework/modelstore/ARDatabase.h"

#include <algorithm>
#include <set>

using stage::Value;

// The parameter has been moved into the base by now, so the text is built from the base's copy.
ModelBase::ModelBase(ModelInfo info) : ARModel(std::move(info)), _replaceText(sql::replace(this->info())) {}

ARStatement ModelBase::replacement() const {
    return connection().prepare(_replaceText);
}

bool ModelBase::replace(const Value& row) const {
    if (std::ranges::none_of(info().columns, [&](const ModelColumn& column) { return row.has(column.name); }))
        return false;
    ARStatement statement = replacement();
    for (const ModelColumn& column : info().columns) {
        const Value& value = row[column.name];
        // A text sent as null is stored as an empty string; a column that the row lacks goes to
        // the general bind below.
        if (column.type == ColumnType::Text && value.isText()) {
            bindEscaped(statement, value.text());
        } else if (column.type == ColumnType::Text && value.isNone() && row.has(column.name)) {
            statement.bind(std::string());
        } else {
            bind(statement, column, value);
        }
    }
    statement.run();
    return true;
}

void ModelBase::bindEscaped(ARStatement& statement, const std::string& text) {
    if (text.find_first_of("'\\") == std::string::npos) {
        statement.bind(text);
    } else {
        statement.bind(escape(text));
    }
}

std::string ModelBase::escape(std::string text) {
    std::ranges::replace(text, '\'', '"');
    // Two characters become one, so the search goes on right behind the new line break. A
    // backslash before any other letter stays.
    for (std::size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at + 1))
        text.replace(at, 2, "\n");
    return text;
}

void ModelBase::executeAlterTableSQL() const {
    // SQLite ignores the case of column names.
    const auto lower = [](std::string name) {
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        return name;
    };
    std::set<std::string> stored;
    // The table must exist already: for an unknown one SQLite answers no rows, and every column
    // would seem to be lacking.
    ARStatement rows = connection().prepare("PRAGMA table_info(" + info().tableName + ")");
    while (rows.step()) stored.insert(lower(rows.row()["name"].text()));
    for (const ModelColumn& column : info().columns)
        if (!stored.contains(lower(column.name))) connection().run(sql::addColumn(info(), column));
}
