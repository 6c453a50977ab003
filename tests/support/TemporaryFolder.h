// A folder of its own, gone with the object.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

struct TemporaryFolder {
    std::string path = std::filesystem::temp_directory_path() / "vantor-XXXXXX";
    TemporaryFolder() { path = mkdtemp(path.data()); }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
};
