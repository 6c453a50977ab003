/*
 * Loads packs in two stages: the inner manager brings the raw bytes, downloading them where
 * needed, then a worker unpacks them into SkeletalPack objects. The caller sees one progress,
 * whose final 1 is held back until the packs are in place. Packs are kept by name and shared as
 * constants, and buildArmature() makes figures from them.
 */
#include "client/filesystem/SkeletalAssetManager.h"

#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

SkeletalAssetManager::SkeletalAssetManager(std::function<void(const GameError&)> errFunc)
    : _assetManager(stage::make<VantorAssetManager>()) {
    if (!errFunc) return;
    // This listener alone keeps the manager from asking the player or leaving the file out. The
    // download then waits until the owner calls retryCurrentDownload().
    _assetManager->on<DownloadError>([errFunc = std::move(errFunc)](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        errFunc(event.error);
    });
}

SkeletalAssetManager::~SkeletalAssetManager() = default;

void SkeletalAssetManager::enqueue(std::string_view resourceType, const std::string& filename) {
    const std::string file = std::string(resourceType) + filename + ".skel";
    // The path is kept because a damaged pack is known only by its name later, while deleting its
    // file needs the path.
    _files[_assetManager->enqueueWithName(file, filename)] = file;
}

bool SkeletalAssetManager::loadQueue(Progress onProgress) {
    if (_isReading) return false;
    return _assetManager->loadQueue([this, onProgress = std::move(onProgress)](double progress) {
        if (progress < 1) {
            onProgress(progress);
        } else {
            readPacks(onProgress);
        }
    });
}

// Unpacking takes milliseconds for each: on a worker it holds up no frame.
void SkeletalAssetManager::readPacks(const Progress& onProgress) {
    std::vector<std::pair<std::string, stage::BytesPtr>> files;
    for (const std::string& name : _assetManager->bytesNames()) {
        files.emplace_back(name, _assetManager->bytes(name));
        // Taken out of the manager, so that the next load does not unpack it again; the shared
        // pointer keeps the bytes for the worker.
        _assetManager->removeBytes(name);
    }
    if (files.empty()) {
        onProgress(1);
        return;
    }
    struct Result {
        Packs packs;
        std::map<std::string, std::string> damaged; // and what is wrong with them
    };
    _isReading = true;
    stage::Stage::instance().work(
        [files = std::move(files)] {
            Result result;
            for (const auto& [name, bytes] : files) {
                // Caught for each file: of three with one damaged, two packs and one message come
                // back.
                try {
                    result.packs[name] = std::make_shared<const stage::SkeletalPack>(*bytes);
                } catch (const std::exception& error) {
                    result.damaged[name] = error.what();
                }
            }
            return result;
        },
        [this, onProgress](Result result) {
            _isReading = false;
            result.packs.merge(_packs); // the new one of a name stays
            // Left behind in _packs are the old packs whose names have come anew; they are dropped
            // here.
            _packs = std::move(result.packs);
            // Fetched anew when they are next asked for.
            for (const auto& [name, error] : result.damaged) LocalFileController::deleteContent(_files[name]);
            // A loop of its own, after all deletions: the throw ends it at the first damaged pack,
            // and 1 is then not reported. Without a listener each is logged and the load still
            // ends with 1.
            for (const auto& [name, error] : result.damaged) {
                const GameError damage(_files[name] + ": " + error, GameErrorCode::VAM_DL_FAIL);
                if (_assetManager->hears<DownloadError>()) throw damage; // the owner cannot do without
                ErrorLogger::logError(damage);
            }
            onProgress(1);
        },
        life());
}

std::shared_ptr<stage::Armature> SkeletalAssetManager::buildArmature(std::string_view dataName,
                                                                     std::string_view armatureName) const {
    const auto pack = _packs.find(dataName);
    return pack == _packs.end() ? nullptr : pack->second->build(armatureName);
}

bool SkeletalAssetManager::getIsLoading() const {
    // Unpacking begins when the manager has finished, so its own two answers would not cover that
    // time.
    return _isReading || _assetManager->isLoading() || _assetManager->isDownloading();
}

std::vector<std::string> SkeletalAssetManager::dataNames() const {
    std::vector<std::string> names;
    for (const auto& [name, pack] : _packs) names.push_back(name);
    return names;
}

void SkeletalAssetManager::dispose() {
    _assetManager->purge();
    _packs.clear();
    Disposable::dispose();
}
