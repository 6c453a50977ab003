#include "client/ui/shell/Shaker.h"

#include "client/base/Run.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/utils/MathUtil.h"

namespace {

struct Shakes {
    int running = 0;
};

} // namespace

void Shaker::shake(const Shake& shake, std::shared_ptr<stage::DisplayObject> target) {
    MainGpuSprite& root = *MainGpuSprite::instance();
    if (!target) target = root.shared_from_this();
    root.setTouchable(false);
    ++runState<Shakes>().running;

    const auto listener = std::make_shared<stage::Listener>();
    // The root keeps the step, so a step that kept the root would keep both for ever when the game ends in a shake.
    const auto step = [shake, listener, &root, shaken = std::weak_ptr(target), framesLeft = shake.duration / 2 * 2,
                       place = stage::Point()]() mutable {
        if (framesLeft-- <= 0) {
            root.off(*listener);
            if (--runState<Shakes>().running == 0) root.setTouchable(true);
            return;
        }
        const auto object = shaken.lock();
        if (!object) return;
        stage::Point next;
        if (framesLeft % 2 == 1)
            next = {MathUtil::getRandomNumber(shake.minPowerX, shake.powerX) * (framesLeft % 4 == 3 ? 1.0 : -1.0),
                    static_cast<double>(MathUtil::getRandomNumber(shake.minPowerY, shake.powerY))};
        if (object.get() == &root) next = {next.x * root.scaleX(), next.y * root.scaleY()}; // its place is in pixels
        // Relative to the last step, so that shakes may overlap and the target may move by itself.
        object->setPosition(object->x() + next.x - place.x, object->y() + next.y - place.y);
        place = next;
    };
    *listener = root.on<stage::FrameEvent>(step);
}
