#include "stage/loop/TouchOffer.h"

#include "stage/Stage.h"

#include <algorithm>

namespace stage {

void refuseTouches(DisplayObject& object) {
    object.on<TouchOffer>([](TouchOffer& offer) { offer.refuse(); });
}

void awaitQuiet(DisplayObject& question) {
    question.on<TouchOffer>([since = Stage::instance().clock().run()](TouchOffer& offer) {
        if (offer.quietUntil - std::max(since, offer.quietSince) < TouchOffer::QUIET) offer.refuse();
    });
}

} // namespace stage
