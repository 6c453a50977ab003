// Moves units and effects so that a skill is seen from near, and back again. One move runs at a time; it begins with
// the frame after the one in which it was asked for.
#pragma once

#include "stage/base/geometry.h"

class BattlePageContainer;

class CameraManager final {
public:
    CameraManager(BattlePageContainer& container, stage::Point screenCenter);

    [[nodiscard]] bool isMoving() const;

    void panToZoom(double moveX, double moveY, double panDuration, double zoomValue, double zoomDuration);
    void pan(double moveX, double moveY, double panDuration);
    void release(double duration); // back to the view at rest
    void advanceTime(double passedTime);
};
