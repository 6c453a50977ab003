// The square pictures of units, by the hundred: nobody waits for one. It is empty at first, and filled when its file
// has come.
#pragma once

#include "client/base/Run.h"
#include "stage/base/events.h"
#include "stage/render/Texture.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

class ImageWrapper;
class VantorAssetManager;

// Dispatched on a thumbnail that was empty, once it has its picture.
struct ThumbnailChanged : stage::Event {};

class UnitThumbnailAssetManager final : public Singleton<UnitThumbnailAssetManager> {
public:
    static constexpr int THUMBNAIL_WIDTH = 128, THUMBNAIL_HEIGHT = 128;

    ~UnitThumbnailAssetManager();
    [[nodiscard]] std::shared_ptr<ImageWrapper> createThumbnail(int mstUnitId);

private:
    friend Singleton;
    UnitThumbnailAssetManager();

    void load();
    void fill();

    std::shared_ptr<VantorAssetManager> _assetManager; // keeps every picture for the whole run
    stage::TexturePtr _emptyTexture;
    std::map<int, std::string> _names; // of the units that were asked for
    struct Waiting {
        std::shared_ptr<ImageWrapper> image;
        std::string name; // of its texture; the image's own name is for its owner to give
    };
    std::vector<Waiting> _waitingImages;
    std::deque<std::string> _queue; // not yet being loaded
};
