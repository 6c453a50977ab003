// Loads skeletal packs and builds figures from them. The figures live on without it.
//
//     _skeletalAssetManager->enqueue(ResourceType::ITEM, "iconItm_gold");
//     _skeletalAssetManager->loadQueue([this](double loaded) { if (loaded == 1) createContents(); });
#pragma once

#include "client/filesystem/ResourceType.h"
#include "client/filesystem/VantorAssetManager.h"

namespace stage {
class Armature;
class SkeletalPack;
} // namespace stage

class SkeletalAssetManager final : public stage::Disposable {
public:
    using Progress = stage::AssetManager::Progress;

    // A failed download is answered as every VantorAssetManager does, unless the owner has an answer of its own.
    explicit SkeletalAssetManager(std::function<void(const GameError&)> errFunc = nullptr);
    ~SkeletalAssetManager() override;

    void enqueue(std::string_view resourceType, const std::string& filename);
    // Reports 1 when all that are whole can be built. One of a name that is there already takes its place.
    bool loadQueue(Progress onProgress);
    void retryCurrentDownload() { _assetManager->retryCurrentDownload(); }

    // A new one each time, without a name the first of the pack; none when there is no such pack or armature.
    [[nodiscard]] std::shared_ptr<stage::Armature> buildArmature(std::string_view dataName,
                                                                 std::string_view armatureName = {}) const;
    [[nodiscard]] bool getHasDataByName(std::string_view name) const { return _packs.contains(name); }
    [[nodiscard]] bool getHasQueueByName(std::string_view name) const { return _assetManager->getHasQueueByName(name); }
    [[nodiscard]] bool getIsLoading() const;
    [[nodiscard]] std::vector<std::string> dataNames() const;

    void dispose() override;

private:
    using Packs = std::map<std::string, std::shared_ptr<const stage::SkeletalPack>, std::less<>>;

    void readPacks(const Progress& onProgress);

    std::shared_ptr<VantorAssetManager> _assetManager;
    std::map<std::string, std::string> _files; // by the names under which they were queued
    Packs _packs;
    bool _isReading = false;
};
