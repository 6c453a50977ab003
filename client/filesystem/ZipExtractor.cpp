/*
 * Works through a ZIP stream as a state machine: `proceed` looks at `_entry` and runs the one step
 * that is due, from header to name to data to an optional descriptor. Header, name and descriptor
 * are read whole or not at all, so a step that returned false can simply be repeated when more
 * bytes are there. Data goes piece by piece through the inflater and the checksum into a file,
 * which `complete` commits only after both have been checked.
 */
#include "client/filesystem/ZipExtractor.h"

#include "stage/data/ByteBuffer.h"
#include "stage/data/codecs.h"
#include "stage/data/files.h"

#include <optional>

namespace files = stage::files;

namespace {

constexpr std::uint32_t LOCAL_FILE_HEADER = 0x04034B50, EXTENDED_LOCAL_HEADER = 0x08074B50,
                        CENTRAL_DIRECTORY = 0x02014B50, CENTRAL_DIRECTORY_END = 0x06054B50;
constexpr std::uint16_t STORED = 0, DEFLATED = 8;
constexpr std::uint16_t HAS_DESCRIPTOR = 1 << 3;    // among the flags: the checksum follows the data
constexpr std::size_t HEADER = 30, DESCRIPTOR = 16; // bytes, each with its signature
constexpr std::size_t PIECE = 32768;                // unpacked at once: it may become a thousand times as much

} // namespace

// Lives from the end of a header until its file is complete. No entry means that a header comes
// next.
struct ZipExtractor::Entry {
    std::uint16_t compFlag = 0, fNameLen = 0, exFieldLen = 0;
    std::uint32_t checksum = 0, uncompSize = 0;

    bool hasDescriptor = false, isNamed = false;
    // Together with `isNamed` this chooses the next step: at 0, with the entry still there, only
    // the descriptor is missing.
    std::uint32_t left = 0; // packed bytes to come
    std::uint32_t sum = 0;  // the checksum so far
    std::optional<stage::Inflater> inflater;
    std::unique_ptr<files::Writer> file;
};

ZipExtractor::ZipExtractor(stage::ByteBuffer& zipStream, std::string folder)
    : _in(zipStream), _folder(std::move(folder)) {}
ZipExtractor::~ZipExtractor() = default;

bool ZipExtractor::proceed() {
    if (_reachedEnd) return false;
    // Counting by position works for a step that had to wait, too, because it leaves the position
    // where it was.
    const std::size_t before = _in.position();
    const bool done = !_entry            ? readHeader()
                      : !_entry->isNamed ? readName()
                      : _entry->left > 0 ? readData()
                                         : readDescriptor();
    _bytesProcessed += _in.position() - before;
    return done;
}

// Needs 4 bytes to tell the record's kind, then the rest of it. If a file header has its signature
// but not yet the other 26 bytes, the position goes back and the signature is read again next
// time.
bool ZipExtractor::readHeader() {
    if (_in.available() < sizeof(std::uint32_t)) return false;
    const std::size_t start = _in.position();
    const auto signature = _in.read<std::uint32_t>();
    if (signature == CENTRAL_DIRECTORY || signature == CENTRAL_DIRECTORY_END) {
        // The directory comes after all files and only repeats what is known about them, so
        // reading stops for good.
        _reachedEnd = true;
        return true;
    }
    if (signature != LOCAL_FILE_HEADER && signature != EXTENDED_LOCAL_HEADER)
        throw stage::DataError("Unrecongized Header!");
    const std::size_t length = signature == LOCAL_FILE_HEADER ? HEADER : DESCRIPTOR;
    if (_in.available() < length - sizeof signature) {
        _in.setPosition(start);
        return false;
    }
    // A descriptor met here belongs to no open entry, for instance to an empty file that
    // `readName` has already dropped. Its remaining 12 bytes are passed over.
    if (signature == EXTENDED_LOCAL_HEADER) {
        _in.skip(length - sizeof signature);
        return true;
    }
    _entry = std::make_unique<Entry>();
    _in.skip(2); // version
    _entry->hasDescriptor = (_in.read<std::uint16_t>() & HAS_DESCRIPTOR) != 0;
    _entry->compFlag = _in.read<std::uint16_t>();
    _in.skip(4); // date and time
    _entry->checksum = _in.read<std::uint32_t>();
    _entry->left = _in.read<std::uint32_t>();
    _entry->uncompSize = _in.read<std::uint32_t>();
    _entry->fNameLen = _in.read<std::uint16_t>();
    _entry->exFieldLen = _in.read<std::uint16_t>();
    return true;
}

bool ZipExtractor::readName() {
    Entry& entry = *_entry;
    // The name and the extra field are awaited together, so that this step never stops between
    // them.
    if (_in.available() < std::size_t{entry.fNameLen} + entry.exFieldLen) return false;
    const std::string name = stage::fromShiftJis(_in.readText(entry.fNameLen));
    _in.skip(entry.exFieldLen);
    entry.isNamed = true;
    // Nothing is created on the disk for these. The test comes before those for method and path,
    // which therefore do not apply to them.
    if (entry.left == 0) { // a folder, or an empty file
        _entry.reset();
        return true;
    }
    if (entry.compFlag != STORED && entry.compFlag != DEFLATED) throw stage::DataError("Unsupported compression type");
    const auto path = files::inside(_folder, name);
    if (!path) throw stage::DataError("a name in the pack is that of no file in its folder");
    // ZIP holds bare deflate data without the zlib header and trailer, hence Raw.
    if (entry.compFlag == DEFLATED) entry.inflater.emplace(entry.uncompSize, stage::Deflate::Raw);
    entry.file = std::make_unique<files::Writer>(*path);
    return true;
}

bool ZipExtractor::readData() {
    Entry& entry = *_entry;
    if (_in.available() == 0) return false;
    // Bounded by what is there, by the rest of this file and by PIECE, so the next record is never
    // taken for data. With 40000 bytes left and all of them present, the steps take 32768 and then
    // 7232.
    std::span<const std::uint8_t> bytes = _in.take(std::min({_in.available(), std::size_t{entry.left}, PIECE}));
    entry.left -= static_cast<std::uint32_t>(bytes.size());
    if (entry.inflater) {
        // `bytes` points into `_unpacked` from here on, so the buffer must not be touched until
        // the file has been written. As a member it keeps its storage from piece to piece.
        _unpacked.clear();
        entry.inflater->add(bytes, _unpacked);
        bytes = _unpacked;
    }
    // The checksum covers the unpacked bytes and carries on from the previous piece.
    entry.sum = stage::crc32(bytes, entry.sum);
    entry.file->write(bytes);
    // With a descriptor the right checksum is not known yet; the entry stays, and `proceed` goes
    // to `readDescriptor` next.
    if (entry.left == 0 && !entry.hasDescriptor) complete();
    return true;
}

bool ZipExtractor::readDescriptor() {
    // Waiting for 16 bytes is right for the short form of 12 as well, because another record of at
    // least 4 bytes follows it. Without the signature, 4 + 8 bytes are consumed; with it, 4 + 4 +
    // 8.
    if (_in.available() < DESCRIPTOR) return false;
    const auto first = _in.read<std::uint32_t>(); // the signature may be left out
    _entry->checksum = first == EXTENDED_LOCAL_HEADER ? _in.read<std::uint32_t>() : first;
    _in.skip(8); // the sizes again
    complete();
    return true;
}

// Packed bytes may run out before the deflate stream has come to its end, so that is tested beside
// the checksum. Either failure throws before the commit.
void ZipExtractor::complete() {
    if ((_entry->inflater && !_entry->inflater->ended()) || _entry->sum != _entry->checksum)
        throw stage::DataError("a file of the pack is damaged");
    _entry->file->commit(files::Flush::No);
    _entry.reset();
}
