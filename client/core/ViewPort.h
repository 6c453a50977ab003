// Fits the design stage of 1136 × 640 points to the screen. Its whole height is always shown; from 3:2 to 16:9 the
// visible width runs from 960 to 1136 points, centred. Narrower screens get bars above and below, wider ones at the
// sides.
#pragma once

#include "client/core/Run.h"
#include "stage/base/geometry.h"

class ViewPort final : public Singleton<ViewPort> {
public:
    // In points: the design stage placed relative to the visible area, and the visible area.
    [[nodiscard]] const stage::Rect& stageViewPort() const { return stageViewPort_; }
    [[nodiscard]] const stage::Rect& screenViewPort() const { return screenViewPort_; }
    [[nodiscard]] double width() const { return screenViewPort_.width; }
    [[nodiscard]] double height() const { return stageViewPort_.height; }
    [[nodiscard]] double fullScreenWidth() const { return fullScreenWidth_; } // pixels, the larger side
    [[nodiscard]] double fullScreenHeight() const { return fullScreenHeight_; }
    [[nodiscard]] stage::Point centerPoint() const { return centerPoint_; }
    [[nodiscard]] int horizontalPadding() const {
        return horizontalPadding_;
    } // beyond the central 960 points, each side

    // Pixels for one point, and where the main tree and the overlay are drawn.
    [[nodiscard]] double scale() const;
    [[nodiscard]] stage::Rect pixels() const;

    void setViewPort(double screenWidth, double screenHeight);      // in whichever order the device reports them
    void forceSetViewPort(double screenWidth, double screenHeight); // as they are

private:
    friend Singleton;
    ViewPort() = default;

    stage::Rect stageViewPort_, screenViewPort_;
    double fullScreenWidth_ = 0, fullScreenHeight_ = 0;
    stage::Point centerPoint_{568, 320};
    int horizontalPadding_ = 0;
};
