// Brings the tables of an answer into the store, in short slices between which the game goes on. The table in hand has
// its transaction open all the while; when somebody else writes in between, that table is finished first, so that a
// broken one takes nothing with it.
#pragma once

#include "client/database/ModelBase.h"

#include <exception>
#include <functional>
#include <memory>
#include <optional>

class TableImport final : public std::enable_shared_from_this<TableImport> {
public:
    using Tables = std::vector<const ModelBase*>;

    [[nodiscard]] static const Tables& masterTables(); // sent as changes: keys in "down", rows in "up"
    [[nodiscard]] static const Tables& userTables();   // sent whole; one that is missing ends empty

    // Changes: what they name goes or comes, and the rest stays. Whole: nothing else stays.
    enum class Master { Changes, Whole };
    // When a statement or a row is broken, the error is thrown out of the slice. Then that table is as it was before,
    // those before it are complete, and nothing is called back.
    static void run(const stage::Value& data, const Tables& tables, std::function<void()> done,
                    Master master = Master::Changes);

private:
    struct Table {
        const ModelBase* model;
        ARTransaction transaction;
        stage::Value::Items down, up;
        std::size_t deleted = 0, written = 0;
    };

    TableImport(stage::Value data, const Tables& tables, std::function<void()> done, Master master)
        : _data(std::move(data)), _tables(tables), _done(std::move(done)), _master(master) {}
    void slice();
    void finishTable();
    [[nodiscard]] bool step(); // false: all is stored
    void begin(const ModelBase& model);

    stage::Value _data;
    const Tables& _tables;
    const std::function<void()> _done;
    const Master _master;
    std::size_t _next = 0;
    std::optional<Table> _table; // the one in hand
    std::exception_ptr _failure; // of a table that was finished between two slices; the next one throws it
};

// One row of the player's tables, as the server sends it.
void importRow(const ModelBase& model, const stage::Value& row);

// A list of keys as the server sends it, each made an integer.
[[nodiscard]] stage::Value integerKeys(const stage::Value& keys);
