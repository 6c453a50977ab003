/*
 * Looks up the touch on the target, chooses a function and its flag by the phase, and calls that
 * function with the present and previous places as whole numbers. The flag goes back to the
 * caller.
 */
#include "client/utils/GpuSimpleTouchEventController.h"

#include "stage/base/numbers.h"
#include "stage/display/Container.h"

std::string_view GpuSimpleTouchEventController::setTouchEvent(const stage::TouchEvent& touchEvent,
                                                              const stage::DisplayObject& targetObject,
                                                              const Method& began, const Method& moved,
                                                              const Method& ended) {
    const stage::Touch* const touch = touchEvent.on(targetObject);
    if (!touch) return "";
    // Every phase other than Began and Moved is treated as ended.
    const auto [method, flag] = touch->phase == stage::Phase::Began   ? std::pair(&began, BEGAN_METHOD_EXECUTED_FLAG)
                                : touch->phase == stage::Phase::Moved ? std::pair(&moved, MOVED_METHOD_EXECUTED_FLAG)
                                                                      : std::pair(&ended, ENDED_METHOD_EXECUTED_FLAG);
    if (!*method) return "";
    Place place;
    // Without a parent there is no space to measure in; the function is still called, with zeros.
    if (const stage::Container* const parent = targetObject.parent()) {
        const stage::Point now = touch->in(*parent), before = touch->previousIn(*parent);
        place = {stage::toInt32(now.x), stage::toInt32(now.y), stage::toInt32(before.x), stage::toInt32(before.y)};
    }
    (*method)(place);
    return flag;
}
