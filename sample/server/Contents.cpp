/*
 * Sorts a folder's files into dated ZIP packs, leaving out those that are packaged elsewhere, and
 * tells which packs are as new as a given time. The constructor dates everything now; restore()
 * then takes checksums and gives unchanged files their old dates back, and document() writes both
 * down for the next start. Packs made of files hold only names: read() zips them from the disk at
 * each call.
 */
#include "sample/server/Contents.h"

#include "stage/data/codecs.h"
#include "stage/data/files.h"

#include <fmt/format.h>
#include <iconv.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

using stage::Bytes;
using stage::Value;

namespace sample {

namespace {

constexpr std::uintmax_t PACK_SIZE = 4 << 20;

std::string toShiftJis(std::string text) {
    const iconv_t converter = iconv_open("CP932", "UTF-8");
    // Twice the size is ample, as no character takes more than two bytes in CP932. iconv counts
    // the room down, and what is left of it is cut off below.
    std::string result(text.size() * 2, '\0');
    char *in = text.data(), *out = result.data();
    std::size_t left = text.size(), room = result.size();
    const bool done = iconv(converter, &in, &left, &out, &room) != static_cast<std::size_t>(-1);
    iconv_close(converter);
    if (!done) throw std::runtime_error("No Shift-JIS for " + text);
    result.resize(result.size() - room);
    return result;
}

void put(Bytes& out, std::size_t size, std::size_t number) {
    // Lowest byte first: 0x04034B50 in 4 bytes becomes 50 4B 03 04.
    for (; size > 0; --size, number >>= 8) out.push_back(static_cast<std::uint8_t>(number));
}

template <class Range> void append(Bytes& out, const Range& bytes) {
    out.insert(out.end(), bytes.begin(), bytes.end());
}

} // namespace

Contents::Contents(std::string folder, const std::string& packaged, std::int64_t now) : _folder(std::move(folder)) {
    namespace fs = std::filesystem;
    if (!fs::is_directory(_folder)) return;
    std::vector<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(_folder))
        if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.'))
            files.push_back(fs::relative(entry.path(), _folder).generic_string());
    // Directories are listed in no set order; sorting puts the same files into the same packs at
    // every start.
    std::ranges::sort(files);

    // A file that comes or goes may move others to the next pack; that does no harm, since they are held already.
    std::uintmax_t size = PACK_SIZE;
    Pack* pack = nullptr;
    for (const std::string& file : files) {
        if (!packaged.empty() && stage::files::exists(packaged + "/" + file)) continue;
        // The size starts out full, so the first file opens a pack and the pointer is set before
        // its use. The limit is checked before a file is added: files of 3, 3 and 1 MiB put two
        // into the first pack and one into the second.
        if (size >= PACK_SIZE) {
            pack = &_packs[fmt::format("packs/{:03}.zip", _packs.size() + 1)];
            size = 0;
        }
        pack->files.push_back(file);
        pack->changed = _files[file].changed = now;
        size += fs::file_size(_folder + "/" + file);
    }
}

std::int64_t Contents::newest() const {
    std::int64_t time = 0;
    for (const auto& [path, pack] : _packs) time = std::max(time, pack.changed);
    return time;
}

std::vector<std::string> Contents::packsSince(std::int64_t time) const {
    std::vector<std::string> paths;
    // A pack dated exactly at the time is included.
    for (const auto& [path, pack] : _packs)
        if (pack.changed >= time) paths.push_back(path);
    return paths;
}

std::optional<Bytes> Contents::read(std::string_view path) const {
    if (const auto pack = _packs.find(path); pack != _packs.end()) {
        if (!pack->second.bytes.empty()) return pack->second.bytes;
        std::vector<std::pair<std::string, Bytes>> files;
        for (const std::string& file : pack->second.files)
            files.emplace_back(file, stage::files::read(_folder + "/" + file));
        return zip(files);
    }
    // Packaged files can be read here too, since only the folder counts.
    const std::optional<std::string> file = stage::files::inside(_folder, path);
    if (!file || !std::filesystem::is_regular_file(*file)) return {};
    return stage::files::read(*file);
}

void Contents::renew(std::size_t packs, std::int64_t now) {
    for (auto& [path, pack] : _packs) {
        // Takes the first packs in the order of their paths, or all if there are fewer. The files
        // keep their dates, so document() does not record this.
        if (packs-- == 0) return;
        pack.changed = now;
    }
}

void Contents::add(const std::string& path, Bytes pack, std::int64_t now) {
    _packs[path] = {{}, std::move(pack), now};
}

void Contents::forgetFuture(std::int64_t now) {
    for (auto& [path, pack] : _packs) pack.changed = std::min(pack.changed, now);
    for (auto& [path, file] : _files) file.changed = std::min(file.changed, now);
}

// The dates that the machine gives its files are of no use: the world's clock may be days ahead of them.
bool Contents::restore(const Value& document) {
    bool isNew = false;
    for (auto& [path, file] : _files) {
        // The checksums are first worked out here, so document() has real ones only after this
        // call.
        file.checksum = stage::crc32(stage::files::read(_folder + "/" + path));
        const Value& known = document[path];
        // A file the document does not know yields -1, which no unsigned checksum equals, so it
        // counts as new.
        const bool isSame = known[0].toInt64(-1) == file.checksum;
        if (isSame) file.changed = std::min(file.changed, known[1].toInt64());
        isNew |= !isSame;
    }
    for (auto& [path, pack] : _packs) {
        pack.changed = 0;
        // A pack is as new as its newest file: dates 5 and 9 make 9. A pack from add() has no
        // files and ends at 0.
        for (const std::string& file : pack.files) pack.changed = std::max(pack.changed, _files.at(file).changed);
    }
    return isNew;
}

Value Contents::document() const {
    std::vector<Value::Member> files;
    // restore() reads these two by position.
    for (const auto& [path, file] : _files) files.emplace_back(path, Value::list({file.checksum, file.changed}));
    return Value::map(std::move(files));
}

Bytes zip(const std::vector<std::pair<std::string, Bytes>>& files) {
    // The fixed date makes the same files give the same bytes.
    constexpr std::size_t VERSION = 20, STORED = 0, DEFLATED = 8, MIDNIGHT = 0, NEW_YEAR_1980 = 0x21;
    Bytes pack, directory;
    for (const auto& [path, bytes] : files) {
        const std::string name = toShiftJis(path);
        const Bytes deflated = stage::deflate(bytes, stage::Deflate::Raw);
        // Bytes that do not shrink, such as an empty file's, are stored as they are.
        const bool isSmaller = deflated.size() < bytes.size();
        // The directory must point to where this file's header begins, so the place is taken
        // before anything is written.
        const std::size_t place = pack.size();

        Bytes common; // to both headers
        // The zero after the version is the flags; the bit for UTF-8 names stays clear, as these
        // are Shift-JIS.
        for (const std::size_t number :
             {VERSION, std::size_t{0}, isSmaller ? DEFLATED : STORED, MIDNIGHT, NEW_YEAR_1980})
            put(common, 2, number);
        for (const std::size_t number :
             {std::size_t{stage::crc32(bytes)}, isSmaller ? deflated.size() : bytes.size(), bytes.size()})
            put(common, 4, number);
        put(common, 2, name.size());
        put(common, 2, 0); // no extra field

        put(pack, 4, 0x04034B50);
        append(pack, common);
        append(pack, name);
        append(pack, isSmaller ? deflated : bytes);

        put(directory, 4, 0x02014B50);
        put(directory, 2, VERSION);
        append(directory, common);
        put(directory, 10, 0); // no comment, first disk, no attributes
        put(directory, 4, place);
        append(directory, name);
    }
    const std::size_t place = pack.size();
    append(pack, directory);
    put(pack, 4, 0x06054B50);
    put(pack, 4, 0); // one disk
    // Entries on this disk, then entries in all: the same with one disk.
    put(pack, 2, files.size());
    put(pack, 2, files.size());
    put(pack, 4, directory.size());
    put(pack, 4, place);
    put(pack, 2, 0); // no comment
    return pack;
}

} // namespace sample
