// Who takes a touch without acting on it. Untouchable things let touches through to what lies behind; these do not.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

// Sent before a press is told, from its target up. Once it is refused, nobody hears of the touch until it has lifted.
struct TouchOffer : Event {
    static constexpr bool bubbles = true;
    static constexpr double FOUR_A_SECOND = 250, QUIET = 500; // milliseconds from press to press

    // On the run clock, as all times here. The earlier presses include refused ones, but for the tap.
    double time = 0;
    double lastPress = 0;
    double lastTap = 0;   // near here
    double lastQuiet = 0; // when none had come for so long
    void refuse() { isRefused = true; }
    bool isRefused = false;
};

// The object refuses all touches. off<TouchOffer>() ends this and the next two.
void refuseTouches(DisplayObject& object);

// For what pays, removes or sends something for good: the object refuses the second half of a double tap that began
// before it was there, and taps that come four times a second or faster.
void refuseHaste(DisplayObject& object);

// For such a question that comes unasked, under a finger that is busy with something else: the same, and it refuses all
// until it has been there for half a second without any.
void awaitQuiet(DisplayObject& object);

} // namespace stage
