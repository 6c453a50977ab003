// The yard behind the title and the home page: a rear and a front part, each on a layer of its own, with room for
// figures between them. Loaded once; from then on it stays there, also while the battle hides those layers.
#pragma once

#include "client/base/Run.h"

#include <functional>
#include <memory>

class SkeletalAnimation;
class SkeletalAssetManager;

class HomeBackground final : public Singleton<HomeBackground> {
public:
    ~HomeBackground();

    void show(std::function<void()> shown); // calls once it is seen
    static void setVisible(bool value);     // both layers, with whoever stands between them

private:
    friend Singleton;
    HomeBackground();
    void place();

    std::shared_ptr<SkeletalAssetManager> _assetManager;
    std::shared_ptr<SkeletalAnimation> _rear, _front; // none: not loaded yet
};
