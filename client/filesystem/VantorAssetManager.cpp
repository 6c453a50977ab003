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

#include <algorithm>

namespace {

// Milliseconds. A short gap in the line is bridged. A longer one must not hold up each of a battle's many loads anew.
constexpr double TRY_AGAIN = 1000, LINE_REST = 10'000, SILENCE = 10'000;

constexpr int LOST_IN_A_ROW = 3; // files, or one that fails alone would take others with it

struct Line {
    int lost = 0; // since a download went well
    double restsUntil = 0;
};

double milliseconds() {
    return stage::Stage::instance().clock().run();
}

} // namespace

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
    const bool doesWithout = !hears<DownloadError>() && milliseconds() < runState<Line>().restsUntil;
    if (missing.empty() || doesWithout) return AssetManager::loadQueue(std::move(onProgress));

    _downloading = std::exchange(queue, {});
    _onProgress = std::move(onProgress);
    _hasTriedAgain = false;
    _downloader = stage::make<ContentsDownloader>();
    _downloader->bulkDownload(std::move(missing), std::make_shared<ClosureFileDownloadDelegate>(
                                                      [this] { loadDownloaded(); }, nullptr,
                                                      [this](const GameError& error) { failed(error); }));
    return true;
}

void VantorAssetManager::loadDownloaded() {
    if (!_hasTriedAgain) runState<Line>().lost = 0;
    _downloader.reset();
    std::swap(queue, _downloading);
    AssetManager::loadQueue(std::exchange(_onProgress, nullptr));
    queue = std::exchange(_downloading, {});
}

// Without a line all that is still missing is left out at once.
void VantorAssetManager::failed(const GameError& error) {
    if (hears<DownloadError>()) {
        dispatch(DownloadError(error));
        return;
    }
    // What the server refuses has no error beneath it.
    const bool isLineLost = error.code() == GameErrorCode::DL_CANT_DOWNLOAD && error.underLyingError();
    const bool mayPass = isLineLost || error.code() == GameErrorCode::DL_SVR_INTERNAL_ERR;
    // Each silence keeps the page shut for as long as a connection may take: two of them are enough.
    const bool isSilent = isLineLost && _downloader->waited() > SILENCE;
    if (mayPass && !std::exchange(_hasTriedAgain, true) && !isSilent) {
        SimpleTimer([this] { retryCurrentDownload(); }, TRY_AGAIN, _downloader->life());
        return;
    }
    ErrorLogger::logError(error);
    if (!isLineLost || (runState<Line>().lost += isSilent ? 2 : 1) < LOST_IN_A_ROW) {
        skipCurrentDownload();
        return;
    }
    runState<Line>() = {.restsUntil = milliseconds() + LINE_REST};
    _downloader->dispose();
    loadDownloaded();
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
