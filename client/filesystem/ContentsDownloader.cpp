#include "client/filesystem/ContentsDownloader.h"

#include "client/constants/CommonConstant.h"
#include "client/filesystem/LocalFileController.h"
#include "client/server/ApplicationConfig.h"
#include "client/utils/SimpleTimer.h"
#include "stage/Stage.h"
#include "stage/data/Value.h"
#include "stage/data/files.h"
#include "stage/http/ByteStream.h"

#include <fmt/format.h>

namespace files = stage::files;
namespace http = stage::http;

namespace {

constexpr const char* FAILED = "ファイルのダウンロードに失敗しました。\n通信環境を確認し再度お試しください。";

} // namespace

ContentsDownloader::ContentsDownloader() = default;
ContentsDownloader::~ContentsDownloader() {
    close();
}

std::string ContentsDownloader::addressOf(std::string_view path) {
    std::string address = CommonConstant::contentsURL();
    while (true) {
        const std::size_t end = path.find('/');
        address += http::percentEncoded(path.substr(0, end));
        if (end == path.npos) break;
        address += '/';
        path.remove_prefix(end + 1);
    }
    return address + "?" + ApplicationConfig::instance().contentsTimestamp;
}

void ContentsDownloader::download(const std::string& path, const Delegate& downloadDelegate) {
    bulkDownload({path}, downloadDelegate);
}

void ContentsDownloader::bulkDownload(std::vector<std::string> paths, const Delegate& downloadDelegate) {
    paths_ = std::move(paths);
    index_ = 0;
    delegate_ = downloadDelegate;
    if (paths_.empty()) {
        next();
    } else {
        start();
    }
}

void ContentsDownloader::retryRecentDownload() {
    if (!delegate_ || index_ >= paths_.size())
        throw GameError("ダウンロードを再開できません。", GameErrorCode::DL_CANT_RETRY);
    start();
}

void ContentsDownloader::skipRecentDownload() {
    if (!delegate_) return;
    close();
    next();
}

void ContentsDownloader::start() {
    close();
    http::ByteStream::Events events;
    events.started = whileAlive([this] { open(); });
    events.status = whileAlive(
        [this](int status, const http::Headers& headers) { headed(status, std::string(headers["Content-Length"])); });
    events.progress = whileAlive([this](std::uint64_t loaded, std::uint64_t total) {
        arrived(total > 0 ? static_cast<double>(loaded) / static_cast<double>(total) : 1);
    });
    events.complete = whileAlive([this] { completed(); });
    events.failed = whileAlive([this](const http::Failure& failure) {
        fail("コンテンツファイルのダウンロードが失敗しました。", GameErrorCode::DL_CANT_DOWNLOAD,
             std::make_exception_ptr(std::runtime_error(fmt::format("{} ({})", failure.text, failure.number))));
    });
    stream_ = http::ByteStream::get(addressOf(paths_[index_]), std::move(events));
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

void ContentsDownloader::headed(int status, const std::string& length) {
    if (status == 404) {
        fail(FAILED, GameErrorCode::DL_NOT_FOUND);
    } else if (status == 500 || status == 503) {
        fail(FAILED, GameErrorCode::DL_SVR_INTERNAL_ERR);
    } else if (status != 200) {
        fail(FAILED, GameErrorCode::DL_CANT_DOWNLOAD);
    } else if (!length.empty() && static_cast<std::uint64_t>(stage::Value(length).toInt64()) >=
                                      files::freeSpace(LocalFileController::dbDirectoryPath())) {
        fail("コンテンツファイルを保存する空き容量が不足しています", GameErrorCode::DL_INSUFFICIENT_SPACE);
    }
}

void ContentsDownloader::arrived(double fraction) {
    try {
        stage::ByteBuffer& data = stream_->data();
        file_->write(data.take(data.available()));
        data.dropRead();
    } catch (const std::exception&) {
        fail("ダウンロードしたコンテンツの保存に失敗しました。", GameErrorCode::DL_CANT_WRITE_FILE,
             std::current_exception());
        return;
    }
    if (fraction < 1) delegate_->onDownloadProgress(static_cast<double>(index_) + fraction);
}

void ContentsDownloader::completed() {
    try {
        stage::ByteBuffer& data = stream_->data();
        file_->write(data.take(data.available()));
        file_->commit(files::Flush::No);
    } catch (const std::exception&) {
        fail("ダウンロードしたコンテンツの保存に失敗しました。", GameErrorCode::DL_CANT_WRITE_FILE,
             std::current_exception());
        return;
    }
    close();
    next();
}

void ContentsDownloader::fail(const std::string& message, std::uint32_t code, std::exception_ptr cause, bool named) {
    close();
    const GameError error(message, code, std::move(cause),
                          named ? std::vector<std::string>{paths_[index_]} : std::vector<std::string>{});
    const Delegate told = delegate_; // it may end this downloader
    told->onDownloadFailedWithError(error);
}

void ContentsDownloader::next() {
    if (++index_ < paths_.size()) {
        SimpleTimer([this] { start(); }, 1, life());
        return;
    }
    const Delegate told = std::exchange(delegate_, nullptr);
    told->onDownloadComplete();
}

void ContentsDownloader::close() {
    if (stream_) stream_->close();
    stream_.reset();
    file_.reset(); // what was not completed goes
}

void ContentsDownloader::dispose() {
    close();
    delegate_.reset();
    Disposable::dispose();
}
