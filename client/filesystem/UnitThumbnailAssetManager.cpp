/*
 * Hands out an image at once and puts the picture in later. createThumbnail() lists the image as
 * waiting and queues its name, load() fetches a batch, and fill() gives the pictures to the images
 * and calls for the next batch. The image's name links the two, as it is also the name of the
 * texture.
 */
#include "client/filesystem/UnitThumbnailAssetManager.h"

#include "client/database/model/units.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/core/wrappers.h"
#include "client/utils/SimpleTimer.h"

namespace {

constexpr std::size_t AT_ONCE = 10; // a long list fills bit by bit

} // namespace

UnitThumbnailAssetManager::UnitThumbnailAssetManager()
    : assetManager_(stage::make<VantorAssetManager>()),
      emptyTexture_(stage::Texture::transparent(THUMBNAIL_WIDTH, THUMBNAIL_HEIGHT)) {
    // An icon more or less is worth no question to the player.
    assetManager_->on<DownloadError>([this] { assetManager_->skipCurrentDownload(); });
}

UnitThumbnailAssetManager::~UnitThumbnailAssetManager() = default;

std::shared_ptr<ImageWrapper> UnitThumbnailAssetManager::createThumbnail(int mstUnitId) {
    auto known = names_.find(mstUnitId);
    if (known == names_.end()) {
        const auto unit = MUnitModel::findone({{"mst_unit_id", mstUnitId}});
        // An unknown unit gets an empty image that waits for nothing, and is looked up again next
        // time.
        if (!unit) return stage::make<ImageWrapper>(emptyTexture_);
        known = names_.emplace(mstUnitId, unit->mst_unit_file_id + "_thumb").first;
    }
    const std::string& name = known->second;
    if (const stage::TexturePtr texture = assetManager_->getTexture(name)) return stage::make<ImageWrapper>(texture);
    const auto image = stage::make<ImageWrapper>(emptyTexture_);
    image->setName(name);
    // Listed before load() is called, since fill() serves only images in this list.
    waitingImages_.push_back(image);
    queue_.push_back(name);
    load();
    return image;
}

void UnitThumbnailAssetManager::load() {
    if (assetManager_->isLoading() || assetManager_->isDownloading()) return;
    // With 25 names waiting, the batches take 10, 10 and 5. A name queued twice counts twice here
    // but is loaded once.
    for (std::size_t i = 0; i < AT_ONCE && !queue_.empty(); ++i) {
        const std::string name = queue_.front();
        queue_.pop_front();
        if (!assetManager_->getHasQueueByName(name) && !assetManager_->getTexture(name))
            assetManager_->enqueue("unit/" + name + ".atf");
    }
    assetManager_->loadQueue([this](double progress) {
        if (progress >= 1) fill();
    });
}

void UnitThumbnailAssetManager::fill() {
    // Whoever hears of a picture may ask for others.
    std::vector<std::shared_ptr<ImageWrapper>> images = std::exchange(waitingImages_, {});
    std::erase_if(images, [](const auto& image) { return image->isDisposed(); });
    for (const auto& image : images) {
        if (const stage::TexturePtr texture = assetManager_->getTexture(image->name())) {
            image->setTexture(texture);
            image->dispatch(ThumbnailChanged());
        } else {
            // Its picture may be in a later batch. If the file was skipped, the image stays listed
            // until a fill() finds it disposed.
            waitingImages_.push_back(image);
        }
    }
    // Put off by a timer, because this runs within the load's own report, where load() could still
    // find the manager busy and return.
    if (!queue_.empty()) SimpleTimer([this] { load(); }, 1);
}
