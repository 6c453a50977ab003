// The rows that every player has, and when each has changed: a client is sent only what is new to it.
#pragma once

#include "client/framework/modelstore/convert.h"
#include "sample/server/Refusal.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace sample {

class MasterData final {
public:
    struct Row {
        stage::Value value; // none once it has been deleted
        std::int64_t changed = 0;
    };
    using Table = std::map<int, Row>;

    // Each answers whether anything is new.
    bool put(const std::string& table, const stage::Value& row, std::int64_t now); // its first column is the key
    bool remove(const std::string& table, int id, std::int64_t now);
    bool takeFiles(std::int64_t now); // the rows of sample/data, and no others

    [[nodiscard]] const std::map<std::string, Table>& tables() const { return _tables; }
    [[nodiscard]] std::int64_t newest() const;
    // {"mst_unit": {"down": [ids], "up": [rows]}, …}
    [[nodiscard]] stage::Value since(std::int64_t time) const;

    // Complains of an id that is not there, so it may come straight from a request.
    template <class Record> [[nodiscard]] Record get(int id) const {
        const auto found = table<Record>().find(id);
        if (found == table<Record>().end() || found->second.value.isNone())
            complain("there is no " + tableOf<Record>() + " " + std::to_string(id));
        return record<Record>(found->second);
    }
    template <class Record> [[nodiscard]] std::vector<Record> all() const {
        std::vector<Record> records;
        for (const auto& [id, row] : table<Record>())
            if (!row.value.isNone()) records.push_back(record<Record>(row));
        return records;
    }

    // For the state file, and for a clock that is set back: nobody may hold what is newer than now.
    [[nodiscard]] stage::Value document(const std::string& table) const;
    void restore(const std::string& table, const stage::Value& document);
    void forgetFuture(std::int64_t now);

private:
    template <class Record> [[nodiscard]] static std::string tableOf() {
        std::string key;
        eachField(Record(), [&](std::string_view column, const auto&) {
            if (key.empty()) key = column;
        });
        return key.substr(0, key.size() - 3);
    }
    template <class Record> [[nodiscard]] const Table& table() const { return _tables.at(tableOf<Record>()); }
    template <class Record> [[nodiscard]] static Record record(const Row& row) {
        Record result;
        convert(row.value, result);
        return result;
    }

    std::map<std::string, Table> _tables;
};

} // namespace sample
