#include "client/filesystem/VantorAssetManager.h"

#include "client/filesystem/ContentsDownloader.h"
#include "client/filesystem/LocalFileController.h"
#include "stage/base/Retired.h"
#include "stage/data/files.h"

#include <algorithm>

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
    _downloader = stage::make<ContentsDownloader>();
    _downloader->bulkDownload(
        std::move(missing),
        std::make_shared<ClosureFileDownloadDelegate>(
            [this, onProgress = std::move(onProgress)]() mutable { loadDownloaded(std::move(onProgress)); }, nullptr,
            [this](const GameError& error) { dispatch(DownloadError(error)); }));
    return true;
}

void VantorAssetManager::loadDownloaded(Progress onProgress) {
    _downloader.reset();
    std::swap(queue, _downloading);
    AssetManager::loadQueue(std::move(onProgress));
    queue = std::exchange(_downloading, {});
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

void VantorAssetManager::passOver(const Entry& entry, const std::string&) {
    const std::string contents = LocalFileController::contentsDirectoryPath() + "/";
    if (entry.path.starts_with(contents)) LocalFileController::deleteContent(entry.path.substr(contents.size()));
}

void VantorAssetManager::dispose() {
    if (_downloader) _downloader->dispose();
    _downloader.reset();
    _downloading.clear();
    AssetManager::dispose();
}
