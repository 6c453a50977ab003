#include "client/framework/modelstore/ARModel.h"

#include "client/framework/modelstore/ARDatabase.h"
#include "client/framework/modelstore/ARError.h"

using stage::Value;

ARSQLite& ARModel::connection() {
    return *ARDatabase::connection();
}

ARTransaction ARModel::begin() const {
    return ARTransaction(ARDatabase::connection());
}

ARStatement ARModel::select(const ARCondition& condition, SqlText order, int limit, SqlText group) const {
    ARStatement statement = connection().prepare(sql::select(_info, condition, order, limit, group));
    for (const Value& value : condition.values()) statement.bind(value);
    return statement;
}

int ARModel::update(const ARCondition& condition, const Value& data) const {
    std::vector<const ModelColumn*> columns;
    for (const auto& [name, value] : data.members()) {
        columns.push_back(_info.getColumnByName(name));
        if (!columns.back()) throw ARError(_info.tableName + " has no column \"" + name + "\".");
    }
    ARStatement statement = connection().prepare(sql::update(_info, columns, condition));
    for (std::size_t i = 0; i < columns.size(); ++i) bind(statement, *columns[i], data.members()[i].second);
    for (const Value& value : condition.values()) statement.bind(value);
    return statement.run();
}

int ARModel::del(const ARCondition& condition) const {
    ARStatement statement = connection().prepare(sql::del(_info, condition));
    for (const Value& value : condition.values()) statement.bind(value);
    return statement.run();
}

void ARModel::bind(ARStatement& statement, const ModelColumn& column, const Value& value) {
    const bool isNumber = value.kind() == Value::Kind::Integer || value.kind() == Value::Kind::Real;
    if (column.type == ColumnType::Text && isNumber) {
        statement.bind(value.toText());
    } else {
        statement.bind(value);
    }
}
