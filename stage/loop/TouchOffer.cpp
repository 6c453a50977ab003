#include "stage/loop/TouchOffer.h"

#include "stage/Stage.h"

#include <algorithm>

namespace stage {
namespace {

constexpr double QUIET = 500; // milliseconds

} // namespace

void refuseTouches(DisplayObject& object) {
    object.on<TouchOffer>([](TouchOffer& offer) { offer.refuse(); });
}

void awaitQuiet(DisplayObject& question) {
    const double now = Stage::instance().clock().run();
    question.on<TouchOffer>([since = now, isQuiet = false](TouchOffer& offer) mutable {
        isQuiet = isQuiet || offer.time - std::max(since, offer.lastTouch) >= QUIET;
        if (!isQuiet) offer.refuse();
    });
}

} // namespace stage
