/*
 * Fetches the shared assets in two rounds and builds pictures and animations from them. load()
 * first has a separate skeletal manager fetch the item packs; once that reports full progress,
 * loadFiles() queues the plain files on this object. A file that is passed over goes through
 * passOver(), which notes the first one that is not a sound, and the end of the second round then
 * throws instead of calling back. The getters draw on what these rounds brought, and
 * createQuadImage() has a substitute for the time before.
 */
#include "client/ui/widgets/VantorCommonAssetManager.h"

#include "client/base/ViewPort.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "stage/data/DataError.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

// The packs load() enqueues. Every pack that getItemAnimation() or getItemRevealingAnimation()
// names has to stand here too.
constexpr const char* PACKS[] = {"iconItm_evolution", "iconItm_gold", "iconItm_souls"};
// The ending matters: passOver() lets the start go on without an .mp3, but not without any of the
// others.
constexpr const char* FILES[] = {"ui/common/minchoOutlinedBitmapFont.png",
                                 "ui/common/minchoOutlinedBitmapFont.fnt",
                                 "ui/common/commonUI.png",
                                 "ui/common/commonUI.xml",
                                 "ui/common/white_quad.png",
                                 "sound/bgm/bgm_1.mp3",
                                 "sound/bgm/bgm_2.mp3",
                                 "sound/bgm/bgm_25.mp3",
                                 "sound/se/commonSE_1.mp3",
                                 "sound/se/commonSE_2.mp3",
                                 "tutorial/bg/tutorialBG.png"};

// One row for each item type outside the evolution range: its pack, and the armature for the
// battlefield (dropped) and for other places (shown).
struct Item {
    int dropItemType;
    const char *pack, *dropped, *shown;
};
constexpr Item ITEMS[] = {{1, "iconItm_gold", "itemGold", "itemGold"},
                          {11, "iconItm_souls", "itemSoul_01", "iconItm_soul_regularBlue"},
                          {12, "iconItm_souls", "itemSoul_02", "iconItm_soul_regularSilver"},
                          {13, "iconItm_souls", "itemSoul_03", "iconItm_soul_regularGold"},
                          {14, "iconItm_souls", "itemSoul_04", "iconItm_soul_plusRed"},
                          {15, "iconItm_souls", "itemSoul_05", "iconItm_soul_plusGold"},
                          {16, "iconItm_souls", "itemSoul_06", "iconItm_soul_reinforceBlue"},
                          {17, "iconItm_souls", "itemSoul_07", "iconItm_soul_reinforceGold"}};
// Both ends belong to the range. These types need no rows in ITEMS, because their armature names
// are computed.
constexpr int FIRST_EVOLUTION_ITEM = 30, LAST_EVOLUTION_ITEM = 43;

// Dims are needed from the first page on, before the files are there.
stage::TexturePtr plainWhite() {
    // One pixel is enough, since the image made from it is stretched to its size. All four
    // channels are 255, so it is opaque white.
    stage::Pixels pixel(1, 1);
    std::ranges::fill(pixel.rgba, std::uint8_t{255});
    return stage::Texture::fromPixels(std::move(pixel));
}

} // namespace

// This first manager has no error callback and nothing queued; it keeps the pointer valid until
// load() puts another in its place.
VantorCommonAssetManager::VantorCommonAssetManager()
    : _itemAnimationAssetManager(stage::make<SkeletalAssetManager>()) {}

VantorCommonAssetManager::~VantorCommonAssetManager() = default;

// Each of the two rounds has its own way to report an error, and each hands the question a retry
// that resumes the round that failed.
void VantorCommonAssetManager::load(std::function<void()> loadCompleteCallback, RetryQuestion question) {
    purge();
    on<DownloadError>([this, question](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        question(event.error, [this] { retryCurrentDownload(); });
    });
    // The retry reads the member when it is called, so it reaches the manager that is in place by
    // then.
    _itemAnimationAssetManager = stage::make<SkeletalAssetManager>([this, question](const GameError& error) {
        question(error, [this] { _itemAnimationAssetManager->retryCurrentDownload(); });
    });
    for (const char* const pack : PACKS) _itemAnimationAssetManager->enqueue(ResourceType::ITEM, pack);
    // The second round starts from within the progress callback of the first, so the two never
    // share a queue.
    _itemAnimationAssetManager->loadQueue([this, loaded = std::move(loadCompleteCallback)](double progress) {
        if (progress >= 1) loadFiles(loaded);
    });
}

void VantorCommonAssetManager::loadFiles(std::function<void()> loaded) {
    for (const char* const file : FILES) enqueue(file);
    loadQueue([this, loaded = std::move(loaded)](double progress) {
        if (progress < 1) return;
        // The exchange empties _missing as it throws, so that another load() does not fail over a
        // name left from this one.
        if (!_missing.empty()) throw stage::DataError(std::exchange(_missing, {}));
        // Set before the callback, so that code run by it already finds isInitLoaded() true.
        _isInitLoaded = true;
        loaded();
    });
}

// Keeps only the first failure, as "path: error". Throwing waits until the queue has ended, in
// loadFiles().
void VantorCommonAssetManager::passOver(const Entry& entry, const std::string& error) {
    VantorAssetManager::passOver(entry, error);
    if (_missing.empty() && !entry.path.ends_with(".mp3")) _missing = entry.path + ": " + error;
}

// NAN stands for "as large as the visible stage" and is found with isnan, because NaN equals
// nothing, not even itself. Width and height are decided separately: (NAN, 100) gives a strip
// across the whole view.
std::shared_ptr<ImageWrapper> VantorCommonAssetManager::createQuadImage(double width, double height, int color,
                                                                        double alpha) const {
    const stage::TexturePtr white = getTexture("white_quad");
    auto image = stage::make<ImageWrapper>(white ? white : plainWhite());
    image->setWidth(std::isnan(width) ? ViewPort::instance().width() : width);
    image->setHeight(std::isnan(height) ? ViewPort::instance().height() : height);
    image->setColor(static_cast<std::uint32_t>(color));
    image->setAlpha(alpha);
    return image;
}

stage::TexturePtr VantorCommonAssetManager::getAttributeIconTexture(int attribute) const {
    constexpr const char* NAMES[] = {"iconElement_all",   "iconElement_fire",  "iconElement_tree",
                                     "iconElement_water", "iconElement_light", "iconElement_dark"};
    // Attributes 1 to 5 pick their own icon, so 3 gives iconElement_water; 0, 6 or a negative
    // number falls back to iconElement_all, and the index never leaves the array.
    return getTexture(NAMES[attribute >= 1 && attribute <= 5 ? attribute : 0]);
}

std::shared_ptr<SkeletalAnimation> VantorCommonAssetManager::getItemAnimation(int dropItemType, bool isDropItem) const {
    const auto build = [&](std::string_view pack, std::string_view armature) {
        return stage::make<SkeletalAnimation>(_itemAnimationAssetManager->buildArmature(pack, armature));
    };
    // Type 30 becomes itemEv_01 and 43 becomes itemEv_14. isDropItem makes no difference here.
    if (dropItemType >= FIRST_EVOLUTION_ITEM && dropItemType <= LAST_EVOLUTION_ITEM)
        return build("iconItm_evolution", fmt::format("itemEv_{:02}", dropItemType - FIRST_EVOLUTION_ITEM + 1));
    // Type 12 gives itemSoul_02 when dropped and iconItm_soul_regularSilver otherwise; a type
    // without a row gives nullptr, which callers have to expect.
    const auto item = std::ranges::find(ITEMS, dropItemType, &Item::dropItemType);
    return item == std::end(ITEMS) ? nullptr : build(item->pack, isDropItem ? item->dropped : item->shown);
}

std::shared_ptr<SkeletalAnimation> VantorCommonAssetManager::getItemRevealingAnimation() const {
    return stage::make<SkeletalAnimation>(_itemAnimationAssetManager->buildArmature("iconItm_souls", "revealing"));
}
