// The open databases by name. The game has one, under the empty name.
#pragma once

#include "client/framework/modelstore/ARSQLite.h"

#include <functional>
#include <map>

struct ARDatabaseConfig {
    std::string path;             // the folder, created when missing
    std::string db;               // the file's name without its ending
    std::string password;         // without one, or with "null", the file is not encrypted
    std::vector<std::string> ddl; // run once, in one transaction, when the database is opened
};

class ARDatabase final {
public:
    ARDatabase() = delete;

    // Opens it, unless one of this name is open. `initialize` deletes an existing file first.
    static void connect(const ARDatabaseConfig& config, const std::string& name = {}, bool initialize = false);
    static void disconnect(const std::string& name = {});
    [[nodiscard]] static const std::shared_ptr<ARSQLite>& connection(const std::string& name = {});

private:
    static std::map<std::string, std::shared_ptr<ARSQLite>>& connections();
};
