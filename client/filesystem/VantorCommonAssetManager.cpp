/*
 * Queues a fixed set of shared pictures, music and sounds when it is constructed, and loads that
 * queue when `load` is called. Completion is kept in a flag that is raised just before the
 * caller's callback runs. The other two methods look textures up by name, one to build a coloured
 * rectangle and one to pick an icon by number.
 */
#include "client/filesystem/VantorCommonAssetManager.h"

#include "client/core/ViewPort.h"
#include "client/ui/core/wrappers.h"

VantorCommonAssetManager::VantorCommonAssetManager() {
    for (const char* const path :
         {"ui/common/minchoOutlinedBitmapFont.png", "ui/common/minchoOutlinedBitmapFont.fnt", "ui/common/commonUI.png",
          "ui/common/commonUI.xml", "ui/common/white_quad.png", "sound/bgm/bgm_1.mp3", "sound/bgm/bgm_2.mp3",
          "sound/bgm/bgm_25.mp3", "sound/se/commonSE_1.mp3", "sound/se/commonSE_2.mp3", "tutorial/bg/tutorialBG.png"})
        enqueue(path);
}

VantorCommonAssetManager::~VantorCommonAssetManager() = default;

void VantorCommonAssetManager::load(std::function<void()> loadCompleteCallback) {
    // The queue reports progress several times or once; whatever is below 1 is passed over. The
    // flag is set before `loaded` runs, so the callback already finds `isInitLoaded()` true.
    loadQueue([this, loaded = std::move(loadCompleteCallback)](double progress) {
        if (progress < 1) return;
        isInitLoaded_ = true;
        loaded();
    });
}

std::shared_ptr<ImageWrapper> VantorCommonAssetManager::createQuadImage(double width, double height, int color,
                                                                        double alpha) const {
    auto image = stage::make<ImageWrapper>(getTexture("white_quad"));
    // NaN stands for "not given", so an explicit 0 is kept as a width of 0. The view's size is
    // taken at the time of the call.
    image->setWidth(std::isnan(width) ? ViewPort::instance().width() : width);
    image->setHeight(std::isnan(height) ? ViewPort::instance().height() : height);
    image->setColour(static_cast<std::uint32_t>(color));
    image->setAlpha(alpha);
    return image;
}

stage::TexturePtr VantorCommonAssetManager::getAttributeIconTexture(int attribute) const {
    constexpr const char* NAMES[] = {"iconElement_all",   "iconElement_fire",  "iconElement_tree",
                                     "iconElement_water", "iconElement_light", "iconElement_dark"};
    // Numbers outside 1 to 5 take the first name: 3 gives iconElement_water, while 0, -1 and 6 all
    // give iconElement_all.
    return getTexture(NAMES[attribute >= 1 && attribute <= 5 ? attribute : 0]);
}
