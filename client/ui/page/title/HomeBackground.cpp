/*
 * Builds the rear and front halves of an animated background from one pack, and puts them on the
 * main sprite around the centre of the screen. The first show loads the pack and builds both;
 * later ones only place them again. In either case the callback runs after they have been placed.
 */
#include "client/ui/page/title/HomeBackground.h"

#include "client/core/MainGpuSprite.h"
#include "client/core/ViewPort.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/core/SkeletalAnimation.h"
#include "client/utils/SkeletalUtil.h"

namespace {

constexpr const char* PACK = "myPageAnimation";

} // namespace

HomeBackground::HomeBackground() = default;
HomeBackground::~HomeBackground() = default;

void HomeBackground::show(std::function<void()> shown) {
    // front_ is assigned last, so once it is set rear_ exists as well.
    if (front_) {
        place();
        shown();
        return;
    }
    // The title that asked before may have gone in the middle of it.
    if (assetManager_) assetManager_->dispose();
    assetManager_ = stage::make<SkeletalAssetManager>();
    assetManager_->enqueue(ResourceType::MY_PAGE_BG_ANIMATION, PACK);
    assetManager_->loadQueue([this, shown = std::move(shown)](double progress) {
        // Progress below 1 is passed over, as the armatures can be built only from a loaded pack.
        if (progress < 1) return;
        const auto part = [this](const char* armature) {
            const auto made = stage::make<SkeletalAnimation>(assetManager_->buildArmature(PACK, armature));
            SkeletalUtil::gotoAndPlayAll(made->armature(), "start");
            return made;
        };
        rear_ = part("myPageNormal_B");
        front_ = part("myPageNormal_F");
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
    put(rear_, DisplayPriorityKey::BOTTOM);
    put(front_, DisplayPriorityKey::BOTTOM_FRONT);
}
