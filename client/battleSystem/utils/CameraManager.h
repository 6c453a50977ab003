// Moves units and effects so that a skill is seen from near, and back again. One move runs at a time and replaces the
// one before; it begins with the frame after the one in which it was asked for.
#pragma once

#include "stage/base/geometry.h"

#include <optional>

class BattlePageContainer;
class TimeScaleManager;

class CameraManager final {
public:
    CameraManager(BattlePageContainer& container, TimeScaleManager& time, stage::Point screenCenter);

    [[nodiscard]] bool isMoving() const { return _move != Move::None; }

    // From the view at rest: brings the point so far from the screen's center there, and then zooms in on it.
    void panToZoom(double moveX, double moveY, double panDuration, double zoomValue, double zoomDuration);
    void pan(double moveX, double moveY, double panDuration);
    void release(double duration); // back to the view at rest, from wherever the moves have got to
    void advanceTime(double passedTime);

    void zoom(double zoomValue, double zoomDuration); // on what a pan has brought to the screen's center
    void zoomRelease(double zoomDuration);            // the two halves of a release
    void panRelease(double panDuration);
    // Into the whole scene, with the end in slow motion, and out again.
    void criticalZoom(double zoomValue, double zoomDuration, std::optional<stage::Point> centerPoint = {});

private:
    enum class Move { None, PanToZoom, Zoom, Pan, Release, ZoomRelease, CriticalZoom };

    void begin(Move move, double duration);
    void show(double ratio);
    [[nodiscard]] stage::Point displacement() const;

    BattlePageContainer& _container;
    TimeScaleManager& _time;
    const stage::Point _screenCenter;
    Move _move = Move::None;
    double _duration = 0, _processPassedTime = 0, _previousRatio = 0;
    stage::Point _pan; // of the running move
    bool _hasPanned = false;
    stage::Point _startDisplacement, _zoomCenterPoint;
    double _startZoom = 1, _zoomValue = 1, _zoomDuration = 0;
};
