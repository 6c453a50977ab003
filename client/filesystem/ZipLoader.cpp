/*
 * Reads the whole pack into memory at construction and then walks through it record by record.
 * Each call of `loadNextFile` leaves one file's name and unpacked bytes in the members and then
 * calls back with the progress; the caller goes on until that is 1. Failures to read or to
 * understand the pack come out as GameError.
 */
#include "client/filesystem/ZipLoader.h"

#include "client/error/GameError.h"
#include "stage/data/codecs.h"
#include "stage/data/files.h"

namespace files = stage::files;

ZipLoader::ZipLoader(std::string zipFile) : _zipFile(std::move(zipFile)) {
    try {
        _in = stage::ByteBuffer(files::read(_zipFile));
    } catch (const std::exception&) {
        throw GameError("ダウンロードしたコンテンツパックに接近できませんでした", GameErrorCode::ZIP_CANT_OPEN,
                        std::current_exception());
    }
}

void ZipLoader::loadNextFile(const std::function<void(double progress)>& completeCallback) {
    constexpr std::uint32_t LOCAL_FILE_HEADER = 0x04034B50;
    constexpr std::uint16_t DEFLATED = 8;
    // Stays 1 when the next record is not a file. The name and bytes of the last file are then
    // still in place, so the callback must look at the progress first. The signature has been
    // consumed, so no further call may follow.
    double progress = 1;
    try {
        if (_in.read<std::uint32_t>() == LOCAL_FILE_HEADER) {
            _in.skip(4); // version and flags
            const auto method = _in.read<std::uint16_t>();
            _in.skip(8); // date, time and checksum
            // Declarators are evaluated from left to right, which matches the order of the fields:
            // packed size first, then the unpacked one.
            const auto packedSize = _in.read<std::uint32_t>(), size = _in.read<std::uint32_t>();
            const auto nameLength = _in.read<std::uint16_t>(), extraLength = _in.read<std::uint16_t>();
            _currentFileName = stage::fromShiftJis(_in.readText(nameLength));
            _in.skip(extraLength);
            _currentFileBytes = _in.readBytes(packedSize);
            // A packed size of 0 leaves nothing to inflate, and the empty bytes stand as they are.
            if (method == DEFLATED && packedSize > 0)
                _currentFileBytes = stage::inflate(_currentFileBytes, size, stage::Deflate::Raw);
            // Stays below 1 as long as the directory follows the files: a file that ends at byte
            // 600 of 1000 gives 0.6.
            progress = static_cast<double>(_in.position()) / static_cast<double>(_in.bytes().size());
        }
    } catch (const stage::DataError&) {
        throw GameError("ZIPファイルの読み込みに失敗しました。ファイルが損傷している可能性があります。",
                        GameErrorCode::ZIP_CANT_READ, std::current_exception());
    }
    // Called outside the `try`, so a DataError thrown by the callback is not reported as a damaged
    // pack.
    completeCallback(progress);
}

void ZipLoader::dispose() {
    files::remove(_zipFile);
}
