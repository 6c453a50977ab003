#include "client/utils/DelayFrameUtil.h"

#include "client/ui/core/MainGpuSprite.h"

void DelayFrameUtil::call(int delayFrame, std::function<void()> callback, const stage::Life& owner) {
    const auto listener = std::make_shared<stage::Listener>();
    *listener = MainGpuSprite::instance()->on<stage::FrameEvent>(
        [frames = delayFrame, callback = std::move(callback), owner, listener]() mutable {
            if (--frames > 0) return;
            MainGpuSprite::instance()->off(*listener);
            if (!owner.over()) callback();
        });
}
