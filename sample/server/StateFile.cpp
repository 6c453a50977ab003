/*
 * Keeps the realm's records as JSON rows of one SQLite table, each under a path-like name. Opening
 * a file locks it, checks its version and converts older rows before anything is restored;
 * afterwards `restore` fills a realm and `save` writes only what it reports as unsaved. Reads go
 * through `matching` and document writes through one transaction.
 */
#include "sample/server/StateFile.h"

#include "client/framework/modelstore/ARError.h"
#include "client/framework/modelstore/ARSQLite.h"
#include "sample/server/Realm.h"

#include <sqlcipher/sqlite3.h>

#include <filesystem>
#include <stdexcept>

using stage::Value;

namespace sample {

namespace {

// A new shelf or a new field needs no new version. That is for what an older file holds in another form.
constexpr int VERSION = 2;
constexpr const char* VERSION_NAME = "file/version";
const std::string REALM = "realm"; // its documents are named "realm/<shelf>/<id>"

// Version 1 had two shelves beside the other kinds, and did not know which units a player had ever owned.
StateFile::Documents fromVersion1(const StateFile& file) {
    StateFile::Documents documents;
    for (const auto& [id, it] : file.readAll("union")) documents[REALM + "/union/" + id] = it;
    for (auto [id, player] : file.readAll("player")) {
        std::set<int> owned;
        // The set drops repeats: units of 22, 30 and 22 give 22 and 30.
        for (const Value& unit : player["units"].items()) owned.insert(unit["mst_unit_id"].toInt32());
        player.set("ever_owned", toValue(std::vector(owned.begin(), owned.end())));
        documents[REALM + "/player/" + id] = player;
    }
    return documents;
}

} // namespace

StateFile::StateFile(const std::string& path) {
    std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
    try {
        _database = std::make_shared<ARSQLite>(path, "");
        // Two servers on one file would each forget what the other has done. The first write takes the lock.
        _database->prepare("PRAGMA locking_mode = EXCLUSIVE").step();
        _database->run("CREATE TABLE IF NOT EXISTS document (name TEXT PRIMARY KEY, content TEXT)");
    } catch (const ARError& error) {
        if (error.id != SQLITE_BUSY) throw;
        throw std::runtime_error("The game is running already: another sample world has " + path);
    }

    // A file without this document counts as version 1, so a new one takes the same path with
    // nothing to convert.
    const int version = read(VERSION_NAME).toInt32(1);
    if (version > VERSION) throw std::runtime_error(path + " was written by a newer server");
    Documents documents = version == 1 ? fromVersion1(*this) : Documents();
    documents[VERSION_NAME] = VERSION;
    // The converted rows and the version are stored together. The old rows go only afterwards, and
    // at every opening, so a stop in between loses nothing and is cleared up next time.
    write(documents);
    _database->run("DELETE FROM document WHERE name GLOB 'player/*' OR name GLOB 'union/*'");
}

Value StateFile::read(const std::string& name) const {
    // Without wildcards the name matches only itself; the lookup in the temporary map makes an
    // empty Value when there is no row.
    return matching(name)[name];
}

StateFile::Documents StateFile::readAll(const std::string& kind) const {
    Documents documents;
    for (const auto& [name, document] : matching(kind + "/*")) documents[name.substr(kind.size() + 1)] = document;
    return documents;
}

StateFile::Documents StateFile::matching(const std::string& pattern) const {
    Documents documents;
    ARStatement rows = _database->prepare("SELECT name, content FROM document WHERE name GLOB ?");
    rows.bind(std::string(pattern));
    while (rows.step()) {
        std::string name, content;
        rows.read(name);
        rows.read(content);
        documents[name] = stage::parseJson(content);
    }
    return documents;
}

void StateFile::write(const Documents& documents) {
    ARTransaction transaction(_database);
    for (const auto& [name, document] : documents) {
        ARStatement statement = _database->prepare("REPLACE INTO document VALUES (?, ?)");
        statement.bind(std::string(name));
        statement.bind(writeJson(document));
        statement.run();
    }
    transaction.commit();
}

void StateFile::restore(Realm& realm) const {
    Realm::Documents shelves;
    for (const auto& [name, document] : readAll(REALM)) {
        // The `*` of GLOB spans slashes, so names arrive as "order/1001"; the last slash parts the
        // shelf from the id.
        const std::size_t slash = name.rfind('/');
        shelves[name.substr(0, slash)][std::stoi(name.substr(slash + 1))] = document;
    }
    realm.restore(std::move(shelves));
}

// A record that was erased is written as a none value rather than deleted, so that
// `Shelf::restore` still learns its id and never gives it out again. The realm is const here:
// marking it saved is the caller's part.
void StateFile::save(const Realm& realm) {
    Documents documents;
    for (const auto& [shelf, records] : realm.unsaved())
        for (const auto& [id, document] : records) documents[REALM + "/" + shelf + "/" + std::to_string(id)] = document;
    write(documents);
}

} // namespace sample
