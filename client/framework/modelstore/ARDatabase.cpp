/*
 * Keeps open connections in one map, by name. `connect` opens the file and runs the schema
 * statements in a transaction, and enters the connection only after the commit, so a failed start
 * leaves no entry. Other code then fetches it by name.
 */
#include "client/framework/modelstore/ARDatabase.h"

#include "client/framework/modelstore/ARError.h"

#include <filesystem>

std::map<std::string, std::shared_ptr<ARSQLite>>& ARDatabase::connections() {
    static std::map<std::string, std::shared_ptr<ARSQLite>> connections;
    return connections;
}

void ARDatabase::connect(const ARDatabaseConfig& config, const std::string& name, bool initialize) {
    // An open name wins: the configuration and `initialize` are ignored, and no file is deleted
    // under a live connection.
    if (connections().contains(name)) return;
    std::filesystem::create_directories(config.path);
    const std::string file = config.path + "/" + config.db + std::string(ARSQLite::DBFILE_EXT);
    if (initialize) std::filesystem::remove(file); // its journal goes by itself when the new file is opened
    const auto connection = std::make_shared<ARSQLite>(file, config.password);
    // If a statement throws, the destructor rolls back those before it.
    ARTransaction transaction(connection);
    for (const std::string& statement : config.ddl) connection->run(statement);
    transaction.commit();
    connections().emplace(name, connection);
}

void ARDatabase::disconnect(const std::string& name) {
    // Transactions share ownership and keep the connection alive; statements hold a mere reference
    // and must be gone before the last owner is.
    connections().erase(name);
}

const std::shared_ptr<ARSQLite>& ARDatabase::connection(const std::string& name) {
    const auto found = connections().find(name);
    if (found == connections().end()) throw ARError("The database \"" + name + "\" is not open.");
    return found->second;
}
