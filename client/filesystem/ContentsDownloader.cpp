#include "client/filesystem/ContentsDownloader.h"

#include "client/filesystem/LocalFileController.h"
#include "stage/data/ByteBuffer.h"
#include "stage/data/files.h"

namespace files = stage::files;

ContentsDownloader::ContentsDownloader() = default;
ContentsDownloader::~ContentsDownloader() = default;

void ContentsDownloader::skipRecentDownload() {
    if (delegate_) next();
}

void ContentsDownloader::open() {
    constexpr const char* MESSAGE = "データの保存を開始できませんでした。";
    const auto path = files::inside(LocalFileController::contentsDirectoryPath(), paths_[index_]);
    if (!path) {
        fail(MESSAGE, GameErrorCode::DL_CANT_WRITE_FILE, nullptr, false);
        return;
    }
    try {
        file_ = std::make_unique<files::Writer>(*path);
    } catch (const std::exception&) {
        fail(MESSAGE, GameErrorCode::DL_CANT_WRITE_FILE, std::current_exception(), false);
    }
}

void ContentsDownloader::arrived(std::uint64_t total) {
    if (store(false) && written_ < total)
        delegate_->onDownloadProgress(static_cast<double>(index_) +
                                      static_cast<double>(written_) / static_cast<double>(total));
}

void ContentsDownloader::completed() {
    if (store(true)) next();
}

bool ContentsDownloader::store(bool isLast) {
    try {
        written_ += data().available();
        file_->write(data().take(data().available()));
        data().dropRead();
        if (isLast) file_->commit(files::Flush::No);
        return true;
    } catch (const std::exception&) {
        fail("ダウンロードしたコンテンツの保存に失敗しました。", GameErrorCode::DL_CANT_WRITE_FILE,
             std::current_exception());
        return false;
    }
}

void ContentsDownloader::discard() {
    file_.reset();
    written_ = 0;
}
