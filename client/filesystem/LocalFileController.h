// Where the client's files lie. Names from outside are relative, with "/" between folders; one that would lead out of
// its folder, or names a folder, counts as missing, and nothing is ever written for it.
#pragma once

#include "stage/base/Bytes.h"

#include <string>
#include <string_view>

class LocalFileController final {
public:
    [[nodiscard]] static std::string contentsDirectoryPath(); // what was downloaded; nothing here is needed to go on
    [[nodiscard]] static std::string dbDirectoryPath();

    // The file as it was downloaded, else as it was packaged with the game, else "".
    [[nodiscard]] static std::string getContentURL(std::string_view path);
    // Nothing of a file that could not be written stays. Throws then.
    static void saveContent(const stage::Bytes& bytes, std::string_view path);
    static void deleteContent(std::string_view path); // one file
    static void deleteAllContents();
    static void deleteUnfinishedFiles(); // those that a killed process was writing; at the start

    LocalFileController() = delete;
};
