#include "client/filesystem/SkeletalAssetManager.h"

#include "client/error/ErrorLogger.h"
#include "client/ui/common/CommonDownloadErrorDialog.h"
#include "client/ui/core/DialogController.h"
#include "stage/Stage.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

SkeletalAssetManager::SkeletalAssetManager(std::function<void(const GameError&)> errFunc)
    : assetManager_(stage::make<VantorAssetManager>()) {
    if (!errFunc) {
        errFunc = [this](const GameError& error) {
            const auto retry = whileAlive([this] { retryCurrentDownload(); });
            DialogController::addDialog<CommonDownloadErrorDialog>(
                {.error = error, .callback = [retry](int) { DialogController::closeDialog(0, retry); }},
                {.displayPriority = DisplayPriorityKey::VERY_HIGH});
        };
    }
    assetManager_->on<DownloadError>([errFunc = std::move(errFunc)](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        errFunc(event.error);
    });
}

SkeletalAssetManager::~SkeletalAssetManager() = default;

void SkeletalAssetManager::enqueue(std::string_view resourceType, const std::string& filename) {
    assetManager_->enqueueWithName(std::string(resourceType) + filename + ".skel", filename);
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
        std::exception_ptr error; // a damaged one
    };
    isReading_ = true;
    stage::Stage::instance().work(
        [files = std::move(files)] {
            Result result;
            try {
                for (const auto& [name, bytes] : files)
                    result.packs[name] = std::make_shared<const stage::SkeletalPack>(*bytes);
            } catch (...) {
                result.error = std::current_exception();
            }
            return result;
        },
        [this, onProgress](Result result) {
            isReading_ = false;
            for (auto& [name, pack] : result.packs) packs_[name] = std::move(pack);
            if (result.error) std::rethrow_exception(result.error);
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
