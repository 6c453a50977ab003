// A table with its record. Most tables cost one line:
//
//     struct MTipsModel : TableModel<MTipsModelData, "mst_tips"> {};
//
//     for (const MQuestModelData& quest : MQuestModel::find({{"mst_quest_list_id", id}}, "quest_no DESC")) …
//     if (const auto unit = MUnitModel::findone({{"mst_unit_id", id}})) show(unit->name);
//     TUserUnitModel::update({{"user_unit_id", id}}, {{"locked", 1}});
//     TUserUnitModel::del({{"user_unit_id", ids}});
#pragma once

#include "client/database/ModelBase.h"
#include "client/framework/modelstore/convert.h"

#include <algorithm>
#include <optional>

template <std::size_t SIZE> struct TableName {
    consteval TableName(const char (&name)[SIZE]) { std::copy_n(name, SIZE, text); }
    char text[SIZE];
};

template <class Record, TableName NAME, Keys KEYS = Keys::FromOne> class TableModel {
public:
    using ModelData = Record;
    static constexpr std::string_view TABLE_NAME = NAME.text;

    TableModel() = delete;

    [[nodiscard]] static const ModelBase& instance() {
        static const ModelBase model(ModelInfo{std::string(TABLE_NAME), columns(), KEYS});
        return model;
    }

    // Without an order the rows come by their key. With a group only the first row of each comes.
    [[nodiscard]] static std::vector<Record> find(const ARCondition& condition = {}, SqlText order = "", int limit = 0,
                                                  SqlText group = "") {
        std::vector<Record> records;
        ARStatement rows = instance().select(condition, order, limit, group);
        while (rows.step()) eachField(records.emplace_back(), [&](std::string_view, auto& field) { rows.read(field); });
        return records;
    }
    [[nodiscard]] static std::optional<Record> findone(const ARCondition& condition = {}, SqlText order = "") {
        auto records = find(condition, order, 1);
        return records.empty() ? std::nullopt : std::optional(std::move(records.front()));
    }

    // The names of the rows, in a table that has such a column.
    [[nodiscard]] static std::vector<std::string> generateList(const ARCondition& condition = {}, SqlText order = "",
                                                               int limit = 0) {
        std::vector<std::string> names;
        for (Record& record : find(condition, order, limit)) names.push_back(std::move(record.name));
        return names;
    }
    // By a SELECT of one's own. Fields that it does not give keep their defaults.
    [[nodiscard]] static std::vector<Record> findQuery(SqlText select, const ARCondition& condition = {},
                                                       SqlText order = "", int limit = 0, SqlText group = "") {
        std::vector<Record> records;
        for (const stage::Value& row : ARModel::findQuery(select, condition, order, limit, group))
            records.push_back(toModelData(row));
        return records;
    }

    // Both put the record in the place of the row with its key, if there is one. `insert` keeps texts as they are,
    // `replace` stores them as ModelBase tells.
    static void insert(const Record& record) {
        write(record, [](ARStatement& statement, const auto& field) { statement.bind(field); });
    }
    static void replace(const Record& record) {
        write(record, [](ARStatement& statement, const auto& field) { ModelBase::bindEscaped(statement, field); });
    }
    static bool replace(const stage::Value& row) { return instance().replace(row); }

    // These answer how many rows were touched. `update` without a condition changes all; `del` needs one.
    static int update(const ARCondition& condition, const stage::Value& data) {
        return instance().update(condition, data);
    }
    static int del(const ARCondition& condition) { return instance().del(condition); }
    static int delAll() { return instance().delAll(); }

    [[nodiscard]] static ARTransaction begin() { return instance().begin(); }

    // From a row of the server. What it lacks keeps its default.
    [[nodiscard]] static Record toModelData(const stage::Value& row) {
        Record record;
        convert(row, record);
        return record;
    }

private:
    template <class Bind> static void write(const Record& record, Bind bind) {
        ARStatement statement = instance().replacement();
        eachField(record, [&, isKey = true](std::string_view, const auto& field) mutable {
            if (std::exchange(isKey, false) && KEYS == Keys::FromOne &&
                field == std::remove_cvref_t<decltype(field)>()) {
                statement.bind(nullptr);
            } else {
                bind(statement, field);
            }
        });
        statement.run();
    }
    [[nodiscard]] static std::vector<ModelColumn> columns() {
        std::vector<ModelColumn> columns;
        eachField(Record(), [&](std::string_view name, const auto& field) {
            using Field = std::remove_cvref_t<decltype(field)>;
            columns.push_back({std::string(name), std::is_floating_point_v<Field>       ? ColumnType::Real
                                                  : std::is_same_v<Field, std::string>  ? ColumnType::Text
                                                  : std::is_same_v<Field, stage::Bytes> ? ColumnType::Blob
                                                                                        : ColumnType::Integer});
        });
        return columns;
    }
};
