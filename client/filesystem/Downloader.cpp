/*
 * Downloads a list of files one after another and tells a delegate how it went. start() opens a
 * stream for the current path and hands its events to the derived class, which stores the bytes.
 * next() moves on to the following file or reports the end, while fail() stops and keeps both
 * index and delegate, so that the file can be tried again or skipped.
 */
#include "client/filesystem/Downloader.h"

#include "client/base/ApplicationConfig.h"
#include "client/base/CommonConstant.h"
#include "client/filesystem/LocalFileController.h"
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

Downloader::~Downloader() {
    // Does not call close(): the derived part is already gone here, and its discard() would no
    // longer be reached.
    if (_stream) _stream->close();
}

std::string Downloader::addressOf(std::string_view path) {
    std::string address = CommonConstant::contentsURL();
    while (true) {
        const std::size_t end = path.find('/');
        // Each part is encoded alone so that the slashes stay: "a b/c.png" becomes "a%20b/c.png".
        address += http::percentEncoded(path.substr(0, end));
        if (end == path.npos) break;
        address += '/';
        path.remove_prefix(end + 1);
    }
    return address + "?" + ApplicationConfig::instance().contentsTimestamp;
}

void Downloader::bulkDownload(std::vector<std::string> paths, const Delegate& downloadDelegate) {
    _paths = std::move(paths);
    _index = 0;
    _delegate = downloadDelegate;
    if (_paths.empty()) {
        // With no paths next() raises the index to 1, which is not below 0, and so reports
        // completion at once.
        next();
    } else {
        start();
    }
}

void Downloader::retryRecentDownload() {
    // Once everything has completed the delegate is null, and a retry throws.
    if (!_delegate || _index >= _paths.size())
        throw GameError("ダウンロードを再開できません。", GameErrorCode::DL_CANT_RETRY);
    start();
}

double Downloader::waited() const {
    // Counts from the latest start(), so a retry or the next file begins again at 0.
    return stage::Stage::instance().clock().run() - _askedAt;
}

void Downloader::start() {
    // Drops what an earlier attempt left, so a retry loads the file from its beginning.
    close();
    _askedAt = stage::Stage::instance().clock().run();
    http::ByteStream::Events events;
    events.started = whileAlive([this] { open(); });
    events.status = whileAlive(
        [this](int status, const http::Headers& headers) { headed(status, std::string(headers["Content-Length"])); });
    events.progress = whileAlive([this](std::uint64_t, std::uint64_t total) { arrived(total); });
    events.complete = whileAlive([this] { completed(); });
    events.failed = whileAlive([this](const http::Failure& failure) {
        fail("コンテンツファイルのダウンロードが失敗しました。", GameErrorCode::DL_CANT_DOWNLOAD,
             std::make_exception_ptr(std::runtime_error(fmt::format("{} ({})", failure.text, failure.number))));
    });
    _stream = http::ByteStream::get(addressOf(_paths[_index]), std::move(events));
}

void Downloader::headed(int status, const std::string& length) {
    if (status == 404) {
        fail(FAILED, GameErrorCode::DL_NOT_FOUND);
    } else if (status == 500 || status == 503) {
        fail(FAILED, GameErrorCode::DL_SVR_INTERNAL_ERR);
    } else if (status != 200) {
        // Only 200 is accepted; other successes such as 206 fail as well. Without a length the
        // check of free space is left out, and a file exactly as large as the free space is
        // refused.
        fail(FAILED, GameErrorCode::DL_CANT_DOWNLOAD);
    } else if (!length.empty() && static_cast<std::uint64_t>(stage::Value(length).toInt64()) >=
                                      files::freeSpace(LocalFileController::dbDirectoryPath())) {
        fail("コンテンツファイルを保存する空き容量が不足しています", GameErrorCode::DL_INSUFFICIENT_SPACE);
    }
}

stage::ByteBuffer& Downloader::data() {
    return _stream->data();
}

void Downloader::fail(const std::string& message, std::uint32_t code, std::exception_ptr cause, bool named) {
    close();
    // The path goes into the notes for the log, unless the caller turns that off.
    const GameError error(message, code, std::move(cause),
                          named ? std::vector<std::string>{_paths[_index]} : std::vector<std::string>{});
    const Delegate told = _delegate; // it may end this downloader
    told->onDownloadFailedWithError(error);
}

void Downloader::next() {
    close();
    if (++_index < _paths.size()) {
        // The next file starts from a timer, not from within the call that ended the last one.
        SimpleTimer([this] { start(); }, 1, life());
        return;
    }
    // The delegate is cleared before it is told, so it can begin a new bulkDownload in its answer
    // without losing the new delegate.
    const Delegate told = std::exchange(_delegate, nullptr);
    told->onDownloadComplete();
}

void Downloader::close() {
    // The stream goes first, then discard() lets the derived class drop its partial file.
    if (_stream) _stream->close();
    _stream.reset();
    discard();
}

void Downloader::dispose() {
    close();
    // From here on a retry throws, as there is no delegate left.
    _delegate.reset();
    Disposable::dispose();
}
