// An empty store for each test, in a folder of its own.
#pragma once

#include "client/database/LocalDB.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

class StoreTest : public testing::Test {
protected:
    StoreTest() { connect(); }
    ~StoreTest() override { LocalDB::disconnect(); }

    void connect() const { LocalDB::connect({.folder = folder, .packaged = SOURCE_FOLDER}); }
    void restart() const {
        LocalDB::disconnect();
        connect();
    }

    const TemporaryFolder place;
    const std::string folder = place.path;
};
