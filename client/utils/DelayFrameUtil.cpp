/*
 * call is callWhen with a countdown as its condition; callWhen listens to the root's frames until
 * that condition holds.
 */
#include "client/utils/DelayFrameUtil.h"

#include "stage/Stage.h"

void DelayFrameUtil::call(int delayFrame, std::function<void()> callback, const stage::Life& owner) {
    callWhen([frames = delayFrame]() mutable { return --frames <= 0; }, std::move(callback), owner);
}

void DelayFrameUtil::callWhen(std::function<bool()> isTime, std::function<void()> callback, const stage::Life& owner) {
    const auto listener = std::make_shared<stage::Listener>();
    *listener = stage::Stage::instance().root()->on<stage::FrameEvent>(
        [isTime = std::move(isTime), callback = std::move(callback), owner, listener] {
            // An owner that is gone ends the listening without asking isTime, which may use what
            // the owner held.
            if (!owner.over() && !isTime()) return;
            stage::Stage::instance().root()->off(*listener);
            if (callback && !owner.over()) callback();
        });
}
