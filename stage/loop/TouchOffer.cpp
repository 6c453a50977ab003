#include "stage/loop/TouchOffer.h"

#include "stage/Stage.h"

namespace stage {
namespace {

// Asks with the moment at which the object has come to the stage, or at which this was called.
void refuseIf(DisplayObject& object, bool (*refuses)(const TouchOffer& offer, double came)) {
    const auto now = [] { return Stage::instance().clock().run(); };
    const auto came = std::make_shared<double>(now());
    object.on<AddedToStage>([=] { *came = now(); });
    object.on<TouchOffer>([=](TouchOffer& offer) {
        if (refuses(offer, *came)) offer.refuse();
    });
}

} // namespace

void refuseTouches(DisplayObject& object) {
    object.on<TouchOffer>([](TouchOffer& offer) { offer.refuse(); });
}

void refuseHaste(DisplayObject& object) {
    constexpr double DOUBLE_TAP = 850; // milliseconds from press to press
    refuseIf(object, [](const TouchOffer& offer, double came) {
        return offer.time - offer.lastPress <= TouchOffer::FOUR_A_SECOND ||
               (offer.time - offer.lastTap < DOUBLE_TAP && offer.lastTap <= came);
    });
}

void awaitQuiet(DisplayObject& object) {
    refuseHaste(object);
    refuseIf(object, [](const TouchOffer& offer, double came) { return offer.lastQuiet < came + TouchOffer::QUIET; });
}

} // namespace stage
