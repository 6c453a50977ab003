// What every screen shares, loaded once at the start: the letters, the common pictures, music and sounds of buttons,
// and the items that move.
#pragma once

#include "client/base/Run.h"
#include "client/filesystem/RetryQuestion.h"
#include "client/filesystem/VantorAssetManager.h"

#include <cmath>

class ImageWrapper;
class SkeletalAnimation;
class SkeletalAssetManager;

class VantorCommonAssetManager final : public VantorAssetManager, public Singleton<VantorCommonAssetManager> {
public:
    ~VantorCommonAssetManager() override;

    // Anew after a start that has failed halfway.
    void load(std::function<void()> loadCompleteCallback, RetryQuestion question);
    [[nodiscard]] bool isInitLoaded() const { return _isInitLoaded; }

    // A plain rectangle, as large as the visible stage unless told otherwise. With its defaults it dims what lies
    // below.
    [[nodiscard]] std::shared_ptr<ImageWrapper> createQuadImage(double width = NAN, double height = NAN, int color = 0,
                                                                double alpha = 0.55) const;
    [[nodiscard]] stage::TexturePtr getAttributeIconTexture(int attribute) const;
    // As it drops on the battlefield, or as results and draws show it. None for what is no kind of DropItemType.
    [[nodiscard]] std::shared_ptr<SkeletalAnimation> getItemAnimation(int dropItemType, bool isDropItem = true) const;
    [[nodiscard]] std::shared_ptr<SkeletalAnimation> getItemRevealingAnimation() const;

private:
    friend Singleton;
    VantorCommonAssetManager();
    void loadFiles(std::function<void()> loaded);
    void passOver(const Entry& entry, const std::string& error) override;

    std::shared_ptr<SkeletalAssetManager> _itemAnimationAssetManager;
    std::string _missing; // a file without which nothing could be shown or tapped
    bool _isInitLoaded = false;
};
