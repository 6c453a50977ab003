#include "client/filesystem/VantorAssetManager.h"

#include "client/base/Run.h"
#include "client/error/ErrorLogger.h"
#include "client/error/GameErrorCode.h"
#include "client/filesystem/ContentsDownloader.h"
#include "client/filesystem/LocalFileController.h"
#include "client/utils/SimpleTimer.h"
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/data/files.h"
#include "stage/http/ByteStream.h"

#include <algorithm>
#include <set>

namespace {

// Milliseconds. A short gap in the line is bridged unasked, but not after a silence that has shut the page for long.
constexpr double TRY_AGAIN = 1000, SILENCE = 10'000;

struct Questions {
    RetryQuestion ask;
    // Files that were tried again for the player. The question may take the place of the dialog that waits for one;
    // that is built anew afterwards, with another manager, which must not ask the same for ever.
    std::set<std::string> tried;
};

bool isOutage(const GameError& error) {
    return error.code() == GameErrorCode::DL_SVR_INTERNAL_ERR || error.code() == GameErrorCode::DL_CANT_DOWNLOAD;
}
// A name that leads out of our folder has no error beneath it.
bool mayPass(const GameError& error) {
    return isOutage(error) || error.code() == GameErrorCode::DL_INSUFFICIENT_SPACE ||
           (error.code() == GameErrorCode::DL_CANT_WRITE_FILE && error.underLyingError());
}

// As it says itself, or a gateway for it. The last two mean that it is only too busy.
bool isOutOfOrder(int status) {
    return status >= 500 || status == 408 || status == 429;
}

// Any answer of the contents server will do, unless it is out of order.
void tryLine(const std::function<void(bool isWell)>& answer) {
    constexpr const char* SMALL_FILE = "ui/common/white_quad.png";
    constexpr int PATIENCE = 5; // seconds
    const auto isInOrder = std::make_shared<bool>(true);
    stage::http::ByteStream::get(
        Downloader::addressOf(SMALL_FILE),
        {.status = [isInOrder](int status, const stage::http::Headers&) { *isInOrder = !isOutOfOrder(status); },
         .complete = [answer, isInOrder] { answer(*isInOrder); },
         .failed = [answer](const stage::http::Failure&) { answer(false); }},
        PATIENCE);
}

} // namespace

void VantorAssetManager::setQuestion(RetryQuestion question) {
    runState<Questions>().ask = std::move(question);
}

VantorAssetManager::~VantorAssetManager() = default;

bool VantorAssetManager::loadQueue(Progress onProgress) {
    if (isLoading() || isDownloading()) return false;
    std::vector<std::string> missing;
    for (Entry& entry : queue) {
        if (entry.path.starts_with("http")) continue;
        const auto target = stage::files::inside(LocalFileController::contentsDirectoryPath(), entry.path);
        const std::string file = LocalFileController::getContentURL(entry.path);
        // A folder, or a name that leads out of ours, is passed over: the server has no such file either.
        if (file.empty() && target) missing.push_back(entry.path);
        entry.path = !file.empty() ? file : target.value_or("");
    }
    if (missing.empty()) return AssetManager::loadQueue(std::move(onProgress));

    _downloading = std::exchange(queue, {});
    _onProgress = std::move(onProgress);
    _hasTriedAgain = _isLineWell = _hasLeftOut = false;
    _downloader = stage::make<ContentsDownloader>();
    _downloader->bulkDownload(std::move(missing), std::make_shared<ClosureFileDownloadDelegate>(
                                                      [this] { loadDownloaded(); }, nullptr,
                                                      [this](const GameError& error) { failed(error); }));
    return true;
}

void VantorAssetManager::loadDownloaded() {
    _downloader.reset();
    std::swap(queue, _downloading);
    AssetManager::loadQueue(std::exchange(_onProgress, nullptr));
    queue = std::exchange(_downloading, {});
}

void VantorAssetManager::failed(const GameError& error) {
    if (hears<DownloadError>()) {
        dispatch(DownloadError(error));
    } else if (!mayPass(error)) {
        leaveOut(error);
    } else if (_downloader->waited() < SILENCE && !std::exchange(_hasTriedAgain, true)) {
        SimpleTimer([this] { retryCurrentDownload(); }, TRY_AGAIN, _downloader->life());
    } else if (!_hasLeftOut && !runState<Questions>().tried.contains(_downloader->currentPath())) {
        askForRetry(error);
    } else if (isOutage(error) && !std::exchange(_isLineWell, false)) {
        tryLine(_downloader->whileAlive([this, error](bool isWell) {
            _isLineWell = isWell;
            isWell ? retryCurrentDownload() : askForRetry(error);
        }));
    } else {
        leaveOut(error);
    }
}

void VantorAssetManager::askForRetry(const GameError& error) {
    const Questions& questions = runState<Questions>();
    if (!questions.ask) return leaveOut(error);
    ErrorLogger::logError(error);
    _isLineWell = false;
    const std::function<void()> retry = _downloader->whileAlive([this] {
        _hasTriedAgain = false;
        retryCurrentDownload();
    });
    questions.ask(error, [file = _downloader->currentPath(), retry] {
        runState<Questions>().tried.insert(file);
        retry();
    });
}

void VantorAssetManager::leaveOut(const GameError& error) {
    ErrorLogger::logError(error);
    if (mayPass(error)) _hasLeftOut = true;
    skipCurrentDownload();
}

void VantorAssetManager::retryCurrentDownload() {
    if (_downloader) _downloader->retryRecentDownload();
}

void VantorAssetManager::skipCurrentDownload() {
    if (_downloader) _downloader->skipRecentDownload();
}

bool VantorAssetManager::getHasQueueByName(std::string_view name) const {
    return isQueued(name) || std::ranges::any_of(_downloading, [&](const Entry& entry) { return entry.name == name; });
}

void VantorAssetManager::passOver(const Entry& entry, const std::string& error) {
    const std::string contents = LocalFileController::contentsDirectoryPath() + "/";
    if (!entry.path.starts_with(contents) || !stage::files::exists(entry.path)) return; // a failed download is told
    const std::string file = entry.path.substr(contents.size());
    ErrorLogger::logError(GameError(file + ": " + error, GameErrorCode::VAM_DL_FAIL));
    LocalFileController::deleteContent(file);
}

void VantorAssetManager::dispose() {
    if (_downloader) _downloader->dispose();
    _downloader.reset();
    _downloading.clear();
    _onProgress = nullptr;
    AssetManager::dispose();
}
