// Files and folders. Whatever fails throws std::system_error with the system's text and number.
#pragma once

#include "stage/base/Bytes.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace stage::files {

// Where the platform keeps an application's files. Nothing is created by asking.
struct Folders {
    std::string cache, storage; // files that may be lost, and files that must stay
    std::string packaged;       // read only; holds "assets/"
};
[[nodiscard]] Folders platformFolders(const std::string& application);

// The path of a file inside the folder, which need not exist. None for a name that leads out of it (absolute, with
// "..", backslashes or NUL, or through a link) and for the name of a folder, also "" and ".". Every name from outside
// passes here.
[[nodiscard]] std::optional<std::string> inside(const std::string& folder, std::string_view name);

[[nodiscard]] bool exists(const std::string& path);
[[nodiscard]] Bytes read(const std::string& path);

// Flushed files are whole even after a power cut, but each takes milliseconds. For thousands in a row, write them
// unflushed and then call `flush` once.
enum class Flush { Yes, No };
// Missing folders are made. Until all is written, the old file stays as it is.
void write(const std::string& path, std::span<const std::uint8_t> bytes, Flush flush = Flush::Yes);
void flush(const std::string& folder);
void append(const std::string& path, std::string_view text);
// Both do nothing when there is nothing, and follow no links.
void remove(const std::string& file);      // fails for a folder
void removeAll(const std::string& folder); // with all that is in it

struct Entry {
    std::string name;
    bool isFolder = false;
};
[[nodiscard]] std::vector<Entry> list(const std::string& folder); // by name; empty when there is no such folder
[[nodiscard]] std::uint64_t freeSpace(const std::string& path);   // for what may not exist yet, too

// Writes a file in pieces. Without `commit` nothing of it stays.
class Writer final {
public:
    explicit Writer(std::string path);
    ~Writer();
    Writer(const Writer&) = delete;
    Writer& operator=(const Writer&) = delete;

    void write(std::span<const std::uint8_t> bytes);
    void commit(Flush flush = Flush::Yes);

private:
    std::string _path, _beside;
    int _file = -1;
};

// Removes what the writers of a killed process have left, in the folder or also below it. Call it before anything is
// written there. It never fails.
enum class Below { No, Yes };
void removeUnfinished(const std::string& folder, Below below);

// For tests: the disk has only so many bytes left, until none is given.
void pretendFreeSpace(std::optional<std::uint64_t> bytes);

} // namespace stage::files
