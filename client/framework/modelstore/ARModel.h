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
    // Both answer how many rows were touched. Without a condition these are all.
    int update(const ARCondition& condition, const stage::Value& data) const;
    int del(const ARCondition& condition = {}) const;

    [[nodiscard]] ARTransaction begin() const;

protected:
    [[nodiscard]] static ARSQLite& connection();
    // Texts stay texts: a number in a text column stands there as a person writes it, 1002.001 or 100000.
    static void bind(ARStatement& statement, const ModelColumn& column, const stage::Value& value);

private:
    ModelInfo _info;
};
