#include "client/utils/DelayFrameUtil.h"

#include "stage/Stage.h"

void DelayFrameUtil::call(int delayFrame, std::function<void()> callback, const stage::Life& owner) {
    const auto listener = std::make_shared<stage::Listener>();
    *listener = stage::Stage::instance().root()->on<stage::FrameEvent>(
        [frames = delayFrame, callback = std::move(callback), owner, listener]() mutable {
            if (--frames > 0) return;
            stage::Stage::instance().root()->off(*listener);
            if (callback && !owner.over()) callback();
        });
}
