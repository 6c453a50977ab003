// The one touch, and keys.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

enum class Phase : std::uint8_t { Began, Moved, Ended };

// What a touch tells of itself. It stays with its first target until it ends.
struct Touch {
    Phase phase = Phase::Began;
    double time = 0; // run clock, milliseconds
    DisplayObject* target = nullptr;
    Point global, previousGlobal; // pixels of the target's tree

    // In any object's space. Measure movement for taps and scrolling in the root's space: there it is points.
    [[nodiscard]] Point in(const DisplayObject& space) const { return space.fromGlobal(global); }
    [[nodiscard]] Point previousIn(const DisplayObject& space) const { return space.fromGlobal(previousGlobal); }
};

struct TouchEvent : Event {
    static constexpr bool bubbles = true;
    Touch touch;
    // The touch when its target is this object or inside it, else none.
    [[nodiscard]] const Touch* on(const DisplayObject& object) const;
};

// The touch has been cancelled (Stage::cancelTouch), and nothing more is told of it.
struct TouchCancelled : Event {
    static constexpr bool bubbles = true;
};

// In place of the moves and the lift of a touch that was cancelled by what its own press began. It may still be seen
// and heard, but does nothing.
struct SpentTouch : Event {
    static constexpr bool bubbles = true;
    Touch touch;
};

constexpr int BACK_KEY = 16777238; // Escape, and the back key of a phone

// Dispatched on the stage. Repeats come as further downs.
struct KeyDown : Event {
    int code = 0;
};
struct KeyUp : Event {
    int code = 0;
};

} // namespace stage
