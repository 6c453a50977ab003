// An empty store for each test, in a folder of its own.
#pragma once

#include "client/database/LocalDB.h"

#include <gtest/gtest.h>

#include <filesystem>

class StoreTest : public testing::Test {
protected:
    StoreTest() {
        std::string name = std::filesystem::temp_directory_path() / "store-XXXXXX";
        folder = mkdtemp(name.data());
        connect();
    }
    ~StoreTest() override {
        LocalDB::disconnect();
        std::filesystem::remove_all(folder);
    }

    void connect() const { LocalDB::connect({.folder = folder, .packaged = SOURCE_FOLDER}); }
    void restart() const {
        LocalDB::disconnect();
        connect();
    }

    std::string folder;
};
