// The textures, sounds and packs of one battle. The loading fills it; all else finds them here by name.
#pragma once

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/filesystem/VantorAssetManager.h"
#include "stage/base/Retired.h"

class BattlePageAssetManager final : public VantorAssetManager {
public:
    [[nodiscard]] SkeletalAssetManager& skelAssetManager() const { return *_skelAssetManager; }

    void dispose() override {
        _skelAssetManager->dispose();
        VantorAssetManager::dispose();
    }

private:
    const std::shared_ptr<SkeletalAssetManager> _skelAssetManager = stage::make<SkeletalAssetManager>();
};
