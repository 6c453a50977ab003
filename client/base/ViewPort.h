// Fits the design stage of 1136 × 640 points to the screen. Its whole height is always shown; from 3:2 to 16:9 the
// visible width runs from 960 to 1136 points, centred. Narrower screens get bars above and below, wider ones at the
// sides.
#pragma once

#include "client/base/Run.h"
#include "stage/base/geometry.h"

class ViewPort final : public Singleton<ViewPort> {
public:
    // In points: the design stage placed relative to the visible area, and the visible area.
    [[nodiscard]] const stage::Rect& stageViewPort() const { return _stageViewPort; }
    [[nodiscard]] const stage::Rect& screenViewPort() const { return _screenViewPort; }
    [[nodiscard]] double width() const { return _screenViewPort.width; }
    [[nodiscard]] double height() const { return _stageViewPort.height; }
    [[nodiscard]] double fullScreenWidth() const { return _fullScreenWidth; } // pixels, the larger side
    [[nodiscard]] double fullScreenHeight() const { return _fullScreenHeight; }
    [[nodiscard]] stage::Point centerPoint() const { return _centerPoint; }
    [[nodiscard]] int horizontalPadding() const {
        return _horizontalPadding;
    } // beyond the central 960 points, each side

    // Pixels for one point, and where the main tree and the overlay are drawn.
    [[nodiscard]] double scale() const;
    [[nodiscard]] stage::Rect pixels() const;

    void setViewPort(double screenWidth, double screenHeight);      // in whichever order the device reports them
    void forceSetViewPort(double screenWidth, double screenHeight); // as they are

private:
    friend Singleton;
    ViewPort() = default;

    stage::Rect _stageViewPort, _screenViewPort;
    double _fullScreenWidth = 0, _fullScreenHeight = 0;
    stage::Point _centerPoint{568, 320};
    int _horizontalPadding = 0;
};
