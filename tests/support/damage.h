// A store as a failing disk leaves it.
#pragma once

#include "client/database/LocalDB.h"
#include "stage/data/files.h"

// Closes the store and opens it again, with one wrong byte in the first page of the table.
inline void damageTable(const std::string& table) {
    constexpr int PAGE = 4096;
    const auto found = ARModel::query("SELECT rootpage FROM sqlite_master WHERE name = ?", table).rows;
    const LocalDB::Settings settings = LocalDB::settings();
    const std::string file = settings.folder + "/vantor.db";
    LocalDB::disconnect();
    stage::Bytes bytes = stage::files::read(file);
    bytes.at(static_cast<std::size_t>((found.at(0)["rootpage"].toInt32() - 1) * PAGE + PAGE / 2)) ^= 1;
    stage::files::write(file, bytes);
    LocalDB::connect(settings);
}
