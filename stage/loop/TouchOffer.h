// Who takes a touch without acting on it. Untouchable things let touches through to what lies behind; these do not.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

// Sent before a press is told, from its target up. Once it is refused, nobody hears of the touch until it has lifted.
struct TouchOffer : Event {
    static constexpr bool bubbles = true;
    // The last stretch of half a second or more without any touch, refused ones included. It may reach until now.
    static constexpr double QUIET = 500;   // milliseconds
    double quietSince = 0, quietUntil = 0; // run clock
    // Of a double tap, the second half belongs to what the first one met: for so long after that had lifted, a touch at
    // the same spot is not told to anything else. Where little can go wrong, less will do; a question waits longer.
    double doubleTap = 700; // milliseconds
    void refuse() { isRefused = true; }
    bool isRefused = false;
};

// The object refuses all touches. off<TouchOffer>() ends this and the next.
void refuseTouches(DisplayObject& object);

// The object refuses touches until there have been none for half a second, from now on: who taps on while a question
// comes up has not read it.
void awaitQuiet(DisplayObject& question);

} // namespace stage
