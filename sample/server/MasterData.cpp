/*
 * Keeps the rows of each table by id, with the time of their last change, from which since() picks
 * what a client lacks. A deleted row stays as an empty value with its date, so that clients can
 * still be told to drop it. Putting an equal row changes no date, and so causes no new download.
 */
#include "sample/server/MasterData.h"

#include "sample/world/Tables.h"

#include <algorithm>

using stage::Value;

namespace sample {

bool MasterData::put(const std::string& table, const Value& row, std::int64_t now) {
    // A new id starts as an empty row, which differs from the one given and so counts as a change.
    Row& held = _tables[table][row.members().at(0).second.toInt32()];
    if (held.value == row) return false;
    held = {row, now};
    return true;
}

bool MasterData::remove(const std::string& table, int id, std::int64_t now) {
    const auto found = _tables[table].find(id);
    if (found == _tables[table].end() || found->second.value.isNone()) return false;
    found->second = {{}, now};
    return true;
}

bool MasterData::takeFiles(std::int64_t now) {
    bool isNew = false;
    for (const auto& [table, rows] : masterTables()) {
        // Starts with every id held and loses those found in the files; the rest are deleted. With
        // 1, 2, 3 held and 2, 3, 4 in the files, 4 is added and 1 removed.
        std::vector<int> gone;
        for (const auto& [id, row] : _tables[table]) gone.push_back(id);
        for (const Value& row : rows) {
            isNew |= put(table, row, now);
            std::erase(gone, row.members()[0].second.toInt32());
        }
        for (const int id : gone) isNew |= remove(table, id, now);
    }
    return isNew;
}

std::int64_t MasterData::newest() const {
    // Deleted rows count as well, so a deletion also makes clients outdated.
    std::int64_t time = 0;
    for (const auto& [name, table] : _tables)
        for (const auto& [id, row] : table) time = std::max(time, row.changed);
    return time;
}

Value MasterData::since(std::int64_t time) const {
    Value tables;
    for (const auto& [name, table] : _tables) {
        Value down = Value::list(), up = Value::list();
        for (const auto& [id, row] : table) {
            // Those of the very second may have come after its answer.
            if (row.changed < time) continue;
            if (!row.value.isNone()) {
                up.add(row.value);
            } else if (time > 0) {
                // A client that starts from zero holds nothing that it could drop.
                down.add(id);
            }
        }
        tables.set(name, Value{{"down", down}, {"up", up}});
    }
    return tables;
}

Value MasterData::document(const std::string& table) const {
    Value rows = Value::list();
    for (const auto& [id, row] : _tables.at(table)) rows.add(Value::list({id, row.changed, row.value}));
    return rows;
}

void MasterData::restore(const std::string& table, const Value& document) {
    for (const Value& row : document.items()) _tables[table][row[0].toInt32()] = {row[2], row[1].toInt64()};
}

void MasterData::forgetFuture(std::int64_t now) {
    // With now at 700, a row dated 900 becomes 700 and one dated 600 stays.
    for (auto& [name, table] : _tables)
        for (auto& [id, row] : table) row.changed = std::min(row.changed, now);
}

} // namespace sample
