/*
 * Stores an answer table by table in the local database, in slices of about 10 ms with a timer
 * between them. `run` makes the object, and the timer's hold on it keeps it alive from one slice
 * to the next. A slice calls `step` until its time is up or nothing is left; `step` opens a table,
 * deletes keys in batches, writes rows one at a time and commits. `finishTable` takes the same
 * steps when a paused transaction has to give way.
 */
#include "client/server/core/TableImport.h"

#include "client/database/LocalDB.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/utils/SimpleTimer.h"
#include "stage/loop/Lockstep.h"

#include <algorithm>
#include <chrono>

using stage::Value;

namespace {

// The clock is read only after a whole step, so a slice may overrun by one batch or one row.
constexpr std::chrono::milliseconds SLICE{10};
constexpr double PAUSE = 1;          // milliseconds, in which a frame may come
constexpr std::size_t DELETED = 500; // keys at once

bool isMaster(const ModelBase& table) {
    return table.info().tableName.starts_with("mst_");
}

} // namespace

const TableImport::Tables& TableImport::masterTables() {
    // The scenes of the tutorials come with the client.
    static const Tables tables = [] {
        Tables all;
        std::ranges::copy_if(LocalDB::models(), std::back_inserter(all), [](const ModelBase* table) {
            return isMaster(*table) && !table->info().tableName.ends_with("tutorial_scenario");
        });
        return all;
    }();
    return tables;
}

const TableImport::Tables& TableImport::userTables() {
    static const Tables tables{
        &TUserFriendApplyModel::instance(),    &TUserFriendListModel::instance(),  &TUserFriendRequestModel::instance(),
        &TUserAccompanyCacheModel::instance(), &TUserDeckModel::instance(),        &TUserEvolutionItemModel::instance(),
        &TUserUnitModel::instance(),           &TUserMissionNoteModel::instance(), &TUserPresentBoxModel::instance()};
    return tables;
}

void TableImport::run(const Value& data, const Tables& tables, std::function<void()> done, Master master) {
    // The list is kept as a reference and must outlive the import, as the two static lists do.
    std::shared_ptr<TableImport>(new TableImport(data, tables, std::move(done), master))->slice();
}

void TableImport::slice() {
    const auto start = stage::Lockstep::now();
    // Thrown before another table is begun, so those after the broken one stay untouched.
    if (_failure) std::rethrow_exception(_failure);
    if (_table) _table->transaction.resume();
    try {
        while (step()) {
            if (stage::Lockstep::now() - start < SLICE) continue;
            // This callback takes a bare `this`; it is the timer below that holds the object until
            // the next slice.
            if (_table) _table->transaction.pause([this] { finishTable(); });
            SimpleTimer([self = shared_from_this()] { self->slice(); }, PAUSE);
            return;
        }
    } catch (...) {
        _table.reset();
        throw;
    }
    _data = {}; // `_done` has a worker free the answer, of which this would be the last holder
    _done();
}

void TableImport::finishTable() {
    try {
        // `step` clears `_table` after the commit, which ends the loop before another table is
        // begun.
        while (_table && step()) {
        }
    } catch (...) {
        _table.reset();
        // Whoever writes in between has no part in this import, so the error is kept for the next
        // slice.
        _failure = std::current_exception();
    }
}

bool TableImport::step() {
    if (!_table) {
        if (_next == _tables.size()) return false;
        // Where `begin` opens no transaction, `_table` stays empty and the next step moves on to
        // the following table.
        begin(*_tables[_next++]);
    } else if (_table->deleted < _table->down.size()) {
        // Deletions come before rows, so a row in "up" stays even when "down" names its key. 1200
        // keys go as 500, 500 and 200.
        const auto first = _table->down.begin() + static_cast<std::ptrdiff_t>(_table->deleted);
        const std::size_t count = std::min(DELETED, _table->down.size() - _table->deleted);
        _table->model->del({{"rowid", Value::list({first, first + static_cast<std::ptrdiff_t>(count)})}});
        _table->deleted += count;
    } else if (_table->written < _table->up.size()) {
        importRow(*_table->model, _table->up[_table->written++]);
    } else {
        _table->transaction.commit();
        _table.reset();
    }
    return true;
}

void TableImport::begin(const ModelBase& model) {
    const Value& member = _data[model.info().tableName];
    if (isMaster(model)) {
        if (member.isNone()) return;
        _table.emplace(Table{&model, model.begin(), integerKeys(member["down"]).items(), member["up"].items()});
        if (_master == Master::Whole) model.delAll();
    } else if (member.isNone()) {
        model.delAll();
    } else if (&model == &TUserDeckModel::instance()) {
        TUserDeckModel::customDataUpdate(member);
    } else {
        // The transaction is open before the table is emptied, so a broken row brings the old rows
        // back.
        _table.emplace(Table{&model, model.begin(), Value().items(), member.items()});
        model.delAll();
    }
}

void importRow(const ModelBase& model, const Value& row) {
    if (!row.isMap()) throw stage::DataError("a row of " + model.info().tableName + " is no object");
    const bool isFriend = &model == &TUserFriendListModel::instance() || &model == &TUserFriendApplyModel::instance() ||
                          &model == &TUserFriendRequestModel::instance();
    model.replace(isFriend ? TUserFriendListModel::parseData(row) : row);
}

Value integerKeys(const Value& keys) {
    Value integers = Value::list();
    for (const Value& key : keys.items()) integers.add(key.toInt64());
    return integers;
}
