// What the server keeps from one run to the next: JSON documents in an SQLite file, named "<kind>/<id>".
#pragma once

#include "stage/data/Value.h"

#include <map>
#include <memory>
#include <string>

class ARSQLite;

namespace sample {

class Realm;

class StateFile final {
public:
    using Documents = std::map<std::string, stage::Value>;

    // Brings an older file up to date. Throws when a newer server has written it, or another one has it open.
    explicit StateFile(const std::string& path);

    [[nodiscard]] stage::Value read(const std::string& name) const; // none when it is missing
    [[nodiscard]] Documents readAll(const std::string& kind) const; // by id
    void write(const Documents& documents);                         // all or none

    void restore(Realm& realm) const;
    void save(const Realm& realm); // what has changed in it

private:
    [[nodiscard]] Documents matching(const std::string& pattern) const;

    std::shared_ptr<ARSQLite> _database;
};

} // namespace sample
