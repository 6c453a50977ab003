#include "stage/loop/TouchOffer.h"

#include "stage/Stage.h"

#include <algorithm>

namespace stage {

void refuseTouches(DisplayObject& object) {
    object.on<TouchOffer>([](TouchOffer& offer) { offer.refuse(); });
}

// The answer may lie under the finger that has asked, and may cost something.
void awaitQuiet(DisplayObject& question) {
    constexpr double SLOWEST_DOUBLE_TAP = 850; // milliseconds
    question.on<TouchOffer>([since = Stage::instance().clock().run()](TouchOffer& offer) {
        if (offer.quietUntil - std::max(since, offer.quietSince) < TouchOffer::QUIET) offer.refuse();
        offer.doubleTap = SLOWEST_DOUBLE_TAP;
    });
}

} // namespace stage
