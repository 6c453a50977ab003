/*
 * Keeps one animated background on the stage. The first `show` loads the pack and builds both
 * parts, which then stay as members; later calls only place them again and report at once.
 * `_front` is set last and stands for both: while it is empty, nothing is placed or moved.
 */
#include "client/ui/shell/HomeBackground.h"

#include "client/base/ViewPort.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/widgets/SkeletalAnimation.h"

namespace {

constexpr const char* PACK = "myPageAnimation";

} // namespace

HomeBackground::HomeBackground() {
    ViewPort::instance().on<ViewPort::Changed>([this] {
        if (!_front) return;
        // Only x follows a new window shape here; `place` sets both coordinates with the next
        // `show`.
        for (const auto& part : {_rear, _front}) part->setX(ViewPort::instance().centerPoint().x);
    });
}

HomeBackground::~HomeBackground() = default;

void HomeBackground::show(std::function<void()> shown) {
    if (_front) {
        place();
        shown();
        return;
    }
    // An earlier title page may have been closed while this was loading.
    if (_assetManager) _assetManager->dispose();
    _assetManager = stage::make<SkeletalAssetManager>();
    _assetManager->enqueue(ResourceType::MY_PAGE_BG_ANIMATION, PACK);
    _assetManager->loadQueue([this, shown = std::move(shown)](double progress) {
        // Steps below 1 are passed over: the armatures are built once the pack is complete.
        if (progress < 1) return;
        const auto part = [this](const char* armature) {
            const auto made = stage::make<SkeletalAnimation>(_assetManager->buildArmature(PACK, armature));
            made->playAll("start");
            return made;
        };
        _rear = part("myPageNormal_B");
        _front = part("myPageNormal_F");
        place();
        shown();
    });
}

void HomeBackground::place() {
    const stage::Point centre = ViewPort::instance().centerPoint();
    const auto put = [&](const std::shared_ptr<SkeletalAnimation>& part, int priority) {
        part->setPosition(centre.x, centre.y);
        MainGpuSprite::instance()->addChildAtByPriority(part, priority);
    };
    put(_rear, DisplayPriorityKey::BOTTOM);
    put(_front, DisplayPriorityKey::BOTTOM_FRONT);
}

void HomeBackground::setVisible(bool value) {
    // Works on the layers and not on the parts, so it does not depend on the loading.
    for (const int priority : {DisplayPriorityKey::BOTTOM, DisplayPriorityKey::BOTTOM_FRONT})
        MainGpuSprite::instance()->getLayerByPriority(priority).setVisible(value);
}
