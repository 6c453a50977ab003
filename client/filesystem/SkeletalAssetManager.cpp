#include "client/filesystem/SkeletalAssetManager.h"

#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/ui/common/CommonDownloadErrorDialog.h"
#include "stage/Stage.h"
#include "stage/data/DataError.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

SkeletalAssetManager::SkeletalAssetManager(std::function<void(const GameError&)> errFunc)
    : assetManager_(stage::make<VantorAssetManager>()) {
    if (!errFunc) {
        errFunc = [this](const GameError& error) {
            CommonDownloadErrorDialog::ask(error, whileAlive([this] { retryCurrentDownload(); }));
        };
    }
    assetManager_->on<DownloadError>([errFunc = std::move(errFunc)](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        errFunc(event.error);
    });
}

SkeletalAssetManager::~SkeletalAssetManager() = default;

void SkeletalAssetManager::enqueue(std::string_view resourceType, const std::string& filename) {
    files_[filename] = std::string(resourceType) + filename + ".skel";
    assetManager_->enqueueWithName(files_[filename], filename);
}

bool SkeletalAssetManager::loadQueue(Progress onProgress) {
    if (isReading_) return false;
    return assetManager_->loadQueue([this, onProgress = std::move(onProgress)](double progress) {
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
    for (const std::string& name : assetManager_->bytesNames()) {
        files.emplace_back(name, assetManager_->bytes(name));
        assetManager_->removeBytes(name);
    }
    if (files.empty()) {
        onProgress(1);
        return;
    }
    struct Result {
        Packs packs;
        std::map<std::string, std::string> damaged; // and what is wrong with them
    };
    isReading_ = true;
    stage::Stage::instance().work(
        [files = std::move(files)] {
            Result result;
            for (const auto& [name, bytes] : files) {
                try {
                    result.packs[name] = std::make_shared<const stage::SkeletalPack>(*bytes);
                } catch (const std::exception& error) {
                    result.damaged[name] = error.what();
                }
            }
            return result;
        },
        [this, onProgress](Result result) {
            isReading_ = false;
            for (auto& [name, pack] : result.packs) packs_[name] = std::move(pack);
            // Fetched anew when they are next asked for.
            for (const auto& [name, error] : result.damaged) LocalFileController::deleteContent(files_[name]);
            if (!result.damaged.empty()) {
                const auto& [name, error] = *result.damaged.begin();
                throw stage::DataError(files_[name] + ": " + error);
            }
            onProgress(1);
        },
        life());
}

std::shared_ptr<stage::Armature> SkeletalAssetManager::buildArmature(std::string_view dataName,
                                                                     std::string_view armatureName) const {
    const auto pack = packs_.find(dataName);
    return pack == packs_.end() ? nullptr : pack->second->build(armatureName);
}

bool SkeletalAssetManager::getIsLoading() const {
    return isReading_ || assetManager_->isLoading() || assetManager_->isDownloading();
}

std::vector<std::string> SkeletalAssetManager::dataNames() const {
    std::vector<std::string> names;
    for (const auto& [name, pack] : packs_) names.push_back(name);
    return names;
}

void SkeletalAssetManager::dispose() {
    assetManager_->purge();
    packs_.clear();
    Disposable::dispose();
}
