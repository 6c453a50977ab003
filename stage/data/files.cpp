/*
 * Screens names, and reads, replaces, appends and removes files through POSIX and std::filesystem
 * calls. A replacement goes through a Writer: its bytes gather in a temporary file beside the
 * target, and `commit` closes that file and renames it over the target. Appending works on the
 * target itself. Both send their bytes through `writeAll`, which charges them to the pretended
 * space that `freeSpace` reports. `removeUnfinished` knows temporary files by their prefix alone,
 * so it would also take that of a Writer still at work.
 */
#include "stage/data/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>

namespace stage::files {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view UNFINISHED = ".writing-"; // how the name of a file begins until it is whole

std::optional<std::uint64_t> pretendedSpace;

[[noreturn]] void fail(const std::string& what, int number = errno) {
    throw std::system_error(number, std::generic_category(), what);
}

class File final {
public:
    // The mode counts only with O_CREAT. When opening fails, the destructor does not run, so -1 is
    // not closed.
    File(const std::string& path, int flags) : _number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (_number < 0) fail(path);
    }
    ~File() { close(_number); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    [[nodiscard]] int number() const { return _number; }

private:
    int _number;
};

void writeAll(int file, const std::string& path, std::span<const std::uint8_t> bytes) {
    // The whole piece is charged or refused before its first byte: with 10 left, a piece of 12
    // throws and the 10 remain.
    if (pretendedSpace) {
        if (bytes.size() > *pretendedSpace) fail(path, ENOSPC);
        *pretendedSpace -= bytes.size();
    }
    while (!bytes.empty()) {
        // The system may take less than it is given: 60 of 100 bytes, say, and the next round
        // offers the other 40.
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) fail(path);
        if (written > 0) bytes = bytes.subspan(static_cast<std::size_t>(written));
    }
}

void makeParents(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    if (!folder.empty()) fs::create_directories(folder);
}

// The variable counts only when it is absolute.
std::string baseFolder(const char* variable, const char* inHome) {
    const char* const set = std::getenv(variable);
    if (set && *set == '/') return set;
    const char* home = std::getenv("HOME");
    if (!home || *home != '/') {
        const passwd* const user = getpwuid(getuid());
        home = user && user->pw_dir ? user->pw_dir : "/tmp";
    }
    return std::string(home) + inHome;
}

// At or above the program's own folder, so that it is found in an installation and in a build.
std::string packagedFolder() {
    std::error_code ignored;
    const fs::path own = fs::read_symlink("/proc/self/exe", ignored).parent_path();
    // From /opt/app/bin this tries /opt/app/bin, /opt/app and /opt; the root has no relative part
    // and ends the loop.
    for (fs::path folder = own; folder.has_relative_path(); folder = folder.parent_path())
        if (fs::is_directory(folder / "assets", ignored)) return folder;
    return own;
}

// Compares step by step, so /data/ab is not within /data/a. Links are not resolved here: both
// paths must be canonical.
[[nodiscard]] bool isWithin(const fs::path& path, const fs::path& folder) {
    return std::mismatch(folder.begin(), folder.end(), path.begin(), path.end()).first == folder.end();
}

} // namespace

Folders platformFolders(const std::string& application) {
    return {baseFolder("XDG_CACHE_HOME", "/.cache") + "/" + application,
            baseFolder("XDG_DATA_HOME", "/.local/share") + "/" + application, packagedFolder()};
}

std::optional<std::string> inside(const std::string& folder, std::string_view name) {
    if (name.starts_with('/') || name.find('\\') != name.npos || name.find('\0') != name.npos) return std::nullopt;
    // Without a slash, npos + 1 is 0 and the whole name is the last step. A slash at the end
    // leaves it empty.
    const std::string_view last = name.substr(name.rfind('/') + 1);
    if (last.empty() || last == ".") return std::nullopt;
    fs::path path = folder;
    for (const fs::path& step : fs::path(name)) {
        if (step == "..") return std::nullopt;
        if (step == ".") continue;
        path /= step;
        std::error_code error;
        if (!fs::is_symlink(fs::symlink_status(path, error))) continue;
        // Follows a chain of links to its end. A link to nothing gives an error and is refused, as
        // a file created through it would lie wherever it points.
        const fs::path target = fs::canonical(path, error);
        if (error || !isWithin(target, fs::canonical(folder))) return std::nullopt;
    }
    if (std::error_code ignored; fs::is_directory(path, ignored)) return std::nullopt;
    return path;
}

bool exists(const std::string& path) {
    std::error_code ignored;
    return fs::exists(path, ignored);
}

Bytes read(const std::string& path) {
    const File file(path, O_RDONLY);
    struct stat facts {};
    if (fstat(file.number(), &facts) != 0) fail(path);
    Bytes bytes(static_cast<std::size_t>(facts.st_size) + 1); // one byte more, so that the first read finds the end
    std::size_t done = 0;
    while (true) {
        const ssize_t got = ::read(file.number(), bytes.data() + done, bytes.size() - done);
        if (got < 0 && errno != EINTR) fail(path);
        if (got == 0) break;
        if (got > 0) done += static_cast<std::size_t>(got);
        // The size was a first guess: the file may have grown, and those in /proc report 0. A full
        // buffer must grow before the next read, because asking for 0 bytes gives 0, which would
        // pass for the end.
        if (done == bytes.size()) bytes.resize(done * 2);
    }
    bytes.resize(done);
    return bytes;
}

void write(const std::string& path, std::span<const std::uint8_t> bytes, Flush flush) {
    Writer writer(path);
    writer.write(bytes);
    writer.commit(flush);
}

void flush(const std::string& folder) {
    const File file(folder, O_RDONLY | O_DIRECTORY);
    // Flushes the whole file system that holds the folder, so one call covers many unflushed
    // files.
    if (syncfs(file.number()) != 0) fail(folder);
}

void append(const std::string& path, std::string_view text) {
    makeParents(path);
    const File file(path, O_WRONLY | O_CREAT | O_APPEND);
    writeAll(file.number(), path, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

void remove(const std::string& file) {
    // ENOTDIR means that a step of the path is a file, so there is nothing to remove.
    if (unlink(file.c_str()) != 0 && errno != ENOENT && errno != ENOTDIR) fail(file);
}

void removeAll(const std::string& folder) {
    fs::remove_all(folder);
}

std::vector<Entry> list(const std::string& folder) {
    std::vector<Entry> entries;
    if (!exists(folder)) return entries;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        entries.push_back({entry.path().filename(), entry.is_directory()});
    std::ranges::sort(entries, {}, &Entry::name);
    return entries;
}

std::uint64_t freeSpace(const std::string& path) {
    if (pretendedSpace) return *pretendedSpace;
    fs::path there = fs::absolute(path);
    while (!exists(there) && there.has_relative_path()) there = there.parent_path();
    return fs::space(there).available;
}

Writer::Writer(std::string path) : _path(std::move(path)) {
    makeParents(_path);
    // In the target's own folder, because `rename` cannot move a file to another file system.
    _beside = fs::path(_path).parent_path() / (std::string(UNFINISHED) + "XXXXXX");
    _file = mkostemp(_beside.data(), O_CLOEXEC);
    if (_file < 0) fail(_path);
}

// After a commit there is nothing left to do. After one that failed before the renaming, the
// temporary file is still removed.
Writer::~Writer() {
    if (_file >= 0) close(_file);
    if (!_beside.empty()) unlink(_beside.c_str());
}

void Writer::write(std::span<const std::uint8_t> bytes) {
    writeAll(_file, _path, bytes);
}

void Writer::commit(Flush flush) {
    // The content must reach the disk before the new name does, or a power cut could leave the
    // name without it.
    if (flush == Flush::Yes && fdatasync(_file) != 0) fail(_path);
    // Some file systems report a full disk only on closing.
    if (close(std::exchange(_file, -1)) != 0 || rename(_beside.c_str(), _path.c_str()) != 0) fail(_path);
    _beside.clear();
    if (flush == Flush::No) return;
    // A bare file name has an empty parent, which the "." turns into the current folder.
    const File folder(fs::path(_path).parent_path() / ".", O_RDONLY | O_DIRECTORY);
    if (fsync(folder.number()) != 0) fail(_path); // the new name, too
}

void removeUnfinished(const std::string& folder, Below below) {
    std::error_code error;
    for (fs::recursive_directory_iterator it(folder, fs::directory_options::skip_permission_denied, error), end;
         !error && it != end; it.increment(error)) {
        // Set for each entry, since it stops only the descent into the current one.
        if (below == Below::No) it.disable_recursion_pending();
        if (it->path().filename().native().starts_with(UNFINISHED)) unlink(it->path().c_str());
    }
}

void pretendFreeSpace(std::optional<std::uint64_t> bytes) {
    pretendedSpace = bytes;
}

} // namespace stage::files
