/*
 * Turns the table's description and a condition into SQL text and runs it on the connection that
 * is open under the empty name. Each method prepares a statement and binds its values in the order
 * of their question marks. `select` hands the statement to its caller unstepped, while the others
 * run it to the end and return rows or a count.
 */
#include "client/framework/modelstore/ARModel.h"

#include "client/framework/modelstore/ARDatabase.h"
#include "client/framework/modelstore/ARError.h"

using stage::Value;

// Looked up anew at each call, so a model may be made before the database is open. Using it while
// none is open throws ARError.
ARSQLite& ARModel::connection() {
    return *ARDatabase::connection();
}

ARTransaction ARModel::begin() const {
    return ARTransaction(ARDatabase::connection());
}

ARStatement ARModel::select(const ARCondition& condition, SqlText order, int limit, SqlText group) const {
    ARStatement statement = connection().prepare(sql::select(_info, condition, order, limit, group));
    // Texts inside a Value are copied when bound, so the statement may outlive the condition.
    for (const Value& value : condition.values()) statement.bind(value);
    return statement;
}

int ARModel::update(const ARCondition& condition, const Value& data) const {
    // Runs parallel to `data.members()`. All names are checked before anything is prepared, so an
    // unknown one changes no row.
    std::vector<const ModelColumn*> columns;
    for (const auto& [name, value] : data.members()) {
        columns.push_back(_info.getColumnByName(name));
        if (!columns.back()) throw ARError(_info.tableName + " has no column \"" + name + "\".");
    }
    ARStatement statement = connection().prepare(sql::update(_info, columns, condition));
    // The SET values come before those of the condition: two columns and one condition value take
    // the places 1, 2 and 3.
    for (std::size_t i = 0; i < columns.size(); ++i) bind(statement, *columns[i], data.members()[i].second);
    for (const Value& value : condition.values()) statement.bind(value);
    return statement.run();
}

int ARModel::del(const ARCondition& condition) const {
    // Guards against emptying the table by a condition left blank; `delAll` is the explicit way.
    if (condition.text().empty()) throw ARError("A condition is missing for deleting from " + _info.tableName + ".");
    return run(sql::del(_info, condition), condition.values()).rowsAffected;
}

int ARModel::delAll() const {
    return connection().run(sql::del(_info, {}));
}

std::vector<Value> ARModel::findQuery(SqlText select, const ARCondition& condition, SqlText order, int limit,
                                      SqlText group) {
    return run(sql::findQuery(select, condition, order, limit, group), condition.values()).rows;
}

ARModel::Result ARModel::run(const std::string& text, const std::vector<Value>& values) {
    ARStatement statement = connection().prepare(text);
    for (const Value& value : values) statement.bind(value);
    Result result;
    while (statement.step()) result.rows.push_back(statement.row());
    // Asked only after the last step, when the statement has done all its work. For a reading
    // statement it is 0.
    result.rowsAffected = statement.changes();
    return result;
}

// Only integers and reals are turned into text, and only for text columns; a flag is bound as it
// is.
void ARModel::bind(ARStatement& statement, const ModelColumn& column, const Value& value) {
    const bool isNumber = value.kind() == Value::Kind::Integer || value.kind() == Value::Kind::Real;
    if (column.type == ColumnType::Text && isNumber) {
        statement.bind(value.toText());
    } else {
        statement.bind(value);
    }
}
