// Fits the design stage of 1136 × 640 points to the screen. Its whole height is always shown; from 3:2 to 16:9 the
// visible width runs from 960 to 1136 points, centred. Narrower screens get bars above and below, wider ones at the
// sides. A page is laid out once, so a window that changes its shape shows the open page whole, between bars, and the
// next page fills it again.
#pragma once

#include "client/base/Run.h"
#include "stage/base/events.h"
#include "stage/base/geometry.h"

class ViewPort final : public stage::Dispatcher, public Singleton<ViewPort> {
public:
    struct Changed : stage::Event {}; // for what stays on the screen from page to page

    // In points: the design stage placed relative to the visible area, and the visible area.
    [[nodiscard]] const stage::Rect& stageViewPort() const { return _stageViewPort; }
    [[nodiscard]] const stage::Rect& screenViewPort() const { return _screenViewPort; }
    [[nodiscard]] double width() const { return _screenViewPort.width; }
    [[nodiscard]] double height() const { return _stageViewPort.height; }
    [[nodiscard]] double fullScreenWidth() const { return _fullScreenWidth; } // pixels
    [[nodiscard]] double fullScreenHeight() const { return _fullScreenHeight; }
    [[nodiscard]] stage::Point centerPoint() const { return _centerPoint; }
    // Beyond the central 960 points, on each side.
    [[nodiscard]] int horizontalPadding() const { return _horizontalPadding; }

    // Pixels for one point, and where the main tree and the overlay are drawn.
    [[nodiscard]] double scale() const;
    [[nodiscard]] stage::Rect pixels() const;

    void setViewPort(double screenWidth, double screenHeight);      // in whichever order the device reports them
    void forceSetViewPort(double screenWidth, double screenHeight); // as they are
    void resizeWindow(double width, double height);                 // changes the scale and the bars, not the layout
    void fitToWindow();                                             // the layout follows; called between two pages

private:
    friend Singleton;
    ViewPort() = default;

    stage::Rect _stageViewPort, _screenViewPort;
    double _fullScreenWidth = 0, _fullScreenHeight = 0;
    stage::Point _centerPoint{568, 320};
    int _horizontalPadding = 0;
    bool _isFitted = true; // the layout was made for the window as it is now
};
