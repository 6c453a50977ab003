// What every screen shares, loaded once at the start: the letters, the common pictures, music and sounds of buttons,
// and the items that move.
#pragma once

#include "client/core/Run.h"
#include "client/filesystem/VantorAssetManager.h"

#include <cmath>

class ImageWrapper;
class SkeletalAssetManager;

class VantorCommonAssetManager final : public VantorAssetManager, public Singleton<VantorCommonAssetManager> {
public:
    ~VantorCommonAssetManager() override;

    void load(std::function<void()> loadCompleteCallback);
    [[nodiscard]] bool isInitLoaded() const { return isInitLoaded_; }

    // A plain rectangle, as large as the visible stage unless told otherwise. With its defaults it dims what lies
    // below.
    [[nodiscard]] std::shared_ptr<ImageWrapper> createQuadImage(double width = NAN, double height = NAN, int color = 0,
                                                                double alpha = 0.55) const;
    [[nodiscard]] stage::TexturePtr getAttributeIconTexture(int attribute) const;

private:
    friend Singleton;
    VantorCommonAssetManager();

    bool isInitLoaded_ = false;
};
