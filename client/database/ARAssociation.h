// Links from the rows of one table to those of another. A link is followed when it is asked, so none loads more than is
// read.
//
//     const HasMany<MQuestModel> quests{{.foreignKey = "mst_quest_list_id", .order = "quest_no"}};
//     for (const MQuestModelData& quest : quests.of(list)) …
//
// The game reads its tables without links so far; only tests follow them.
#pragma once

#include "client/database/TableModel.h"
#include "client/framework/modelstore/ARError.h"

struct ARAssociation {
    SqlText foreignKey; // the column that holds the key of the other side
    ARCondition conditions = {};
    SqlText order = "";
    int limit = 0;

    // The value of a column, without a name that of the key.
    [[nodiscard]] static stage::Value columnOf(const auto& record, std::string_view column = {}) {
        std::optional<stage::Value> found;
        eachField(record, [&](std::string_view name, const auto& field) {
            if (!found && (column.empty() || name == column)) found.emplace(field);
        });
        if (!found) throw ARError("There is no column \"" + std::string(column) + "\" to link by.");
        return *found;
    }
    // The rows of a model that meet the conditions and hold the value in the column. "rowid" is any table's key.
    template <class Model> [[nodiscard]] auto find(SqlText column, const stage::Value& value) const {
        return Model::find(conditions.also({{column, value}}), order, limit);
    }
    template <class Model> [[nodiscard]] auto findone(SqlText column, const stage::Value& value) const {
        return Model::findone(conditions.also({{column, value}}), order);
    }
};

// The foreign key is a column of `Model`.
template <class Model> struct HasOne : ARAssociation {
    [[nodiscard]] auto of(const auto& row) const { return findone<Model>(foreignKey, columnOf(row)); }
};
template <class Model> struct HasMany : ARAssociation {
    [[nodiscard]] auto of(const auto& row) const { return find<Model>(foreignKey, columnOf(row)); }
};

// The foreign key is a column of the row.
template <class Model> struct BelongsTo : ARAssociation {
    [[nodiscard]] auto of(const auto& row) const { return findone<Model>("rowid", columnOf(row, foreignKey.text)); }
};

// Both keys are columns of `JoinModel`: the foreign key holds that of the row, the other that of `Model`.
template <class Model, class JoinModel> struct HasAndBelongsToMany : ARAssociation {
    SqlText associationForeignKey;

    [[nodiscard]] auto of(const auto& row) const {
        stage::Value keys = stage::Value::list();
        for (const auto& link : JoinModel::find({{foreignKey, columnOf(row)}}))
            keys.add(columnOf(link, associationForeignKey.text));
        return find<Model>("rowid", keys);
    }
};
