// One table and what can be done with its rows. It holds no rows itself and works on whatever database is open.
#pragma once

#include "client/framework/modelstore/ARSQLite.h"
#include "client/framework/modelstore/sql.h"

class ARModel {
public:
    explicit ARModel(ModelInfo info) : _info(std::move(info)) {}

    [[nodiscard]] const ModelInfo& info() const { return _info; }

    // The caller steps through the rows and reads their columns in the table's order.
    [[nodiscard]] ARStatement select(const ARCondition& condition = {}, SqlText order = "", int limit = 0,
                                     SqlText group = "") const;
    // These answer how many rows were touched.
    int update(const ARCondition& condition, const stage::Value& data) const; // without a condition: every row
    int del(const ARCondition& condition) const;                              // throws without a condition
    int delAll() const;

    // For what no single table can answer; the rows are maps by column name. As in a condition, each ? takes a value.
    struct Result {
        std::vector<stage::Value> rows;
        int rowsAffected = 0;
    };
    template <class... Values> static Result query(SqlText sql, Values&&... values) {
        const ARCondition statement(sql, std::forward<Values>(values)...);
        return run(statement.text(), statement.values());
    }
    // Completes a text such as "SELECT a, b FROM one JOIN other USING (id)".
    [[nodiscard]] static std::vector<stage::Value> findQuery(SqlText select, const ARCondition& condition = {},
                                                             SqlText order = "", int limit = 0, SqlText group = "");

    [[nodiscard]] ARTransaction begin() const;

protected:
    [[nodiscard]] static ARSQLite& connection();
    // A number in a text column is stored in its shortest decimal form: 1002.001 or 100000.
    static void bind(ARStatement& statement, const ModelColumn& column, const stage::Value& value);

private:
    static Result run(const std::string& text, const std::vector<stage::Value>& values);

    ModelInfo _info;
};
