/*
 * Wraps an SQLite connection with optional encryption, a store of prepared statements and nested
 * transactions. `prepare` takes a statement out of the store or compiles it; the caller binds
 * values from left to right, steps, and reads columns from left to right, and the destructor puts
 * the statement back. Transactions form a stack in `_scopes`: the outermost is a real transaction
 * and those inside are savepoints. An error after which the engine has no transaction left empties
 * that stack.
 */
#include "client/framework/modelstore/ARSQLite.h"

#include "client/framework/modelstore/ARError.h"
#include "stage/base/numbers.h"

#include <algorithm>
#include <cmath>

#define SQLITE_HAS_CODEC
#include <fmt/format.h>
#include <sqlcipher/sqlite3.h>

using stage::Value;

namespace {

// Lists of ids stand in the text itself, so not every text comes again, and some are long.
constexpr std::size_t KEPT_STATEMENTS = 256, KEPT_LENGTH = 4096;
constexpr int BUSY_MILLISECONDS = 2000;

// Passwords are long and random, so few rounds serve; the usual 64,000 would cost every start 50 ms.
constexpr const char* SETTINGS = "PRAGMA kdf_iter = 4000; PRAGMA cipher_page_size = 4096";

Value textOf(sqlite3_value* stored) {
    // The text must be asked for before its size, because the conversion may change the size.
    const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(stored));
    return std::string(text ? text : "", static_cast<std::size_t>(sqlite3_value_bytes(stored)));
}

} // namespace

// --- ARStatement -----------------------------------------------------------------------------------------------------

void ARStatement::Finalize::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

// Owns the node taken out of the store, so two live statements with the same text never share one
// engine statement. `_statement` is read from `_kept`, which must therefore be initialised first.
ARStatement::ARStatement(ARSQLite& connection, Kept::node_type kept)
    : _connection(connection), _kept(std::move(kept)), _statement(_kept.mapped().get()) {}

ARStatement::~ARStatement() {
    if (_kept.empty() || _kept.key().size() > KEPT_LENGTH) return; // moved away, or not worth it
    // Ends the run, so that the statement holds no lock while it is kept.
    sqlite3_reset(_statement);
    // A full store is emptied at once. Statements in use are not in it and are not affected.
    if (_connection._statements.size() >= KEPT_STATEMENTS) _connection._statements.clear();
    // If the same text has come back already, the insertion fails and this node is destroyed
    // together with its statement.
    _connection._statements.insert(std::move(_kept));
}

// Autocommit being on means that the engine has no open transaction. With the scopes emptied, a
// later `commit` does not find its id and throws instead of claiming success.
void ARStatement::check(int result) const {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    // A full disk undoes the whole transaction. What is written after that must not pass for a part of it.
    if (sqlite3_get_autocommit(_connection._database.get())) _connection._scopes.clear();
    throw _connection.error(result, _kept.key());
}

// SQLite counts parameters from 1, and each call takes the next place, so values must be bound in
// the order of their question marks. `step` later compares the last place with the number of
// parameters.
void ARStatement::bind(std::nullptr_t) {
    check(sqlite3_bind_null(_statement, ++_place));
}
void ARStatement::bind(std::int64_t value) {
    check(sqlite3_bind_int64(_statement, ++_place, value));
}
void ARStatement::bind(double value) {
    check(sqlite3_bind_double(_statement, ++_place, value));
}
void ARStatement::bind(const std::string& value) {
    // SQLITE_STATIC makes the engine keep the address instead of a copy, so the string must stay
    // unchanged while the statement uses it.
    check(sqlite3_bind_text64(_statement, ++_place, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8));
}
void ARStatement::bindCopy(std::string_view text) {
    // SQLITE_TRANSIENT makes the engine copy the text at once, so the caller's may vanish
    // afterwards.
    check(sqlite3_bind_text64(_statement, ++_place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}
void ARStatement::bind(const stage::Bytes& value) {
    // An empty vector may have no address, which would mean NULL.
    check(sqlite3_bind_blob64(_statement, ++_place, value.empty() ? "" : static_cast<const void*>(value.data()),
                              value.size(), SQLITE_TRANSIENT));
}
void ARStatement::bind(const Value& value) {
    // Flags are stored as integers, and lists and maps as their JSON text, so these do not come
    // back as the kind they were.
    switch (value.kind()) {
    case Value::Kind::None:
        return bind(nullptr);
    case Value::Kind::Flag:
    case Value::Kind::Integer:
        return bind(value.toInt64());
    case Value::Kind::Real:
        return bind(value.toReal());
    case Value::Kind::Text:
        return bindCopy(value.text());
    case Value::Kind::Binary:
        return bind(value.bytes());
    case Value::Kind::List:
    case Value::Kind::Map:
        return bind(writeJson(value));
    }
}

bool ARStatement::step() {
    // An unbound parameter would keep its value from the statement's last run.
    if (_place != sqlite3_bind_parameter_count(_statement)) throw ARError("Values are missing for: " + _kept.key());
    // A write must not slip into a paused transaction, so that one is finished first. Statements
    // that only read leave it paused.
    if (_connection._finishPaused && !sqlite3_stmt_readonly(_statement)) _connection.finishPaused();
    _column = 0;
    const int result = sqlite3_step(_statement);
    check(result);
    return result == SQLITE_ROW;
}

int ARStatement::run() {
    while (step()) {
    }
    return changes();
}

// The engine's count stays that of the last change, so after a SELECT it would tell of some
// earlier statement.
int ARStatement::changes() const {
    return sqlite3_stmt_readonly(_statement) ? 0 : sqlite3_changes(_connection._database.get());
}

// Texts are not left to the engine, which would read "12abc" as 12.
void ARStatement::read(std::int64_t& field) {
    sqlite3_value* const stored = sqlite3_column_value(_statement, _column++);
    field = sqlite3_value_type(stored) == SQLITE_TEXT ? textOf(stored).toInt64() : sqlite3_value_int64(stored);
}
void ARStatement::read(int& field) {
    std::int64_t wide = 0;
    read(wide);
    field = static_cast<int>(wide);
}
void ARStatement::read(double& field) {
    sqlite3_value* const stored = sqlite3_column_value(_statement, _column++);
    field = sqlite3_value_type(stored) == SQLITE_TEXT ? textOf(stored).toReal(NAN) : sqlite3_value_double(stored);
}
void ARStatement::read(std::string& field) {
    // SQLite's own conversion would write a stored 100000 as "100000.0", so reals take another
    // way.
    if (sqlite3_column_type(_statement, _column) == SQLITE_FLOAT) {
        field = stage::numberText(sqlite3_column_double(_statement, _column++));
        return;
    }
    // The content must be asked for first, then its size.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, _column));
    field.assign(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(_statement, _column++)));
}
void ARStatement::read(stage::Bytes& field) {
    // An empty blob or NULL gives a null address and a size of 0, which leaves the field empty.
    const auto* bytes = static_cast<const std::uint8_t*>(sqlite3_column_blob(_statement, _column));
    field.assign(bytes, bytes + sqlite3_column_bytes(_statement, _column++));
}
void ARStatement::read(Value& field) {
    // Reads through the overload for the type and moves the result into the Value. The type is
    // that of this very cell, as SQLite lets it differ from row to row.
    const auto as = [&]<class T>(T typed) {
        read(typed);
        field = std::move(typed);
    };
    switch (sqlite3_column_type(_statement, _column)) {
    case SQLITE_INTEGER:
        return as(std::int64_t());
    case SQLITE_FLOAT:
        return as(double());
    case SQLITE_TEXT:
        return as(std::string());
    case SQLITE_BLOB:
        return as(stage::Bytes());
    default:
        // No typed read happens for NULL, so the column is moved on here; otherwise the following
        // reads would be one off.
        ++_column;
        field = nullptr;
    }
}

// Begins at the current column, which `step` has set to 0, so nothing else may be read from the
// row before. The name is fetched first because `read` moves on.
Value ARStatement::row() {
    std::vector<Value::Member> members(static_cast<std::size_t>(sqlite3_column_count(_statement)));
    for (auto& [name, value] : members) {
        name = sqlite3_column_name(_statement, _column);
        read(value);
    }
    return Value::map(std::move(members));
}

// --- ARSQLite --------------------------------------------------------------------------------------------------------

void ARSQLite::Close::operator()(sqlite3* database) const {
    // This form of closing waits until the last statement is finalized, so the order in which
    // members are destroyed does not matter.
    sqlite3_close_v2(database);
}

ARSQLite::ARSQLite(const std::string& file, std::string_view password) {
    sqlite3* database = nullptr;
    // One thread uses it, and locking for every single value would cost a third of the time.
    constexpr int MODE = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    int result = sqlite3_open_v2(file.c_str(), &database, MODE, nullptr);
    // SQLite usually hands out a handle even when opening fails. Owned from here, it is closed
    // when the constructor throws.
    _database.reset(database);
    if (result == SQLITE_OK && isPassword(password)) {
        result = sqlite3_key(database, password.data(), static_cast<int>(password.size()));
        // The settings must follow the key and precede the first read. They are part of how the
        // file is encrypted: with other numbers, existing files would no longer open.
        if (result == SQLITE_OK) result = sqlite3_exec(database, SETTINGS, nullptr, nullptr, nullptr);
    }
    // A lock held by another connection is waited for up to this long before an error is returned.
    sqlite3_busy_timeout(database, BUSY_MILLISECONDS);
    // The first read shows whether the key fits. Writing ahead makes a commit cheap enough for the middle of a frame.
    if (result == SQLITE_OK)
        result = sqlite3_exec(database, "SELECT count(*) FROM sqlite_master; PRAGMA journal_mode = WAL", nullptr,
                              nullptr, nullptr);
    if (result != SQLITE_OK)
        throw ARError("The database " + file + " does not open: " + sqlite3_errmsg(database), result);
}

ARStatement ARSQLite::prepare(std::string_view sql) {
    if (const auto kept = _statements.find(sql); kept != _statements.end()) return {*this, _statements.extract(kept)};
    std::string text(sql);
    sqlite3_stmt* statement = nullptr;
    // The length includes the closing zero, which spares SQLite a copy of the text.
    const int result =
        sqlite3_prepare_v2(_database.get(), text.c_str(), static_cast<int>(text.size()) + 1, &statement, nullptr);
    if (result != SQLITE_OK) throw error(result, text);
    // A node can only be taken out of a map, so a map of one element is made for it.
    ARStatement::Kept one;
    one.emplace(std::move(text), statement);
    return {*this, one.extract(one.begin())};
}

ARError ARSQLite::error(int result, const std::string& sql) const {
    // The text is cut because lists of ids can make it very long.
    return ARError(std::string(sqlite3_errmsg(_database.get())) + " in: " + sql.substr(0, 300), result);
}

void ARSQLite::finishPaused() {
    // The function is taken away before it is called. Its own statements come through here again
    // and must not start it a second time.
    if (const auto finish = std::exchange(_finishPaused, nullptr)) finish();
}

// A scope that is done waits for those inside it.
void ARSQLite::endScopes() {
    // Works from the innermost outwards and stops at the first scope still open: with open, done,
    // done it releases scope2 and scope1 and leaves the outermost alone. A scope is removed only
    // after its SQL has succeeded.
    while (!_scopes.empty() && _scopes.back().done) {
        const std::size_t depth = _scopes.size() - 1;
        try {
            run(depth == 0 ? "COMMIT" : fmt::format("RELEASE scope{}", depth));
        } catch (...) {
            // The engine may have undone everything by itself already. Half a transaction must never stay.
            _scopes.clear();
            // The result is ignored, because there may be nothing left to roll back and the first
            // error is the one to report.
            sqlite3_exec(_database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
            throw;
        }
        _scopes.pop_back();
    }
}

// --- ARTransaction ---------------------------------------------------------------------------------------------------

ARTransaction::ARTransaction(std::shared_ptr<ARSQLite> connection) : _connection(std::move(connection)) {
    // Must come before the depth is taken, or the new transaction would be nested in the paused
    // one.
    _connection->finishPaused();
    const std::size_t depth = _connection->_scopes.size();
    _connection->run(depth == 0 ? "BEGIN IMMEDIATE" : fmt::format("SAVEPOINT scope{}", depth));
    // Ids are not used again, whereas depths are, so a transaction that was undone from outside
    // cannot take a newer scope for its own. The scope is entered only after the SQL has
    // succeeded.
    _id = ++_connection->_lastScope;
    _connection->_scopes.push_back({_id, false});
}

// Does nothing after a `commit` or `rollback`, since both give up `_connection`.
ARTransaction::~ARTransaction() {
    try {
        rollback();
    } catch (const ARError&) {
        // The error that caused the rollback is being reported already.
    }
}

// Leaves the transaction open and stores what is to end it as soon as another transaction begins
// or a statement writes. There is one place for this per connection, so a later pause replaces an
// earlier one.
void ARTransaction::pause(std::function<void()> finish) {
    _connection->_finishPaused = std::move(finish);
    _connection->_paused = _id;
}

void ARTransaction::resume() {
    // Clears the function only if this transaction was the last to pause, so that it does not
    // cancel another's.
    if (_connection && _connection->_paused == _id) _connection->_finishPaused = nullptr;
}

void ARTransaction::commit() {
    // Comes before the connection is given up, which `resume` needs. Otherwise the stored function
    // could still be called for a transaction that has ended.
    resume();
    // Ends this object even if the commit fails below; its destructor then does not roll back
    // again.
    const auto connection = std::exchange(_connection, nullptr);
    if (!connection) throw ARError("The transaction has ended before.");
    const auto scope = std::ranges::find(connection->_scopes, _id, &ARSQLite::Scope::id);
    if (scope == connection->_scopes.end()) throw ARError("The transaction was undone with the one round it.");
    // Only a mark: if a transaction inside is still open, the SQL runs when that one ends.
    scope->done = true;
    connection->endScopes();
}

void ARTransaction::rollback() {
    resume();
    const auto connection = std::exchange(_connection, nullptr);
    if (!connection) return;
    const auto scope = std::ranges::find(connection->_scopes, _id, &ARSQLite::Scope::id);
    if (scope == connection->_scopes.end()) return;
    // Taken before the erasure, which makes the iterator invalid.
    const auto depth = scope - connection->_scopes.begin();
    // Those inside go with it: their later `commit` throws, and their `rollback` finds nothing to
    // do.
    connection->_scopes.erase(scope, connection->_scopes.end());
    if (depth == 0) {
        connection->run("ROLLBACK");
    } else {
        connection->run(fmt::format("ROLLBACK TO scope{}", depth));
        // ROLLBACK TO undoes the changes but leaves the savepoint standing, so it must be released
        // as well.
        connection->run(fmt::format("RELEASE scope{}", depth));
        // The scope around this one may be done already and have waited only for this end.
        connection->endScopes();
    }
}
