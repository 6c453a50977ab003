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
constexpr std::size_t HEADER = 30, DESCRIPTOR = 16; // bytes, each with its signature
constexpr std::size_t PIECE = 32768;                // unpacked at once: it may become a thousand times as much

} // namespace

struct ZipExtractor::Entry {
    std::uint16_t compFlag = 0, fNameLen = 0, exFieldLen = 0;
    std::uint32_t checksum = 0, uncompSize = 0;

    bool isNamed = false;
    std::uint32_t left = 0; // packed bytes to come
    std::uint32_t sum = 0;  // the checksum so far
    std::optional<stage::Inflater> inflater;
    std::unique_ptr<files::Writer> file;
};

ZipExtractor::ZipExtractor(stage::ByteBuffer& zipStream, std::string folder)
    : in_(zipStream), folder_(std::move(folder)) {}
ZipExtractor::~ZipExtractor() = default;

bool ZipExtractor::proceed() {
    if (reachedEnd_) return false;
    const std::size_t before = in_.position();
    const bool done = !entry_ ? readHeader() : !entry_->isNamed ? readName() : readData();
    bytesProcessed_ += in_.position() - before;
    return done;
}

bool ZipExtractor::readHeader() {
    if (in_.available() < sizeof(std::uint32_t)) return false;
    const std::size_t start = in_.position();
    const auto signature = in_.read<std::uint32_t>();
    if (signature == CENTRAL_DIRECTORY || signature == CENTRAL_DIRECTORY_END) {
        reachedEnd_ = true;
        return true;
    }
    if (signature != LOCAL_FILE_HEADER && signature != EXTENDED_LOCAL_HEADER)
        throw stage::DataError("Unrecongized Header!");
    const std::size_t length = signature == LOCAL_FILE_HEADER ? HEADER : DESCRIPTOR;
    if (in_.available() < length - sizeof signature) {
        in_.setPosition(start);
        return false;
    }
    if (signature == EXTENDED_LOCAL_HEADER) {
        in_.skip(length - sizeof signature);
        return true;
    }
    entry_ = std::make_unique<Entry>();
    in_.skip(4); // version and flags
    entry_->compFlag = in_.read<std::uint16_t>();
    in_.skip(4); // date and time
    entry_->checksum = in_.read<std::uint32_t>();
    entry_->left = in_.read<std::uint32_t>();
    entry_->uncompSize = in_.read<std::uint32_t>();
    entry_->fNameLen = in_.read<std::uint16_t>();
    entry_->exFieldLen = in_.read<std::uint16_t>();
    return true;
}

bool ZipExtractor::readName() {
    Entry& entry = *entry_;
    if (in_.available() < std::size_t{entry.fNameLen} + entry.exFieldLen) return false;
    const std::string name = stage::fromShiftJis(in_.readText(entry.fNameLen));
    in_.skip(entry.exFieldLen);
    entry.isNamed = true;
    if (entry.left == 0) { // a folder, or an empty file
        entry_.reset();
        return true;
    }
    if (entry.compFlag != STORED && entry.compFlag != DEFLATED) throw stage::DataError("Unsupported compression type");
    const auto path = files::inside(folder_, name);
    if (!path) throw stage::DataError("a file of the pack would leave its folder");
    if (entry.compFlag == DEFLATED) entry.inflater.emplace(entry.uncompSize, stage::Deflate::Raw);
    entry.file = std::make_unique<files::Writer>(*path);
    return true;
}

bool ZipExtractor::readData() {
    Entry& entry = *entry_;
    if (in_.available() == 0) return false;
    std::span<const std::uint8_t> bytes = in_.take(std::min({in_.available(), std::size_t{entry.left}, PIECE}));
    entry.left -= static_cast<std::uint32_t>(bytes.size());
    if (entry.inflater) {
        unpacked_.clear();
        entry.inflater->add(bytes, unpacked_);
        bytes = unpacked_;
    }
    entry.sum = stage::crc32(bytes, entry.sum);
    entry.file->write(bytes);
    if (entry.left == 0) complete();
    return true;
}

void ZipExtractor::complete() {
    if ((entry_->inflater && !entry_->inflater->ended()) || entry_->sum != entry_->checksum)
        throw stage::DataError("a file of the pack is damaged");
    entry_->file->commit(files::Flush::No);
    entry_.reset();
}
