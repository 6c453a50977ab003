/*
 * Moves the battle's layers from where they stand to a target over a given time. A request stores
 * its target and calls begin, which notes the present zoom and displacement; advanceTime then
 * turns the passed time into a ratio from 0 to 1, and show applies it to the container. Pans are
 * applied as steps between two ratios, zooms as absolute scales. A pan with zoom goes on into a
 * zoom, and a critical zoom into its release.
 */
#include "client/battleSystem/utils/CameraManager.h"

#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/utils/TimeScaleManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double REST_ZOOM = 1;
constexpr double ZOOM_RELEASE_STRETCH = 1.5;
constexpr double CRITICAL_SLOW_FROM = 0.7, CRITICAL_TIME_SCALE = 0.1;

} // namespace

CameraManager::CameraManager(BattlePageContainer& container, TimeScaleManager& time, stage::Point screenCenter)
    : _container(container), _time(time), _screenCenter(screenCenter), _zoomCenterPoint(screenCenter) {}

void CameraManager::panToZoom(double moveX, double moveY, double panDuration, double zoomValue, double zoomDuration) {
    _pan = {moveX, moveY};
    _zoomCenterPoint = {_screenCenter.x + moveX, _screenCenter.y + moveY};
    _zoomValue = zoomValue;
    _zoomDuration = zoomDuration;
    begin(Move::PanToZoom, panDuration);
}

void CameraManager::pan(double moveX, double moveY, double panDuration) {
    _pan = {moveX, moveY};
    begin(Move::Pan, panDuration);
}

void CameraManager::release(double duration) {
    _zoomValue = REST_ZOOM;
    // Without a pan to undo, just the zoom is taken back; if that is at rest too, the running move
    // simply ends.
    if (_hasPanned) return begin(Move::Release, duration);
    if (_container.currentZoom() != REST_ZOOM) return zoomRelease(duration);
    _move = Move::None;
}

void CameraManager::zoom(double zoomValue, double zoomDuration) {
    const stage::Point now = displacement();
    const double present = _container.currentZoom();
    // A layer point p shows at displacement + zoom * p, so this solves for the one now at the
    // screen's center: with center 320, displacement -100 and zoom 2 it is (320 + 100) / 2 = 210.
    _zoomCenterPoint = {(_screenCenter.x - now.x) / present, (_screenCenter.y - now.y) / present};
    _zoomValue = zoomValue;
    begin(Move::Zoom, zoomDuration);
}

void CameraManager::zoomRelease(double zoomDuration) {
    _zoomValue = REST_ZOOM;
    begin(Move::ZoomRelease, zoomDuration * ZOOM_RELEASE_STRETCH);
}

void CameraManager::panRelease(double panDuration) {
    // Holding the zoom makes show end at the displacement that this zoom has by itself, (1 - zoom)
    // * center, so that a zoomRelease about the same point ends at 0.
    _zoomValue = _container.currentZoom();
    begin(Move::Release, panDuration);
}

void CameraManager::criticalZoom(double zoomValue, double zoomDuration, std::optional<stage::Point> centerPoint) {
    _zoomCenterPoint = centerPoint.value_or(_screenCenter);
    _zoomValue = zoomValue;
    begin(Move::CriticalZoom, zoomDuration);
}

void CameraManager::begin(Move move, double duration) {
    _move = move;
    _duration = duration;
    _processPassedTime = _previousRatio = 0;
    _startZoom = _container.currentZoom();
    _startDisplacement = displacement();
}

void CameraManager::advanceTime(double passedTime) {
    if (!isMoving() || passedTime <= 0) return; // not even a move without a duration goes on in a pause
    _processPassedTime += passedTime;
    // Capped at 1 so that the steps of a pan add up to its whole distance and no more; a move
    // without a duration is done in one step.
    const double ratio = _duration > 0 ? std::min(_processPassedTime / _duration, 1.0) : 1;
    show(ratio);
    _previousRatio = ratio;
    if (ratio < 1) return;
    if (_move == Move::PanToZoom) return begin(Move::Zoom, _zoomDuration);
    if (_move == Move::CriticalZoom) return zoomRelease(_duration);
    // Cleared at the end alone: a release cut short still leaves a pan to undo.
    if (_move == Move::Release) _hasPanned = false;
    _move = Move::None;
}

void CameraManager::show(double ratio) {
    const double scale = std::lerp(_startZoom, _zoomValue, ratio);
    switch (_move) {
    case Move::PanToZoom:
    case Move::Pan:
        _hasPanned = _hasPanned || _pan != stage::Point();
        return _container.skillPan(_pan.x * (ratio - _previousRatio), _pan.y * (ratio - _previousRatio));
    case Move::Zoom:
        return _container.skillZoom(scale, _zoomCenterPoint);
    case Move::Release: {
        // By where the layers stand, not by what was asked for: a move may have been cut short by the next.
        _container.skillZoom(scale, _zoomCenterPoint);
        const stage::Point now = displacement();
        const stage::Point end{(REST_ZOOM - _zoomValue) * _zoomCenterPoint.x,
                               (REST_ZOOM - _zoomValue) * _zoomCenterPoint.y};
        return _container.skillPan((now.x - std::lerp(_startDisplacement.x, end.x, ratio)) / scale,
                                   (now.y - std::lerp(_startDisplacement.y, end.y, ratio)) / scale);
    }
    case Move::CriticalZoom:
        // The last 30 percent run at a tenth of the speed; the final step sets it back to 1 before
        // the release begins.
        if (ratio >= CRITICAL_SLOW_FROM) _time.setTimeScale(ratio < 1 ? CRITICAL_TIME_SCALE : 1);
        [[fallthrough]];
    case Move::ZoomRelease:
        return _container.zoom(scale, _zoomCenterPoint);
    case Move::None:
        return;
    }
}

stage::Point CameraManager::displacement() const {
    return {_container.getUnitsLayer().x(), _container.getUnitsLayer().y()};
}
