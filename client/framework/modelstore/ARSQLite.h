// One SQLite file, encrypted as a whole. Statements are prepared once and kept; every value is bound.
#pragma once

#include "stage/data/Value.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;
class ARError;
class ARSQLite;

// One run of a statement. Binds from the first place on, reads from the first column on.
class ARStatement final {
public:
    ~ARStatement();
    ARStatement(ARStatement&&) noexcept = default;
    ARStatement& operator=(ARStatement&&) = delete;

    void bind(std::nullptr_t);
    void bind(std::int64_t value);
    void bind(int value) { bind(std::int64_t{value}); }
    void bind(double value);             // NaN is stored as NULL
    void bind(const std::string& value); // must live until the statement has run; the others are copied
    void bind(std::string&& value) { bindCopy(value); }
    void bind(const stage::Bytes& value);
    void bind(const stage::Value& value);

    bool step();                       // on to the next row, if there is one
    int run();                         // to the end; answers how many rows it has changed
    [[nodiscard]] int changes() const; // the same, after the last step

    // What is stored turns into what the field holds: nothing into 0 or an empty text, a text that is no number into 0
    // or NaN.
    void read(std::int64_t& field);
    void read(int& field);
    void read(double& field);
    void read(std::string& field);
    void read(stage::Bytes& field);
    void read(stage::Value& field);   // as it is stored
    [[nodiscard]] stage::Value row(); // by column name

private:
    friend class ARSQLite;
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    struct Hash {
        using is_transparent = void;
        // Hashes only the beginning and end of the SQL, where statements differ; all of it would slow down imports.
        std::size_t operator()(std::string_view text) const {
            const std::hash<std::string_view> hash;
            return hash(text.substr(0, 24)) ^ hash(text.substr(text.size() - std::min<std::size_t>(text.size(), 24)));
        }
    };
    using Kept = std::unordered_map<std::string, std::unique_ptr<sqlite3_stmt, Finalize>, Hash, std::equal_to<>>;

    ARStatement(ARSQLite& connection, Kept::node_type kept);
    void bindCopy(std::string_view text);
    void check(int result) const;

    ARSQLite& _connection;
    Kept::node_type _kept;
    sqlite3_stmt* _statement;
    int _place = 0, _column = 0;
};

class ARSQLite final {
public:
    static constexpr std::string_view DBFILE_EXT = ".db";

    // Creates the file when it is missing. A key that does not fit ends in an error and leaves the file alone.
    ARSQLite(const std::string& file, std::string_view password);
    ARSQLite(const ARSQLite&) = delete;
    ARSQLite& operator=(const ARSQLite&) = delete;

    [[nodiscard]] ARStatement prepare(std::string_view sql);
    int run(std::string_view sql) { return prepare(sql).run(); }

    [[nodiscard]] static bool isPassword(std::string_view text) { return !text.empty() && text != "null"; }

private:
    friend class ARStatement;
    friend class ARTransaction;
    struct Close {
        void operator()(sqlite3* database) const;
    };
    struct Scope {
        std::uint64_t id;
        bool done;
    };
    void finishPaused();
    void endScopes();
    [[nodiscard]] ARError error(int result, const std::string& sql) const;

    std::unique_ptr<sqlite3, Close> _database;
    ARStatement::Kept _statements; // those not in use; they go before the database
    std::vector<Scope> _scopes;    // the open transaction and what is nested in it
    std::uint64_t _lastScope = 0, _paused = 0;
    std::function<void()> _finishPaused; // none unless a transaction is paused
};

// Everything written while this lives belongs together: it is undone unless `commit` was called. Transactions nest.
class [[nodiscard]] ARTransaction final {
public:
    explicit ARTransaction(std::shared_ptr<ARSQLite> connection);
    ~ARTransaction();
    ARTransaction(ARTransaction&&) noexcept = default;
    ARTransaction& operator=(ARTransaction&&) = delete;

    void commit();
    void rollback();

    // For one that stays open over several frames. What others write meanwhile must not share its fate, so `finish` is
    // called before the first such write. It has to commit or roll back, and must not throw.
    void pause(std::function<void()> finish);
    void resume();

private:
    std::shared_ptr<ARSQLite> _connection; // none once it has ended
    std::uint64_t _id;
};
