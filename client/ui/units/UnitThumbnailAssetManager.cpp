/*
 * Gives out an image for a unit at once, with its picture if that is loaded and with a transparent
 * texture if not. In the second case the image waits in a list while its file name goes into a
 * queue. The queue is handed to the asset manager in small batches, one after another. The end of
 * a batch fills the images whose textures have come and sets a timer for the next batch.
 */
#include "client/ui/units/UnitThumbnailAssetManager.h"

#include "client/database/model/units.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/widgets/wrappers.h"
#include "client/utils/SimpleTimer.h"

#include <set>

namespace {

constexpr std::size_t AT_ONCE = 10; // a long list fills bit by bit

} // namespace

UnitThumbnailAssetManager::UnitThumbnailAssetManager()
    : _assetManager(stage::make<VantorAssetManager>()),
      _emptyTexture(stage::Texture::transparent(THUMBNAIL_WIDTH, THUMBNAIL_HEIGHT)) {
    // A failed thumbnail is skipped; it is not worth a retry dialog.
    _assetManager->on<DownloadError>([this] { _assetManager->skipCurrentDownload(); });
}

UnitThumbnailAssetManager::~UnitThumbnailAssetManager() = default;

std::shared_ptr<ImageWrapper> UnitThumbnailAssetManager::createThumbnail(int mstUnitId) {
    // The file name is kept by unit id, so the master table is searched once for a known unit. An
    // id that the table lacks gets a transparent image that does not wait for anything.
    auto known = _names.find(mstUnitId);
    if (known == _names.end()) {
        const auto unit = MUnitModel::findone({{"mst_unit_id", mstUnitId}});
        if (!unit) return stage::make<ImageWrapper>(_emptyTexture);
        known = _names.emplace(mstUnitId, unit->mst_unit_file_id + "_thumb").first;
    }
    const std::string& name = known->second;
    if (const stage::TexturePtr texture = _assetManager->getTexture(name)) return stage::make<ImageWrapper>(texture);
    const auto image = stage::make<ImageWrapper>(_emptyTexture);
    image->setName(name);
    // The image is in the list before load() runs, so that fill() finds it however soon the batch
    // ends.
    _waitingImages.push_back({image, name});
    _queue.push_back(name);
    load();
    return image;
}

void UnitThumbnailAssetManager::load() {
    // While a batch is under way the names just stay in the queue; fill() sees to them afterwards.
    if (_assetManager->isLoading() || _assetManager->isDownloading()) return;
    // Skipped names count too: 25 queued names take three rounds, of 10, 10 and 5. The queue may
    // hold a name twice, and the test below drops the repeat.
    for (std::size_t i = 0; i < AT_ONCE && !_queue.empty(); ++i) {
        const std::string name = _queue.front();
        _queue.pop_front();
        if (!_assetManager->getHasQueueByName(name) && !_assetManager->getTexture(name))
            _assetManager->enqueue("unit/" + name + ".atf");
    }
    _assetManager->loadQueue([this](double progress) {
        if (progress >= 1) fill();
    });
}

void UnitThumbnailAssetManager::fill() {
    // A listener may ask for more thumbnails while this runs.
    std::vector<Waiting> images = std::exchange(_waitingImages, {});
    // The list shares ownership of its images, so those that their owners have disposed are let go
    // here.
    std::erase_if(images, [](const Waiting& it) { return it.image->isDisposed(); });
    for (const Waiting& waiting : images) {
        if (const stage::TexturePtr texture = _assetManager->getTexture(waiting.name)) {
            waiting.image->setTexture(texture);
            waiting.image->dispatch(ThumbnailChanged());
        } else {
            _waitingImages.push_back(waiting);
        }
    }
    // What a list asked for before it was closed must not hold up the next page.
    std::set<std::string_view> awaited;
    for (const Waiting& waiting : _waitingImages) awaited.insert(waiting.name);
    // The set holds views into the names of _waitingImages, so that list must not change before
    // this is done.
    std::erase_if(_queue, [&](const std::string& name) { return !awaited.contains(name); });
    if (!_queue.empty()) SimpleTimer([this] { load(); }, 1);
}
