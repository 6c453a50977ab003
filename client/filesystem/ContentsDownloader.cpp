/*
 * Writes each downloaded file to the contents folder while its bytes arrive. Downloader drives it:
 * open() creates the writer, arrived() and completed() move the buffered bytes into it, and
 * discard() lets go of it before another file starts.
 */
#include "client/filesystem/ContentsDownloader.h"

#include "client/filesystem/LocalFileController.h"
#include "stage/data/ByteBuffer.h"
#include "stage/data/files.h"

namespace files = stage::files;

// Defined here, where files::Writer is complete; the header only declares it, and unique_ptr needs
// the whole type to delete it.
ContentsDownloader::ContentsDownloader() = default;
ContentsDownloader::~ContentsDownloader() = default;

void ContentsDownloader::skipRecentDownload() {
    if (_delegate) next();
}

void ContentsDownloader::open() {
    constexpr const char* MESSAGE = "データの保存を開始できませんでした。";
    const auto path = files::inside(LocalFileController::contentsDirectoryPath(), _paths[_index]);
    if (!path) {
        fail(MESSAGE, GameErrorCode::DL_CANT_WRITE_FILE, nullptr, false);
        return;
    }
    try {
        _file = std::make_unique<files::Writer>(*path);
    } catch (const std::exception&) {
        fail(MESSAGE, GameErrorCode::DL_CANT_WRITE_FILE, std::current_exception(), false);
    }
}

void ContentsDownloader::arrived(std::uint64_t total) {
    // After a failed store the delegate has already been told, so no progress follows. The
    // comparison also rules out a division by 0. With index 2 and 40 of 100 bytes this reports
    // 2.4.
    if (store(false) && _written < total)
        _delegate->onDownloadProgress(static_cast<double>(_index) +
                                      static_cast<double>(_written) / static_cast<double>(total));
}

void ContentsDownloader::completed() {
    if (store(true)) next();
}

bool ContentsDownloader::store(bool isLast) {
    try {
        _written += data().available();
        _file->write(data().take(data().available()));
        data().dropRead();
        // Only the last call commits, after the remaining bytes have been written.
        if (isLast) _file->commit(files::Flush::No);
        return true;
    } catch (const std::exception&) {
        fail("ダウンロードしたコンテンツの保存に失敗しました。", GameErrorCode::DL_CANT_WRITE_FILE,
             std::current_exception());
        return false;
    }
}

void ContentsDownloader::discard() {
    _file.reset();
    _written = 0;
}
