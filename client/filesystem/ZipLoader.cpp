#include "client/filesystem/ZipLoader.h"

#include "client/error/GameError.h"
#include "stage/data/codecs.h"
#include "stage/data/files.h"

namespace files = stage::files;

ZipLoader::ZipLoader(std::string zipFile) : zipFile_(std::move(zipFile)) {
    try {
        in_ = stage::ByteBuffer(files::read(zipFile_));
    } catch (const std::exception&) {
        throw GameError("ダウンロードしたコンテンツパックに接近できませんでした", GameErrorCode::ZIP_CANT_OPEN,
                        std::current_exception());
    }
}

void ZipLoader::loadNextFile(const std::function<void(double progress)>& completeCallback) {
    constexpr std::uint32_t LOCAL_FILE_HEADER = 0x04034B50;
    constexpr std::uint16_t DEFLATED = 8;
    double progress = 1;
    try {
        if (in_.read<std::uint32_t>() == LOCAL_FILE_HEADER) {
            in_.skip(4); // version and flags
            const auto method = in_.read<std::uint16_t>();
            in_.skip(8); // date, time and checksum
            const auto packedSize = in_.read<std::uint32_t>(), size = in_.read<std::uint32_t>();
            const auto nameLength = in_.read<std::uint16_t>(), extraLength = in_.read<std::uint16_t>();
            currentFileName_ = stage::fromShiftJis(in_.readText(nameLength));
            in_.skip(extraLength);
            currentFileBytes_ = in_.readBytes(packedSize);
            if (method == DEFLATED && packedSize > 0)
                currentFileBytes_ = stage::inflate(currentFileBytes_, size, stage::Deflate::Raw);
            progress = static_cast<double>(in_.position()) / static_cast<double>(in_.bytes().size());
        }
    } catch (const stage::DataError&) {
        throw GameError("ZIPファイルの読み込みに失敗しました。ファイルが損傷している可能性があります。",
                        GameErrorCode::ZIP_CANT_READ, std::current_exception());
    }
    completeCallback(progress);
}

void ZipLoader::dispose() {
    files::remove(zipFile_);
}
